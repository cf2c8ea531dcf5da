-- Fixture: PlayTest

function OnlyWhatIsNearIsActive()
    local root, props = SceneObject.New("Scenery"), {}
    for i, prop in ipairs {{0}, {29}, {40}, {300, SceneLayer.Ground}, {700, SceneLayer.Water}} do
        local holder = SceneObject.New("Holder")
        holder.transform:SetParent(root.transform)
        props[i] = SceneObject.New("Prop")
        props[i].transform:SetParent(holder.transform)
        props[i].transform.position = Vector3(prop[1], 0, 0)
        props[i].layer = prop[2] or SceneLayer.Object
        props[i]:AddComponent("SpriteRenderer")
    end
    local function active()
        local text = ""
        for _, prop in ipairs(props) do text = text .. (prop.activeSelf and "+" or "-") end
        return text
    end

    local grid = root:AddComponent("SceneGridManager")
    same(SceneGridManager.GetInstance(), grid)
    same(active(), "+++++")
    grid:SetLookPosition(Vector3(1, 0, 0))
    same(active(), "++-+-")
    grid:SetLookPosition(Vector3(48, 0, 0))
    same(active(), "-+++-")
    grid:Clear()
    grid:SetLookPosition(Vector3(1, 0, 0))
    same(active(), "-+++-")
    grid:SetLookSize(1, 1, 1)
    same(active(), "++-+-")

    grid.m_IsLookAtCamera = false
    spawn(PlayerRoleEntity, 1, 500, 0)
    frame()
    same(active(), "---++")

    local scanner = SceneAOIScanner()
    scanner:AddActor(RendererAOIEntity(props[1], 0), 3)
    same(scanner:GetEntityCount(1), 1)
    root:DestroyNow()
    same(SceneGridManager.GetInstance(), nil)
end

function AvoidanceTellsOfMovesOnceItIsTicked()
    local entity = spawn(RoleEntity, 2)
    local steering = RVOMoveComponent(entity)
    entity:AddComponent("Steering", steering)
    steering:Add()
    steering.speed = 4
    listen(GlobalEventDefine.OnEntityMoveStart, function() tell("start") end)
    listen(GlobalEventDefine.OnEntityMoveEnd, function() tell("end") end)

    steering:MoveToPosition(Vector3(5, 0, 0), false)
    frame(0.05, 3)
    same(told(), "")
    XRVOSimulator.Instance:Tick()
    frame(0.05, 3)
    same(told(), "start")
    steering:MoveRelative(Vector3(0.01, 0, 0), false)
    frame()
    same(told(), "end")
    near(entity.displayPosition, 0, 0)
end

-- Whoever stands behind scenery is hidden from the first step: the ray that looks for covers ends at his feet.
function EachCoverIsAsLargeAsItsPicture()
    local PIXELS = 100  -- to the metre
    local function check(name, standsAbove)
        local covers = named("Cover")
        for _, cover in ipairs(covers) do
            local box, picture = cover.object:GetComponent("BoxCollider"), cover.parent:Find("Picture")
            local size, scale = picture.object:GetComponent("SpriteRenderer").sprite.rect, picture.localScale
            local width, height = size.width / PIXELS * scale.x, size.height / PIXELS * scale.y
            local function compare(what, got, least, most)
                if got < least or got > most then error(("%s: the cover's %s, %g, is not within %g and %g"):format(name, what, got, least, most)) end
            end
            local ground = picture.localPosition.y - height / 2 + (standsAbove or 0)
            compare("lower edge", box.center.y - box.size.y / 2, ground, ground + 0.2)
            compare("upper edge", box.center.y + box.size.y / 2, ground + height - 0.7, ground + height)
            compare("width", box.size.x, width * 0.6, width)
        end
        return #covers
    end

    for name, standsAbove in pairs({
        ["Npc/Balloon_r"] = 0.5,  -- its rider
        ["Home/Buildings/Barn_r"] = 0, ["Home/Buildings/Site_r"] = 0, ["Home/Buildings/Workshop1_r"] = 0, ["Home/Buildings/Workshop2_r"] = 0,
    }) do
        local model = ResFacade.LoadGameObjectByPath(name .. ".prefab")
        same(check(name, standsAbove), 1)
        model:DestroyNow()
    end
    assert(Scene.Load("1001"))
    assert(check("the meadow") > 50)
end
