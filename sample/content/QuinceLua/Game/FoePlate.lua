-- Name and hit points of the chosen monster, at the top of the HUD. `onChange` gets it at each change, or nothing.

local FoePlate = {}
FoePlate.__index = FoePlate

function FoePlate.New(root, onChange)
    local self = setmetatable({root = root, onChange = onChange, selector = ModuleFacade.GetModule("SelectorModule")}, FoePlate)
    self.onSelect = function() self:Follow(self.selector:GetSelectedEntity()) end
    return self
end

function FoePlate:Open()
    GlobalEventListener.AddListener(SelectorEventDefine.On_Select_Entity, self.onSelect)
    self.onSelect()
end

function FoePlate:Close()
    GlobalEventListener.RemoveListener(SelectorEventDefine.On_Select_Entity, self.onSelect)
    self:Follow(nil)
end

function FoePlate:Follow(entity)
    if self.points then self.points:setHpChangeCallback(nil) end
    self.foe = entity and entity.Type == GameEntityType.MonsterEntity and entity or nil
    self.points = self.foe and self.foe.hpComponent
    if self.points then self.points:setHpChangeCallback(function() self:Draw() end) end
    self:Draw()
end

function FoePlate:Draw()
    local foe, points = self.foe, self.points
    self.root.object:SetActive(foe ~= nil and points.Hp > 0)
    self.onChange(foe)
    if not foe then return end
    local function part(path, class) return self.root:Find(path).object:GetComponent(class) end
    part("Name", "Label").text = foe.Name .. "  ·  " .. LangFacade.GetFormatLang("cs_common_lv", {foe.BaseLevel})
    part("Hp", "Slider").value = points.Hp / math.max(points.MaxHp, 1)
    part("Hp/Text", "Label").text = points.Hp .. " / " .. points.MaxHp
end

return FoePlate
