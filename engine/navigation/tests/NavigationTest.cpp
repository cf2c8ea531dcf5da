/*
 * Checks searching, areas, contours, loading and queued requests on small maps drawn with letters.
 * The tests on `BothGraphs` run once on a grid and once on a triangle mesh of the same ground, and
 * expect the same answers from both. `Search` drives a `PathSearch` directly, `Flood` gives an
 * independent answer to compare with, and the last test goes through `Navigator` and the frame
 * loop.
 */
#include <algorithm>
#include <gtest/gtest.h>
#include <limits>
#include <utility>

#include "engine/app/FrameLoop.h"
#include "engine/core/Error.h"
#include "engine/core/Random.h"
#include "engine/navigation/Flat.h"
#include "engine/navigation/NavGrid.h"
#include "engine/navigation/Navigator.h"
#include "engine/navigation/tests/TestMaps.h"

namespace halcyon::test {
namespace {

using Path = std::vector<Vector2>;

Path Search(const NavMap& map, Vector2 from, Vector2 to, int tags) {
    PathSearch search;
    search.Start(map.FindNearest(from, {tags}), map.FindNearest(to, {tags}), {tags});
    // `Advance` takes what it looks at off the budget, so it is refilled for the next call. Three
    // nodes at a time make longer searches stop and resume, as they do between frames.
    for (int budget = 3; !search.Advance(budget); budget = 3) {
    }
    return search.GetPath();
}

/// A number for each cell, the same for open cells that hang together; 0 for the others.
std::vector<std::vector<int>> Flood(const Rows& rows, std::string_view open) {
    std::vector<std::vector<int>> marks(rows.size(), std::vector<int>(rows[0].size()));
    // A lambda cannot name itself, so it is handed in as `again`.
    const auto fill = [&](const auto& again, std::size_t x, std::size_t y, int mark) {
        // Going left or up from 0 wraps to the greatest `size_t`, which fails the range check like
        // any other step off the map. A mark other than 0 means the cell is done.
        if (y >= rows.size() || x >= rows[y].size() || marks[y][x] || open.find(rows[y][x]) == open.npos)
            return;
        marks[y][x] = mark;
        again(again, x + 1, y, mark), again(again, x - 1, y, mark), again(again, x, y + 1, mark),
            again(again, x, y - 1, mark);
    };
    // The first cell met in an area gives its mark to the whole area: row 2, column 3 would give
    // 2004. Adding 1 keeps the first cell's mark from being 0, and marks stay distinct while rows
    // are shorter than 1000. Cells already marked return at once.
    for (std::size_t y = 0; y < rows.size(); ++y)
        for (std::size_t x = 0; x < rows[y].size(); ++x)
            fill(fill, x, y, int(y * 1000 + x + 1));
    return marks;
}

class BothGraphs : public testing::TestWithParam<std::string (*)(const Rows&)> {
protected:
    static NavMap Map(const Rows& rows) { return NavMap(GetParam()(rows)); }
};
INSTANTIATE_TEST_SUITE_P(Navigation, BothGraphs, testing::Values(&PackGrid, &PackMesh));

// Rows are drawn from the greatest y down, so in "over a wall" the wall fills x from 1 to 2 and y
// from 0 to 2, and the way bends at its two upper corners. `tags` is a set of bits: 1 admits plain
// ground, 2 the cells marked '1', and 3 both. Even a path that goes nowhere has a start and a
// goal, while an empty one means there is no way.
TEST_P(BothGraphs, PathsAreTautOrFail) {
    const struct {
        const char* name;
        Rows rows;
        Vector2 from, to;
        int tags;
        Path path;
    } cases[] = {
        {"open ground",
         {".......", ".......", "......."},
         {0.2f, 0.3f},
         {6.5f, 2.9f},
         1,
         {{0.2f, 0.3f}, {6.5f, 2.9f}}},
        {"on the spot", {".."}, {0.5f, 0.5f}, {0.5f, 0.5f}, 1, {{0.5f, 0.5f}, {0.5f, 0.5f}}},
        {"over a wall",
         {"...", ".#.", ".#."},
         {0.5f, 0.5f},
         {2.5f, 0.5f},
         1,
         {{0.5f, 0.5f}, {1, 2}, {2, 2}, {2.5f, 0.5f}}},
        {"from a corner", {"...", ".#.", ".#."}, {1, 1}, {3, 0}, 1, {{1, 1}, {1, 2}, {2, 2}, {3, 0}}},
        {"along an edge", {"....", "...."}, {0, 1}, {4, 1}, 1, {{0, 1}, {4, 1}}},
        {"to the nearest ground", {"..#"}, {-5, 0.5f}, {2.5f, 0.5f}, 1, {{0, 0.5f}, {2, 0.5f}}},
        {"a closed tag", {".1."}, {0.5f, 0.5f}, {2.5f, 0.5f}, 1, {}},
        {"an open tag", {".1."}, {0.5f, 0.5f}, {2.5f, 0.5f}, 3, {{0.5f, 0.5f}, {2.5f, 0.5f}}},
        {"no tag", {"..."}, {0.5f, 0.5f}, {2.5f, 0.5f}, 0, {}},
        {"not between two corners", {"#.", ".#"}, {0.5f, 0.5f}, {1.5f, 1.5f}, 1, {}},
        {"from nowhere", {".."}, {std::numeric_limits<float>::quiet_NaN(), 0}, {1, 1}, 1, {}},
    };
    for (const auto& one : cases)
        EXPECT_EQ(Search(Map(one.rows), one.from, one.to, one.tags), one.path) << one.name;
}

TEST_P(BothGraphs, RandomMapsAgreeWithAFloodFill) {
    constexpr int kSide = 14;
    Random random(7);
    for (int round = 0; round < 12; ++round) {
        Rows rows(kSide, std::string(kSide, '.'));
        // Later rounds reach further into the dots, so walls grow rarer up to round 7; round 8
        // begins again with many.
        for (std::string& row : rows)
            for (char& cell : row)
                cell = "##1.........."[random.Int(0, 6 + round % 8)];
        const NavMap map = Map(rows);
        // `areas` joins cells across the tag, as `GetArea` does. `allowed` takes the tagged cells
        // for walls, as a search with tags 1 does.
        const auto areas = Flood(rows, ".1"), allowed = Flood(rows, ".");
        // The rows begin with the greatest y, so a point at y 0.5 is looked up in row 13.
        const auto markAt = [](const auto& marks, Vector2 at) {
            return marks[kSide - 1 - int(at.y)][int(at.x)];
        };
        // Staying a little below the side keeps the truncated coordinates at 13 or less, within
        // the rows.
        const auto somewhere = [&] {
            return Vector2{random.Float(0, kSide - 0.01f), random.Float(0, kSide - 0.01f)};
        };

        for (int pair = 0; pair < 40; ++pair) {
            const Vector2 from = somewhere(), to = somewhere();
            float nearest = 1e9f;
            // Goes through the nodes one by one to find the true nearest distance, for the first
            // four pairs. Doubling the point also puts many of them outside the map, and the
            // filter 2 leaves just the tagged cells.
            for (int node = 0; node < map.GetGraphs()[0]->GetNodeCount() && pair < 4; ++node)
                if (map.GetGraphs()[0]->Allows(node, {2}))
                    nearest = std::min(
                        nearest,
                        (map.GetGraphs()[0]->GetClosestPoint(node, from * 2) - from * 2).SquaredLength());
            if (pair < 4) {
                EXPECT_NEAR(map.FindNearest(from * 2, {2}).squaredDistance, nearest, 0.001f);
            }

            // Comes after the comparison of distances, which needs no open ground under the
            // points. From here on both marks are above 0.
            if (!markAt(allowed, from) || !markAt(allowed, to)) continue;
            EXPECT_EQ(map.GetArea(from) == map.GetArea(to), markAt(areas, from) == markAt(areas, to));
            const Path path = Search(map, from, to, 1);
            ASSERT_EQ(!path.empty(), markAt(allowed, from) == markAt(allowed, to));
            if (path.empty()) continue;
            EXPECT_TRUE(path.front() == from && path.back() == to);
            // Samples 31 points on each leg. A distance of exactly 0 means the point lies on
            // allowed ground, so a leg that cuts across a wall or a tagged cell fails.
            for (std::size_t i = 1; i < path.size(); ++i)
                for (int step = 0; step <= 30; ++step)
                    ASSERT_EQ(
                        map.FindNearest(Lerp(path[i - 1], path[i], float(step) / 30), {1}).squaredDistance,
                        0);
        }
    }
}

TEST_P(BothGraphs, AreasAndContours) {
    // The tagged cell splits neither the area nor the contour. x 3.5 lies in the wall and counts
    // to the ground that ends at 3, while 5.5 is nearer to the strip that begins at 6. Outer
    // contours run counterclockwise and the hole clockwise.
    const NavMap map = Map({"...###.", ".#.###.", "..1###."});
    EXPECT_EQ(map.GetArea({0.5f, 0.5f}), 1);
    EXPECT_EQ(map.GetArea({3.5f, 0.5f}), 1);
    EXPECT_EQ(map.GetArea({5.5f, 0.5f}), 2);
    EXPECT_EQ(Map({"#"}).GetArea({}), 0);
    const std::vector<Path> contours{
        {{0, 0}, {3, 0}, {3, 3}, {0, 3}}, {{1, 1}, {1, 2}, {2, 2}, {2, 1}}, {{6, 0}, {7, 0}, {7, 3}, {6, 3}}};
    EXPECT_EQ(map.GetGraphs()[0]->TraceContours(), contours);
}

TEST(Navigation, PointsOnASlantedWallStayAlsoFarFromTheOrigin) {
    const NavMap map(PackJson(
        Json::Parse(R"([{"vertices": [[900, 700], [937, 711], [900, 760]], "nodes": [[0, 1, 2]]}])")));
    // The direction of the lower edge, from (900, 700) to (937, 711). Near 900 a float moves in
    // steps of about 0.00006, so a point on this slant is mostly rounded to one side of it. It
    // must still be found where it is, without a shift.
    const Vector2 along = Vector2{37, 11}.Normalized();
    for (float x = 905; x < 930; x += 0.37f) {
        const Vector2 onWall = map.FindNearest({x, 699}, {}).point, slid = onWall + along * 0.08f;
        EXPECT_GT(onWall.y, 700);
        EXPECT_EQ(map.FindNearest(onWall, {}).point, onWall);
        EXPECT_EQ(map.FindNearest(slid, {}).point, slid);
    }
}

TEST(Navigation, FaultyFilesAreRefused) {
    // The vertices are the corners of a square, then one inside it and one in the middle of its
    // lower edge. The cases include too few corners, an index past the last vertex, corners in
    // line, a dent, two triangles on the same side of a shared edge, a polygon that goes round
    // twice, and a tag beyond the 32 bits of an `int`.
    const std::string square =
        R"([{"vertices": [[0, 0], [2, 0], [2, 2], [0, 2], [1, 0.5], [1, 0]], "nodes": )";
    for (const std::string& text :
         {square + "[]}]", square + "[[0, 1]]}]", square + "[[0, 1, 6]]}]", square + "[[0, 5, 1]]}]",
          square + "[[0, 4, 1, 2, 3]]}]", square + "[[0, 1, 2], [0, 1, 3]]}]",
          square + "[[0, 1, 2, 0, 1, 2]]}]", square + R"([{"corners": [0, 1, 2], "tag": 32}]}])",
          std::string("{}"), std::string(R"([{"origin": [0, 0], "cellSize": 0, "rows": ["."]}])"),
          std::string(R"([{"origin": [0, 0], "cellSize": 1, "rows": [".", ".."]}])"),
          std::string(R"([{"origin": [0, 0], "cellSize": 1, "rows": ["?"]}])")}) {
        // Stands outside the expectation, so packing has to succeed and the refusal must come from
        // `NavMap`.
        const std::string packed = PackJson(Json::Parse(text));
        EXPECT_THROW(NavMap{packed}, Error) << text;
    }
}

TEST_P(BothGraphs, DamagedFilesAreRefusedOrHarmless) {
    const std::string whole = GetParam()({".#.", "..1"});
    Random random(3);
    for (int round = 0; round < 300; ++round) {
        std::string bytes = whole;
        // Overwrites a few bytes, in odd rounds with any value and in even rounds with small ones.
        for (int i = random.Int(1, 3); i > 0; --i)
            bytes[random.Int(0, int(bytes.size()))] = char(random.Int(0, round % 2 ? 256 : 12));
        // A damaged map may still load. Then searching with all tags and tracing have to come to
        // an end, whatever they answer. Anything thrown other than an `Error` fails the test.
        try {
            const NavMap map(bytes);
            Search(map, {0.5f, 1.5f}, {2.5f, 1.5f}, -1);
            for (const auto& graph : map.GetGraphs())
                graph->TraceContours();
        } catch (const Error&) {
        }
    }
}

TEST(Navigation, RequestsEndInALaterFrameAndSeeChanges) {
    const Ref<SceneObject> object = SceneObject::New("paths");
    const Ref<Navigator> navigator = object->AddComponent<Navigator>();
    std::string heard;
    // Notes the name and the number of points, so "a2" is a straight way and "closed0" is none.
    const auto ask = [&](const char* name) {
        return navigator->FindPath({0.5f, 0, 0.5f}, {2.5f, 0, 0.5f}, 1,
                                   [&heard, name](const std::vector<Vector3>& path) {
                                       heard += name + std::to_string(path.size());
                                   });
    };
    // Runs one frame and hands out what was heard, leaving `heard` empty for the next.
    const auto next = [&] {
        FrameLoop::RunFrame(0.02);
        return std::exchange(heard, {});
    };
    ask("no map");
    EXPECT_EQ(heard, "");
    EXPECT_EQ(next(), "no map0");

    navigator->SetMap(NavMap(PackGrid({"..."})));
    ask("a");
    navigator->Cancel(ask("b"));
    ask("c");
    EXPECT_EQ(next(), "a2c2");
    // Shuts the middle one of three cells in the navigator's own map, which cuts the way.
    navigator->GetMap().GetGrid()->SetTraits(1, {false});
    ask("closed");
    EXPECT_EQ(next(), "closed0");

    // 16900 cells are more than the 10000 nodes of one frame, so the search is still under way
    // when the map is replaced. The same request then starts over on three cells, where its far
    // start moves to the nearest ground.
    Rows large(130, std::string(130, '.'));  // the goal is shut in by a tag: all cells are looked at
    large[128].replace(1, 3, "111"), large[129].replace(1, 3, "1.1");
    large[129][0] = '1';
    navigator->SetMap(NavMap(PackGrid(large)));
    navigator->FindPath({60, 0, 60}, {2.5f, 0, 0.5f}, 1,
                        [&](const std::vector<Vector3>& path) { heard += std::to_string(path.size()); });
    EXPECT_EQ(next(), "");
    navigator->SetMap(NavMap(PackGrid({"..."})));
    EXPECT_EQ(next(), "2");
    object->DestroyNow();
}

}  // namespace
}  // namespace halcyon::test
