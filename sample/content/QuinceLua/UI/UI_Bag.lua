-- Shows what the role has, also what comes while it is open.

local Bag = require("Game.Bag")
local Row = require("Core.Base.Row")

local UI_Bag = Class("UI_Bag")

function UI_Bag:OnSetParent(config)
    config.uiLayer = UILayer.PopUp
end

function UI_Bag:InitWindow(window)
    self.window = window
end

function UI_Bag:OnOpenWindow()
    Bag.onChange = function() self:Show() end
    self:Show()
end

function UI_Bag:OnCloseWindow()
    Bag.onChange = nil
end

function UI_Bag:Show()
    local goods, rows = Bag.GetGoods(), XUIDataList()
    for _, good in ipairs(goods) do rows:Add(Row(nil, good.icon, good.name, good.amount)) end
    self.window:GetUI("Items"):SetData(rows)
    self.window.transform:Find("Panel/Empty").object:SetActive(#goods == 0)
end

return UI_Bag
