-- Whether conditions hold. The game asks here for all that design tables tie to a condition.
--
-- A row of the table "condition" may ask for several things, which must all be true. Each is a column, and has its
-- rule in `rules`. Whoever changes what a rule looks at calls Refresh.

local ConditionFacade2 = {}

local conditions = ConditionCTable()
local rules = {}      -- column = function(wanted, target) -> whether it is so
local listeners = {}  -- id = {callback = the last answer it got}

function ConditionFacade2.AddRule(column, rule)
    rules[column] = rule
end

-- `target` is an object, an entity's id or nothing: whom the question is about.
function ConditionFacade2.isFit(id, target)
    local row = conditions:getByID(id)
    if not row then return false end
    for column, rule in pairs(rules) do
        if not rule(row[column], target) then return false end
    end
    return true
end

function ConditionFacade2.RegisterConditionChange(id, callback)
    listeners[id] = listeners[id] or {}
    listeners[id][callback] = ConditionFacade2.isFit(id)
end

function ConditionFacade2.UnRegisterCondition(id, callback)
    if not listeners[id] then return end
    listeners[id][callback] = nil
    if not next(listeners[id]) then listeners[id] = nil end
end

-- Tells those whose answer has changed. They may register and unregister meanwhile.
function ConditionFacade2.Refresh()
    local changes = {}
    for id, callbacks in pairs(listeners) do
        local fits = ConditionFacade2.isFit(id)
        for callback, last in pairs(callbacks) do
            if last ~= fits then
                changes[#changes + 1] = {id = id, callback = callback, fits = fits}
            end
        end
    end
    for _, change in ipairs(changes) do
        local callbacks = listeners[change.id]
        if callbacks and callbacks[change.callback] ~= nil then
            callbacks[change.callback] = change.fits
            change.callback(change.fits)
        end
    end
end

return ConditionFacade2
