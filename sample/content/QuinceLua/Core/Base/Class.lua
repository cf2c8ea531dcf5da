-- Classes, and how the game makes objects of them. A module that defines one returns it:
--
--     local Shop = Class("Shop")             -- Class("Shop", Base) for one that builds on another
--
--     function Shop:New(owner)               -- runs for each new object, if there is one
--         Shop.Super.New(self, owner)        -- the base's, where it has one
--         self.goods = {}
--     end
--
--     return Shop
--
-- An object is made with Shop(owner), or by the module's path with NewInstance("Shop.Shop", owner).

local function create(class, ...)
    local object = setmetatable({}, class)
    if object.New then object:New(...) end
    return object
end

function Class(name, base)
    local class = {Name = name, Super = base}
    class.__index = class
    class.__tostring = function() return name end
    return setmetatable(class, {__index = base, __call = create})
end

-- The module itself, always the same table. "UI/UI_Main" and "UI.UI_Main" are one module.
function GetTable(path)
    return require((path:gsub("/", ".")))
end

-- A new object of the class that the module defines.
function NewInstance(path, ...)
    return GetTable(path)(...)
end
