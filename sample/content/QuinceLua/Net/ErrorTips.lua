-- Tells the player of the errors that the server reports, but for those that end the session.

local Line = require("Net.Line")

local TEXTS = {
    [ErrorId.CastFailSkillInCd] = "error_not_ready",
    [ErrorId.CastFailSkillChargePointNotEnough] = "error_not_ready",
    [ErrorId.CastFailSkillInvalidTarget] = "commonSkillTips001",
    [ErrorId.ServerBusy] = "net_slow",
    [ErrorId.TooManyRoles] = "error_role_count",
    [ErrorId.RoleNameExists] = "error_name_taken",
    [ErrorId.InvalidRoleName] = "error_name",
    [ErrorId.HomeNotExists] = "error_no_home",
    [ErrorId.NoWildDigCount] = "error_picked",
    [ErrorId.PlayerWildDigCd] = "error_busy",
    [ErrorId.PlayerInteracting] = "error_busy",
    [ErrorId.InvalidMercenaryId] = "error_hired",
    [ErrorId.DynamicObjectTooFar] = "error_far",
}
-- What the player sees anyway.
local SILENT = {[ErrorId.CastFailRoleDeadOrNotInScene] = true}

local ErrorTips = {}

function ErrorTips.Init()
    GlobalEventListener.AddListener(GlobalEventDefine.On_ErrorCode, function(errorId)
        if Line.ENDINGS[errorId] or SILENT[errorId] then return end
        XUIManager.OpenWindow("UI_ErrorTips", LangFacade.GetFormatLang(TEXTS[errorId] or "error_other", {errorId}))
    end)
end

return ErrorTips
