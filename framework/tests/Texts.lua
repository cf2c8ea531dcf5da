-- Fixture: ScriptTest

function FormatFillsPlaceholders()
    local cases = {
        {"12%", "{0}%", 12}, {"0007 -0007", "{0:0000} {1:0000}", 7, -7},
            {"FF 00FF -A", "{0:X} {0:X4} {1:X}", 255, -10},
        {"12.05 12.5 12", "{0:.00} {1:.0} {2:.}", 12.05, 12.5, 12.4}, {"1.50000", "{0}", 1.5},
            {"1.0", "{0:.0}", 0.96},
        {"-0.50 0.0 003", "{0:.00} {1:.0} {2:000}", -0.5, -0.04, 3},
        {"a_0", "{0}_{1}", "a"}, {"a{b}}", "a{{b}}", 1}, {"()", "({4})", 1}, {"()", "({0})", true},
        {"8070450532247928833 don't have seat 3", "{0} don't have seat {1}", 0x7000000000000001, 3},
        {"a1b2c3d4", "a{0}b{1}c{2}d{3}", 1, 2, 3, 4}, {"2.00000", "{0:F2}", 2.0},
        {"-9223372036854775808", "{0}", math.mininteger}, {"1000000000000000000000.0", "{0:.0}", 1e21},
    }
    for _, case in ipairs(cases) do
        local text = StrExt.Format(table.unpack(case, 2))
        assert(text == case[1], text .. " instead of " .. case[1])
    end
    for _, format in ipairs {"a{0", "a{", "{0:00"} do
        fails("A placeholder has no end", function() StrExt.Format(format, 1) end)
    end
    fails("An argument of the format is nothing", function() StrExt.Format("{0}", nil) end)
end

function BuildersAreEmptiedInPlace()
    local builder = StringBuilder("a")
    builder:Append(5)
    assert(builder:ToString() == "a5" and builder.Length == 2)
    builder:Empty()
    same(builder:ToString(), "")
end

function CellsBecomeLists()
    local function join(list)
        local items = {}
        for i = 0, (list.Size or list.Count) - 1 do items[#items + 1] = tostring(list[i]) end
        return table.concat(items, " ")
    end
    assert(join(ConvertUtil.ConvertToIntList("1;x; +3", ";")) == "1 0 3" and logged() == "ErrorParse:x\n")
    same(join(ConvertUtil.ConvertToFloatList("1.5,-2", ",")), "1.5 -2.0")
    same(join(ConvertUtil.ConvertToStrList("a||b", "|")), "a  b")
    same(join(ConvertUtil.ConvertToArrary("a,b", ",")), "a b")
    assert(ConvertUtil.ConvertToArrary(nil, ",").Count == 0
        and ConvertUtil.ConvertToArrary("-1", ",")[0] == "-1")
    local lists = ConvertUtil.ConvertToListList("1_2|-1|3", "|", "_")
    assert(lists.Count == 3 and join(lists[0]) == "1 2" and lists[1] == nil and lists[2][0] == 3)
    same(ConvertUtil.ConvertToVector3("1,2.5,-3"), Vector3(1, 2.5, -3))
    fails("no x, y and z", function() ConvertUtil.ConvertToVector3("1,2") end)
    for _, none in ipairs {"", "-1"} do
        assert(ConvertUtil.ConvertToIntList(none, ";") == nil
            and ConvertUtil.ConvertToListList(none, "|", ";") == nil)
        assert(ConvertUtil.ConvertToStrList(none, ";") == nil
            and ConvertUtil.ConvertToMap(none, ";") == nil)
    end
    same(ConvertUtil.ConvertToIntList(nil, ";"), nil)
    same(join(ConvertUtil.ConvertToIntList("1；2", "；")), "1 2")
    same(join(ConvertUtil.ConvertToArrary("甲；乙", "；")), "甲 乙")
end

function CellsBecomePairs()
    local function pairsOf(list)
        local texts = {}
        for i = 0, list.Size - 1 do texts[i + 1] = list[i]
            and list[i].key .. "=" .. list[i].value or "none" end
        return table.concat(texts, " ")
    end
    same(pairsOf(ConvertUtil.ConvertToKVList("1_2;3_4;;5", ";", "_")), "1=2 3=4 none 5=0")
    same(pairsOf(ConvertUtil.ConvertToKVList_KI_VF("1_2.5;5", ";", "_")), "1=2.5 5=5.0")
    same(pairsOf(ConvertUtil.ConvertToStrKVList("a_b;c", ";", "_")), "a=b c=")
    fails('"x" is not', function() ConvertUtil.ConvertToMap("1_x", "_") end)
    local pair = XKeyValueVO(1, 2)
    pair.value = 7
    assert(pair.key == 1 and pair.value == 7 and XKeyValueVO().key == 0)
end
