-- A story's choice, below what was asked. Its parameter: {optionList, onSelected}; positions count from 0.

local Story = require("Game.Story")

local BUTTONS = 3

local UI_PlotBranchOption = Class("UI_PlotBranchOption")

function UI_PlotBranchOption:InitWindow(window)
    self.question = window.transform:Find("Question")
    self.buttons = {}
    for position = 0, BUTTONS - 1 do
        self.buttons[position] = window:GetUI("Option" .. position)
        self.buttons[position]:SetClickCallback(function() self.param.onSelected(position) end)
    end
end

function UI_PlotBranchOption:OnSetParam(param)
    self.param = param
end

function UI_PlotBranchOption:OnOpenWindow()
    local options = self.param.optionList
    local question = Story.questions[options:GetItemAt(0).content]
    self.question.object:SetActive(question ~= nil)
    if question then self.question:Find("Text").object:GetComponent("Label").text = LangFacade.GetLang(question) end
    for position, button in pairs(self.buttons) do
        button.object:SetActive(position < options.Size)
        if position < options.Size then
            local label = button.transform:Find("Text").object:GetComponent("Label")
            label.text = LangFacade.GetLang(options:GetItemAt(position).content)
        end
    end
end

return UI_PlotBranchOption
