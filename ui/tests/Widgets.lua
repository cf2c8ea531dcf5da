-- Fixture: WindowTest

function SwitchButtons()
    local template = load([[
        {"name": "Switch", "rect": {}, "components": [{
            "class": "XSwitchButton", "backgroudGO": "Off", "checkmarkGO": "On", "m_Slider": "Slider"
        }], "children": [{"name": "Off", "rect": {}}, {"name": "On", "rect": {}},
                         {"name": "Slider", "rect": {}, "components": [{"class": "Slider"}]}]}]])
    local switch, count = template:GetComponent("XSwitchButton"), 0
    local on, off = template.transform:Find("On").object, template.transform:Find("Off").object
    local slider = template.transform:Find("Slider").object:GetComponent("Slider")
    switch:SetSwitchCallback(function() count = count + 1 end)
    assert(off.activeSelf and not on.activeSelf and not switch:GetSelect())
    switch:SetSelect(true)
    assert(on.activeSelf and not off.activeSelf and slider.value == 1 and count == 0)
    tap(on.transform)
    assert(off.activeSelf and slider.value == 1 and count == 1)
    frame(0.1, 6)
    same(slider.value, 0)

    switch:SetSwitchCallback(function() switch:SetSelect(false) end)
    tap(off.transform)
    frame(0.1, 6)
    assert(not on.activeSelf and slider.value == 0, "it was refused")
end

