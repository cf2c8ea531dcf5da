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
