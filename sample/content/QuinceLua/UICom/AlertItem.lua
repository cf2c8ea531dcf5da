-- The item of an alert. Its data: {icon = a sprite's path, count = how many}; both may be missing.

local AlertItem = Class("AlertItem")

function AlertItem:OnInitComponent(widget)
    self.icon, self.count = widget:GetUI("Icon"), widget:GetUI("Count")
    self.usualIcon = self.icon.sprite
end

function AlertItem:OnSetData(item)
    if not item then return end
    self.icon.sprite = item.icon and ResFacade.LoadSpriteByPath(item.icon) or self.usualIcon
    self.count.text = item.count and "×" .. item.count or ""
end

return AlertItem
