-- What the server hears of a fight: a request for each press that counts, and no more.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local Fight = dofile(Harness.folder .. "/../support/Fight.lua")
local protobuf = require("protobuf")
local CAST, STOP, FILL = 30011, 30104, 30114
local SKILLS = Fight.SKILLS

Steps.LogIn()
local battle, own = ModuleFacade.GetModule("BattleModule"), EntityAPI.GetMaster()

-- All that has come since the last call must be these: {id} or {id, name, fields}.
local function expect(...)
    Steps.Frames(40)
    local heard = {}
    for _, message in ipairs(Steps.Order("received").messages or {}) do
        if message.id == CAST or message.id == STOP or message.id == FILL then heard[#heard + 1] = message end
    end
    assert(#heard == select("#", ...), #heard .. " requests")
    for i, wanted in ipairs({...}) do
        assert(heard[i].id == wanted[1] and (heard[i].sequence ~= 0) == (wanted[1] == CAST), heard[i].id)
        if wanted[2] then assert(heard[i].content == Steps.Base64(protobuf.encode("scene." .. wanted[2], wanted[3])), i) end
    end
end
local function aimed(from, fields)
    local point = from + own.skillIndicatorComponent:GetTargetDir()
    fields.target_x, fields.target_y = point.x, point.z
    return fields
end

---- After a pursuit, and from the queue

local monster = Fight.Engage()
own:ShowIndicator(SKILLS.Area)
own:SetIndicatorDirectionOrAim(Vector2(0.5, 0.25), true)
assert(not battle:RequestCastSkill(SKILLS.Area), "the attack is not over yet")
own:HideIndicator()
expect({CAST}, {CAST, "CastSkillCommand", aimed(own.fightPosition, {skill_id = SKILLS.Area})})

---- A charge is let go of at its target, or given up

own:ShowIndicator(SKILLS.Bolt)
battle:StopFillCast()
battle:StopCastSkill()
own:HideIndicator()
expect({FILL, "FillCastCommand", aimed(own.displayPosition, {target_id = monster.id})}, {STOP})

---- A hand aim at nobody

own:ShowIndicator(SKILLS.Bolt)
own:SetIndicatorDirectionOrAim(Vector2(0.7, 0.7), true)
Steps.Frames()
assert(not battle:RequestCastSkill(SKILLS.Bolt))
own:HideIndicator()
Steps.Tip(LangFacade.GetLang("commonSkillTips001"))
expect()

---- A request that ends in an error is not sent again, and leaves the player free

Fight.AwaitReady("Buff")
Harness.AllowErrors({"RoleNotLogin"})
Steps.Order("fail", {id = CAST, error = ErrorId.RoleNotLogin})
Steps.Tap("UI_Main/Skills/Buff")
expect({CAST})
assert(EntityAPI.CanMove(own) and not battle:IsPreCastSkill())
Fight.Cast("Buff")
Harness.Quit(0)
