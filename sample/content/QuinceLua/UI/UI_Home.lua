-- The ways to the home, the yard and back, and what the home offers: arranging it, and more land.

local Home = require("Game.Home")
local Line = require("Net.Line")

local MEADOW = 1  -- a scene group
local EAST = 2    -- the range that is locked at first

local UI_Home = Class("UI_Home")

function UI_Home:OnSetParent(config)
    config.uiLayer = UILayer.Bottom
end

function UI_Home:InitWindow(window)
    self.window, self.home = window, ModuleFacade.GetModule("HomeBuildModule")
    for name, group in pairs({Home = Home.GROUP, Yard = Home.YARD_GROUP, World = MEADOW}) do
        window:GetUI(name):SetClickCallback(function() Home.GoTo(group) end)
    end
    window:GetUI("Edit"):SetClickCallback(function() Home.Arrange() end)
    window:GetUI("Unlock"):SetClickCallback(function()
        Line.Request(MessageId.HomeDevelopRangeRequest, "Int32Wrapper", {val = EAST})
    end)
    self.offerLand = function()
        local wall = WorldManager.Instance:IsInHomeScene() and self.home:IsSelfHome() and SceneObject.Find("Border/East/Wall")
        -- The editor shows all walls, wherever the player stands.
        self:Show("Unlock", wall and wall.activeInHierarchy and not self.home.IsEditMode or false)
    end
end

function UI_Home:Show(name, isShown) self.window:GetUI(name).object:SetActive(isShown) end

function UI_Home:OnOpenWindow()
    local group = WorldManager.Instance:GetSceneGroupId()
    self:Show("Home", group ~= Home.GROUP)
    self:Show("Yard", group == Home.GROUP)
    self:Show("World", Home.IsAtHomeOrYard())
    self:Show("Edit", Home.MayArrange())
    self.home:addListener(HomeBuildEventDefine.On_Near_Border_Change, self.offerLand)
    self.offerLand()
end

function UI_Home:OnCloseWindow()
    self.home:removeListener(HomeBuildEventDefine.On_Near_Border_Change, self.offerLand)
end

return UI_Home
