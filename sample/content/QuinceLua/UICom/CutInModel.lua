-- The player's portrait in a skill's cut-in. Its data: the skin that the player wears.

local CutInModel = Class("CutInModel")

function CutInModel:OnInitComponent(widget)
    self.head = widget:GetUI("Head")
    -- A portrait has one pose, whatever the job.
    widget:RegistLuaFunction("PlayAnim", function() end)
end

function CutInModel:OnSetData(skin)
    self.head:SetData(skin)
end

return CutInModel
