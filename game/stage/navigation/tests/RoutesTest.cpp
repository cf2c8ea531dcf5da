/*
 * Tests the routes between areas and scene groups, steps against walls, and the lending of
 * seekers. The fixture gives each test a one-row grid and a set of tables of its own. The route
 * test fills small tables and uses a TransportRoutes directly, while the others go through the
 * PathFindingManager singleton.
 */
#include <gtest/gtest.h>

#include "config/ConfigFacade.h"
#include "config/tests/OpenTables.h"
#include "engine/app/FrameLoop.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/navigation/Navigator.h"
#include "engine/navigation/tests/TestMaps.h"
#include "game/stage/navigation/PathFindingManager.h"
#include "game/stage/navigation/PathSeeker.h"

namespace halcyon::test {
namespace {

class RoutesTest : public testing::Test {
protected:
    RoutesTest() {
        ConfigFacade::getTables().Swap(m_Tables);
        // Seven cells in a row with walls at x = 1, 3 and 5 leave four separate areas.
        paths->GetNavigator()->SetMap(NavMap(PackGrid({".#.#.#."})));
    }
    // The manager goes first, while the tables of this test are still in place; the second swap
    // then puts the earlier ones back.
    ~RoutesTest() override {
        PathFindingManager::DestroyInstance();
        ConfigFacade::getTables().Swap(m_Tables);
    }

