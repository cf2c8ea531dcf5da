/*
 * Follows the sounds of entities through the ids that playing returns: -1 means that nothing was
 * begun, and the others count upward. Setup points the camera at {40, 0, 40}, so a monster there
 * is heard and one at the origin is not. The tests move entities about to see which sounds start,
 * follow or stay silent.
 */
#include <algorithm>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/scene/Transform.h"
#include "framework/extensions/FindOrCreate.h"
#include "game/play/fx/ActionAudioComponent.h"
#include "game/play/fx/AudioComponent.h"
#include "game/play/kinds/MonsterEntity.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/tests/PlayTest.h"
#include "game/stage/camera/CameraManager.h"

namespace halcyon::test {
namespace {

class EntitySoundTest : public PlayTest {
protected:
    void SetUp() override {
        PlayTest::SetUp();
        CameraManager::GetInstance()->LookAtNow({40, 0, 40});
    }
    static GameEntity& Monster(EntityId id, Vector3 position) {
        GameEntity& monster = Spawn<MonsterEntity>(id);
        monster.Get<MoveComponent>()->InitMoveData(position, {1, 0, 0}, 1);
        return monster;
    }
    /// How many sounds it has begun since the last call: their ids count up.
    int Begun(GameEntity& entity) {
        const int id = entity.Get<AudioComponent>()->PlaySound("Click");
        entity.Get<AudioComponent>()->StopSound(id);
        // The probing sound takes an id of its own, hence the last 1: if the last id was 4 and two
        // sounds followed, it gets 7, and 7 - 4 - 1 = 2. The entity must be within hearing, as an
        // id of -1 would spoil the count.
        return id - std::exchange(m_LastId, id) - 1;
    }

private:
    int m_LastId = 0;
};

TEST_F(EntitySoundTest, AreHeardFromWhereItStandsFromTheFirstOn) {
    AudioComponent &near = *Monster(2, {40, 0, 40}).Get<AudioComponent>(),
                   &far = *Monster(3, {}).Get<AudioComponent>();
    // Loops keep their players busy, so after these the entity has none left and refuses the next
    // sound.
    for (int i = 0; i < AudioComponent::RoleMaxPlayerCount; ++i)
        EXPECT_NE(near.PlaySound("Click", true), -1);
    EXPECT_EQ(near.PlaySound("Click"), -1);
    EXPECT_EQ(far.PlaySound("Click"), -1);
    far.GetEntity().Get<MoveComponent>()->TransferToPosition({41, 0, 40});
    EXPECT_NE(far.PlaySound("Click"), -1);
    Entities().RemoveEntity(3);
    EXPECT_EQ(far.PlaySound("Click"), -1);
}

TEST_F(EntitySoundTest, FollowTheirEntityAlsoWhenAScriptHasAddedThem) {
    GameEntity& entity = Spawn<GameEntity>(2);
    entity.AddComponent(ComponentDefine::AudioComponent, *Make<AudioComponent>(entity));
    const auto isHeardAt = [](Vector3 position) {
        return std::ranges::any_of(FindOrCreate("SoundCtrlRoot")->GetTransform()->Children(),
                                   [&](Transform* place) { return Near(place->GetPosition(), position); });
    };
    Frames(2);
    entity.Get<MoveComponent>()->TransferToPosition({41, 0, 40});
    EXPECT_NE(entity.Get<AudioComponent>()->PlaySound("Click", true), -1);
    EXPECT_TRUE(isHeardAt({41, 0, 40}));
    Frames(2);
    entity.Get<MoveComponent>()->TransferToPosition({42, 0, 40});
    Frames();
    EXPECT_TRUE(isHeardAt({42, 0, 40}));
}

TEST_F(EntitySoundTest, ALoopThatBeginsOutOfViewIsHeardThere) {
    GameEntity& monster = Monster(2, {});
    HeldSound heard, stopped, silenced;
    // StopAllSound also drops a loop that waits out of view, so this one has to begin before it
    // and the other two after. On arrival just heard may start, and just once.
    silenced.Play(monster, "Click");
    monster.Get<AudioComponent>()->StopAllSound();
    for (HeldSound* loop : {&heard, &stopped})
        loop->Play(monster, "Click");
    stopped.Stop();
    Frames(2);
    monster.Get<MoveComponent>()->TransferToPosition({40, 0, 40});
    Frames(2);
    EXPECT_EQ(Begun(monster), 1);
    Frames(2);
    EXPECT_EQ(Begun(monster), 0);
}

TEST_F(EntitySoundTest, OneLoopRunsWhileItMovesAndFootstepsKeepTheirDistance) {
    GameEntity& monster = Monster(2, {40, 0, 40});
    auto& steps = *monster.Get<ActionAudioComponent>();
    steps.RegisterEvent(EventAudioType::WalkLoop, "Click");
    Begun(monster);
    for (int way = 0; way < 2; ++way) {
        monster.Get<MoveComponent>()->MoveRelative({1, 0, 0});
        Frames(2);
        // Moving has already begun the loop, so this call must not add another. The second round
        // shows that it begins again after a stop.
        steps.PlayLoopAudio(EventAudioType::WalkLoop);
        monster.Get<MoveComponent>()->StopMove();
        EXPECT_EQ(Begun(monster), 1);
    }

    const auto& events = monster.Get<DisplayComponent>()->EventOnSkelEventEnter;
    steps.RegisterEvent(EventAudioType::Walk, "Click");
    events("Event_Other");
    EXPECT_EQ(Begun(monster), 0);
    const double start = Clock::RealTime();
    int count = 0;
    // A step event comes with each frame, but the second sound has to wait out the minimum
    // interval. The limit of 30 real seconds ends the loop if it never comes.
    while (count < 2 && Clock::RealTime() < start + 30) {
        events(ActionAudioComponent::WalkSoundEventName);
        count += Begun(monster);
        Frames();
    }
    EXPECT_EQ(count, 2);
    EXPECT_GT(Clock::RealTime() - start, ActionAudioComponent::SoundMinPlayInterval);
}

}  // namespace
}  // namespace halcyon::test
