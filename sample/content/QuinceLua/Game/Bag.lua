-- What the role has, as the server keeps it in step. What is new is also said.

local EngineMsgHandler = require("Core.NetMsg.EngineMsgHandler")
local Line = require("Net.Line")
local Row = require("Core.Base.Row")

local KIND, AMOUNT = ItemPropColumnName.ItemPropStaticId, ItemPropColumnName.ItemPropAmount

local Bag = {
    onChange = nil,
}

-- The server decides how wide a column is.
local function read(cell) return cell.int_val ~= 0 and cell.int_val or cell.long_val end

local stacks = {}  -- by uid: what each column holds

local function onRows(change)
    for _, row in ipairs(change.rows) do
        local uid = row.id_values[1].long_val
        local stack = stacks[uid] or {}
        for i, column in ipairs(row.columns) do stack[column] = read(row.values[i]) end
        stacks[uid] = row.op ~= TableOp.Delete and stack or nil
    end
    if Bag.onChange then Bag.onChange() end
end

local function describe(kind, amount)
    local item = ConfigFacade.getTables.ItemCTable:getByID(kind)
    return item and {kind = kind, amount = amount, name = LangFacade.GetLang(item.ItemName), icon = ResFacade.LoadSpriteByName(item.ItemIcon)}
end

function Bag.GetGoods()
    local goods = {}
    for _, stack in pairs(stacks) do goods[#goods + 1] = describe(stack[KIND], stack[AMOUNT]) end
    table.sort(goods, function(a, b) return a.kind < b.kind end)
    return goods
end

local function showGains(gains)
    for _, gain in ipairs(gains.items) do
        local good = describe(gain.id, gain.count)
        if good then XUIManager.OpenWindow("UI_ErrorTips", Row(nil, ("+%d %s"):format(good.amount, good.name), good.icon)) end
    end
end

function Bag.Init()
    -- All of it comes anew with the login, and what has gone meanwhile does not.
    Line.Listen(MessageId.ToClientRoleListNotify, nil, function() stacks = {} end)
    EngineMsgHandler.listeners[TableName.ItemProp] = onRows
    Line.Listen(MessageId.ToClientAddItemTipsNotify, "gate.AddItemTipsNotify", showGains)
end

return Bag
