-- Fixture: ScriptTest

function ADataListHoldsAnything()
    local list, other = XDataList(), XDataList()
    for _, item in ipairs {1, "a", other} do list:Add(item) end
    list:AddAt(10, "end")
    list:AddAt(1, "new")
    assert(list.Size == 5 and #list == 5 and list[1] == "new" and list:GetItemAt(4) == "end"
        and list[3] == other)
    list:RemoveAt(-1)
    list:RemoveAt(5)
    list:Remove("new")
    list:Remove("absent")
    assert(list.Size == 4 and list:IntIndexOf(1) == 0 and list:IndexOf("end") == 3
        and list:IndexOf(2) == -1)
    fails("outside the list of 4", function() return list:GetItemAt(4) end)
    fails("outside the list of 4", function() list:SetItemAt(4, 1) end)
    list[0] = 5
    assert(list:IndexOf(5.0) == 0 and list:GetAllItem().size == 4)
    list:SetSize(6)
    assert(list[5] == nil and list.Size == 6)
    list:SetSize(1)
    list:Add(ConvertUtil.ConvertToArrary("x,y", ","))  -- one of our lists stands for its items
    list:Add({"z"})                                    -- a script's table is an item
    assert(list.Size == 4 and list[2] == "y" and list[3][1] == "z")
end

function ALazyListAsksEachTime()
    local list, calls = XUIDataList("param"), 0
    list:Add("stored")
    list:SetDataSourceSize(100)
    assert(list.Size == 1 and not list.IsLazy and list.uiParam == "param")
    list:SetDataSource(function(index) calls = calls + 1 return index * 2 end)
    assert(list.IsLazy and list.Size == 100 and list:GetItemAt(42) == 84 and list[42] == 84
        and calls == 2)
    list:Add(1)
    list:AddInt(1)
    list:Add(ConvertUtil.ConvertToArrary("x,y", ","))
    list:SetSize(3)
    same(logged(), ("lazy XUIDataList cannot Add\n"):rep(3) .. "lazy XUIDataList cannot SetSize\n")
    list:Clear()
    assert(list.uiParam == nil and list.Size == 100)
    list:SetDataSource(nil)
    same(list.Size, 0)
    list:AddStr("text")
    same(list[0], "text")
end

function TreesFindAndSelect()
    local root = XTreeProvider()
    for _, names in ipairs {{"a", "b"}, {"c"}, {}} do
        local branch = XTreeProvider(true, false, false)
        root:Add(branch)
        for _, name in ipairs(names) do
            local leaf = XTreeProvider(false, false, false)
            leaf.uiParam = name
            branch:Add(leaf)
        end
    end
    local seen = ""
    assert(not root:FindNode(function(leaf) seen = seen .. (leaf.uiParam or "-") return false end)
        and seen == "abc-")
    assert(root:FindNode(function(leaf) return leaf.uiParam == "b" end))

    root:SelectFirst()
    assert(root[0].expand and root[0][0].expand and root[0][0].select and not root[0].select
        and not root.expand)
    root:SelectItem({1, 5})
    assert(root[1].select and root[1].expand and not root[1][0].select)
    local leaf = root[0][1]
    XTreeProvider():SelectItem(leaf)
    assert(leaf.select and leaf.expand and root.expand and leaf:GetParent() == root[0]
        and not leaf.isTrunk)
    fails("A tree holds nodes alone", function() root:Add("text") end)
    fails("A tree holds nodes alone", function() root:SetItemAt(0, nil) end)
    same(root.Size, 3)
    root:SetTitleData(XUIDataList("title"))
    same(root:GetTitleData().uiParam, "title")
end

function SentinelsKeepTheirIdentity()
    local all = {XUIValue.None, XUIValue.DisVisible, XUIValue.Visible, XUIValue.Disable, XUIValue.Enable,
        XUIValue.NormalColor, XUIValue.Gray}
    local list, count = XDataList(), 0
    for _, value in ipairs(all) do list:Add(value) end
    for i = 0, 6 do assert(list:IndexOf(list[i]) == i and list[i] == all[i + 1]) count = count + 1 end
    assert(count == 7 and XUIValue.Gray == all[7])
end
