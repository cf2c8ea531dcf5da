/*
 * Checks a map and a set that keep the order of adding: what a walk sees, what erasing does to a
 * walk under way, and what happens when a value calls back into the map from its destructor. A
 * long run of random steps compares the map with a plain vector of pairs.
 */
#include <algorithm>
#include <gtest/gtest.h>
#include <memory>

#include "engine/core/OrderedMap.h"
#include "engine/core/Random.h"

namespace halcyon {
namespace {

TEST(OrderedMap, KeepsTheOrderOfAdding) {
    OrderedMap<std::string, int> map{{"c", 1}, {"a", 2}, {"b", 3}};
    EXPECT_FALSE(map.Add("a", 9));
    EXPECT_TRUE(map.Erase("c"));
    EXPECT_FALSE(map.Erase("c"));
    // "c" was erased, so this adds it again at the end, while "b" keeps its place and goes from 3
    // to 13.
    map["c"] = 4;
    map["b"] += 10;

    std::string walked;
    for (const auto& [key, value] : map)
        walked += key + std::to_string(value) + " ";
    EXPECT_EQ(walked, "a2 b13 c4 ");
    EXPECT_EQ(*map.Find(std::string_view("a")), 2);
    EXPECT_EQ(map.Find("x"), nullptr);

    const OrderedMap<std::string, int> moved = std::move(map);
    EXPECT_EQ(moved.Size(), 3u);
    EXPECT_TRUE(map.IsEmpty());  // and ready for use
    EXPECT_TRUE(map.Add("z", 1));
}

TEST(OrderedMap, ErasingWhileWalking) {
    OrderedSet<int> set;
    for (int i = 0; i < 100; ++i)
        set.Add(i);
    // The key under the walk is erased, and the walk must still meet each later key. The multiples
    // of 3 from 0 to 99 stay, which makes 34.
    for (const int key : set)
        if (key % 3) set.Erase(key);
    EXPECT_EQ(set.Size(), 34u);
    // Clearing in the first round has to end the walk; a second round would bring key 3 and fail
    // the check.
    for (const int key : set) {
        EXPECT_EQ(key, 0);
        set.Clear();
    }
}

TEST(OrderedMap, AgreesWithAPlainListUnderRandomUse) {
    OrderedMap<int, int> map;
    std::vector<std::pair<int, int>> list;
    Random random(1);
    for (int step = 0; step < 20000; ++step) {
        const int key = random.Int(0, 300);
        // Searched before either container changes, so it gives the expected answer for the add as
        // well as the erase.
        const auto found = std::ranges::find(list, key, &std::pair<int, int>::first);
        ASSERT_EQ(map.Contains(key), found != list.end());
        if (random.Int(0, 2)) {
            ASSERT_EQ(map.Add(key, step), found == list.end());
            if (found == list.end()) list.emplace_back(key, step);
        } else {
            ASSERT_EQ(map.Erase(key), found != list.end());
            if (found != list.end()) list.erase(found);
        }
        ASSERT_EQ(map.Size(), list.size());
    }
    auto expected = list.begin();
    for (const auto& item : map)
        ASSERT_EQ(item, *expected++);
}

TEST(OrderedMap, AValueMayUseTheMapWhileItDies) {
    struct Guest {
        OrderedMap<int, std::shared_ptr<Guest>>* map;
        ~Guest() { map->Erase(2); }
    };
    OrderedMap<int, std::shared_ptr<Guest>> map;
    for (const int key : {1, 2, 3})
        map[key] = std::make_shared<Guest>(&map);
    // Erasing 1 destroys its guest, which erases 2 from inside the running Erase; the guest of 2
    // then asks for 2 once more. Only 3 is left.
    map.Erase(1);
    EXPECT_EQ(map.Size(), 1u);
}

}  // namespace
}  // namespace halcyon