function MenusOfButtons()
    local function button(name, inner)
        return ([[{"name": "%s", "rect": {}, "components": [{"class": "Button"}%s], "children": [
            {"name": "CheckMark", "rect": {}, "components": [{"class": "Image"}]},
            {"name": "BackGround", "rect": {}, "components": [{"class": "Image"}]}%s]}]]):format(name,
            inner and ([[, {"class": "XSubBtnParent", "subBtnParent": "%s/Sub"}]]):format(name) or "",
            inner and [[, {"name": "Sub", "rect": {}, "children": [ ]] .. inner .. "]}" or "")
    end
    local root = load([[{"name": "Menu", "rect": {}, "components": [{"class": "XMoreHierarchyButton"}],
        "children": [ ]] .. button("A", button("A1") .. "," .. button("A2")) .. "," .. button("B") .. "]}")
    local menu = root:GetComponent("XMoreHierarchyButton")
    local function part(path) return root.transform:Find(path).object end
    local function selected()
        local names = ""
        for _, path in ipairs {"A", "A/Sub/A1", "A/Sub/A2", "B"} do
            if part(path .. "/CheckMark").activeSelf then names = names .. part(path).name .. " " end
        end
        return names
    end
    tap(part("B").transform)
    assert(selected() == "" and not part("A/Sub").activeSelf)    -- nobody listens
    menu:SetClickCallback(function() end)
    tap(part("A").transform)
    assert(selected() == "A " and part("A/Sub").activeSelf)
    tap(part("A/Sub/A2").transform)
    same(selected(), "A A2 ")
    tap(part("A").transform)
    assert(selected() == "A " and not part("A/Sub").activeSelf)
    menu:OnSetStateBaseTrans("A1")
    assert(selected() == "A A1 " and part("A/Sub").activeSelf)
    part("A/Sub"):SetActive(false)
    tap(part("A").transform)
    assert(part("A/Sub").activeSelf, "a script had closed it")
    menu:OnSetStateBaseTrans(part("B").transform)
    same(selected(), "B ")

    menu:SetClickCallback(function(click) click.actionGO:DestroyNow() end)
    tap(part("B").transform)
    menu:OnSetStateBaseTrans("A1")
    assert(part("A/Sub/A1/CheckMark").activeSelf and logged() == "")
end

function TextItemsAndSliders()
    local object = load([[{"name": "Item", "rect": {}, "components": [
        {"class": "Label"}, {"class": "MeshText"}, {"class": "XTextItem", "m_BgTrans": "Back"}
    ], "children": [{"name": "Back", "rect": {}}]}]])
    local item, heard = object:GetComponent("XTextItem"), nil
    item:SetData("one\ntwo")
    assert(item:GetData() == "one\ntwo" and item.text == "one\ntwo" and item.lineCount == 2)
    item.text = "mesh"
    assert(item:GetData() == "one\ntwo" and item.text == "mesh")
    item:SetClickCallback(function(click) heard = click.actionUIGroup end)
    tap(object.transform:Find("Back"))
    same(heard, item)

    local slider = load([[{"name": "S", "rect": {}, "components": [{"class": "Slider"},
        {"class": "XSlider", "mSlider": "."}]}]]):GetComponent("XSlider")
    local value
    slider:SetChangeCallback(function(x) value = x end)
    slider:SetData(0.25)
    assert(value == nil and slider:GetSliderValue() == 0.25)     -- its owner has not set it up
    slider:InitComponent()
    slider:OnSetSliderValue(0.5)
    same(value, 0.5)

    local places = new("XTransformGroup")
    places:SetSize(2)
    places:SetItemAt(1, places.transform)
    assert(places.Size == 2 and places:GetItemAt(0) == nil and places:GetItemAt(1) == places.transform)
    for _, index in ipairs {-1, 2} do fails("no place", function() places:GetItemAt(index) end) end
    fails("takes no data", function() places:SetData(1) end)
end

function LettersOneByOne()
    frame()
    local text, ended = new("MeshText"), {}
    local flow = text.object:AddComponent("TextFlow")
    local function note(state) ended[#ended + 1] = state end
    flow:OutputText("0123456789", 20, note)
    assert(text.maxVisibleCharacters == 1 and flow.State == TextFlowState.Outputting)
    frame(0.05, 4)
    local shown = text.maxVisibleCharacters
    assert(shown >= 4 and shown <= 6 and #ended == 0, shown)
    flow:Pause()
    frame(0.05, 4)
    assert(text.maxVisibleCharacters == shown and flow.isPause)
    flow:Resume()
    frame(0.05, 12)
    same(ended[1], 0)

    flow:OutputText("first", 20, note)
    flow:OutputText("second", 20, note)
    assert(ended[2] == 2 and text.text == "second")
    flow:CompleteOutput()
    flow:CompleteOutput()
    assert(ended[3] == 0 and #ended == 3)
    flow:OutputText("third", 20, function(state)
        note(state)
        flow:OutputText("from inside", 20, note)
    end)
    flow.object:SetActive(false)
    assert(ended[4] == 2 and ended[5] == 0 and text.text == "from inside")
end

function LettersThatFadeIn()
    frame()
    local text, ended = new("MeshText"), nil
    text.text = "x"
    local flow = text.object:AddComponent("TextFlow")
    flow.FadeRange = 3
    flow:OutputText("", 20, function(state) ended = state end)
    same(ended, 0)
    ended = nil
    flow:OutputText("a b c", 20, function(state) ended = state end)
    frame(0.025, 13)
    same(ended, nil)
    frame(0.025, 6)
    same(ended, 0)

    ended = nil
    flow:OutputText("another text", 20, function(state) ended = state end)
    frame(0.05, 5)
    text.text = "x"
    frame(0.05, 2)
    assert(ended == 0, "the text was replaced by a shorter one")
end

function ScalingTheContent()
    local root = load([[{"name": "View", "rect": {"sizeDelta": [100, 100]}, "components": [
        {"class": "UIScaleCtrl", "mContentTrans": "Content"}
    ], "children": [{"name": "Content", "rect": {"sizeDelta": [400, 400]}}]}]])
    local control, content = root:GetComponent("UIScaleCtrl"), root.transform:Find("Content")
    local count = 0
    control:SetScaleCallback(function() count = count + 1 end)
    frame(0.02, 60)
    assert(math.abs(content.localScale.x - 0.7) < 1e-5 and count > 5)
    content.anchoredPosition = Vector2(500, -500)
    content.localScale = Vector3(1, 1, 1)
    frame()
    assert(content.anchoredPosition.x < 500 and content.anchoredPosition.y > -500)

    frame(0.02, 60)
    for _, isShown in ipairs {true, false} do
        root:SetActive(isShown)
        root.transform.sizeDelta = root.transform.sizeDelta + Vector2(60, 60)  -- as the screen grows
        root:SetActive(true)
        local gap = content.anchoredPosition.x - 200 * content.localScale.x + root.transform.sizeDelta.x / 2
        assert(gap < 0.01, "nothing is seen beside the content, but " .. gap)
    end
end
