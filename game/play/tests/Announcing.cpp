/*
 * Tests that a role's observers hear of each change once and in a fixed order, and that a
 * behaviour task moves an entity to a series of goals. For the first, a listener adds one word per
 * call to a story, and Take returns the story and empties it, so each expectation covers only what
 * came after the previous one. For the second, one runner is started again and again, and the
 * entity's position is compared after each run.
 */
#include <utility>

#include "api/client/scene_battle.pb.h"
#include "engine/behaviour/BehaviourRunner.h"
#include "engine/scene/SceneObject.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/entity/Subjects.h"
#include "game/play/kinds/RoleEntity.h"
#include "game/play/parts/BehaviourActions.h"
#include "game/play/parts/HPComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/tests/PlayTest.h"

namespace halcyon::test {
namespace {

struct Listener final : Counted, IBuffStatusObserver, IPropObserver, IMoveObserver {
    void OnEntityFreezeChange() override { story += "freeze "; }
    void OnEntityHitFlyChange() override { story += "fly "; }
    void OnEntityVolumeChange() override { story += "volume "; }
    void OnEntityStealthChange() override { story += "stealth "; }
    void OnEntityConfusionChange() override { story += "confusion "; }
    void OnEntityDarkChange() override { story += "dark "; }
    void OnEntityImprisonChange() override { story += "prison "; }
    void OnHPChange() override { story += "hp "; }
    void OnMaxHPChange() override { story += "max "; }
    void OnSPChange() override { story += "sp "; }
    void OnEndMove() override { story += "stop "; }
    std::string Take() { return std::exchange(story, {}); }
    std::string story;
};

class Announcing : public PlayTest {};

TEST_F(Announcing, TellsOfEachChangeOnce) {
    GameEntity& role = Spawn<RoleEntity>(2);
    const Ptr<Listener> listener = Make<Listener>();
    role.getBuffStatusSubject()->AddObserver(*listener);
    role.getPropSubject()->AddObserver(*listener);
    role.getMoveSubject()->AddObserver(*listener);
    role.Get<HPComponent>()->SetHp(1, 2);
    role.Get<HPComponent>()->SetSp(1, 2);
    EXPECT_EQ(listener->Take(), "max hp sp ");

    role.Get<MoveComponent>()->InitMoveData({}, {}, 1);
    // The role has to be on its way when the buffs arrive, or there would be no move for them to
    // end.
    role.Get<MoveComponent>()->MoveRelative({9, 0, 0});
    Frames();
    BuffComponent& buffs = *role.Get<BuffComponent>();
    std::uint64_t id = 0;
    // 907 and 901 come twice, each time with a buff id of its own, yet no word may appear twice in
    // the story.
    for (const int elementId : {921, 920, 919, 911, 908, 907, 907, 904, 902, 901, 901}) {
        api::scene::SkillElement element;
        element.set_element_id(elementId);
        element.set_buff_id(++id);
        buffs.addBuff(element)->Complete();
    }
    // Here "stop" stands between "fly" and "freeze", so the move ended while buffs were being
    // added and not by arriving.
    EXPECT_EQ(listener->Take(), "dark confusion prison volume fly stop freeze stealth ");
    Frames();
    // After the frames the same states are announced once more in the same order. The move is
    // already over, so "stop" is missing.
    EXPECT_EQ(listener->Take(), "dark confusion prison volume fly freeze stealth ");
}

class Wandering : public PlayTest {};

TEST_F(Wandering, GoesEachWayInTurn) {
    GameEntity& entity = Spawn<GameEntity>(7);
    entity.Get<MoveComponent>()->InitMoveData({}, {}, 50);
    const auto tree = Make<BehaviourTree>();
    tree->actions.emplace_back(Make<MoveToPositionTask>());
    const Ref<BehaviourRunner> runner = SceneObject::New("Runner")->AddComponent<BehaviourRunner>();
    runner->SetTree(tree);
    runner->SetVariable("ID", 7);
    // The tree is set only once, so the turn must carry over from one start to the next: out along
    // x, back, out along z, back, and then the first goal again.
    for (const Vector3 goal : {Vector3(-10, 0, 0), {0, 0, 0}, {0, 0, 10}, {0, 0, 0}, {-10, 0, 0}}) {
        runner->Start();
        Frames(4, 0.1);
        EXPECT_FALSE(runner->IsRunning());
        EXPECT_EQ(entity.GetDisplayPosition(), goal);
    }

    // This test has spawned no entity 8, so the task has nothing to move and must log that.
    runner->SetVariable("ID", 8);
    runner->Start();
    Frames();
    EXPECT_EQ(Logged(), "MoveToPositionTaskFailedForNullEntity\n");
}

}  // namespace
}  // namespace halcyon::test
