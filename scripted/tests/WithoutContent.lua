-- Fixture: ScriptTest

function StartScriptsThatFailSayWhy()
    for _ = 1, 2 do
        fails("The game's scripts have not started", function() LuaScriptManager.Instance:NewInstance("Test") end)
    end
    local text = logged()
    local _, count = text:gsub("LoadLuaBytes Error:QuinceLua/Core/Base/Class.lua", "")
    assert(count == 1, text)
end
