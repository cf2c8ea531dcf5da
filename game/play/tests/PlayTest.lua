-- What all tests of PlayTest have, beside the globals of ScriptTest:
--
--     entities              the registry
--     modules               the game's, by name
--     ground(graphs)        where one may walk, as in a ".graph" file; at first everywhere within 99
--     listen(event, f)      to the global bus, for this test
--     framesUntil(f)        for what workers load
--     countObjects()        all that are in memory
--     swipe(x, y, isOverUi) of a finger, in pixels
--     watch(object)         it must be gone when the scene has been left; of an entity, its components too

local protobuf = require("protobuf")

function near(point, x, z)
    if math.abs(point.x - x) + math.abs(point.z - z) > 0.002 then error(("%s, not %g, %g"):format(tostring(point), x, z), 2) end
end

-- The bytes of a message of the scene.
function message(name, fields) return protobuf.encode("scene." .. name, fields) end

-- As if the server had sent it.
function receive(id, name, fields)
    receiveBytes(id, name:find("Wrapper$") and protobuf.encode(name, fields) or message(name, fields))
end

-- What the server says of one that is at x, z with the speed 4, unless `more` says otherwise.
function moveNotify(x, z, more)
    more = more or {}
    more.current_pos, more.speed = {x = x, y = z}, more.speed or 4
    return message("AOIMoveNotify", more)
end

-- Made, placed and registered. The own player has the id 1.
function spawn(Kind, id, x, z)
    local entity = Kind(id)
    watch(entity)
    entity.moveComponent:InitMoveData(moveNotify(x or 0, z or 0))
    entities:AddEntity(entity)
    return entity
end

-- A story: `tell` adds a word, `hear` those of global events, and `told` answers all since its last call.
local story = {}
function tell(word) story[#story + 1] = tostring(word) end
function hear(...)
    for _, event in ipairs({...}) do listen(event, function() tell(event) end) end
end
-- The events of a module, as "3002:7" when they bring something: a number, or what has that id.
function hearOf(module, ...)
    local function idOf(what)
        local hasId, id = pcall(function() return type(what) == "number" and what or what.id end)
        return hasId and id or ""
    end
    for _, event in ipairs({...}) do
        module:addListener(event, function(what) tell(what and event .. ":" .. idOf(what) or event) end)
    end
end
function told()
    local text = table.concat(story, " ")
    story = {}
    return text
end

-- The transforms of the active objects whose names begin so.
function named(name)
    local found, list = findShown(name), {}
    for i = 1, #found do list[i] = found[i - 1] end
    return list
end
-- The first of these, once it has loaded.
function awaitNamed(name)
    framesUntil(function() return #named(name) > 0 end)
    return named(name)[1]
end
