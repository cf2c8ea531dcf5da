/*
 * Checks that a dispatch survives the loss of its dispatcher, and that four lists of event ids do
 * not overlap.
 */
#include "framework/events/EventIds.h"
#include "framework/events/XEventDispatcher.h"
#include "framework/tests/ScriptTest.h"

namespace halcyon::test {

TEST(EventDispatcher, AListenerMayLetGoOfIt) {
    auto events = Make<XEventDispatcher>();
    int calls = 0;
    // Drops the test's pointer in the middle of the dispatch; the second listener must still be
    // called.
    events->AddListener(1, [&](const Value&) { events = nullptr; });
    events->AddListener(1, [&](const Value&) { ++calls; });
    EXPECT_TRUE(events->DispatchEvent(1, {}));
    EXPECT_EQ(calls, 1);
}

TEST(EventIds, NoTwoOfTheGlobalBusShareANumber) {
    // Holds the first name for a number; emplace fails on a second one, and the message gives
    // both.
    std::map<int, std::string> names;
    for (const std::string_view ids : {GlobalEventDefine::kIds, SelectorEventDefine::kIds,
                                       SDKEventDefine::kIds, SPlaySLoadEventDefine::kIds})
        for (const auto& [name, id] : ParseIds(ids))
            EXPECT_TRUE(names.emplace(id, name).second) << name << " and " << names[id];
}

}  // namespace halcyon::test
