-- The title screen. Should the scripts fail, it opens without this one, so its texts stand in its template.

local UI_LoginIn = Class("UI_LoginIn")

function UI_LoginIn:OnSetParent(config)
    config.uiLayer = UILayer.Bottom
    config.uiType = UIType.fullScreen
end

function UI_LoginIn:InitWindow(window)
    window:GetUI("Start"):SetClickCallback(function() XUIManager.JumpWindow("UI_Main") end)
    window:GetUI("Quit"):SetClickCallback(function() self:AskToQuit() end)
end

function UI_LoginIn:AskToQuit()
    UI_Alert.ShowCommonOKCancel(LangFacade.GetLang("LoginTips031"), nil, nil, function(answer)
        if answer == 1 then GameUtil.QuitGame() end
    end)
end

return UI_LoginIn
