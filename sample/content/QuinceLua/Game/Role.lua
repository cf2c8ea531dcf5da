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

-- What that `PlayerModel` looks like, for a portrait; a beginner where the server has sent none.
function Role.Dress(model, gender)
    local skin = AvatarSkinData()
    if model then
        FashionObjectCTable.UpdateAvatarSkinDataByFashionObjIds(model.fashion, false, skin)
    else
        ActorFacade.GetBeginnerSkinData(gender == RoleSexDefine.girl and gender or RoleSexDefine.boy, skin)
    end
    return skin
end

return Role
