-- Where the player is when no other screen is open.

local UI_Main = Class("UI_Main")

function UI_Main:OnSetParent(config)
    config.uiLayer = UILayer.Bottom
    config.uiType = UIType.fullScreen
end

function UI_Main:InitWindow(window)
    self.window = window
    self.welcome = window:GetUI("Welcome")
    window:GetUI("News"):SetClickCallback(function() self:ShowNews() end)
end

function UI_Main:OnOpenWindow()
    self.welcome:SetData(LangFacade.GetLang("PackageDownloadingText"))
    local place = self.welcome.transform
    place.localScale = Vector3(0.6, 0.6, 1)
    XTween.DOScale(place, Vector3(1, 1, 1), 0.4)
end

function UI_Main:ShowNews()
    self.window:OpenChildWindow(self.window.transform:Find("Inside"), "UI_News")
end

-- The close button asks first, and the window stays open until the player has agreed.
function UI_Main:OnClickClose()
    UI_Alert.ShowCommonOKCancel(LangFacade.GetLang("main_leave"), nil, nil, function(answer)
        if answer == 1 then XUIManager.JumpWindow("UI_LoginIn") end
    end)
    return false
end

return UI_Main
