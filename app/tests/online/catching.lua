-- A Puddle that has lost half of its strength is caught, and lives in the yard from then on. Look at the pictures that it leaves.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local Fight = dofile(Harness.folder .. "/../support/Fight.lua")
local Home = dofile(Harness.folder .. "/../support/Home.lua")

require("Setting.Settings").Set("Language", 3)
Steps.LogIn()
local function isOffered() return Steps.Find("UI_Main/Skills/Net").object.activeSelf end
assert(not isOffered())
local id = Fight.Engage().id
Fight.Weaken()
Steps.Shot("weak")

-- Two taps, of which the second comes too late.
Fight.Cast("Net")
Steps.Tap("UI_Main/Skills/Net")
Steps.Until("the net", function() return SceneObject.Find("VFX_PetCatch_0_Success") end)
assert(not XUIManager.IsWindowOpened("UI_ErrorTips"), "the notice comes before the net")
Steps.Shot("caught")
Steps.Tip(LangFacade.GetLang("pet_caught"))
Steps.Until("its end", function() return not EntityAPI.GetEntity(id) and not isOffered() end)
assert(not EntityAPI.IsCapturePetState())

local function countPets()
    local count = 0
    ModuleFacade.entityModule:ForEach(function(entity) if entity.Type == GameEntityType.HomePetEntity then count = count + 1 end end)
    return count
end
Home.VisitYard()
assert(countPets() == 6, countPets())
Steps.Shot("yard")
Steps.LogOut()
Steps.LogIn()
assert(countPets() == 6, "it lives there")
Harness.Quit(0)
