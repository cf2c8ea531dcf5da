-- Where the player is when no other screen is open.

local Line = require("Net.Line")
local Settings = require("Setting.Settings")

local UI_Main = Class("UI_Main")

function UI_Main:OnSetParent(config)
    config.uiLayer = UILayer.Bottom
    config.uiType = UIType.fullScreen
end

function UI_Main:InitWindow(window)
    self.window = window
    self.welcome = window:GetUI("Welcome")
    window:GetUI("Language"):SetClickCallback(function() self:NextLanguage() end)
    window:GetUI("Shot"):SetClickCallback(function() self:TakeScreenShot() end)
    window:GetUI("News"):SetClickCallback(function() self:ShowNews() end)
    window:GetUI("Widgets"):SetClickCallback(function() XUIManager.OpenWindow("UI_Widgets") end)
end

function UI_Main:OnSetParam(roleName)
    self.roleName = roleName or self.roleName
end

function UI_Main:OnOpenWindow()
    self:Greet()
    local place = self.welcome.transform
    place.localScale = Vector3(0.6, 0.6, 1)
    XTween.DOScale(place, Vector3(1, 1, 1), 0.4)
end

function UI_Main:Greet()
    self.welcome:SetData(LangFacade.GetFormatLang("main_welcome", {self.roleName or ""}))
end

function UI_Main:NextLanguage()
    Settings.Set("Language", Settings.Get("Language") % Settings.LANGUAGE_COUNT + 1)
    self:Greet()
end

function UI_Main:TakeScreenShot()
    ScreenShotFacade.GetScreenShotAndSaveToAlbum(function(isSaved, path)
        local text = isSaved and LangFacade.GetFormatLang("main_shot_saved", {path}) or LangFacade.GetLang("main_shot_failed")
        XUIManager.OpenWindow("UI_ErrorTips", text)
    end)
end

function UI_Main:ShowNews()
    self.window:OpenChildWindow(self.window.transform:Find("Inside"), "UI_News")
end

-- The close button asks first, and the window stays open until the player has agreed.
function UI_Main:OnClickClose()
    UI_Alert.ShowCommonOKCancel(LangFacade.GetLang("main_leave"), nil, nil, function(answer)
        if answer == 1 then Line.Leave() end
    end)
    return false
end

return UI_Main
