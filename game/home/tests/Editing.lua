-- Fixture: HomeEditing

-- A home of 16 by 12 cells with the sample's buildings, and a server for it. From the fixture: `home`, `request()`, the bytes that a
-- save would send, and `accept()`, the server's yes to the last of them.

local protobuf = require("protobuf")

W, H = 16, 12
FIELD, WORKSHOP = 101, 601
GRASS, PATH, WATER = 1, 2, 3

function newHome()
    local saved = {grounds = {}, buildings = {[1] = {FIELD, 0, 0, 11, 0}, [2] = {WORKSHOP, 4, 0, 61, 0}, [300] = {WORKSHOP, 8, 6, 61, 1}}}
    for i = 1, W * H do saved.grounds[i] = GRASS end
    return saved
end

local function addRecord(id, b) home:AddBuildingInfo(id, b[1], b[2], b[3], b[4], b[5], 0, 0, false, 0, 0) end

function enter(saved)
    home:Clear()
    ground('[{"origin": [0, 0], "cellSize": 0.5, "rows": [' .. ('"' .. ("."):rep(W) .. '"'):rep(H, ",") .. "]}]")
    home:InitHome(1, 1, W, H)
    home:SetTerrain(saved.grounds)
    home:UpdateUnlockRanges({1})
    for id, building in pairs(saved.buildings) do addRecord(id, building) end
    home:LoadHome()
end

function update(saved)
    home:UpdateTerrain(saved.grounds)
    local records = home:GetBuildingInfos()
    for i = 0, #records - 1 do home:RemoveBuildingInfo(records[i].Id) end
    for id, building in pairs(saved.buildings) do addRecord(id, building) end
    home:UpdateBuilding(false)
end

local lastId = 1000
function keep(saved, sent)
    local edits = protobuf.decode("home.HomeSceneEditRequest", sent or request())
    for _, edit in ipairs(edits.grounds) do saved.grounds[edit.x + edit.y * W + 1] = edit.groundStaticId end
    for _, edit in ipairs(edits.building) do
        lastId = lastId + 1
        local id = edit.id ~= 0 and edit.id or lastId
        local level = edit.staticId ~= 0 and edit.staticId or saved.buildings[id][1]
        saved.buildings[id] = not edit.archived and {level, edit.x, edit.y, edit.variantId, edit.skinId} or nil
    end
end

function save(saved, sent)
    keep(saved, sent)
    accept()
    update(saved)
end

-- Cells, path graph and entities, as a text.
function picture()
    local lines = {}
    for index = 0, W * H - 1 do
        local cell = home:GetGridByIndex(index)
        local node = PathFindingManager.Instance:GetNearestPositionInfo(home:GridIndexToWorldPos(index) + Vector3(0.25, 0, 0.25), false).node
        assert(node.Walkable == cell.Walkable, "the graph differs at " .. index)
        local b = cell.IsGridOccupied and home:GetBuildingEntity(cell.BuildingId)
        lines[#lines + 1] = table.concat({index, cell.TerrainId, cell.BuildingId, tostring(cell.Walkable), node.Tag,
            b and table.concat({b.buildingEditComponent.PositionIndex, b.BuildingVariantId, b.BuildingSkinId}, " ") or ""}, " ")
    end
    return lines
end

function samePicture(got, wanted)
    for i, line in ipairs(wanted) do same(got[i], line) end
end

function hex(bytes) return (bytes:gsub(".", function(c) return ("%02X "):format(c:byte()) end)) end

