-- Fixture: WindowTest

function AFingerOnTheCloseButton()
    open("UI_A")
    frame()
    XUIEventListener.IsOverGUI = false
    local middle = Vector2(960, 540)
    press(Vector2(200, 200))
    release(Vector2(200, 200))
    frame(0.02, 2)
    assert(XUIManager.IsWindowOpened("UI_A") and XUIEventListener.IsOverGUI == false)
    press(middle)
    release(middle)
    frame(0.02, 2)
    assert(not XUIManager.IsWindowOpened("UI_A") and XUIEventListener.IsOverGUI)
end

function TwoFingersLeaveNoLongPressBehind()
    local listener, count = new("XUIEventListener", XUIManager.cacheUIRoot.transform), 0
    listener.object:AddComponent("Image")
    listener.onLongPress = function() count = count + 1 end
    local middle = Vector2(960, 540)
    for _, seconds in ipairs {0.1, 0.6} do
        press(middle)
        press(middle, 1)
        frame(0.05, math.floor(seconds / 0.05))
        release(middle)
        release(middle, 1)
        frame(0.05, 12)
        same(count, (seconds > 0.4 and 1 or 0))
    end
end

function WhatIsSwitchedOffUnderAFingerHearsNoLongPress()
    local listener, heard = new("XUIEventListener", XUIManager.cacheUIRoot.transform), ""
    listener.object:AddComponent("Image")
    listener.onDown = function() heard = heard .. "down " listener.enabled = false end
    listener.onLongPress = function() heard = heard .. "long press " end
    press(Vector2(960, 540))
    frame(0.05, 12)
    assert(heard == "down ", heard)
end

