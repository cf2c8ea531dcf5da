-- A bag of a thousand goods that can be sorted, and four quick slots to drag them onto.
local Goods, Row = require("Define.Goods"), require("Core.Base.Row")

local ORDERS = {
    {"As found", function(good) return good.number end},
    {"By kind", function(good) return good.kind end},
    {"By amount", function(good) return -good.count end},
}
local SLOTS, EMPTY = 4, ResFacade.LoadSpriteByPath("UI/Widgets/Empty.png")

local WidgetsBag = Class("WidgetsBag")

function WidgetsBag:OnInitComponent(page)
    self.list, self.slotList, self.info = page:GetUI("Items"), page:GetUI("Slots"), page:GetUI("Info")
    self.goods, self.slots = {}, {}
    for number = 1, 1000 do self.goods[number] = Goods(number) end

    self.list:SetToggleCallback(function(item) return self:Describe(item.index) end)
    self.list:SetClickCallback(function(click)  -- on the icon, which lies over the toggle
        self.list:SetSelectIndex(click.index)
        self:Describe(click.index)
    end)
    self.slotList.object:GetComponent("XDragContainer"):SetDropCallback(function(drop) self:Drop(drop) end)

    local sort, options = page:GetUI("Sort"), XUIDataList()
    for _, order in ipairs(ORDERS) do options:Add(Row(nil, order[1])) end
    sort:SetData(options)
    sort:SetToggleCallback(function(option) return self:Sort(ORDERS[option.index + 1][2]) end)
    self:Sort(ORDERS[1][2])
    self:ShowSlots()
end

function WidgetsBag:Sort(keyOf)
    table.sort(self.goods, function(a, b)
        if keyOf(a) == keyOf(b) then return a.number < b.number end
        return keyOf(a) < keyOf(b)
    end)
    local provider = XUIDataList()
    provider:SetDataSource(function(index)
        local good = self.goods[index + 1]
        return Row(good.number, good.icon, good.name, good.count)
    end)
    provider:SetDataSourceSize(#self.goods)
    self.list:SetData(provider)
    self.list:SetSelectIndex(0)
    self.list:SkipToIndex(0)
    return self:Describe(0)
end

function WidgetsBag:Describe(index)
    local good = self.goods[index + 1]
    self.info.text = ("%s × %d   (%d of %d)"):format(good.name, good.count, index + 1, #self.goods)
    return true
end

-- Out of the bag a good takes the slot; out of another slot the two change places. Beside the slots it is taken out.
function WidgetsBag:Drop(drop)
    local slots, from, to = self.slots, drop.fromIndex + 1, drop.toIndex + 1
    if drop.fromContainer == drop.toContainer then
        slots[from], slots[to] = slots[to], slots[from]
        slots[0] = nil
    elseif drop.toIndex >= 0 then
        slots[to] = Goods(drop.fromDragIcon:GetSuggestParam())
    end
    self:ShowSlots()
end

function WidgetsBag:ShowSlots()
    local rows = XUIDataList()
    for i = 1, SLOTS do
        local good = self.slots[i]
        rows:Add(good and Row(good.number, good.icon) or Row(nil, EMPTY))
    end
    self.slotList:SetData(rows)
end

return WidgetsBag