function TheCellsTellTheTruth()
    math.randomseed(20)
    local function anyCell() return math.random(0, W * H - 1) end
    local function turn()
        local building = home:GetSelectedBuilding()
        if building and building.BuildingId == 6 then home:ExchangeBuilding(math.random(61, 62)) end
    end
    local function paint()
        local cell, terrain = anyCell(), math.random(3)
        local block = home:TerrainIndexToHomeIndex(home:HomeIndexToTerrainIndex(cell))
        for _, offset in ipairs({0, 1, W, W + 1}) do
            if home:GetGridByIndex(block + offset).IsGridOccupied then return end  -- that would open a window
        end
        home:EnterTerrainEditMode(terrain, -1)
        home:OnEditTerrainClick(cell)
    end
    local saved, saves = newHome(), 0
    local steps = {
        function() home:OnEditGridClick(anyCell()) end, function() home:OnEditGridClick(anyCell()) end,
        function() home:MoveBuilding(anyCell()) home:PutDownBuilding() end, function() home:PutDownBuilding() end,
        function() home:EnterBuildingEditMode(0, math.random(2) == 1 and FIELD or WORKSHOP, true, 0) end,
        function() home:EnterBuildingEditMode(({2, 300})[math.random(2)], WORKSHOP, false, 0) end,
        function() if math.random(3) == 1 then home:StoreBuilding() end end,
        function() home:SetStorageMode(math.random(4) == 1) home:SetFoundationMode(math.random(2) == 1) end,
        function() if home:GetSelectedBuilding() and home:GetSelectedBuilding().BuildingId == 6 then home:ChangeBuildingSkin(math.random(0, 1)) end end,
        function() ({home.GiveUpOnceTerrainChange, home.LeaveBuildingEditMode, home.LeaveTerrainEditMode})[math.random(3)](home) end,
        function() if math.random(8) == 1 then home:GiveUpEdit() end end,
        function() if math.random(8) == 1 then update(saved) end end,
        turn, paint,
    }
    enter(saved)
    for round = 1, 24 do
        local before = picture()
        home:EnterEditMode()
        for _ = 1, 40 do steps[math.random(#steps)]() end
        if round % 4 == 1 then  -- the line breaks, and perhaps a save has gone through before
            home:LeaveBuildingEditMode()
            local shown, isSaved = picture(), round % 8 == 1
            if isSaved then keep(saved) end
            enter(saved)
            before = picture()
            same(home:RestoreEdit(), 0)
            if isSaved then assert(not home:HasEditCommand()) else samePicture(picture(), shown) end
            home:LeaveEditMode()
        elseif round % 3 == 0 then
            saves = saves + (home:HasEditCommand() and 1 or 0)
            save(saved)
            home:LeaveEditMode()
            before = picture()
            enter(saved)
        else
            home:LeaveEditMode()
        end
        samePicture(picture(), before)
        assert(not home:GetSelectedBuilding() and not home:HasEditCommand())
        frame()
    end
    assert(saves > 4)
end

function RequestsHaveTheServersBytes()
    enter(newHome())
    local cases = {
        {"", function() home:EnterBuildingEditMode(0, FIELD, true, 0) home:StoreBuilding() end},
        {"", function() home:EnterBuildingEditMode(2, 0, false, 0) assert(home:PutDownBuilding()) end},
        {"12 10 08 AC 02 18 FF FF FF FF FF FF FF FF FF 01 28 01 ", function()
            home:EnterBuildingEditMode(300, 0, false, 0) home:StoreBuilding()
            assert(home:GetStoredBuilding(WORKSHOP) == 300 and home:GetPutBackBuildingCount(WORKSHOP) == 1)
        end},
        {"12 08 10 65 18 02 20 08 38 0B ", function()
            home:EnterBuildingEditMode(0, FIELD, true, 0) home:MoveBuilding(2 + 8 * W) assert(home:PutDownBuilding())
            assert(home:GetStoredBuildingCount(FIELD) == 1 and home:GetGridByXY(0, 0).BuildingId == 1)
            assert(home:GetGridByXY(2, 8).BuildingId > 2)  -- no id of the server's
        end},
        {"0A 06 08 04 10 06 18 02 0A 06 08 04 10 07 18 02 0A 06 08 05 10 06 18 02 0A 06 08 05 10 07 18 02 ", function()
            home:EnterTerrainEditMode(PATH, -1) home:OnEditTerrainClick(5 + 7 * W)
            home:OnEditTerrainClick(8 * W) home:OnEditTerrainClick(8 * W + 1)  -- and back
        end},
    }
    for _, case in ipairs(cases) do
        home:EnterEditMode()
        case[2]()
        same(hex(request()), case[1])
        home:LeaveEditMode()
    end
end

function ASaveShowsThoughItWasUndoneOnItsWay()
    for _, undo in ipairs({update, function() home:LeaveEditMode() end}) do
        local saved = newHome()
        enter(saved)
        home:EnterBuildingEditMode(2, 0, false, 0)
        home:ExchangeBuilding(62)
        home:ChangeBuildingSkin(1)
        assert(home:PutDownBuilding())
        local sent = request()
        undo(saved)
        save(saved, sent)
        home:LeaveEditMode()
        local got = picture()
        enter(saved)
        samePicture(got, picture())
    end
end

local function move(id, x, y)
    home:EnterBuildingEditMode(id, 0, false, 0)
    home:MoveBuilding(x + y * W)
    return home:PutDownBuilding()
end

function WhatIsNotSavedOutlastsTheServersNews()
    local saved = newHome()
    enter(saved)
    assert(move(1, 0, 8))
    home:EnterTerrainEditMode(PATH, -1)
    home:OnEditTerrainSwipe(14 + 4 * W)
    home:EnterBuildingEditMode(0, WORKSHOP, true, 0)
    saved.grounds[1], saved.buildings[300][5] = WATER, 0
    update(saved)
    assert(home:GetBuildingEntity(1).buildingEditComponent.PositionIndex == 8 * W and home:GetSelectedBuilding())
    assert(home:GetGridTerrainId(14 + 4 * W) == PATH and home:GetBuildingEntity(300).BuildingSkinId == 0)
    home:MoveBuilding(2 + 4 * W)
    assert(home:PutDownBuilding())

    -- Where the server has put another building, none of the player's can stay.
    saved.buildings[2][2], saved.buildings[2][3] = 2, 4
    update(saved)
    assert(home:IsBuildingArranged(1) and home:GetStoredBuildingCount(WORKSHOP) == 0)
    same(home:GetGridByXY(4, 4).BuildingId, 2)
    save(saved)
    assert(not home:HasEditCommand())
    same(home:GetGridByXY(0, 8).BuildingId, 1)
end

function WhatGainsALevelInHandLooksAsThePlayerLikes()
    local saved = newHome()
    enter(saved)
    home:EnterBuildingEditMode(2, 0, false, 0)
    home:ExchangeBuilding(62)
    home:ChangeBuildingSkin(1)
    saved.buildings[2][1] = WORKSHOP + 1
    update(saved)
    local building = home:GetSelectedBuilding()
    same(building.BuildingLevelId .. " " .. building.BuildingVariantId .. " " .. building.BuildingSkinId, "602 62 1")
end

function AnAnswerSpeaksOfWhatWasSent()
    local saved = newHome()
    enter(saved)
    assert(move(1, 0, 8))
    home:EnterTerrainEditMode(PATH, -1)
    home:OnEditTerrainSwipe(14 + 4 * W)
    local sent = request()
    home:OnEditTerrainSwipe(14 + 2 * W)
    assert(move(2, 4, 1))
    save(saved, sent)
    same(hex(request()), "0A 06 08 0E 10 02 18 02 0A 06 08 0E 10 03 18 02 0A 06 08 0F 10 02 18 02 0A 06 08 0F 10 03 18 02 12 08 08 02 18 04 20 01 38 3D ")
    home:LeaveEditMode()
    local got = picture()
    enter(saved)
    samePicture(got, picture())
end

function WhatIsGivenUpIsNoMoreToBeSaved()
    enter(newHome())
    local requests = FacadeNet.getRequestSequence()
    requests:reset()
    for id, y in pairs({[1] = 8, [2] = 1}) do
        assert(move(id, 4 * id - 4, y))
        home:SaveHomeEdit()
    end
    home:LeaveEditMode()
    assert(move(2, 5, 1))
    for answer = 1, 2 do requests:completeQuest(0, answer) end
    assert(logged():find("CompleteQuestError:2") and home:HasEditCommand(), "it is saved unasked")
end

function ASaveIsNotHeldUpByOneThatNobodyAnswers()
    enter(newHome())
    local requests = FacadeNet.getRequestSequence()
    assert(move(1, 0, 8))
    for _ = 1, 2 do
        requests:reset()  -- as after an answer that was out of turn
        home:SaveHomeEdit()
    end
    requests:completeQuest(0, 1)
    assert(not home:HasEditCommand())
end

-- In hand, or put down and on its way to the server.
function WhatABrokenLineHasTakenComesBackOnceItIsAskedFor()
    local function arrange()
        assert(move(1, 0, 8))
        home:EnterTerrainEditMode(PATH, -1)
        home:OnEditTerrainSwipe(14 + 4 * W)
        home:EnterBuildingEditMode(0, FIELD, true, 0)
        home:MoveBuilding(0)  -- where the other one was
    end
    for _, case in ipairs({
        {meanwhile = function() end, misfits = 0, isUnsaved = true},
        {meanwhile = keep, misfits = 0, isUnsaved = false},
        {meanwhile = function(saved) saved.buildings[5], saved.grounds[W * 4 + 15] = {WORKSHOP, 0, 8, 61, 0}, WATER end, misfits = 2, isUnsaved = true},
    }) do
        local saved = newHome()
        enter(saved)
        arrange()
        local sent = home:PutDownBuilding() and request()
        case.meanwhile(saved, sent)
        enter(saved)
        assert(home:HasDroppedEdit() and not home:HasEditCommand())
        same(home:RestoreEdit(), case.misfits)
        assert(home:HasEditCommand() == case.isUnsaved and not home:HasDroppedEdit())
    end
end

function ABuildingDoesNotStayWhereItsGroundIsGone()
    local saved = newHome()
    saved.grounds[3 + 8 * W], saved.grounds[4 + 9 * W] = WATER, WATER  -- the block at 2, 8
    enter(saved)
    home:EnterEditMode()
    assert(not move(1, 0, 8))
    home:LeaveBuildingEditMode()
    home:EnterTerrainEditMode(GRASS, -1)
    home:OnEditTerrainClick(2 + 8 * W)
    assert(move(1, 0, 8))
    home:GiveUpAllTerrainChange()
    same(home:GetBuildingEntity(1).buildingEditComponent.PositionIndex, 0)
    assert(not home:HasEditCommand())
end

function AShowThatEndsInHandTakesNoCells()
    enter(newHome())
    local before, record = picture(), home:GetBuildingInfo(2)
    for _, state in ipairs({2, 0}) do
        record.State = state
        home:UpdateBuilding(false)
    end
    home:EnterBuildingEditMode(2, 0, false, 0)
    home:MoveBuilding(0)  -- over the field
    frame(0.25, 14)
    home:LeaveEditMode()
    samePicture(picture(), before)
end

function PiecesJoinThoseThatLookAlike()
    local PAVED_GRASS = 91  -- another terrain with the same pieces
    local function pieceAt(x, y)  -- the sample's pieces tell their number by their red
        for _, block in ipairs(named("Block")) do
            if block.position.x == x and block.position.z == y and block.parent.object.name == "TerrainRoot" then
                return math.floor(block:Find("Picture").object:GetComponent("SpriteRenderer").color.r * 255 + 0.5)
            end
        end
    end
    local saved = newHome()
    local function lay(x, y, terrain) saved.grounds[2 * x + 1 + (2 * y + 1) * W + 1] = terrain end  -- its last cell decides
    enter(saved)
    readVariants(("<i4"):rep(14):pack(0, 4, 1, 1, 1, 2, 1, 2, 3, 1, 0, W // 2 + 4, 0, 1))
    home:LoadTerrain()
    lay(3, 4, PATH) lay(4, 4, PATH) lay(4, 3, PATH) lay(3, 2, PAVED_GRASS) lay(7, 3, 0)
    home:UpdateTerrain(saved.grounds)
    for _, case in ipairs({
        {0, 0, 6}, {7, 0, 3}, {0, 5, 12}, {7, 5, 9}, {0, 2, 14},  -- no row joins the next
        {1, 1, 16}, {2, 1, 15}, {3, 1, 15}, {4, 1, 16},            -- there is no variant 2
        {3, 4, 4}, {4, 4, 9}, {4, 3, 2}, {3, 3, 9}, {5, 4, 14}, {7, 3, nil}, {7, 4, 3},
    }) do
        local piece = pieceAt(case[1], case[2])
        assert(piece == case[3], ("%s at %d, %d"):format(piece, case[1], case[2]))
    end
    home:EnterTerrainEditMode(PATH, -1)
    home:OnEditTerrainSwipe(6 + 4 * W)  -- it may not be edited
    home:OnEditTerrainSwipe(14 + 6 * W)  -- it has no ground
    assert(not home:HasEditCommand())
end

function TheCameraKeepsToTheUnlockedLandAndItsMargins()
    enter(newHome())
    local camera = CameraManager.Instance:GetCamera()
    local function corner(side)  -- what is seen farthest to that side
        home:MoveCameraRelative(999 * side, 999 * side)
        frame()
        return camera:ViewportToWorldPoint(Vector3(1 + side, 1 + side, 0) * 0.5)
    end
    home:EnterEditMode()
    near(corner(-1), -2, -1.5)
    near(corner(1), 26, 25.5)
    home:UpdateUnlockRange(2, true)
    near(corner(1), 34, 25.5)
    home:Clear()
    assert(corner(1).x > 999)
end

function TheLinesLieBelowThePlayerWhereverTheCameraWas()
    spawn(PlayerRoleEntity, 1, 7, 5)
    enter(newHome())
    CameraManager.Instance:LookAtNow(Vector3(99, 0, 99))
    home:EnterEditMode()
    frame()
    local seen = CameraManager.Instance:GetCurrentLookPosition()
    near(named("EditGrid_1x")[1].position, seen.x // 1 - 20, seen.z // 1 - 16)
end

function ThePlayerIsToldOfBuildingsAndEdgesNearby()
    local master = spawn(PlayerRoleEntity, 1, 7, 5)
    enter(newHome())
    local function stepTo(x, z)
        master.moveComponent:TransferToPosition(Vector3(x, 0, z))
        GlobalEventListener.DispatchEvent(GlobalEventDefine.OnMasterMoving)
        return told()
    end
    listen(GlobalEventDefine.On_Enter_Building, tell)
    home:addListener(HomeBuildEventDefine.On_Near_Border_Change, function() tell("edge") end)
    home:SetBuildingIdAndRange(6, 2)  -- the workshops, at 2, 0 and 4, 3
    home:SetBuildingIdAndRange(1, 3)  -- the field, at 0, 0
    for _, step in ipairs({{6, 3, ""}, {5.5, 3, "6"}, {5, 3, "6"}, {1.5, 1.5, "6"}, {1, 2.5, "1"}, {0.5, 4, "edge"}, {0.4, 4, ""}, {7, 5, "edge"}}) do
        same(stepTo(step[1], step[2]), step[3])
    end
    same(home:GetNearestBuilding(6).id, 300)
end

function FiguresAndTheCameraTurnToABuilding()
    local master = spawn(PlayerRoleEntity, 1, 4.5, 1)
    enter(newHome())
    for _, case in ipairs({{2, FacingDir.Left}, {99, FacingDir.Left}, {300, FacingDir.Right}}) do  -- by its middle, not its corner
        EntityAPI.ChangeFaceToBuilding(master, case[1])
        same(master.displayComponent:GetFacingDir(), case[2])
    end
    EntityAPI.CloseUpToBuilding(300)
    frame(0.1, 5)
    near(CameraManager.Instance:GetCurrentLookPosition(), 7.5, 5)
    same(CameraManager.Instance:GetCamera().orthographicSize, 4)
end

function ABuildingIsOfferedUnlessTheHomeIsEdited()
    local master, offers = spawn(PlayerRoleEntity, 1, 7, 1), modules:GetModule("InteractiveModule")
    local saved = newHome()
    saved.buildings = {[2] = {901, 0, 6, 91, 0}, [3] = {701, 12, 8, 71, 0}}  -- one with a door; stones to collect
    enter(saved)
    framesUntil(function() return home:GetBuildingEntity(2).displayComponent.IsLoaded end)
    local function offerAt(x, z)
        master.moveComponent:TransferToPosition(Vector3(x, 0, z))
        frame(0.1, 10)
        return offers:GetCurrentTrigger() and offers:GetCurrentTrigger().id
    end
    for _, case in ipairs({{1.5, 2.7}, {1.5, 2.8, 2}, {1.5, 4}, {4.9, 4.5}, {5.1, 4.5, 3}, {1.5, 3, 2}}) do
        same(offerAt(case[1], case[2]), case[3])
    end
    home:EnterBuildingEditMode(2, 0, false, 0)
    same(offers:GetCurrentTrigger(), nil)
    same(offerAt(5.5, 4.5), nil)
    same(offerAt(1.5, 3), nil)
    home:LeaveEditMode()
    same(offerAt(1.5, 3), 2)
end

function AnUnknownTerrainIsLoggedOnce()
    local saved = newHome()
    for i = 1, W * H do saved.grounds[i] = 77 end
    enter(saved)
    home:EnterBuildingEditMode(1, 0, false, 0)
    same(select(2, logged():gsub("earth", "")), 1)
end

function BadInputIsRefusedAndHarmsNothing()
    fails("a side has", home.InitHome, home, 1, 1, 1, 8)
    fails("a side has", home.InitHome, home, 1, 1, 8, 1025)
    home:EditHomeResponse(0, nil) home:UpdateTerrain({1}) home:GiveUpEdit() home:OnEditTerrainSwipe(0)
    local saved = newHome()
    enter(saved)
    home:InitHome(1, 1, 4, 4)
    assert(logged():find("home repeat init") and home.Width == W)
    assert(not home:GetGridByOffset(W - 1, 1, 0) and not home:GetGridByIndex(W * H))
    same(home:WorldPosToGridIndex(Vector3(W / 2, 0, 0)), -1)

    saved.grounds[W * H], saved.grounds[W * H + 1] = WATER, WATER
    fails("Out of range", home.UpdateTerrain, home, saved.grounds)
    assert(not home:GetGridByIndex(W * H - 1).Walkable)
    fails("too early", readVariants, ("<i4i4i4"):pack(0, 1, 2))
end

function PetsKeepToOpenGroundAndToTheirWork()
    local saved = newHome()
    for i = 1, W * H // 2 do saved.grounds[i] = WATER end
    saved.buildings = {[2] = {WORKSHOP, 4, 0, 61, 0}}
    enter(saved)
    home:GetBuildingInfo(2).PetId, home:GetBuildingInfo(2).PetStaticId = 101, 1
    for id = 101, 160 do home:AddHomePet(id, 1) end
    home:UpdateBuilding(false)
    for id = 102, 150 do
        assert(home:GetGridByIndex(home:WorldPosToGridIndex(EntityAPI.GetEntity(id).displayPosition)).Walkable, id .. " at " .. tostring(EntityAPI.GetEntity(id).displayPosition))
    end
    for _ = 1, 200 do home:ChangeStrollingPet() end
    same(#entities:GetEntityList(), 50)
    same(EntityAPI.GetEntity(101).stateComponent.m_StateMachine:GetCurrentStateName(), "PetStandbyState")
    home:EnterBuildingEditMode(2, 0, false, 0)
    assert(home:StoreBuilding())
    same(EntityAPI.GetEntity(101).stateComponent.m_StateMachine:GetCurrentStateName(), "PetIdleState")
end

function PetsBeyondFiftyWaitTheirTurn()
    enter(newHome())
    for id = 101, 152 do home:AddHomePet(id, 1) end
    home:RemoveHomePet(151)
    assert(#entities:GetEntityList() == 50 and not EntityAPI.GetEntity(152))
    frame(0.25, 500)
    assert(#entities:GetEntityList() == 50 and EntityAPI.GetEntity(152))
end
