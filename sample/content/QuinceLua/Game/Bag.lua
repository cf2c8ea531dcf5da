-- What the role has, as the server keeps it in step. What is new is also said.

local EngineMsgHandler = require("Core.NetMsg.EngineMsgHandler")
local Line = require("Net.Line")
local Row = require("Core.Base.Row")

local KIND, AMOUNT = ItemPropColumnName.ItemPropStaticId, ItemPropColumnName.ItemPropAmount
local PICK_UP_SECONDS = 1  -- the flight from the ground to the player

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

local function tell(kind, amount)
    local good = describe(kind, amount)
    if good then XUIManager.OpenWindow("UI_ErrorTips", Row(nil, ("+%d %s"):format(good.amount, good.name), good.icon)) end
end

-- What drops is the role's at once, but the player reads of it when he has picked it up.
local lying = {}  -- by kind: how much of it is still to be told

local function awaitPickUp()
    TimeFacade.CallLater(PICK_UP_SECONDS, function()
        local ground = SceneObject.Find("Main/WorldUI/Drops")
        if ground and ground.transform.childCount > 0 then return awaitPickUp() end
        local gains = lying
        lying = {}
        for kind, amount in pairs(gains) do
            if amount > 0 and Line.role then tell(kind, amount) end
        end
    end)
end

local function onDrops(notify)
    for _, share in ipairs(notify.data) do
        for _, drop in ipairs(EntityAPI.IsMaster(share.uid) and share.drops or {}) do
            if not next(lying) then awaitPickUp() end
            lying[drop.id] = lying[drop.id] or 0
        end
    end
end

local function showGains(gains)
    for _, gain in ipairs(gains.items) do
        if lying[gain.id] then
            lying[gain.id] = lying[gain.id] + gain.count
        else
            tell(gain.id, gain.count)
        end
    end
end

function Bag.Init()
    -- All of it comes anew with the login, and what has gone meanwhile does not.
    Line.Listen(MessageId.ToClientRoleListNotify, nil, function() stacks = {} end)
    EngineMsgHandler.listeners[TableName.ItemProp] = onRows
    Line.Listen(MessageId.ToClientDropAoiShowNotify, "scene.DropAoiShowNotify", onDrops)
    Line.Listen(MessageId.ToClientAddItemTipsNotify, "gate.AddItemTipsNotify", showGains)
end

return Bag
