-- Fixture: ScriptMessageTest

function AreReadByPropertyName()
    assert(enter.ForceId == -7 and enter.IsRole == false and enter.SummaryOneOfCase == 15)
    assert(enter.RoleSummary == nil and enter.Summary.AoiMoveNotify.Speed == 1.5)

    assert(#enter.Buff == 2 and enter.Buff.Count == 2 and enter.Buff[0].ElementId == 11)
    assert(not pcall(function() return enter.Buff[2] end) and not pcall(function() return enter.Buff[-1] end))
    for role, state in pairs(enter.CommonStateSummary.PlayerState) do assert(role == -1 and state == 6) end
    assert(enter.CommonStateSummary.PlayerState[-1] == 6)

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