function AClickMayTakeItsTimeWhereNobodyWantsLongPresses()
    local object = load([[{"name": "List", "rect": {}, "components": [{"class": "XList", "mItemTemplate": "Item"}], "children": [
        {"name": "Item", "rect": {}, "components": [{"class": "XUIGroup", "mUIList": ["Item/Plate:Image"]}], "children": [
            {"name": "Plate", "rect": {}, "components": [{"class": "Image"}]}]}]}]])
    object.transform:SetParent(XUIManager.cacheUIRoot.transform, false)
    local list, heard, middle = object:GetComponent("XList"), {}, Vector2(960, 540)
    local function hear(what) return function() heard[#heard + 1] = what end end
    local data = XUIDataList()
    data:Add(XUIDataList())
    list:SetData(data)
    list:SetClickCallback(hear("click"))
    local function holdOn()
        press(middle)
        frame(0.05, 12)
        release(middle)
        frame()
        return table.remove(heard)
    end
    same(holdOn(), "click")
    list:SetLongPressCallback(hear("long press"))
    same(holdOn(), "long press")
    list:SetLongPressCallback(nil)
    XUIEventListener.Get(list:GetItemAt(0).transform:Find("Plate").object).onLongPress = hear("a script's own")
    assert(holdOn() == "a script's own" and #heard == 0)
end

function GivingWayToAFinger()
    local object = load([[{"name": "B", "rect": {}, "components": [{"class": "Image"}, {"class": "Button"},
        {"class": "XButtonScaleEffect", "selectable": "."}]}]])
    object.transform:SetParent(XUIManager.cacheUIRoot.transform, false)
    local middle, scale = Vector2(960, 540), function() return math.floor(object.transform.localScale.x * 100 + 0.5) end
    press(middle)
    frame(0.05, 4)
    same(scale(), 90)
    release(middle)
    frame(0.05, 4)
    same(scale(), 100)
    object:GetComponent("Button").interactable = false
    press(middle)
    frame(0.05, 4)
    same(scale(), 100)
end

function AToggleIsAsLargeAfterATouchAsItsSelectionSays()
    local object = load([[{"name": "T", "rect": {}, "components": [
        {"class": "XToggleUIGroup", "mSelectScaleRatio": 1.2, "backgroudGO": "Off", "checkMarkGO": "On"}], "children": [
        {"name": "Off", "rect": {}, "components": [{"class": "Image"}, {"class": "XButtonScaleEffect", "parentTarget": "."}]},
        {"name": "On", "rect": {}, "components": [{"class": "Image"}, {"class": "XButtonScaleEffect", "parentTarget": "."}]}]}]])
    object.transform:SetParent(XUIManager.cacheUIRoot.transform, false)
    object:GetComponent("XToggleUIGroup"):SetData(nil)
    local middle, scale = Vector2(960, 540), function() return math.floor(object.transform.localScale.x * 100 + 0.5) end
    for _, wanted in ipairs({{90, 120}, {108, 100}, {90, 120}}) do
        press(middle)
        frame(0.05, 4)
        assert(scale() == wanted[1], scale())
        release(middle)
        frame(0.05, 4)
        assert(scale() == wanted[2], scale())
    end
end

function DragsAndClicksHandedOn()
    local root = load([[{"name": "R", "rect": {}, "children": [
        {"name": "To", "rect": {"anchoredPosition": [500, 0]}, "components": [{"class": "Image"}, {"class": "XUIDragEventListener"}]},
        {"name": "From", "rect": {}, "components": [{"class": "Image"}, {"class": "XUIEventBubble", "m_EventReceiver": "To:XUIDragEventListener"}]}
    ]}]])
    root.transform:SetParent(XUIManager.cacheUIRoot.transform, false)
    local to = root.transform:Find("To").object
    local drags, heard = XUIDragEventListener.Get(to), ""
    local function hear(text) return function() heard = heard .. text end end
    drags.onBeginDrag, drags.onDrag, drags.onEndDrag = hear("begin "), hear("drag "), hear("end ")
    drags.onDragCallback = function(object, delta) heard = heard .. object.name .. delta.x .. " " end
    XUIEventListener.Get(to).onClick = hear("click ")
    press(Vector2(960, 540))
    frame()
    move(Vector2(980, 540))
    frame()
    release(Vector2(980, 540))
    frame()
    assert(heard == "begin To20.0 drag end ", heard)
    XUIEventListener.Get(to).onLongPress = hear("long ")
    press(Vector2(1460, 540))
    frame(0.05, 12)
    release(Vector2(1460, 540))
    frame()
    press(Vector2(960, 540))
    release(Vector2(960, 540))
    frame(0.02, 2)
    assert(heard == "begin To20.0 drag end long click ", heard)
end

function PressesElsewhere()
    local root = load([[{"name": "P", "rect": {}, "components": [
        {"class": "CustomCheckUIPointerArea", "m_CheckRectTransList": ["Area"]}
    ], "children": [{"name": "Area", "rect": {"sizeDelta": [100, 100]}}]}]])
    root.transform:SetParent(XUIManager.cacheUIRoot.transform, false)
    local area, outside, clicks = root:GetComponent("CustomCheckUIPointerArea"), 0, 0
    area:SetOnPointOutAreaCallback(function() outside = outside + 1 end)
    area:SetClickCallback(function(click) clicks = clicks + (click.actionGO == root and 1 or 0) end)
    local function tapAt(x)
        press(Vector2(x, 540))
        release(Vector2(x, 540))
        frame(0.05, 2)
    end
    frame()
    tapAt(910)          -- the edge is inside
    frame(0.25)
    tapAt(900)
    tapAt(900)          -- too soon
    assert(outside == 1 and clicks == 1)
    frame(0.1)
    tapAt(900)
    same(outside, 2)
end

function ScrollingAlongOneAxis()
    local object = load([[{"name": "View", "rect": {"sizeDelta": [200, 200]}, "components": [
        {"class": "Image"}, {"class": "XScrollRect", "content": "Content", "edge": "Free"}
    ], "children": [{"name": "Content", "rect": {"sizeDelta": [1000, 1000]}}]}]])
    object.transform:SetParent(XUIManager.cacheUIRoot.transform, false)
    local view, content = object:GetComponent("XScrollRect"), object.transform:Find("Content")
    local function drag()
        press(Vector2(960, 540))
        frame()
        for i = 1, 3 do
            move(Vector2(960 + 20 * i, 540 + 20 * i))
            frame()
        end
        release(Vector2(1020, 600))
        frame()
    end
    drag()
    same(content.anchoredPosition, Vector2(0, 0))
    for _, phase in ipairs {"onBeginDragCallback", "onDragCallback", "onEndDragCallback"} do
        view[phase]:Add(function() end)
    end
    drag()
    assert(content.anchoredPosition.x == 0 and content.anchoredPosition.y > 30)
end
