-- Fixture: WindowTest

-- ring(class, fields, one more component) answers a list or map with a view of 300 x 300 and cells of 100 x
-- 40, and its content.
local CELL = [[{"name": "template", "rect": {"sizeDelta": [100, 40], "pivot": [0, 1]}, "components": [{"class": "Label"},
    {"class": "XRingItemGroup", "mUIList": ["Content/template:Label"], "backgroudGO": "Content/template/Off", "checkMarkGO": "Content/template/On", "mSelectScaleRatio": -1}],
    "children": [{"name": "Off", "rect": {}}, {"name": "On", "rect": {}}]}]]
local function ring(class, fields, more, growth)
    local object = load(([[{"name": "Ring", "rect": {"sizeDelta": [300, 300]}, "components": [{"class": "ScrollView", "content": "Content", "edge": "Free"},
        {"class": "%s", %s}, {"class": "%s"}], "children": [{"name": "Content", "rect": {"anchorMin": [0, 1], "anchorMax": [0, 1], "pivot": [0, 1]},
        "children": [%s]}]}]]):format(class, fields or '"mItemTemplate": null', more or "XTag", (CELL:gsub("%-1}", (growth or -1) .. "}"))))
    return object:GetComponent(class), object.transform:Find("Content")
end
local function row(text) local list = XUIDataList(text); list:Add(text); return list end
local function items(count, source)
    local list = XUIDataList()
    list:SetDataSource(source or row)
    list:SetDataSourceSize(count)
    return list
end
local function toggle(widget) tap(widget.transform:Find("Off")) end
local function isOn(widget) return widget.transform:Find("On").object.activeSelf end

function ARingListShowsWhatLiesInItsView()
    math.randomseed(13)
    for case = 0, 7 do
        local isVertical, perRow, varies = case & 1 == 0, case & 2 == 0 and 1 or 3, case & 4 ~= 0
        local list, content = ring("XRingList", ([["mMovement": %d, "cellItemCount": %d, "cellSpace": 6]]):format(isVertical and 1 or 0, perRow))
        local function length(index) return varies and 30 + index * 7 % 330 or isVertical and 40 or 100 end
        if varies then list:SetContentSizeFunc(function(_, item) return length(item.uiParam) end) end
        list:SetData(items(200))
        for _ = 1, 40 do
            local total, step = isVertical and content.rect.height or content.rect.width, math.random(5)
            local place = math.random() * (total - 300)
            if step == 1 then list:SkipToIndex(math.random(0, 199))
            elseif step == 2 then list:MoveToIndex(math.random(0, 199))
            elseif step == 3 then list:SetData(items(200))
            elseif step == 4 then content.anchoredPosition = isVertical and Vector2(0, place) or Vector2(-place, 0)
            else list[isVertical and "verticalNormalizedPosition" or "horizontalNormalizedPosition"] = math.random() end
            frame()
            local from, start = isVertical and content.anchoredPosition.y or -content.anchoredPosition.x, 0
            for index = 0, 199 do
                local finish, cell = start + length(index - index % perRow), list:GetItemAt(index)
                if finish > from + 0.01 and start < from + 299.99 then
                    assert(cell and cell:GetUI(0).text == tostring(index), "item " .. index .. " is missing in case " .. case)
                    same((isVertical and -cell:GetPointXY().y or cell:GetPointXY().x), start)
                elseif finish < from - 7 or start > from + 301 then
                    assert(not cell, "item " .. index .. " is out of view")
                end
                if index % perRow == perRow - 1 then start = finish + 6 end
            end
        end
        assert(content.childCount <= 1 + 12 * perRow)
    end
end

function LazyProvidersAndKnownGround()
    local list, content = ring("XRingList")
    local asked = 0
    local provider = items(100000, function(index) asked = asked + 1; return row(index) end)
    list:SetData(provider)
    frame()
    assert(asked == 8 and list:GetItemAt(7).object.name == "template_8")
    list:SkipToLast()
    assert(asked == 16 and list.EndIndex == 99999 and content.childCount == 9)
    fails("XUIDataList", function() list:SetData(XDataList()) end)
    provider:SetDataSource(row)
    list:SetData(provider)
    same(list.Size, 100000)
    list:SetData(provider)
    assert(not provider.IsLazy and list.Size == 0 and list.EndIndex == -1)

    local bare = load([[{"name": "Bare", "rect": {}, "components": [{"class": "ScrollView", "content": "C"}, {"class": "XRingList"}], "children": [{"name": "C", "rect": {}}]}]])
    bare:GetComponent("XRingList"):SetData(items(3))
    frame(0.02, 2)
    same(select(2, logged():gsub("Bare", "")), 1)
