-- A player's steps in the home and its yard. Places in the home are cells.

local Steps = dofile(Harness.folder .. "/../support/Steps.lua")

local Home = {MEADOW = 1, YARD = 6, FARM = 9001, BARN = 9002}

local function home() return ModuleFacade.GetModule("HomeBuildModule") end
local function onScreen(cell)
    return CameraManager.Instance:GetCamera():WorldToScreenPoint(Vector3(cell[1] + 0.5, 0, cell[2] + 0.5) * 0.5)
end

-- By the HUD's button.
function Home.Enter()
    Steps.ChangeScene(function() Steps.Tap("UI_Home/Home") end)
    assert(home():IsSelfHome())
end

-- To that scene group, from wherever the player is.
function Home.GoTo(group) Steps.ChangeScene(function() require("Game.Home").GoTo(group) end) end

function Home.VisitYard()
    Home.GoTo(Home.YARD)
    for _, id in ipairs({Home.FARM, Home.BARN}) do
        Steps.Until("the building " .. id, function()
            local building = ModuleFacade.entityModule:GetEntity(id)
            return building and building.displayComponent.IsLoaded
        end)
    end
    Steps.Frames(30)
end

-- Of the middle of a cell {x, y}, in pixels.
function Home.OnScreen(cell)
    local point = onScreen(cell)
    return point.x, point.y
end

function Home.TapCell(x, y)
    local point = onScreen({x, y})
    Harness.Tap(point.x, point.y)
    Steps.Frames()
end

-- Over a building, by its id.
function Home.TapBubble(id)
    Steps.Until("the answer", function() return not UI_NetBusy.IsShown() end)
    local middle = home():GetBuildingEntity(id).displayComponent:GetCenterWorldPosition()
    local point = CameraManager.Instance:GetCamera():WorldToScreenPoint(middle + Vector3(0, 0, 0.95))
    Harness.Tap(point.x, point.y)
    Steps.Frames()
end

-- Over {{x, y}, …}.
function Home.Drag(cells)
    local point = onScreen(cells[1])
    Harness.Press(0, point.x, point.y)
    for i = 2, #cells do
        Steps.Frames(2)
        point = onScreen(cells[i])
        Harness.Move(0, point.x, point.y)
    end
    Steps.Frames(2)
    Harness.Release(0, point.x, point.y)
    Steps.Frames()
end

---- Arranging

function Home.BeginEdit()
    Steps.Tap("UI_Home/Edit")
    Steps.Window("UI_HomeEdit")
end

-- A button of the editor: "Tools/Field", "Carry/PutDown", "Undo".
function Home.Edit(button) Steps.Tap("UI_HomeEdit/" .. button) end

-- A new "Field" or "Workshop". It may take a picture while that is still in hand.
function Home.Build(tool, x, y, picture)
    Home.Edit("Tools/" .. tool)
    Home.TapCell(x, y)
    if picture then Steps.Shot(picture) end
    Home.Edit("Carry/PutDown")
    assert(home():GetGridByXY(x, y).IsGridOccupied)
end

function Home.Save()
    Home.Edit("Save")
    Steps.Until("the saving", function() return not home():HasEditCommand() end)
end

function Home.SaveAndLeaveEdit()
    Home.Save()
    Home.Edit("Leave")
    Steps.Window("UI_Home")
end

-- "Confirm" or "Cancel", to the question whether unsaved work may be lost.
function Home.Answer(button)
    Steps.Window("UI_Alert")
    Steps.Tap("UI_Alert/Panel/Buttons/" .. button)
    Steps.Until("the answer", function() return not XUIManager.IsWindowOpened("UI_Alert") end)
end

return Home
