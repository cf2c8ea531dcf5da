-- Fixture: ScriptMessageTest

function AreReadByPropertyName()
    assert(enter.ForceId == -7 and enter.IsRole == false and enter.SummaryOneOfCase == 15)
    assert(enter.RoleSummary == nil and enter.Summary.AoiMoveNotify.Speed == 1.5)

    assert(#enter.Buff == 2 and enter.Buff.Count == 2 and enter.Buff[0].ElementId == 11)
    assert(not pcall(function() return enter.Buff[2] end) and not pcall(function() return enter.Buff[-1] end))
    for i, buff in pairs(enter.Buff) do same(buff.ElementId, 11 + i) end
    for role, state in pairs(enter.CommonStateSummary.PlayerState) do assert(role == -1 and state == 6) end
    same(enter.CommonStateSummary.PlayerState[-1], 6)

    for i = 1, 2 do  -- also when the name is known
        local ok, message = pcall(function() return enter.force_id end)
        assert(not ok and message:find('AOICreatureDetail has no property "force_id"', 1, true), message)
    end
    assert(not pcall(function() enter.ForceId = 1 end))

    local move, buffs = enter.Summary.AoiMoveNotify, enter.Buff
    enter = nil
    collectgarbage()
    assert(move.Id == -1 and buffs[1].ElementId == 12, "parts keep the whole message")
end

function EnumerationsAreKnownByName()
    for name, found in pairs {
        gold = CurrencyType.Gold == 1 and CurrencyType.Silver == nil,
        digits = ErrorId.ReserveErrorId0 and MessageId.ClientRoleLogin == 10008,
        tables = TableName.ItemProp == 2 and ItemPropColumnName.ItemPropAmount == 5 and TableOp.Delete == 2,
        lowerCase = TrapStatus.Triggered == 1,
        both = SceneType.Home == 4 and SceneType.HomeOutSide == 4 and SceneType.Train == 14,  -- the world's names, too
    } do
        assert(found, name)
    end
end
