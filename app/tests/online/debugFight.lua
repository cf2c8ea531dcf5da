-- A developer opens the damage monitor from the overlay and measures a fight.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local protobuf = require("protobuf")
local DAMAGE, ELEMENTS = MessageId.ToClientEmptyEffectNotify, MessageId.ToClientSkillElementNotify

Steps.LogIn()
local me = EntityAPI.GetMaster().id
Steps.TapOverlay(0)
Steps.TapOverlay(1)
assert(not XPerformance.instance.isShow, "the row has made way for the skills")
Steps.Window("UI_FightTool")
local log = Steps.Find("UI_FightTool/Panel/Log").object:GetComponent("XRingList")
local function press(name) Steps.Tap("UI_FightTool/Buttons/" .. name) end
local function total() return tonumber(Steps.Text("UI_FightTool/Panel/Total")) end
local function lines() return log:GetData().Size end
local function line(number) return log:GetData():GetItemAt(number - 1) end

local function hit(attacker, value)
    return {target_id = 999, type = 0, bin = protobuf.encode("scene.DamageActionNotify", {attacker_id = attacker, val = value})}
end
local function push(...) Steps.Push(DAMAGE, "scene.EmptyEffectNotify", {effect = {...}}) end

---- Only the chosen attacker counts, and only while it runs

Steps.Type("UI_FightTool/Panel/Id", "777")
press("btn_start")
assert(Steps.Text("UI_FightTool/Panel/Rate") == "0.0")
push(hit(777, 9))
press("btn_start")
push(hit(777, 100), hit(me, 7), hit(777, 50))
assert(total() == 150 and lines() == 2 and line(1):find("[DamageNotify]", 1, true))

local elements = {{element_id = 101}, {element_id = 601, buff_id = 5}}
Steps.Push(ELEMENTS, "scene.SkillElementNotify", {source_id = 778, target_id = 777, elements = elements})
Steps.Push(ELEMENTS, "scene.SkillElementNotify", {source_id = 777, target_id = 999, elements = elements})
assert(lines() == 4 and line(3):find("[SkillElement]", 1, true) and line(4):find("buffType:30001,{", 1, true))

press("btn_end")
push(hit(777, 1))
assert(total() == 150 and lines() == 4)

---- A fight of the own player

local sent, hits = 0, 0
FacadeNet.AddListener(DAMAGE, function(bytes)
    for _, detail in ipairs(protobuf.decode("scene.EmptyEffectNotify", bytes).effect) do
        local isDamage = detail.type == 0 or detail.type == "EFFECT_DETAIL_DAMAGE_NOTIFY"
        local damage = isDamage and protobuf.decode("scene.DamageActionNotify", detail.bin)
        if damage and damage.attacker_id == me then sent, hits = sent + damage.val, hits + 1 end
    end
end)
Steps.Type("UI_FightTool/Panel/Id", "nobody")
press("btn_start")
Steps.WalkTo(-2, -1)
Steps.Until("two hits", function()
    Steps.Tap("UI_Main/Skills/Attack")
    return hits >= 2
end)
assert(sent > 0 and total() == sent, total() .. " of " .. sent)
assert(Steps.Text("UI_FightTool/Panel/Rate"):match("^%d+%.%d%d$"))
Steps.Shot("monitor")

press("btn_zoom")
assert(not Steps.Find("UI_FightTool/Panel").object.activeSelf)
press("btn_zoom")
local shown = Steps.Find("UI_FightTool/Panel/Total").object:GetComponent("Label")
Steps.Tap("UI_FightTool/Panel/Close")
Steps.Until("the monitor's end", function() return not XUIManager.IsWindowOpened("UI_FightTool") end)
local last = shown.text
push(hit(me, 1))
assert(shown.text == last)
Harness.Quit(0)
