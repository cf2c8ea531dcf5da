-- Tells the player of the errors that the server reports.

local TEXTS = {
    [ErrorId.InvalidAuthToken] = "error_token",
    [ErrorId.TooManyRoles] = "error_role_count",
    [ErrorId.RoleNameExists] = "error_name_taken",
    [ErrorId.InvalidRoleName] = "error_name",
}

local ErrorTips = {}

function ErrorTips.Init()
    GlobalEventListener.AddListener(GlobalEventDefine.On_ErrorCode, function(errorId)
        XUIManager.OpenWindow("UI_ErrorTips", LangFacade.GetFormatLang(TEXTS[errorId] or "error_other", {errorId}))
    end)
end

return ErrorTips
