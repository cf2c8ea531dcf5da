/*
 * Records the hooks of entities and components as words in one global story, such as 2aTick for
 * component a of entity 2, and compares it with the expected order. A cue makes an action run in
 * the middle of a hook, which is how the tests remove, add, rest, wake or throw at awkward
 * moments. At sets the cue and clears the story; Told hands the story over and empties it.
 */
#include <functional>
#include <utility>

#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Subjects.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/parts/RideComponent.h"
#include "game/play/tests/PlayTest.h"

namespace halcyon::test {
namespace {

std::string g_Story;
/// Runs once, when the story has come to that word.
std::string g_Cue;
std::function<void()> g_OnCue;

void Tell(const GameEntity& entity, const std::string& what) {
    const std::string word = std::to_string(entity.GetId()) + what;
    g_Story += (g_Story.empty() ? "" : " ") + word;
    // The action is taken out before it runs, so hooks that it sets off cannot start it again, and
    // it does not stay behind if it throws.
    if (word == g_Cue && g_OnCue) std::exchange(g_OnCue, nullptr)();
}

class Probe final : public AbstractEntityComponent, public IMoveObserver, public IPropObserver {
public:
    using AbstractEntityComponent::AbstractEntityComponent;
    using AbstractEntityComponent::Rest, AbstractEntityComponent::Wake;

private:
    void Note(const char* hook) { Tell(GetEntity(), GetName() + hook); }
    void OnAdd() override { Note("Add"); }
    // Tells whether the type is still 0 at this point: the entity gets its 99 after its components
    // have started.
    void OnStart() override { Note(GetEntity().GetEntityType() == 0 ? "Start" : "Typed"); }
    void OnTick(float) override { Note("Tick"); }
    void OnRelease() override { Note("End"); }
    void OnDisable() override { Note("Off"); }
    void OnSyncDisplayPos() override { Note("Jump"); }
    void OnHPChange() override { Note("Hp"); }
};

class ProbeEntity final : public GameEntity {
public:
    static constexpr int kEntityType = 99;
    using GameEntity::GameEntity;

private:
    void OnInitComponents() override {
        AddComponent("a", *Make<Probe>(*this));
        AddComponent("b", *Make<Probe>(*this));
    }
    void OnInitEntity() override { Tell(*this, "Init"); }
    void OnRelease() override { Tell(*this, "End"); }
};

class LifeCycle : public PlayTest {
protected:
    static std::string Told() { return std::exchange(g_Story, {}); }
    static void At(const char* cue, std::function<void()> action) {
        g_Story.clear();
        g_Cue = cue;
        g_OnCue = std::move(action);
    }
    static void Throw() { throw Error("on purpose"); }
};

TEST_F(LifeCycle, RunsItsHooksInOrder) {
    At("", nullptr);
    GameEntity& entity = Spawn<ProbeEntity>(2);
    EXPECT_EQ(Told(), "2aAdd 2bAdd 2Init 2aStart 2bStart");
    EXPECT_EQ(entity.GetEntityType(), 99);
    entity.AddComponent(ComponentDefine::RideComponent, *Make<ActorLuaComponent>(entity));
    EXPECT_FALSE(entity.Get<RideComponent>());  // a stranger in its place
    EXPECT_THROW(entity.AddComponent("a", *Make<Probe>(entity)), Error);

    At("2aTick", [&] { entity.AddComponent("c", *Make<Probe>(entity)); });
    Frames();
    entity.getPropSubject()->dispatchHPChange();
    // Added during a tick, c sits out that frame and misses the HP change; its first word is the
    // next frame's tick.
    EXPECT_EQ(Told(), "2aTick 2bTick 2aHp 2bHp");

    entity.GetComponent("a")->SetEnabled(false);
    entity.GetComponent("a")->SetEnabled(false);
    Frames();
    Entities().RemoveEntity(2);
    // Disabling twice tells Off once, and a disabled component still gets its End.
    EXPECT_EQ(Told(), "2aOff 2bTick 2cTick 2aEnd 2bEnd 2cEnd 2End");
}

TEST_F(LifeCycle, OneThatRestsIsSparedTheTicksUntilItWakes) {
    GameEntity& entity = Spawn<ProbeEntity>(2);
    Probe &a = static_cast<Probe&>(*entity.GetComponent("a")),
          &b = static_cast<Probe&>(*entity.GetComponent("b"));
    At("2aTick", [&] { a.Rest(); });
    Frames(2);
    EXPECT_EQ(Told(), "2aTick 2bTick 2bTick");
    b.Rest();
    Frames(2);
    EXPECT_EQ(Told(), "");
    // In the round b comes after a, so waking it from a's tick lets it tick in the same frame.
    At("2aTick", [&] { b.Wake(); });
    a.Wake();
    Frames();
    EXPECT_EQ(Told(), "2aTick 2bTick");
}

TEST_F(LifeCycle, AScriptMayAddAsManyComponentsAsItLikes) {
    constexpr int kMany = 100;
    GameEntity& entity = Spawn<ProbeEntity>(2);
    for (int i = 0; i < kMany; ++i)
        entity.AddComponent(std::to_string(i), *Make<Probe>(entity));
    for (AbstractEntityComponent* component : entity.GetComponents())
        if (Probe* probe = dynamic_cast<Probe*>(component)) probe->Rest();
    Told();
    static_cast<Probe&>(*entity.GetComponent("98")).Wake();
    Frames();
    // The word is made of entity 2 and component 98.
    EXPECT_NE(Told().find("298Tick"), std::string::npos);
}

TEST_F(LifeCycle, ReleasesWhatCannotBeMade) {
    At("2bAdd", Throw);
    EXPECT_THROW(MakeEntity<ProbeEntity>(2), Error);
    // Even b ends, although its own OnAdd threw, and Init is missing because the entity never got
    // that far.
    EXPECT_EQ(Told(), "2aAdd 2bAdd 2aEnd 2bEnd 2End");
}

TEST_F(LifeCycle, TheRegistryMayChangeAtAnyMoment) {
    using Step = std::function<void()>;
    const Step tick = [] { Frames(); }, clear = [] { Entities().RemoveAllActor(); };
    const Step jump = [] { Entities().GetEntity(2)->Get<MoveComponent>()->TransferToPosition({}); };
    const auto remove = [](EntityId id) { return [id] { Entities().RemoveEntity(id); }; };
    const auto add = [](EntityId id) {
        return [id] {
            // Spawning tells words of its own; putting the story back keeps them out of the
            // comparison.
            const std::string story = g_Story;
            Spawn<ProbeEntity>(id);
            g_Story = story;
        };
    };
    // With entities 2 and 3 present, step runs, meanwhile strikes at the cue, and left is the
    // number that remain. An entity added during a tick waits for the next frame, and one added
    // during a clear goes with the rest. A throw costs entity 2 the remainder of its tick, but
    // entity 3 still gets its own.
    const struct {
        Step step;
        const char* cue;
        Step meanwhile;
        const char* story;
        std::size_t left;
    } cases[] = {
        {tick, "2aTick", remove(2), "2aTick 2aEnd 2bEnd 2End 3aTick 3bTick", 1},
        {tick, "2aTick", remove(3), "2aTick 3aEnd 3bEnd 3End 2bTick", 1},
        {tick, "2aTick", add(4), "2aTick 2bTick 3aTick 3bTick", 3},
        {tick, "2aTick", clear, "2aTick 2aEnd 2bEnd 2End 3aEnd 3bEnd 3End", 0},
        {tick, "2aTick", Throw, "2aTick 3aTick 3bTick", 2},
        {jump, "2aJump", remove(2), "2aJump 2aEnd 2bEnd 2End", 1},
        {remove(2), "2aEnd", clear, "2aEnd 3aEnd 3bEnd 3End 2bEnd 2End", 0},
        {remove(2), "2aEnd", [&] { remove(2)(), add(2)(); }, "2aEnd 2bEnd 2End", 2},
        {clear, "2aEnd", remove(3), "2aEnd 3aEnd 3bEnd 3End 2bEnd 2End", 0},
        {clear, "3aEnd", add(4), "2aEnd 2bEnd 2End 3aEnd 3bEnd 3End 4aEnd 4bEnd 4End", 0},
        {clear, "2aEnd", Throw, "2aEnd 2bEnd 2End 3aEnd 3bEnd 3End", 0},
    };
    for (const auto& [step, cue, meanwhile, story, left] : cases) {
        clear();
        add(2)();
        add(3)();
        At(cue, meanwhile);
        step();
        EXPECT_EQ(Told(), story);
        EXPECT_EQ(Entities().GetEntityList().size(), left) << story;
        // Throw is the one action stored as a plain function pointer, the others being lambdas, so
        // target finds it: exactly its rows must have logged something.
        EXPECT_EQ(Logged().empty(), !meanwhile.target<void (*)()>()) << story;
    }
}

}  // namespace
}  // namespace halcyon::test
