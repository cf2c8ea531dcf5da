-- Shows the lines of a dialogue, a tap for each. Its parameter: {id, onComplete}.

local Story = require("Game.Story")

local UI_Dialogue = Class("UI_Dialogue")

function UI_Dialogue:InitWindow(window)
    self.speaker = window.transform:Find("Panel/Speaker").object:GetComponent("Label")
    self.text = window.transform:Find("Panel/Text").object:GetComponent("Label")
    window:GetUI("Page"):SetClickCallback(function() self:ShowLine(self.line + 1) end)
end

function UI_Dialogue:OnSetParam(param)
    self.param = param
end

function UI_Dialogue:OnOpenWindow()
    self:ShowLine(1)
end

function UI_Dialogue:ShowLine(line)
    local param = self.param
    local dialogue = Story.dialogues[param.id] or {}
    if not dialogue[line] then
        XUIManager.CloseWindow("UI_Dialogue")
        return param.onComplete()
    end
    self.line = line
    self.speaker.text = LangFacade.GetLang(dialogue.speaker)
    self.text.text = LangFacade.GetLang(dialogue[line])
end

return UI_Dialogue
