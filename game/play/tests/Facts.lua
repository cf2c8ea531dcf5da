-- What is known of a figure at a moment, and what sets some moments apart from others. Whoever looks for what was
-- left behind compares those who have lived through much with those who have just come.

function actorOf(display) return display:GetActorRoot().object:GetComponent("Actor") end
function modelOf(display) return actorOf(display):getAvatarObject() end

-- What else can be wrong with one becomes a line here.
function facts(entity)
    local show, move, states = entity.displayComponent, entity.moveComponent, entity.stateComponent
    local root = show:GetActorRoot()
    if not root or show.m_Effect then return {} end  -- it is all effect
    local node, doll, paint = actorOf(show):getAvatarTf(), show:GetComponentOnModel("SkeletonRenderer"), PropertyBlock()
    local drawn = doll or show:GetComponentOnModel("MeshRenderer")
    if drawn then drawn:GetPropertyBlock(paint) end
    local vehicle = entity:GetComponent("VehicleComponent")
    local seat = vehicle and vehicle:GetSeat(1)
    local body, upper = doll and doll.tracks:GetCurrent(0), doll and doll.tracks:GetCurrent(1)
    return {
        shown = show.IsShow and root.object.activeInHierarchy, model = modelOf(show) and modelOf(show):getAvatarObject().name,
        size = node.localScale.x, tilt = node.localEulerAngles.x, offset = node.localPosition:Length(),
        alpha = paint:GetFloat(AvatarUtil.ALPHA_ID), picture = paint:GetFloat(AvatarUtil.BLENDAMOUNT_ID),
        tint = paint:GetColor(AvatarUtil.COLOR_ID), glow = paint:GetColor(AvatarUtil.ADDCOLOR_ID),
        animation = show:GetCurrentAnimName(), pace = doll and doll.timeScale, rate = body and body.timeScale,
        backwards = body and body.reverse, upper = upper and upper.duration or 0, vehicle = root:Find("Snail") and true,
        shadow = root:Find("foot") and root:Find("foot").localPosition.z or 0, scale = actorOf(show):GetScale().x,
        speed = move.Speed, height = move.FlyHeight, moving = move.IsMoving,
        astray = (root.position - entity.displayPosition):Length(), place = root.parent.object.name,
        title = entity.titleComponent and entity.titleComponent.IsShow,
        state = states and states.m_StateMachine:GetCurrentStateName(), free = EntityAPI.CanMove(entity),
        errand = entity.autoPathComponent and entity.autoPathComponent.IsAutoPath,
        taken = seat and seat:IsOccupied(),
    }
end

local function isSame(a, b)
    return a == b or type(a) == "number" and type(b) == "number" and math.abs(a - b) < 0.01
end

local function hasMet(key, got, wanted)
    for _, one in ipairs(got) do
        for _, other in ipairs(wanted) do
            if isSame(one[key], other[key]) then return true end
        end
    end
    return false
end

-- Both are lists of moments, {[fact] = value}. Answers a line for each fact that was at no moment as at one of the
-- others, or nothing.
function differences(got, wanted)
    local known, lines = {}, {}
    for _, moments in ipairs({got, wanted}) do
        for _, moment in ipairs(moments) do
            for key in pairs(moment) do
                if not known[key] and not hasMet(key, got, wanted) then
                    lines[#lines + 1] = ("%s is %s, not %s"):format(key, got[1][key], wanted[1][key])
                end
                known[key] = true
            end
        end
    end
    table.sort(lines)
    return #lines > 0 and table.concat(lines, "\n") or nil
end
