-- Fills the bag with what is gathered and given, and finds it again after a new login. Look at the pictures that it leaves.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local Story = dofile(Harness.folder .. "/../support/Story.lua")
local text = LangFacade.GetLang

require("Setting.Settings").Set("Language", 3)

-- What it shows, such as "Berries 3, Shell 1".
local function goods()
    local items, shown = Steps.Find("UI_Bag/Panel/Items").object:GetComponent("XList"), {}
    for i = 0, items.Size - 1 do
        shown[#shown + 1] = items:GetUI(i):GetUI("Name").text .. " " .. items:GetUI(i):GetUI("Count").text
    end
    return table.concat(shown, ", ")
end

Steps.LogIn()
Steps.Menu("Bag")
assert(goods() == "" and Steps.Find("UI_Bag/Panel/Empty").object.activeSelf)
Steps.Shot("empty")
Steps.Tap("UI_Bag/Panel/Close")

Steps.WalkTo(2.8, -3.5)
Steps.Tap("UI_Travel/Act")
Steps.Until("the drop", function() return SceneObject.Find("Main/WorldUI/Drops").transform.childCount > 0 end)
Steps.Frames(30)
assert(not XUIManager.IsWindowOpened("UI_ErrorTips"), "told while the berries lie on the ground")
Steps.Tip("+3 " .. text("item_berries"))
Steps.Shot("berries")
Story.WalkUp()
Story.Hear(0)
Steps.Tip("+1 " .. text("item_shell"))
Steps.Shot("shell")

-- The server keeps it, and it is up to date while it is open.
Steps.LogOut()
Steps.LogIn()
Steps.Menu("Bag")
assert(goods() == "Berries 3, Shell 1" and not Steps.Find("UI_Bag/Panel/Empty").object.activeSelf, goods())
Steps.Push(MessageId.ToClientTableChangeNotify, "client.TableChangeNotify", {changes = {{table_id = TableName.ItemProp, rows = {
    {op = TableOp.InsertOrUpdate, id_columns = {0}, id_values = {{long_val = 3007}},
     columns = {ItemPropColumnName.ItemPropStaticId, ItemPropColumnName.ItemPropAmount}, values = {{int_val = 3007}, {int_val = 12}}},
    {op = TableOp.Delete, id_columns = {0}, id_values = {{long_val = 3004}}},
}}}})
assert(goods() == "Shell 1, Pumpkin 12", goods())
Steps.Tap("UI_Bag/Panel/Close")

-- Everything there is: the server may count in wide numbers, and each thing has its picture in the bag and on the ground.
local rows, drops = {}, {}
for id = 3001, 3007 do
    local quality = ConfigFacade.getTables.ItemCTable:getByID(id).ItemQuality
    drops[#drops + 1] = {id = id, drop_num = 1, quality = quality}
    rows[#rows + 1] = {op = 1, id_columns = {0}, id_values = {{long_val = id}}, columns = {1, 5}, values = {{long_val = id}, {long_val = 5}}}
end
Steps.Push(MessageId.ToClientTableChangeNotify, "client.TableChangeNotify", {changes = {{table_id = 2, rows = rows}}})
Steps.Menu("Bag")
assert(goods() == "Net 5, Bread 5, Short Sword 5, Berries 5, Wheat 5, Shell 5, Pumpkin 5", goods())
Steps.Shot("all")
Steps.Tap("UI_Bag/Panel/Close")
local master = EntityAPI.GetMaster()
Steps.Push(MessageId.ToClientDropAoiShowNotify, "scene.DropAoiShowNotify", {
    pos_x = master.displayPosition.x, pos_y = master.displayPosition.z, data = {{uid = master.id, drops = drops}},
})
Steps.Frames(60)
Steps.Shot("dropped")
Steps.Frames(200)

require("Setting.Settings").Set("Language", 1)
Steps.Tap("UI_Main/Menu")
Steps.Shot("menu")
Steps.Menu("Bag")
Steps.Shot("chinese")

Harness.Quit(0)