end

function ItemFunctionsMayDoAnything()
    for _, class in ipairs {"XRingList", "XRingMap"} do
        for _, destroys in ipairs {false, true} do
            local list = ring(class, class == "XRingMap" and [["verticalCellCount": 50]] or nil)
            local object = list.object
            list:SetData(items(50, function(index)
                if index == 2 and destroys then object:DestroyNow() end
                if index == 2 and not destroys then list:SetData(items(50, function() return row("new") end)) end
                return row("old")
            end))
            frame(0.02, 2)
            if not destroys then
                same(object.transform:Find("Content/template_3").object:GetComponent("Label").text, "new")
            end
        end
    end
end

function Selection()
    local plain = load([[{"name": "Plain", "rect": {}, "components": [{"class": "XList", "mItemTemplate": "template"}], "children": []] .. CELL:gsub("Content/", "") .. "]}")
    for _, list in ipairs {ring("XRingList"), plain:GetComponent("XList")} do
        local allows, asked = false, 0
        list:SetData(items(5))
        frame()
        list:SetToggleCallback(function() error("on purpose") end)
        toggle(list:GetItemAt(2))
        assert(list:GetSelectIndex() == 0 and logged():find("on purpose"))
        list:SetToggleCallback(function(item) asked = asked + 1; assert(item.actionParam == item.index); return allows end)
        toggle(list:GetItemAt(2))
        assert(list:GetSelectIndex() == 0 and isOn(list:GetItemAt(0)) and list:GetData().Size == 5)
        allows = true
        list:SetSelectIndex(77)
        toggle(list:GetItemAt(2))
        toggle(list:GetItemAt(2))
        assert(asked == 2 and isOn(list:GetItemAt(2)) and not isOn(list:GetItemAt(0)))
        list:SetToggleCallback(function() list:SetSelectIndex(1); return false end)
        toggle(list:GetItemAt(3))
        assert(list:GetSelectIndex() == 1 and isOn(list:GetItemAt(1)), "it has chosen itself")
        list:SetToggleCallback(function() list:SetData(items(5)); return false end)
        toggle(list:GetItemAt(3))
        frame()
        assert(isOn(list:GetItemAt(1)) and not isOn(list:GetItemAt(3)), "it was filled while the callback was asked")
        list:SetToggleCallback(function() return true end)
        list:SetMultiSelect(true)
        for _, index in ipairs {1, 3, 4, 1} do toggle(list:GetItemAt(index)) end
        assert(list:GetSelectIndexList().Size == 2 and isOn(list:GetItemAt(3)) and not isOn(list:GetItemAt(1)))
        list:SetToggleCallback(function() list.object:DestroyNow(); return true end)
        toggle(list:GetItemAt(0))
    end
end

function ADropDownShowsWhatIsChosen()
    local object = load([[{"name": "D", "rect": {}, "components": [{"class": "XDropDown", "m_TitleGroup": "Title", "m_List": "List", "m_Mask": "Mask"}], "children": [
        {"name": "Mask", "rect": {}, "components": [{"class": "XButton"}]},
        {"name": "Title", "rect": {}, "components": [{"class": "Label"}, {"class": "XUIGroup", "mUIList": ["Title:Label"]}]},
        {"name": "List", "rect": {}, "components": [{"class": "XList", "mItemTemplate": "List/template"}], "children": []] .. CELL:gsub("Content/", "List/") .. "]}]}")
    local drop, title, allows = object:GetComponent("XDropDown"), object.transform:Find("Title").object:GetComponent("Label"), false
    drop:SetData(items(4))
    drop:SetToggleCallback(function() drop:SetData(items(4)); return allows end)
    for _, case in ipairs {{2, 0}, {2, 2}, {3, 3}} do
        allows = case[1] == case[2]
        drop:SetExpand(true)
        toggle(drop:GetList():GetItemAt(case[1]))
        assert(title.text == tostring(case[2]) and drop:GetSelectIndex() == case[2] and isOn(drop:GetList():GetItemAt(case[2])))
        assert(drop:GetList().IsVisible ~= allows)
    end
    drop:SetExpand(true)
    drop:GetList():SetVisible(false)  -- by a script that shows something else there
    drop:GetTitleGroup():callClickCallback(XClickParam(title.object))
    assert(drop:GetList().IsVisible, "one tap on the title opens it again")
    object:SetActive(false)
    object:SetActive(true)
    assert(not object.transform:Find("Mask").object.activeSelf, "nothing covers the window that comes back")
end

function ARingMapShowsWhatTouchesItsView()
    local map, content = ring("XRingMap", [["verticalCellCount": 100, "horizontalCellCount": 100]])
    map:SetData(items(10000))
    math.randomseed(13)
    for _ = 1, 25 do
        local x, y, shown = math.random(0, 480) * 20, math.random(0, 180) * 20, {}
        content.anchoredPosition = Vector2(-x, y)
        frame()
        for i = 1, content.childCount - 1 do
            local cell = content:GetChild(i).object:GetComponent("XRingCell")
            if cell.scrollDataIndex >= 0 then shown[cell:GetData().uiParam] = true end
        end
        for index = 0, 9999 do
            local left, top = index % 100 * 100, index // 100 * 40
            same((shown[index] or false), (left <= x + 300 and left + 100 >= x and top <= y + 300 and top + 40 >= y))
        end
    end
end

function AViewThatHasGrownWhileItWasHiddenIsFull()
    for class, rows in pairs {XRingList = [["cellItemCount": 1]], XRingMap = [["verticalCellCount": 100]]} do
        local list, content = ring(class, rows)
        list:SetData(items(100))
        frame()
        list.object:SetActive(false)
        list.transform.sizeDelta = Vector2(300, 401)
        list.object:SetActive(true)
        frame()
        local shown = 0
        for i = 1, content.childCount - 1 do
            if content:GetChild(i).object:GetComponent("XRingCell").scrollDataIndex >= 0 then shown = shown + 1 end
        end
        assert(shown == 11, class .. " shows " .. shown)
    end
end

function ManySmallCellsComeByThemselves()
    local list = ring("XRingList", [["cellItemCount": 20]])
    list:SetData(items(500))
    frame(0.02, 4)
    assert(list:GetShowCount() == 160, list:GetShowCount())
    list:SkipToIndex(499)
    frame(0.02, 4)
    assert(list.StartIndex <= 340 and list.EndIndex == 499)
end

function TilesInOnePlaceStayOutOfView()
    for _, gap in ipairs {-40, -1000} do
        local map, content = ring("XRingMap", ([["verticalCellCount": 20000, "verticalCellSpace": %d]]):format(gap))
        map:SetData(items(20000))
        assert(content.childCount < 350, content.childCount)
        map.object:DestroyNow()
    end
end

function AMovedMapComesToRest()
    local map, content = ring("XRingMap", [["verticalCellCount": 100, "horizontalCellCount": 100]])
    map.object:AddComponent("Image")
    map.transform:SetParent(XUIManager.cacheUIRoot.transform, false)
    map:SetData(items(10000))
    press(Vector2(960, 440))
    frame()
    for y = 460, 560, 20 do move(Vector2(960, y)); frame() end
    release(Vector2(960, 560))
    frame()
    local before = content.anchoredPosition.y
    frame()
    assert(content.anchoredPosition.y > before)
    map:MoveToAnchoredPosition(-2000, 2000)
    frame(0.02, 5)
    same(content.anchoredPosition, Vector2(-2000, 2000))
end

function PagesTurnAlongTheList()
    for _, case in ipairs {{0, 60, 5}, {3, -60, 5}, {-60, 3, 6}, {60, 3, 4}} do
        local list = ring("XRingList", [["mMovement": 0, "mDragEffect": "PageByPage"]])
        list:SetData(items(20))
        list:SkipToIndex(5)
        local event, target = PointerEvent(), 5
        list:SetMoveStartCallback(function(index) target = index end)
        event.delta = Vector2(case[1], case[2])
        list:OnBeginDrag(event)
        assert(target == case[3], target)
    end
end

function ColumnsFollowTheWidth()
    local list = ring("XRingList", [["cellItemSpace": 10]], "XRingListColumnsFitter")
    for _, case in ipairs {{500, 4, 33}, {120, 1, 33}, {320, 3, 10}} do
        list.transform.sizeDelta = Vector2(case[1], 300)
        frame()
        assert(list.cellItemCount == case[2] and list.cellItemSpace == case[3])
    end
end

-- Whatever happens while the cells come in, and also when one of them grows, they stand on the arc of the view in the end.
function AnArcBendsTheCellsOfARingList()
    for _, growth in ipairs {1.5, -1} do
        local list, content = ring("XRingList", [["mMovement": 0]], "XRingListEffect1", growth)
        list:SetData(items(30))
        frame()
        local effect = list.object:GetComponent("XRingListEffect1")
        for _, act in ipairs {
            function() end, function() list:SetDirty() end, function() list:SetSelectIndex(2) end,
            function() effect:StartTween() frame(0.1) effect:StartTween() end,
            function() effect:StartTween() frame(0.1) list:SkipToIndex(5) end,
            function() effect:StartTween() frame(0.1) content.anchoredPosition = Vector2(-130, 0) end,
        } do
            act()
            frame(0.1, 8)
            for index = list.StartIndex, list.EndIndex do
                local cell = list:GetItemAt(index).transform
                local x, grown = math.max(index * 100 + content.anchoredPosition.x, 0), (cell.localScale.x - 1) / 2
                local place = cell.anchoredPosition + content.anchoredPosition + Vector2(100, -40) * grown
                assert(math.abs(place.x - x) < 0.01 and math.abs(place.y + 40 * (384 - x) / 384) < 0.01, index .. " at " .. tostring(place))
            end
        end
    end
end

function StripesAndSlidesOfAPlainList()
    local list = load([[{"name": "List", "rect": {}, "components": [{"class": "XList", "mItemTemplate": "Item"},
        {"class": "XListCellBGModifyer", "cycle": 2, "cycleStyle": [true, false]}, {"class": "XListEffect2", "mCellWidth": 100}],
        "children": [{"name": "Item", "rect": {}, "components": [{"class": "XUIGroup"}], "children": [{"name": "Stripe", "rect": {}}]}]}]]):GetComponent("XList")
    local data = XUIDataList()
    for _ = 1, 4 do data:Add(XUIDataList()) end
    list:SetData(data)
    list.object:GetComponent("XListEffect2"):StartTween(2)
    for _ = 1, 30 do frame() end
    for index, x in pairs {[0] = 0, 0, 201, 301} do
        local item = list:GetItemAt(index).transform
        assert(item:Find("Stripe").object.activeSelf == (index % 2 == 0) and item.anchoredPosition.x == x, index)
    end
end

-- The mark slides in 0.2 seconds. Meanwhile the list moves, or what was selected goes.
function AMarkSlidesToWhatIsSelected()
    for _, goes in ipairs {false, true} do
        local function item(name, x) return ([[{"name": "%s", "rect": {"anchoredPosition": [%d, 0]}, "components": [
            {"class": "XToggleUIGroup", "checkMarkGO": "%s/On"}], "children": [{"name": "On", "rect": {"anchoredPosition": [5, 0]}}]}]]):format(name, x, name) end
        local list = load(([[{"name": "List", "rect": {}, "components": [{"class": "XListEffect1"}, {"class": "HorizontalLayoutGroup"}],
            "children": [%s, %s]}]]):format(item("A", 0), item("B", 140)))
        local from, to = list.transform:Find("A"), list.transform:Find("B")
        local mark, layout = to:Find("On"), list:GetComponent("HorizontalLayoutGroup")
        list:GetComponent("XListEffect1"):OnSelectNewToggle(to.object:GetComponent("XToggleUIGroup"), from.object:GetComponent("XToggleUIGroup"))
        local start = mark.localPosition.x
        assert(start == -135 and not layout.enabled, start)
        frame(0.05, 2)
        assert(mark.localPosition.x > start and mark.localPosition.x < 5)
        list.transform.localPosition = Vector3(0, 300, 0)
        if goes then to.object:DestroyNow() end
        frame(0.05, 6)
        assert(goes or mark.localPosition == Vector3(5, 0, 0))
        assert(layout.enabled)
    end
end

function TreesKeepTheirNodes()
    local tree = load([[{"name": "Tree", "rect": {}, "components": [{"class": "XTree", "mTemplateList": ["N"], "cellSpace": 2}], "children": [
        {"name": "N", "rect": {}, "components": [{"class": "XTreeNode", "mTitleHeight": 10, "backgroudGO": "N/Off", "checkMarkGO": "N/On"}],
         "children": [{"name": "Off", "rect": {}}, {"name": "On", "rect": {}}]}]}]]):GetComponent("XTree")
    local function node(name, ...)
        local provider = XTreeProvider(select("#", ...) > 0, false, false)
        provider:SetTitleData(XUIDataList(name))
        for _, child in ipairs {...} do provider:Add(child) end
        return provider
    end
    tree:SetData(node("root", node("a", node("b", node("c"), node("d"))), node("e")))
    tree:SetToggleCallback(function(item) return item.actionParam ~= "d" end)
    local a, e = tree:getTreeNodeAt(0), tree:getTreeNodeAt(1)
    toggle(a)
    local b = a:getTreeNodeAt(0)
    assert(not tree.selectNode and a.Size.y == 26)
    toggle(b)
    assert(tree:GetSelectData() == "c" and isOn(a) and isOn(b) and b.Size.y == 40)
    assert(not tree:OnNodeToggleClick(b:getTreeNodeAt(1)) and isOn(b:getTreeNodeAt(0)))
    tree:SetToggleCallback(function() error("on purpose") end)
    toggle(e)
    assert(not e.isSelected and isOn(a) and logged():find("on purpose"))
    tree:SetToggleCallback(nil)
    toggle(e)
    assert(e.isSelected and not isOn(a) and not isOn(b))
    local d = b:getTreeNodeAt(1)
    tree:SetToggleCallback(function() tree.selectNode = d; return false end)
    tree:OnNodeToggleClick(b:getTreeNodeAt(0))
    assert(d.isSelected and isOn(d) and isOn(b) and not isOn(e), "it has chosen itself")
    tree:SetToggleCallback(function() tree:TryMoveUpdate(e); return false end)
    toggle(e)
    assert(d.isSelected and isOn(d) and not isOn(e), "it was laid out while the callback was asked")
end

function NumberChoosers()
    local chooser = load([[{"name": "N", "rect": {}, "components": [{"class": "Label"}, {"class": "XTextItem"}, {"class": "Slider"},
        {"class": "XNumInputGroup", "m_NumTxt": ".", "m_NumSlider": ".", "isInfinite": true}]}]]):GetComponent("XNumInputGroup")
    local label, slider, heard = chooser.object:GetComponent("Label"), chooser.object:GetComponent("Slider"), ""
    chooser:SetInputLimit(1, 100)
    chooser:SetChangeCallback(function(number) heard = heard .. number .. " " end)
    chooser:SetOverMaxNumCallback(function() heard = heard .. "over " end)
    chooser:SetData(9)
    slider.value = 2.5
    chooser:OnAddTenBtnClick()
    chooser:OnAddOneBtnClick()
    chooser:SetValue(50, 4)
    assert(heard == "1 2 9 over " and label.text == "4/4", heard)
    chooser:SetMaxValue(3)
    assert(heard == "1 2 9 over 3 " and label.text == "3/3" and chooser:GetCurrentNum() == 3, "fewer can be had now")
    chooser:SetInputLimit(2147483647, -1)
    slider.value = 2
    chooser:SetInputLimit(5, 3)
    assert(logged():find("max value is less than min value"))
    chooser:OnAddOneBtnClick()
    same(label.text, "2147483647/-1")
end
