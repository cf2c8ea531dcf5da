-- The title screen. Should the scripts fail, it opens without this one, so its texts stand in its template.

local Account = require("Net.Account")
local Line = require("Net.Line")

local UI_LoginIn = Class("UI_LoginIn")

function UI_LoginIn:OnSetParent(config)
    config.uiLayer = UILayer.Bottom
    config.uiType = UIType.fullScreen
end

function UI_LoginIn:InitWindow(window)
    self.notice = window.transform:Find("Notice").object:GetComponent("Label")
    self.onLanguage = function() self:ShowNotice() end
    window:GetUI("Start"):SetClickCallback(function() Line.Open() end)
    window:GetUI("Settings"):SetClickCallback(function() XUIManager.OpenWindow("UI_Settings") end)
    window:GetUI("Quit"):SetClickCallback(function() self:AskToQuit() end)
end

function UI_LoginIn:OnOpenWindow()
    self:ShowNotice()
end

function UI_LoginIn:RegistWindow()
    SettingFacade.AddLanguageTypeSettingDataChangedEvent(self.onLanguage)
end

function UI_LoginIn:UnRegistWindow()
    SettingFacade.RemoveLanguageTypeSettingDataChangedEvent(self.onLanguage)
end

function UI_LoginIn:ShowNotice()
    Account.FetchNotice(function(notice)
        if not XUIManager.IsWindowOpened("UI_LoginIn") then return end
        self.notice.text = ("%s  ·  %s"):format(notice.title or "", notice.content or "")
    end)
end

function UI_LoginIn:AskToQuit()
    UI_Alert.ShowCommonOKCancel(LangFacade.GetLang("LoginTips031"), nil, nil, function(answer)
        if answer == 1 then GameUtil.QuitGame() end
    end)
end

return UI_LoginIn
