-- What scripts remember of a role ends when another one enters. One whose line has broken comes back to it.

local Role = {}

local current = 0  -- its uid
local forgetters = {}

function Role.OnChange(forget) forgetters[#forgetters + 1] = forget end

-- Before the server says anything about it.
function Role.Enter(uid)
    if uid == current then return end
    current = uid
    for _, forget in ipairs(forgetters) do forget() end
end

-- What those fashion ids look like, for a portrait.
function Role.Dress(fashion)
    local skin = AvatarSkinData()
    FashionObjectCTable.UpdateAvatarSkinDataByFashionObjIds(fashion, false, skin)
    return skin
end

return Role
