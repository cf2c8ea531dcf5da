#include "api/client/home.pb.h"
#include "engine/core/Clock.h"
#include "engine/platform/Files.h"
#include "game/home/HomeBuildModule.h"
#include "game/home/yard/YardModule.h"
#include "game/play/tests/PlayTest.h"
#include "host/LuaScriptManager.h"

namespace halcyon::test {

GTEST_ALLOW_UNINSTANTIATED_PARAMETERIZED_TEST(PlayTest);

namespace {

class HomeEditing : public PlayTest {
protected:
    void SetUp() override {
        PlayTest::SetUp();
        UseModule<HomeBuildModule>("HomeBuildModule");
        UseModule<YardModule>("YardModule");
        ScriptState& scripts = LuaScriptManager::GetInstance()->GetMainState();
        scripts.SetGlobal("home", &Home());
        scripts.SetGlobal("request", Callback<Bytes()>([] {
                              api::home::HomeSceneEditRequest request;
                              Home().GetPart<HomeEditor>().WriteRequest(request);
                              return Bytes{Protocol::Write(request)};
                          }));
        Run(Files::Read(HALCYON_SOURCE "/game/home/tests/Editing.lua").c_str(), "Editing");
    }
    void TearDown() override {
        Run("home:Clear() home:Destroy() home = nil");
        PlayTest::TearDown();
    }
    static HomeBuildModule& Home() { return NeedModule<HomeBuildModule>(); }
};

TEST_F(HomeEditing, TheCellsTellTheTruth) {
    Run(R"lua(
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
            if round % 3 == 0 then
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
    )lua");
}

TEST_F(HomeEditing, RequestsHaveTheServersBytes) {
    Run(R"lua(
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
    )lua");
}

TEST_F(HomeEditing, BadInputIsRefusedAndHarmsNothing) {
    Run(R"lua(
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
    )lua");
    EXPECT_THROW(Home().GetPart<HomeTerrain>().ReadVariants({"\0\0\0\0\1\0\0\0\2\0\0\0", 12}), Error);
}

TEST_F(HomeEditing, PetsBeyondFiftyWaitTheirTurn) {
    Run(R"lua(
        enter(newHome())
        local function count()
            local pets = 0
            entities:ForEach(function() pets = pets + 1 end)
            return pets
        end
        for id = 101, 152 do home:AddHomePet(id, 1) end
        home:RemoveHomePet(151)
        assert(count() == 50 and not EntityAPI.GetEntity(152))
    )lua");
    Home().OnTimerUpdate(0);
    for (int i = 0; i < 500; ++i)
        Clock::Advance(0.25);
    Home().OnTimerUpdate(0);
    EXPECT_EQ(Entities().GetEntityList().size(), 50u);
    EXPECT_TRUE(Entities().ContainsEntity(152));
}

}  // namespace
}  // namespace halcyon::test