    const Ref<PathFindingManager> paths = PathFindingManager::GetInstance();

private:
    Tables m_Tables;  // those that other tests use, meanwhile
};

/// All rows end in the same cells, which do not matter here.
std::string Table(const std::string& titles, const std::string& types, const Rows& rows,
                  const std::string& rest) {
    std::string text = titles + "\n" + types + "\n";
    for (const std::string& row : rows)
        text += row + rest + "\n";
    return text;
}

// A route that is found but empty gives "by", which keeps it apart from "none".
std::string KeysOf(bool isFound, const Transports& route) {
    std::string keys = isFound ? "by" : "none";
    for (const Ptr<TransportInfo>& transport : route)
        keys += " " + std::to_string(transport->sceneObjectId);
    return keys;
}

TEST_F(RoutesTest, TransportsJoinAreasAndSceneGroups) {
    // Group 1 has four areas, at x = 0, 2, 4 and 6.
    const OpenTables tables({
        {"scene",
         Table("key sceneID dynamicObjectGroup id lineId sceneType sceneSource sceneRange isSplit",
               "int int string int int int int string bool",
               {"11 1 1|9", "12 1 5", "21 2 2", "31 3 3", "41 4 -1", "51 5 -1"}, " 0 0 0 0 -1 false")},
        {"sceneDynamicObject",
         Table("key dynamicObjectGroup type coordinate answerFunction id showId direction behaviorRadius "
               "behaviorId answerRadius defaultState stateAct stateEffect showCondition isDelayDisappear",
               "int int int string string int int int float string float int string string int bool",
               {"100 1 4 0|0 3:8", "101 1 1 0|0 3:5", "102 1 1 0|0 1:1|3:99|3:2", "103 1 1 2|0 3:1",
                "104 1 1 2|0 3:3", "105 1 1 0|0 3:3", "106 1 1 0|0 3:6", "201 2 1 0|0 3:6", "202 2 1 0|0 3:7",
                "301 3 1 0|0 3:7", "501 5 1 0|0 3:8"},
               " 0 0 0 0 -1 0 0 -1 -1 0 false")},
        {"transport",
         Table("key sceneId coordinate id", "int int string int",
               {"1 1 0|0", "2 1 2|0", "3 1 4|0", "5 2 0|0", "6 3 0|0", "7 4 0|0", "8 5 0|0"}, " 0")},
    });
    // Must listen before ReadTables, which looks up the missing row 99 named by object 102.
    LogRecorder log;
    TransportRoutes routes;
    routes.ReadTables();
    EXPECT_NE(log.Take().find("Id:99"), std::string::npos);
    // Before FindAreas all transports have area -1, and still none may be handed out for it.
    EXPECT_TRUE(routes.GetOfArea(1, -1).empty());
    routes.FindAreas(1);
    // Object 103 stands at x = 2, in area 2, and its row 1 leads to x = 0, in area 1.
    EXPECT_EQ(routes.GetOfArea(1, 2).front()->ToString(), "1|103|2|1|(2.00, 0.00, 0.00)|");

    const auto inScene = [&](int from, int to) {
        Transports backward;
        const bool isFound = routes.SearchAreas(1, from, to, backward);
        return KeysOf(isFound, backward);
    };
    // From area 1, object 102 comes before 105 and leads to area 2, where 104 reaches area 3. The
    // direct 105 is not tried any more.
    EXPECT_EQ(inScene(1, 3), "by 104 102") << "the first that it finds, not the shortest";
    EXPECT_EQ(inScene(1, 4), "none") << "and the circle between 1 and 2 ends";
    EXPECT_EQ(inScene(3, 1), "none");

    const auto inWorld = [&](int from, int to) {
        Transports route;
        const bool isFound = routes.SearchGroups(from, to, route);
        return KeysOf(isFound, route);
    };
    EXPECT_EQ(inWorld(1, 1), "by");
    // Object 106 leads straight to group 3, whereas 101 and 201 would take two steps.
    EXPECT_EQ(inWorld(1, 3), "by 106") << "the fewest";
    // 106 and 301 are as short, but 101 is queued before 106, and so is what follows from it.
    EXPECT_EQ(inWorld(1, 4), "by 101 202") << "of equals, the earlier";
    // Object 501 hangs on the second line of group 1, and object 100 is of type 4.
    EXPECT_EQ(inWorld(1, 5), "none") << "only the first line counts, and only transports";
    EXPECT_EQ(inWorld(77, 1), "none");
}

TEST_F(RoutesTest, AStepOnAGridStaysOnItsCellAtAWall) {
    // Cell 1 is a wall, so x stops at the edge of cell 0 while z moves freely.
    EXPECT_EQ(paths->GetMoveNearestPosition({1.9f, 0, 0.25f}, {0.5f, 0, 0.5f}), Vector3(1, 0, 0.25f));
    // Cell 2 is open, so the step ends there although a wall lies between; z = 3 is brought back
    // to the grid's edge at 1.
    EXPECT_EQ(paths->GetMoveNearestPosition({2.5f, 0, 3}, {0.5f, 0, 0.5f}), Vector3(2.5f, 0, 1));
    paths->ChangeGridWalkable(1, 0, true);
    // The cells end at x = 6, so this must change nothing.
    paths->ChangeGridWalkable(7, 0, true);
    EXPECT_EQ(paths->GetMoveNearestPosition({1.9f, 5, 0.25f}, {0.5f, 0, 0.5f}), Vector3(1.9f, 0, 0.25f));
    paths->ChangeGridTag(1, 0, PathFindingManager::HomeBuildingAreaTag);
    // Filter 1 has only the bit of tag 0, which closes cell 1 with its tag 3 again.
    paths->SetMapFilter(1);
    EXPECT_EQ(paths->GetMoveNearestPosition({1.9f, 0, 0.25f}, {0.5f, 0, 0.5f}), Vector3(1, 0, 0.25f));
    // Cells 0 to 2 now hang together as area 1, since neither tag nor filter divides an area.
    EXPECT_EQ(paths->GetPositionArea({2.5f, 0, 0.5f}), 1);
}

TEST_F(RoutesTest, SeekersAnswerTheirLastRequestAndAreLentOnce) {
    const Ref<PathSeeker> seeker = paths->GetSeeker();
    std::string heard;
    seeker->SearchPath({}, {6, 0, 0}, [&] { heard += "old"; });
    seeker->SearchPath({}, {0.5f, 0, 1}, [&] { heard += "new"; });
    FrameLoop::RunFrame(0.02);
    EXPECT_EQ(heard, "new");
    EXPECT_FALSE(seeker->CompletedAllPoints());
    // More steps than the path has points: the last one must remain.
    for (int i = 0; i < 3; ++i)
        seeker->ChangeToNextPoint();
    EXPECT_EQ(seeker->GetCurrentPoint(), Vector3(0.5f, 0, 1));

    seeker->SearchPath({}, {}, [&] { heard += "late"; });
    paths->ReleaseSeeker(seeker);
    // The second release must not queue the seeker twice, or the last two calls of GetSeeker would
    // both return it.
    paths->ReleaseSeeker(seeker);
    FrameLoop::RunFrame(0.02);
    EXPECT_TRUE(heard == "new" && !seeker->IsValid());
    EXPECT_TRUE(paths->GetSeeker() == seeker);
    EXPECT_FALSE(paths->GetSeeker() == seeker);
}

}  // namespace
}  // namespace halcyon::test
