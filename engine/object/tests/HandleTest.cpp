/*
 * Checks the two kinds of handle. A Ref does not keep its target alive: it reads as nothing once
 * the target is gone, tolerates calls on nothing, and still keeps its identity as a key. A Ptr
 * counts as a holder, so the object lives until the last one lets go, though it reads as null
 * earlier if the object is destroyed.
 */
#include <gtest/gtest.h>
#include <map>
#include <unordered_map>

#include "engine/core/Error.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {
namespace {

// Not an Object, so a Ref to it reaches the lamp through its second base and must still equal a
// Ref to the Lamp itself.
struct Named {
    virtual ~Named() = default;
    virtual std::string GetName() const = 0;
};

class Lamp : public Object, public Named {
    HALCYON_CLASS(Lamp, Object)
public:
    explicit Lamp(int power = 0) : power(power) {}
    std::string GetName() const override { return m_Name; }
    void Switch() { ++power; }
    // Makes the lamp gone while its memory stays, so even lamps on the stack can be tested as
    // dead.
    void Destroy() { BecomeGone(); }
    int power;

private:
    void BecomeNothing() override { m_Name.clear(); }
    std::string m_Name = "lamp";
};
HALCYON_DESCRIBE(Lamp) {
    type.Implements<Named>();
}

class Song : public Counted {
    HALCYON_CLASS(Song, Counted)
public:
    // The optional counter goes up here and down in the destructor, which shows when a song is
    // really freed.
    explicit Song(int* living = nullptr) : m_Living(living) {
        if (living) ++*living;
    }
    ~Song() override {
        if (m_Living) --*m_Living;
    }
    int GetLength() const { return 180; }
    void Destroy() { BecomeGone(); }

private:
    int* m_Living;
};
HALCYON_DESCRIBE(Song) {}

}  // namespace

TEST(Handles, ReadAsNothingOnceTheTargetIsGone) {
    auto lamp = std::make_unique<Lamp>(5);
    Ref<Lamp> handle = lamp.get();
    Ref<Object> base = handle;
    Ref<Named> interface = lamp.get();
    EXPECT_TRUE(handle && handle == base && handle == interface);
    EXPECT_EQ(interface->GetName(), "lamp");
    EXPECT_EQ(base.As<Lamp>()->power, 5);

    lamp.reset();
    EXPECT_FALSE(handle || base || interface);
    EXPECT_TRUE(handle == nullptr && handle == Ref<Lamp>() && base.As<Lamp>() == nullptr);
}

TEST(Handles, CallsOnNothingAreHarmless) {
    LogRecorder log;
    Ref<Lamp> none;
    none->Switch();
    // The call before raised power on whatever stood in for the lamp, yet the next access must
    // find 0 again.
    EXPECT_EQ(none->power, 0);
    EXPECT_EQ(Ref<Named>()->GetName(), "");
    Graveyard::Empty();
    log.Take();
}

TEST(Handles, DoNotMeetTheNextObjectInTheirPlace) {
    auto lamp = std::make_unique<Lamp>();
    const Ref<Lamp> old = lamp.get();
    lamp.reset();
    // One that is made while the memory of another waits for it.
    lamp.reset(new Lamp(std::make_unique<Lamp>(7)->power));
    const std::unique_ptr<Lamp> next(new Lamp);
    const Ref<Lamp> handle = lamp.get(), another = next.get();
    // The old handle must match neither new lamp, even if one of them has taken over its address.
    EXPECT_FALSE(old || old == handle || old == another);
    EXPECT_EQ(handle->power, 7);
    EXPECT_EQ(another.Get(), next.get());
    lamp.reset();
    EXPECT_TRUE(!handle && another);
}

TEST(Handles, KeepTheirPlaceAsKeys) {
    Lamp a, b;
    std::unordered_map<Ref<Lamp>, int> byHash{{&a, 1}, {&b, 2}};
    std::map<Ref<Lamp>, int> byOrder{{&a, 1}, {&b, 2}};
    const Ref<Lamp> keyOfA = &a, keyOfB = &b;
    // Both keys now read as nothing, but hash and order must stay as they were, and a and b must
    // remain apart.
    a.Destroy(), b.Destroy();
    EXPECT_EQ(byHash.at(keyOfA), 1);
    EXPECT_EQ(byHash.at(keyOfB), 2);
    EXPECT_EQ(byOrder.at(keyOfA), 1);
    EXPECT_EQ(byOrder.at(keyOfB), 2);
}

TEST(CountedObjects, LiveAsLongAsSomebodyHoldsThem) {
    int living = 0;
    Ptr<Song> song = Make<Song>(&living);
    {
        Ptr<Counted> other = song;
        song = nullptr;
        EXPECT_EQ(living, 1);
        song = other.As<Song>();
    }
    EXPECT_EQ(song->GetLength(), 180);
    // Moving a pointer onto itself must not drop the only reference.
    song = std::move(song);
    EXPECT_EQ(living, 1);
    song = nullptr;
    EXPECT_EQ(living, 0);
    // Unlike an empty Ref, an empty Ptr throws when it is used.
    EXPECT_THROW(song->GetLength(), Error);
}

TEST(CountedObjects, ReadAsNothingWhenDestroyed) {
    Ptr<Song> song = Make<Song>();
    const Ptr<Song> other = song;
    song->Destroy();
    EXPECT_FALSE(song || other);
    EXPECT_TRUE(song == nullptr && song.Get() == nullptr);
    EXPECT_EQ(other->GetLength(), 180);  // its memory is still ours
}

}  // namespace halcyon
