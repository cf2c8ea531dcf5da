-- A home of 16 by 12 cells with the sample's buildings, and a server for it. From the fixture: `home`, and `request()`, the
-- bytes that a save would send.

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
    for id, building in pairs(saved.buildings) do
        home:RemoveBuildingInfo(id)
        addRecord(id, building)
    end
    home:UpdateBuilding(false)
end

local lastId = 1000
function save(saved, sent)
    local edits = protobuf.decode("home.HomeSceneEditRequest", sent or request())
    for _, edit in ipairs(edits.grounds) do saved.grounds[edit.x + edit.y * W + 1] = edit.groundStaticId end
    for _, edit in ipairs(edits.building) do
        lastId = lastId + 1
        local id = edit.id ~= 0 and edit.id or lastId
        local level = edit.staticId ~= 0 and edit.staticId or saved.buildings[id][1]
        saved.buildings[id] = not edit.archived and {level, edit.x, edit.y, edit.variantId, edit.skinId} or nil
        if edit.archived then home:RemoveBuildingInfo(id) end
    end
    home:EditHomeResponse(0, nil)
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
