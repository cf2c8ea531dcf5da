-- A tour of the widgets. A page is a piece in pieces/Widgets/ with a script in UICom/, and a leaf of this menu.
local Row = require("Core.Base.Row")

local MENU = {
    {"Hero", {"Belongings", {"Bag"}}, {"Profile", {"Form"}}},
    {"World", {"Travel", {"Map"}, {"Stick"}}},
    {"Gallery", {"Sights", {"Media"}}},
}

local UI_Widgets = Class("UI_Widgets")

local function addNodes(parent, entries, first)
    for i = first, #entries do
        local entry = entries[i]
        local node = XTreeProvider(#entry > 1, false, false)
        node:SetTitleData(Row(entry[1], entry[1]))
        parent:Add(node)
        addNodes(node, entry, 2)
    end
    return parent
end

function UI_Widgets:OnSetParent(config)
    config.uiLayer = UILayer.PopUp
    config.uiType = UIType.fullScreen
end

function UI_Widgets:InitWindow(window)
    self.window = window
    local tree, menu = window:GetUI("Tree"), addNodes(XTreeProvider(), MENU, 1)
    menu:SelectFirst()
    tree:SetData(menu)
    tree:SetToggleCallback(function(leaf)
        self:ShowPage(leaf.actionParam)
        return true
    end)
    self:ShowPage(tree:GetSelectData())
end

function UI_Widgets:ShowPage(name)
    if self.page then self.page:SetVisible(false) end
    self.page = self.window:GetUI(name)
    self.page:SetVisible(true)
end

return UI_Widgets
