-- Oskar, who waits beside the large monster, is hired and fights along. Look at the pictures that it leaves.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")
local Fight = dofile(Harness.folder .. "/../support/Fight.lua")
local text, master = LangFacade.GetLang, EntityAPI.GetMaster

require("Setting.Settings").Set("Language", 3)
Steps.LogIn()
Steps.Place(2, -18, -0.5)
local function oskar() return Steps.Entity(text("mercenary_oskar")) end
Fight.Hire()
Steps.Frames(20)
Steps.Shot("hired")

local mossback = Steps.Until("the large monster", function() return Steps.Entity(text("monster_mossback")) end)
local helps = 0
FacadeNet.AddListener(MessageId.ToClientCastSkillNotify, function(bytes)
    if require("protobuf").decode("scene.CastSkillNotify", bytes).caster_id == oskar().id then helps = helps + 1 end
end)
Fight.Cast("Bolt")
Steps.Until("his blows", function() return helps > 1 end)
Steps.Shot("fight")
local points = Fight.Hp(mossback)
Steps.Until("their effect", function() return Fight.Hp(mossback) < points end)

-- He stays with a role whose line breaks, and not for ever with one that has gone.
Steps.CutLine()
Steps.Until("his service", function() return oskar() and oskar().MasterId == master().id end)
Steps.Place(1, 0, 0)
Steps.Frames(900)
Steps.Place(2, -18, -0.5)
Steps.Until("his post", function() return oskar() and oskar().MasterId == 0 end)
Harness.Quit(0)
