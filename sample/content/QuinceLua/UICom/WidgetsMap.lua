-- A sea of 100 x 100 tiles, an island whose fog lifts along a path, and a chart of the miles walked.
local Row = require("Core.Base.Row")

local SIDE = 100
local GROUND = {  -- from the deep sea to the woods
    Color(0.23, 0.61, 0.75, 1), Color(0.42, 0.8, 0.84, 1), Color(0.92, 0.83, 0.63, 1), Color(0.55, 0.78, 0.4, 1), Color(0.24, 0.56, 0.35, 1),
}
local PATH = {{120, 120}, {165, 150}, {215, 165}, {260, 195}, {295, 235}, {345, 255}, {395, 260}, {440, 285}}
local MILES = {4, 11, 9, 19, 15, 27, 23}

local WidgetsMap = Class("WidgetsMap")

local function tileAt(index)
    local x, y = index % SIDE, index // SIDE
    local height = 0.5 + 0.27 * (math.sin(x * 0.45 - 0.8) * math.sin(y * 0.4 - 0.3) + 0.8 * math.sin(x * 0.17 + y * 0.23 - 0.9))
    return Row(index, GROUND[math.floor(height * #GROUND) + 1])
end

function WidgetsMap:OnInitComponent(page)
    local tiles = XUIDataList()
    tiles:SetDataSource(tileAt)
    tiles:SetDataSourceSize(SIDE * SIDE)
    page:GetUI("Tiles"):SetData(tiles)

    local chart, points = page:GetUI("Chart"), {}
    for day, miles in ipairs(MILES) do points[day] = Vector2((day - 1) / (#MILES - 1), miles / 30) end
    chart:SetPointList(points)
    chart:SetXAxisDesData(Row(nil, "Mon", "Tue", "Wed", "Thu", "Fri", "Sat", "Sun"))
    chart:SetYAxisDesData(Row(nil, "30", "20", "10", "0"))
    self.trail = page:GetUI("Trail")
end

function WidgetsMap:OnEnableComponent()
    local path = {}
    for i, point in ipairs(PATH) do path[i] = Vector2(point[1], point[2]) end
    self.trail:InitScratchImage()
    self.trail:ShowHistoryPathAsync(path)
end

return WidgetsMap
