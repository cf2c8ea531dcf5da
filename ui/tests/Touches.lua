-- Fixture: WindowTest

-- show(text) puts a template into the middle of the screen; finger(what, x, y) counts from there, in a frame.
local function show(text)
    local object = load(text)
    object.transform:SetParent(XUIManager.cacheUIRoot.transform, false)
    frame()
    return object
end
local function finger(what, x, y, which) what(Vector2(960 + x, 540 + y), which); frame() end
local heard = {}
local function note(text) return function() if heard[#heard] ~= text then heard[#heard + 1] = text end end end
local function notes() local text = table.concat(heard, " "); heard = {}; return text end

function EveryDragEnds()
    local view = show([[{"name": "View", "rect": {}, "components": [{"class": "XScrollRectExtra"}, {"class": "XDragContainer"}], "children": [
        {"name": "A", "rect": {}, "components": [{"class": "Image"}, {"class": "XHDragIcon"}]},
        {"name": "B", "rect": {"anchoredPosition": [200, 0]}, "components": [{"class": "Image"}, {"class": "XHDragIcon"}]}]}]])
    local scroll, container, a = view:GetComponent("XScrollRectExtra"), view:GetComponent("XDragContainer"), view.transform:Find("A").object
    scroll:AddBeginDrageCallBack(note("begin"))
    scroll:AddDrageCallBack(note("step"))
    scroll:AddEndDrageCallBack(note("end"))
    container:SetStartDragCallback(note("lift"))
    container:SetDropCallback(function(drop) note(drop.fromIndex .. ">" .. drop.toIndex)() end)
    local function park() a:SetActive(false); a:SetActive(true) end
    local objects = view.transform.parent.parent.childCount
    for _, case in ipairs {
        {30, 3, true, nil, "lift 0>1"}, {3, 30, true, nil, "begin step end"}, {30, 3, false, nil, "begin step end"},
        {30, 3, true, park, "lift"}, {3, 30, true, park, "begin step end"},
    } do
        container.dragable = case[3]
        finger(press, 0, 0)
        finger(move, case[1], case[2])
        if case[4] then case[4]() end
        finger(move, 200, 0)
        finger(release, 200, 0)
        local text = notes()
        assert(text == case[5] and view.transform.parent.parent.childCount == objects, text)
    end
end

-- A joystick whose events are noted.
local function showStick()
    local object = show([[{"name": "Stick", "rect": {"sizeDelta": [200, 200]}, "components": [{"class": "Image"}, {"class": "CanvasGroup"}, {"class": "XJoystickItem"},
        {"class": "MobileJoystick", "thumb": "Thumb", "cancelingArea": "Cancel", "enableKeySimulation": true, "axisX": {"deadValue": 0.2}}],
        "children": [{"name": "Thumb", "rect": {}}, {"name": "Cancel", "rect": {"anchoredPosition": [0, 300]}}]}]])
    local item = object:GetComponent("XJoystickItem")
    for _, event in ipairs {"TouchStart", "MoveStart", "Move", "MoveEnd", "TouchUp", "Click", "CancelingState", "TouchCancel"} do
        item["SetOn" .. event .. "Callback"](item, note(event))
    end
    return object, object:GetComponent("MobileJoystick"), item
end

function Joysticks()
    local object, stick, item = showStick()
    finger(press, 0, 0)
    finger(release, 0, 0)
    same(notes(), "TouchStart MoveEnd TouchUp Click")
    finger(press, 0, 0)
    finger(move, 30, 0)
    assert(math.abs(stick.axisX.axisValue - 0.5) < 1e-3)
    assert(stick.isOnTouch and stick.isOnDrag and stick.isMoving and not stick.isCanceling and stick.pointerId == 0)
    finger(move, 0, 300)
    assert(math.abs(stick.thumbPosition.y - 50) < 1e-3 and stick.isCanceling)
    finger(release, 0, 300)
    assert(not (stick.isOnTouch or stick.isOnDrag or stick.isMoving or stick.isCanceling) and stick.pointerId == -1)
    same(notes(), "TouchStart MoveStart Move CancelingState Move MoveEnd TouchCancel")

    finger(press, 0, 0)
    frame(0.1, 4)
    same(object:GetComponent("CanvasGroup").alpha, 1)
    stick.activated = false
    assert(object:GetComponent("CanvasGroup").alpha < 0.31)
    finger(release, 0, 0)

    stick.activated, stick.joystickType, stick.joystickArea = true, JoystickType.Dynamic, JoystickArea.Left
    frame()
    finger(press, -400, 100)
    finger(move, -400, 100)
    finger(move, -400, 125)
    assert(stick.visible and math.abs(stick.axisY.axisValue - 0.5) < 1e-3)
    item:SetOnMoveCallback(function() object:DestroyNow() end)
    frame()
    assert(notes():find("MoveEnd TouchUp"))
end

function LinkedViewsFollowAlongTheirAxis()
    local function view(name, x, more)
        return ([[{"name": "%s", "rect": {"anchoredPosition": [%d, 0], "sizeDelta": [200, 200]}, "components": [{"class": "Image"},
            {"class": "%s", "content": "%s/Content", "edge": "Free"} %s], "children": [{"name": "Content", "rect": {}}]}]])
            :format(name, x, "XScrollRect", name, more or "")
    end
    local sheet = show(([[{"name": "Sheet", "rect": {}, "children": [%s, %s]}]]):format(
        view("Body", 0, [[, {"class": "XScrollRectLink", "lengthwiseLinkScrollRect": "Side"}]]), view("Side", 400)))
    finger(press, 0, 0)
    finger(move, 20, 20)
    finger(move, 50, 80)
    local place = sheet.transform:Find("Side/Content").anchoredPosition
    assert(place.x == 0 and math.abs(place.y - 60) < 0.01, tostring(place))
    finger(release, 50, 80)
end

function AViewThatStillCoastsStaysWhereAScriptPutsIt()
    local view = show([[{"name": "View", "rect": {"sizeDelta": [400, 400]}, "components": [{"class": "Image"},
        {"class": "ScrollView", "content": "Content", "edge": "Free"}, {"class": "XScrollRectItem"}], "children": [{"name": "Content", "rect": {}}]}]])
    local content = view.transform:Find("Content")
    for y = 0, 150, 50 do finger(y == 0 and press or move, 0, y) end
    finger(release, 0, 150)
    local start = content.anchoredPosition.y
    frame(0.02, 2)
    assert(content.anchoredPosition.y > start + 1, "it coasts")
    view:GetComponent("XScrollRectItem"):Move2Position(0, 300)
    frame(0.02, 3)
    assert(content.anchoredPosition == Vector2(0, 300), tostring(content.anchoredPosition))
end

function ASecondFingerTakesNothing()
    local object, stick = showStick()
    finger(press, 0, 0)
    finger(move, 30, 0)
    finger(press, 10, 10, 1)
    finger(move, -60, 10, 1)
    finger(release, -60, 10, 1)
    assert(math.abs(stick.axisX.axisValue - 0.5) < 1e-3)
    finger(release, 30, 0)
    same(notes(), "TouchStart MoveStart Move MoveEnd TouchUp")
    object:DestroyNow()

    local view = show([[{"name": "View", "rect": {"sizeDelta": [400, 400]}, "components": [{"class": "Image"}, {"class": "XDragContainer"},
        {"class": "ScrollView", "content": "Content", "edge": "Free", "inertia": false}], "children": [{"name": "Content", "rect": {}, "children": [
        {"name": "A", "rect": {}, "components": [{"class": "Image"}, {"class": "XHDragIcon"}]}]}]}]])
    local content, start = view.transform:Find("Content"), nil
    local function isAt(y) return math.abs(content.anchoredPosition.x) + math.abs(content.anchoredPosition.y - y) < 0.01 end
    finger(press, -150, 0)
    finger(move, -150, 50)
    start = content.anchoredPosition.y
    finger(press, 150, 0, 1)
    finger(move, 150, 90, 1)
    finger(move, -150, 60)
    assert(isAt(start + 10), tostring(content.anchoredPosition))
    finger(release, 150, 90, 1)
    finger(move, -150, 70)
    assert(isAt(start + 20))
    finger(release, -150, 70)

    content.anchoredPosition = Vector2(0, 0)
    view:GetComponent("XDragContainer"):SetDropCallback(note("drop"))
    frame()
    finger(press, 0, 0)
    finger(move, 40, 0)
    finger(press, 0, 0, 1)
    finger(move, 0, 40, 1)
    finger(release, 0, 40, 1)
    assert(notes() == "" and isAt(0))
    finger(release, 40, 0)
    same(notes(), "drop")
end

function WhoHandsADragOnHoldsNothing()
    local root = show([[{"name": "R", "rect": {}, "children": [
        {"name": "View", "rect": {"sizeDelta": [400, 400]}, "components": [{"class": "Image"},
            {"class": "ScrollView", "content": "View/Content", "edge": "Free", "inertia": false}], "children": [{"name": "Content", "rect": {}}]},
        {"name": "Bubble", "rect": {"anchoredPosition": [400, 0]}, "components": [{"class": "Image"},
            {"class": "XUIEventBubble", "m_EventReceiver": "View:ScrollView"}]}]}]])
    local content = root.transform:Find("View/Content")
    finger(press, 400, 0)
    finger(move, 400, 20)
    local start = content.anchoredPosition.y
    finger(press, 0, 0, 1)
    finger(move, 0, 100, 1)
    finger(move, 400, 30)
    assert(math.abs(content.anchoredPosition.y - start - 10) < 0.01)
end

function ATouchThatIsTakenAwayDoesNothing()
    local object = showStick()
    finger(press, 0, 0)
    finger(move, 30, 0)
    lose()
    frame()
    same(notes(), "TouchStart MoveStart Move MoveEnd TouchCancel")
    object:DestroyNow()

    local box = show([[{"name": "Box", "rect": {}, "components": [{"class": "XDragContainer"}], "children": [
        {"name": "A", "rect": {}, "components": [{"class": "Image"}, {"class": "XLongDragIcon"}]}]}]])
    local container, siblings = box:GetComponent("XDragContainer"), box.transform.parent.parent
    container:SetStartDragCallback(note("lift"))
    container:SetDropCallback(note("drop"))
    local count = siblings.childCount
    for _, moves in ipairs {false, true} do
        finger(press, 0, 0)
        frame(0.1, 6)
        if moves then finger(move, 40, 0) end
        same(siblings.childCount, count + 1)
        lose()
        frame()
        assert(notes() == "lift" and siblings.childCount == count)
    end
end

function WhatIsHiddenUnderAFingerIsLetGo()
    local page = show([[{"name": "Page", "rect": {}, "children": [
        {"name": "Ring", "rect": {"sizeDelta": [300, 300]}, "components": [{"class": "Image"}, {"class": "ScrollView", "content": "Ring/Content"},
            {"class": "XRingList", "mPressMoveOpen": true, "mMaxScrollIcon": "More"}], "children": [
            {"name": "Content", "rect": {"anchorMin": [0, 1], "anchorMax": [0, 1], "pivot": [0, 1]}, "children": [
                {"name": "template", "rect": {"sizeDelta": [100, 40], "pivot": [0, 1]}, "components": [{"class": "XUIGroup"}]}]}]},
        {"name": "More", "rect": {"anchoredPosition": [400, 0]}, "components": [{"class": "Image"}]},
        {"name": "Button", "rect": {"anchoredPosition": [600, 0]}, "components": [{"class": "Image"}, {"class": "XButtonScaleEffect"}]}]}]])
    local list, content, button = page.transform:Find("Ring").object:GetComponent("XRingList"), page.transform:Find("Ring/Content"), page.transform:Find("Button")
    local data = XUIDataList()
    for i = 1, 100 do data:Add(XUIDataList(i)) end
    list:SetData(data)
    frame(0.02, 2)
    finger(press, 400, 0)
    finger(press, 600, 0, 1)
    frame(0.05, 4)
    local place = content.anchoredPosition.y
    assert(place > 20 and button.localScale.x < 0.91)
    page:SetActive(false)
    frame(0.05, 4)
    page:SetActive(true)
    frame(0.05, 4)
    assert(content.anchoredPosition.y == place and button.localScale.x == 1)
end

function AThumbThatStaysPushesOn()
    local object = showStick()
    finger(press, 0, 0)
    finger(move, 150, 0)
    notes()
    for how, hide in pairs {TouchUp = function(isHidden) object:SetActive(not isHidden) end, TouchCancel = XUIManager.HideAllUI} do
        hide(true)
        local text = notes()
        assert(text:find("MoveEnd") and (text:find(how) or text == "MoveEnd"), text)
        frame()
        hide(false)
        frame(0.02, 2)
        assert(notes() == "MoveStart Move", how)
    end
    finger(release, 150, 0)
    same(notes(), "MoveEnd")
end

function TheWheelDragsWhatScrolls()
    for _, case in ipairs {
        {"[400, 2000]", Vector2(0, -1), "0 108"}, {"[2000, 400]", Vector2(0, -1), "-108 0"}, {"[2000, 400]", Vector2(1, 0), "-108 0"},
        {"[2000, 2000]", Vector2(0.5, -1), "-54 108"}, {"[400, 400]", Vector2(0, -1), "0 0"},
    } do
        local view = show(([[{"name": "View", "rect": {"sizeDelta": [400, 400]}, "components": [{"class": "Image"},
            {"class": "ScrollView", "content": "Content", "edge": "Clamped"}], "children": [
            {"name": "Content", "rect": {"anchorMin": [0, 1], "anchorMax": [0, 1], "pivot": [0, 1], "sizeDelta": %s}}]}]]):format(case[1]))
        local content = view.transform:Find("Content")
        local function turn()
            local before = content.anchoredPosition
            wheel(Vector2(960, 540), case[2])
            frame(0.02, 2)
            local way = content.anchoredPosition - before
            return ("%d %d"):format(math.floor(way.x + 0.5), math.floor(way.y + 0.5))
        end
        assert(turn() == case[3], case[1])
        finger(press, 0, 0, 1)
        finger(move, 30, 0, 1)
        assert(turn() == "0 0", "a finger has it")
        finger(release, 30, 0, 1)
        view:DestroyNow()
    end
end

-- Keys push a joystick as long as nothing else wants them and a finger could push it, too.
function KeysPushWhatAFingerCould()
    local object, stick = showStick()
    local field = show([[{"name": "Field", "rect": {"anchoredPosition": [500, 0]}, "components": [{"class": "Image"}, {"class": "InputField"}]}]]):GetComponent("InputField")
    local cover = show([[{"name": "Cover", "active": false, "rect": {"sizeDelta": [900, 900]}, "components": [{"class": "Image"}]}]])
    local cases = {
        typing = function(isOn) EventSystem.selected = isOn and field.object or nil end,
        hidden = function(isOn) stick.visible = not isOn end,
        idle = function(isOn) stick.activated = not isOn end,
        covered = function(isOn) cover:SetActive(isOn) end,
        closed = function(isOn) object:SetActive(not isOn) end,
    }
    for name, stop in pairs(cases) do
        key("D", true)
        frame(0.02, 2)
        assert(notes() == "MoveStart Move", name)
        stop(true)
        frame(0.02, 2)
        assert(notes() == "MoveEnd" and stick.axisX.axisValue == 0, name)
        stop(false)
        frame(0.02, 2)
        assert(notes() == "MoveStart Move", name)
        key("D", false)
        frame(0.02, 2)
        assert(notes() == "MoveEnd", name)
        finger(press, 0, 0)
        finger(release, 0, 0)
        assert(notes() == "TouchStart MoveEnd TouchUp Click", name)
    end
end

function APinchZoomsWhatIsThere()
    local text = [[{"name": "View", "rect": {"sizeDelta": [800, 800]}, "components": [{"class": "Image"}, {"class": "UIScaleCtrl"}]}]]
    local view, closed = show(text):GetComponent("UIScaleCtrl"), show(text)
    closed:SetActive(false)
    finger(press, -100, 0)
    finger(press, 100, 0, 1)
    finger(move, 300, 0, 1)
    assert(view.currentScale > 0.7 and closed:GetComponent("UIScaleCtrl").currentScale < view.currentScale)
    view.MaxScale = 0.65
    frame()
    assert(math.abs(view.currentScale - 0.65) < 1e-3)
end

function AMaskThatAScriptMakesCatchesTouches()
    local button, clicks = show([[{"name": "Button", "rect": {}, "components": [{"class": "Image"}]}]]), 0
    XUIEventListener.Get(button).onClick = function() clicks = clicks + 1 end
    local function touch()
        finger(press, 0, 0)
        finger(release, 0, 0)
        return clicks
    end
    same(touch(), 1)
    for _, make in ipairs {function()
        local mask = XTransformUtil.CreateGameObject("Mask")
        XTransformUtil.SetParent(mask, XUIManager.cacheUIRoot.transform, true)
        XTransformUtil.AddComponent(mask, "XUINonDrawingGraphic")
        return mask
    end, function()
        return ComponentUtil.CreateBehaviour("XUINonDrawingGraphic", "Mask", XUIManager.cacheUIRoot.transform).transform
    end} do
        local mask = make()
        XTransformUtil.SetSizeDelta(mask, Vector2(4000, 4000))
        same(touch(), 1)
        mask.object:DestroyNow()
    end
    same(touch(), 2)
end

function APressElsewhereEndsTheEditWhoeverHasTheSay()
    local field = show([[{"name": "Field", "rect": {}, "components": [{"class": "Image"}, {"class": "InputField"}]}]]):GetComponent("InputField")
    local function type(letter) key(letter, true); frame(); key(letter, false); frame() end
    finger(press, 0, 0)
    finger(release, 0, 0)
    type("A")
    new("EventSystem")
    type("B")
    finger(press, 800, 0)
    type("C")
    assert(field.text == "ab", field.text)
end

function WhatIsHiddenOrSwitchedOffIsNotSelected()
    local button = show([[{"name": "Button", "rect": {}, "components": [{"class": "Image"}, {"class": "Button"}]}]]):GetComponent("Button")
    for name, stop in pairs({hidden = function(isOn) button.object:SetActive(not isOn) end, off = function(isOn) button.interactable = not isOn end}) do
        finger(press, 0, 0)
        finger(release, 0, 0)
        assert(EventSystem.selected == button.object, name)
        stop(true)
        button:Select()
        assert(not EventSystem.selected, name)
        stop(false)
    end
end

function AFieldCanBeEditedAgainAfterAllWasHidden()
    local field = show([[{"name": "Field", "rect": {}, "components": [{"class": "Image"}, {"class": "InputField"}]}]]):GetComponent("InputField")
    for i = 1, 2 do
        finger(press, 0, 0)
        finger(release, 0, 0)
        key("A", true)
        frame()
        key("A", false)
        frame()
        same(field.text, ("a"):rep(i))
        XUIManager.HideAllUI(true)
        frame()
        XUIManager.HideAllUI(false)
    end
end

function WhatIsHiddenIsLeft()
    local cell = show([[{"name": "Cell", "rect": {}, "components": [{"class": "Image"}, {"class": "XUIGroup", "mUIList": [".:Image"]}]}]])
    cell:GetComponent("XUIGroup"):SetEnterCallback(note("enter"))
    cell:GetComponent("XUIGroup"):SetExitCallback(note("exit"))
    finger(press, 0, 0)
    cell:SetActive(false)
    frame()
    same(notes(), "enter exit")
    finger(release, 0, 0)
    same(notes(), "")
end

function DragAreasTellOfEachMove()
    local area = show([[{"name": "Pad", "rect": {}, "components": [{"class": "MobileDragArea", "areaType": "Right"}]}]]):GetComponent("MobileDragArea")
    area.onMoveStart:Add(function(values) note("start " .. tostring(values))() end)
    area.onMove:Add(function(values) note("move " .. tostring(values))() end)
    area.onMoveEnd:Add(note("end"))
    for x, expected in pairs {[-300] = "", [300] = "start (1.00, 0.00) move (0.00, -1.00) end"} do
        finger(press, x, 0)
        finger(move, x + 30, 5)
        finger(move, x + 35, -40)
        finger(release, x + 40, -60)
        local text = notes()
        assert(text == expected, text)
    end
    finger(press, 300, 0)
    finger(move, 330, 0)
    area.object:SetActive(false)
    same(notes(), "start (1.00, 0.00) end")
end

function Axes()
    local axis = MobileAxis("Test")
    axis.valueMethod, axis.isEnertia = AxisValueMethod.Curve, true
    axis:InitDeadCurve()
    axis:UpdateAxis(-0.5, true, false)
    assert(math.abs(axis.axisValue + 0.5) < 1e-5)

    local walker = load([[{"name": "Walker", "components": [{"class": "CharacterController"}, {"class": "RigidBody", "usesGravity": false}]}]])
    axis.directTransform, axis.directAction, axis.speed, axis.gravity = walker.transform, DirectAction.Jump, 2, 10
    frame()
    axis:UpdateAxis(1, true, false)
    axis:DoGravity()
    assert(axis.isJump and walker.transform.position.y > 0)
    for _ = 1, 30 do axis:DoGravity() end
    assert(not axis.isJump and walker.transform.position.y == 0)
    axis.directAction = DirectAction.Force
    axis:UpdateAxis(1, true, false)
    frame(0.02, 3)
    assert(walker.transform.position.x > 0)
end
