-- Asks before the building whose id is its parameter gets its next level.

local Line = require("Net.Line")

local UI_BuildingUpgrade = Class("UI_BuildingUpgrade")

function UI_BuildingUpgrade:InitWindow(window)
    window:GetUI("Confirm"):SetClickCallback(function()
        XUIManager.CloseWindow("UI_BuildingUpgrade")
        Line.Request(MessageId.HomeBuildingUpgradeRequest, "Int64Wrapper", {val = self.id})
    end)
end

function UI_BuildingUpgrade:OnSetParam(id)
    self.id = id
end

return UI_BuildingUpgrade
