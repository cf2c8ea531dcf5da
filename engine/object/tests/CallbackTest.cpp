/*
 * Pins down how callbacks and chains of callbacks compare, call, and cope with changes made from
 * inside a call. The first tests take single callbacks: equality and hash, results and defaults,
 * targets that die or let themselves go, and a slot overwritten during its own call. The others
 * take chains, where removal works from the end and a running pass keeps to the entries it began
 * with.
 */
#include <gtest/gtest.h>
#include <tuple>

#include "engine/object/CallbackChain.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {
namespace {

class Listener : public Object {
public:
    int Hear(int word) { return heard += word; }
    void Note(int word) { heard += word; }
    void NoteTwice(int word) { heard += 2 * word; }
    int heard = 0;
};

struct Part final : Counted {
    using ReleasedByOwner = void;
    void GoAway() {
        owner = nullptr;
        ++calls;
    }
    // The part holds itself, so it needs no other holder until GoAway clears this pointer.
    Ptr<Part> owner = this;
    int calls = 0;
};

}  // namespace

TEST(Callbacks, AreEqualWhenObjectAndOperationAre) {
    using Function = Callback<void(int)>;
    Listener a, b;
    const int here = 0, there = 0;
    const std::string text = "captured";
    const auto small = [&here](int) { std::ignore = here; };
    const auto big = [text](int) {};
    // An address and a single char leave padding in the closure, and those unused bytes must not
    // spoil equality.
    const Function padded = [&here, letter = 'x'](int) { std::ignore = std::tie(here, letter); };
    auto dead = std::make_unique<Listener>(), alsoDead = std::make_unique<Listener>();
    // Both are bound while their targets live. Once dead, the two must still differ from each
    // other rather than both compare as nothing.
    const Function ofDead(dead.get(), &Listener::Note), ofAlsoDead(alsoDead.get(), &Listener::Note);
    dead.reset(), alsoDead.reset();
    // Copies of one boxed callback are equal, but wrapping the same lambda again makes a different
    // one, as the cases below expect.
    const Function boxed = big;
    const struct {
        Function left, right;
        bool equal;
    } cases[] = {
        {{&a, &Listener::Note}, {&a, &Listener::Note}, true},
        {{&a, &Listener::Note}, {&b, &Listener::Note}, false},
        {{&a, &Listener::Note}, {&a, &Listener::NoteTwice}, false},
        {small, small, true},
        {padded, padded, true},
        {small, [&there](int) { std::ignore = there; }, false},
        {boxed, boxed, true},
        {boxed, Function(big), false},
        {{&a, small}, {&a, small}, true},
        {{&a, small}, {&b, small}, false},
        {ofDead, ofDead, true},
        {ofDead, ofAlsoDead, false},
        {{}, nullptr, true},
        {{}, small, false},
    };
    for (int number = 0; const auto& [left, right, equal] : cases) {
        EXPECT_EQ(left == right, equal) << "case " << number;
        ++number;
        // Only equal pairs need the same hash; unequal ones may collide.
        EXPECT_TRUE(!equal || left.Hash() == right.Hash()) << "case " << number;
    }
}

TEST(Callbacks, GiveResultsAndDefaults) {
    auto listener = std::make_unique<Listener>();
    Callback<int(int)> hear(listener.get(), &Listener::Hear), none;
    const Callback twice = [](int x) { return 2 * x; };
    EXPECT_EQ(hear(3) + hear(4), 10);
    EXPECT_EQ(twice(4), 8);
    EXPECT_EQ(none(3), 0);
    EXPECT_FALSE(none);

    listener.reset();
    EXPECT_FALSE(hear);
    EXPECT_EQ(hear(3), 0);
}

TEST(Callbacks, DoNotKeepWhatSomebodyElseReleases) {
    Part* part = new Part;
    const Callback<void()> go(part, &Part::GoAway), functor(part, [part] { part->GoAway(); });
    EXPECT_TRUE(go && functor);
    go();
    // Only go was called, yet functor is empty too, since both are bound to the same part. Calling
    // it then does nothing.
    EXPECT_FALSE(go || functor);
    functor();
}

TEST(Callbacks, MayReplaceTheirOwnSlot) {
    Callback<void()> slot;
    std::string text = "a text too long to stand in the callback itself";
    std::string seen;
    slot = [&slot, &seen, text] {
        // This overwrites the callback that is running. The captured text is read on the next
        // line, so the closure must outlive the assignment.
        slot = nullptr;
        seen = text;
    };
    slot();
    EXPECT_EQ(seen, text);
    EXPECT_FALSE(slot);
}

TEST(CallbackChains, RemoveTheLastOccurrence) {
    std::string order;
    const Callback<void(int)> a = [&order](int) { order += "a"; }, b = [&order](int) { order += "b"; };
    CallbackChain<int> chain;
    for (const auto& callback : {a, b, a})
        chain.Add(callback);
    // From a, b, a the last a goes, which leaves "ab"; taking the first would leave "ba".
    chain.Remove(a);
    chain(1);
    EXPECT_EQ(order, "ab");
    chain.Remove(a);
    EXPECT_FALSE(chain.Contains(a));
    EXPECT_TRUE(chain.Contains(b));
    chain.Add(nullptr);
    EXPECT_EQ(chain.GetCount(), 1);
}

TEST(CallbackChains, SeeTheListTheyStartedWith) {
    CallbackChain<> chain;
    std::string order;
    auto listener = std::make_unique<Listener>();
    struct Scene {
        CallbackChain<>& chain;
        std::string& order;
        std::unique_ptr<Listener>& listener;
        Callback<void()> last, added;
    } scene{chain, order, listener, {}, {}};
    scene.last = [&scene] { scene.order += "last "; };
    scene.added = [&scene] { scene.order += "added "; };

    chain.Add([&scene] {
        scene.order += "first ";
        scene.chain.Remove(scene.last);  // still runs once
        scene.chain.Add(scene.added);    // waits for the next pass
        scene.listener.reset();          // is skipped
    });
    chain.Add({listener.get(), [&scene] { scene.order += "dead "; }});
    chain.Add(scene.last);
    chain();
    EXPECT_EQ(order, "first last ");
    chain.Remove(scene.added);
    chain.Add([&scene] { scene.chain.Clear(); });
    // Left are the first callback and the new one that clears: last and added were removed.
    EXPECT_EQ(chain.GetCount(), 2);  // the dead one has been dropped
    // The first callback adds added again, then the second clears the chain, so that late entry
    // goes too.
    chain();
    EXPECT_TRUE(chain.IsEmpty());
}

}  // namespace halcyon
