-- Floats over everything for a moment and shows its parameter: a text, which answers the player, or a row of a text and its
-- picture, which tells of a gain. What comes meanwhile waits, an answer never for a gain that is not shown yet. The middle of the
-- screen's upper edge is its own, so it covers neither a window nor the HUD.

local SECONDS = 2.5
local HURRIED = 0.8  -- a gain, while others wait

local UI_ErrorTips = Class("UI_ErrorTips")

function UI_ErrorTips:OnSetParent(config)
    config.uiLayer = UILayer.Alert
    config.uiType = UIType.other
end

function UI_ErrorTips:InitWindow(window)
    self.window, self.tips = window, {}  -- the first one is shown
end

function UI_ErrorTips:OnSetParam(tip)
    local text, picture = tip, nil
    if type(tip) == "userdata" then text, picture = tip:GetItemAt(0), tip:GetItemAt(1) end
    for _, known in ipairs(self.tips) do
        if known.text == text then return end
    end
    local place = #self.tips + 1
    while not picture and place > 2 and self.tips[place - 1].picture do place = place - 1 end
    table.insert(self.tips, place, {text = text, picture = picture})
end

function UI_ErrorTips:OnOpenWindow()
    if not self.timer then
        self:Show()
    elseif not self.isHurried and self:IsHurried() then
        self:GoOnAfter(HURRIED)
    end
end

function UI_ErrorTips:IsHurried() return #self.tips > 1 and self.tips[1].picture ~= nil end

function UI_ErrorTips:Show()
    local tip = self.tips[1]
    local text, picture = self.window:GetUI("Text"), self.window.transform:Find("Panel/Picture").object
    text:SetData(tip.text)
    picture:SetActive(tip.picture ~= nil)
    if tip.picture then
        picture:GetComponent("Image").sprite = tip.picture
        picture.transform.localPosition = Vector3(-text.object:GetComponent("Label").preferredWidth / 2 - 44, 0)
    end
    self:GoOnAfter(self:IsHurried() and HURRIED or SECONDS)
end

function UI_ErrorTips:GoOnAfter(seconds)
    if self.timer then TimeFacade.StopTimer(self.timer) end
    self.isHurried = seconds == HURRIED
    self.timer = TimeFacade.CallLater(seconds, function()
        self.timer = nil
        table.remove(self.tips, 1)
        if #self.tips > 0 then self:Show() else XUIManager.CloseWindow("UI_ErrorTips") end
    end)
end

function UI_ErrorTips:OnCloseWindow()
    if self.timer then TimeFacade.StopTimer(self.timer) end
    self.timer, self.tips = nil, {}
end

return UI_ErrorTips
