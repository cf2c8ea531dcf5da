/*
 * Runs pooled effects through creation, hanging on a bearer, moving, expiry and release, and
 * checks the scene nodes that result. A test registers a template under its own path, asks the
 * facade for an effect on it, and reads the node once the instance has arrived: at once with
 * CreateEffectSync, some frames later with the asynchronous creators. Settings made before that
 * moment must show on the node as well. Instances return to their pool and serve again, so a test
 * must leave none taken when its teardown asks the pools.
 */
#include <algorithm>
#include <cmath>
#include <functional>

#include "engine/render/SpriteRenderer.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/fx/LineEffectFx.h"
#include "game/play/fx/XLineEffect.h"
#include "game/play/fx/XUIEffect.h"
#include "game/play/kinds/RoleEntity.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/tests/PlayTest.h"
#include "game/play/tests/Pools.h"

namespace halcyon::test {
namespace {

using Effects = EffectResFacade;
constexpr const char* kTether = "Effect/ElementEffect/Tether.prefab";

// Variadic, so that the expected point may be a vector or three numbers. A failure evaluates got
// three more times for the message, so pass it nothing with side effects.
#define EXPECT_AT(got, ...)                                           \
    EXPECT_LT((Vector3(got) - Vector3(__VA_ARGS__)).Length(), 0.002f) \
        << Vector3(got).x << " " << Vector3(got).y << " " << Vector3(got).z

class EffectTest : public PlayTest {
protected:
    void TearDown() override {
        Entities().RemoveAllActor();
        Effects::Clear();
        Frames(2);
        EXPECT_EQ(TakenFromPools(), "");
        PlayTest::TearDown();
    }

    /// The path of a new template with one renderer, which lasts a second.
    std::string Template(const std::function<void(EffectFx&)>& author = {}) {
        const std::string path = "Test" + std::to_string(++m_Templates);
        const Ref<SceneObject> object = SceneObject::New(path);
        object->AddComponent<SpriteRenderer>();
        const Ref<EffectFx> settings = object->AddComponent<EffectFx>();
        settings->duration = 1;
        // Runs after the default duration is set and before the pool gets the object, so an author
        // can override the duration too.
        if (author) author(*settings);
        PoolManager::AddGameObjectPool(path, object);
        return path;
    }

    /// It has an actor, without a model.
    static DisplayComponent& Figure(EntityId id, Vector3 position) {
        GameEntity& entity = Spawn<RoleEntity>(id);
        entity.Get<MoveComponent>()->InitMoveData(position, {1, 0, 0}, 4);
        return *entity.Get<DisplayComponent>();
    }
    static Transform& Node(const PooledEffect& effect) { return *effect.GetInstance()->GetTransform(); }
    static int OrderOf(const XEffect& effect) { return effect.GetComponent<Renderer>()->GetSortingOrder(); }

private:
    int m_Templates = 0;
};

TEST_F(EffectTest, TurnsAndMirrors) {
    enum Bearer { None, FacesRight, FacesLeft };
    // Yaw turns the x axis into the direction: {1, 0, 1} gives 315, {0, 0, -1} gives 90, and
    // height is ignored. With isFlip, a direction whose x is not positive negates the depth and
    // drops its fraction, so 1.5 becomes -1 and 0.5 becomes 0; a zero direction changes nothing.
    // Without isRotate, a direction set after the arrival is ignored, while one set before still
    // counts.
    const struct {
        Vector3 direction;
        float depth;
        bool isFlip, isRotate;
        Bearer bearer;
        float yawBefore, yawAfter, depthBefore, depthAfter;  // as set before the arrival, and after it
        // On the foot of a bearer that faces left the direction's x is mirrored: {-1, 0, 1} acts
        // like {1, 0, 1} and yields 315 with depth 1. On Root it stays at 225 with depth -1.
        BoneEnum bone = BoneEnum::Foot;
    } cases[] = {
        {{1, 5, 0}, 1, true, true, None, 0, 0, 1, 1},
        {{-1, 0, 0}, 1, false, true, None, 180, 180, 1, 1},
        {{-1, 0, 0}, 1.5f, true, true, None, 180, 180, -1, -1},
        {{-1, 0, 1}, 0.5f, true, true, None, 225, 225, 0, 0},
        {{0, 0, -1}, 2, true, true, None, 90, 90, -2, -2},
        {{0, 0, 1}, 2, true, true, None, 270, 270, -2, -2},
        {{1, 0, 1}, 2, true, true, None, 315, 315, 2, 2},
        {{-1, 0, 0}, 1, true, false, None, 180, 0, -1, 1},
        {{0, 0, 0}, 1, true, true, FacesLeft, 0, 0, 1, 1},
        {{-1, 0, 1}, 1, true, true, FacesRight, 225, 225, -1, -1},
        {{-1, 0, 1}, 1, true, true, FacesLeft, 315, 315, 1, 1},
        {{-1, 0, 1}, 1, true, true, FacesLeft, 225, 225, -1, -1, BoneEnum::Root},
    };
    DisplayComponent& bearer = Figure(2, {});
    for (const auto& wanted : cases)
        for (const bool isBefore : {true, false}) {
            SCOPED_TRACE(std::to_string(&wanted - cases) + (isBefore ? " before" : " after"));
            const std::string path = Template([&](EffectFx& fx) {
                fx.isFlip = wanted.isFlip, fx.isRotate = wanted.isRotate, fx.hangBone = wanted.bone;
            });
            const Ptr<XEffect> effect =
                isBefore ? Effects::CreateNoneDestroyEffect(path) : Effects::CreateEffectSync(path, false);
            bearer.ChangeFaceTo(wanted.bearer == FacesLeft ? FacingDir::LeftUp : FacingDir::Right);
            if (wanted.bearer != None) effect->hangEffect(&bearer);
            // The second pass must change nothing: mirroring an already mirrored depth would turn
            // -1 back into 1.
            for (int twice = 0; twice < 2; ++twice) {
                effect->SetScale(3, 3, wanted.depth);
                effect->SetDirection(wanted.direction);
                effect->SetPosition({1, 2, 3});
            }
            Frames(2);
            EXPECT_NEAR(AngleDifference(Node(*effect).GetLocalEulerAngles().y,
                                        isBefore ? wanted.yawBefore : wanted.yawAfter),
                        0, 0.1);
            EXPECT_AT(Node(*effect).GetLocalScale(), 3, 3, isBefore ? wanted.depthBefore : wanted.depthAfter);
            if (wanted.bone == BoneEnum::Root) continue;  // hanging there drops the offset
            EXPECT_AT(Node(*effect).GetLocalPosition(), 1, 2, 3);
        }
}

TEST_F(EffectTest, TakesTheExtrasOfItsTemplate) {
    DisplayComponent &struck = Figure(2, {5, 0, 5}), &attacker = Figure(3, {5, 0, 9});
    struck.setSortingOrder(3);
    const std::string path = Template([](EffectFx& fx) {
        fx.randomOffsetRadius = 0.5f, fx.randomAngle = {10, 20},
        fx.lowRenderRQ = fx.followSortingOrder = true;
    });
    const Ptr<XEffect> effect = Effects::CreateEffectSync(path, false);
    effect->hangEffect(&struck, &attacker.GetEntity());
    Vector3 last;
    for (int i = 0; i < 20; ++i) {
        // Each call draws a new offset around the given point, which must not add to the one
        // before.
        effect->SetPosition({2, 1, 0});
        const Vector3 offset = Node(*effect).GetLocalPosition() - Vector3(2, 1, 0);
        EXPECT_TRUE(std::abs(offset.x) <= 0.5f && offset.y == 0 && std::abs(offset.z) <= 0.5f &&
                    offset != last);
        // From the attacker at z 9 to the struck figure at z 5 the direction is {0, 0, -1}, a yaw
        // of 90. The random 10 to 20 degrees make that 100 to 110, hence 105 give or take 5.
        EXPECT_NEAR(Node(*effect).GetLocalEulerAngles().y, 105, 5.1);
        last = offset;
    }
    EXPECT_EQ(effect->GetComponent<Renderer>()->GetSharedMaterial()->GetRenderQueue(), 2999);
    // The lowered queue must sit in a material of the effect's own; in the standard one it would
    // reach whatever else draws with that.
    EXPECT_NE(Material::Standard()->GetRenderQueue(), 2999);
    // Both orders expected in this test fit five times the bearer's order less one: 5 * 3 - 1 = 14
    // and later 5 * 7 - 1 = 34. The other figure's 9 would give 44.
    EXPECT_EQ(OrderOf(*effect), 14);

    effect->hangEffect(&attacker);
    EXPECT_NE(Logged().find("特效找不到Attacker：" + path), std::string::npos);
    effect->hangEffect(&attacker, &struck.GetEntity());
    attacker.setSortingOrder(7);
    struck.setSortingOrder(9);
    EXPECT_EQ(OrderOf(*effect), 34);
    // The effect was hung on this figure twice, yet one subscription remains: hanging again drops
    // the former one, and Release drops the last.
    EXPECT_EQ(attacker.EventOnSortingOrderChange.GetCount(), 1);
    effect->Release();
    EXPECT_TRUE(attacker.EventOnSortingOrderChange.IsEmpty());
}

TEST_F(EffectTest, FollowsStaysBehindAndEnds) {
    DisplayComponent& bearer = Figure(2, {1, 0, 1});
    const std::string path =
        Template([](EffectFx& fx) { fx.unhangTime = 0.5f, fx.hangBone = BoneEnum::Fight_Calculation; });
    const Vector3 north{0, 0, bearer.GetFightOffset()};
    const Ptr<XEffect> follower = Effects::CreateAutoDestroyEffect(path),
                       placed = Effects::CreateNoneDestroyEffect(path);
    follower->hangEffect(&bearer);
    placed->hangEffect(&bearer, nullptr, false);
    Frames(2, 0.1);
    bearer.GetEntity().Get<MoveComponent>()->TransferToPosition({2, 0, 1});
    Frames(4, 0.1);
    bearer.GetEntity().Get<MoveComponent>()->TransferToPosition({3, 0, 1});
    // After 0.6 s the follower has let go, its unhangTime being 0.5 s, so it stays at x 2 and
    // misses the step to 3. The other was hung with false and never left x 1.
    EXPECT_AT(follower->GetPosition() - north, 2, 0, 1);
    EXPECT_AT(placed->GetPosition() - north, 1, 0, 1);
    Frames(3, 0.1);
    // Both still live at 0.9 s; the next two frames pass the duration of 1 s, which ends just the
    // one that destroys itself.
    EXPECT_EQ(Effects::GetCount(), 2);
    Frames(2, 0.1);
    EXPECT_TRUE(follower->IsReleased() && !placed->IsReleased() && Effects::GetCount() == 1);

    const Ptr<XEffect> late = Effects::CreateNoneDestroyEffect(path),
                       orphan = Effects::CreateNoneDestroyEffect(path);
    late->hangEffect(&bearer);
    orphan->hangEffect(nullptr);
    // The bearer goes while late still waits for its instance, which must then appear where the
    // bearer last stood. Hanging on nothing releases the orphan instead.
    Entities().RemoveEntity(2);
    Frames(3);
    EXPECT_AT(late->GetPosition() - north, 3, 0, 1);
    EXPECT_TRUE(orphan->IsReleased());
}

TEST_F(EffectTest, StandsAtItsBearerWhereverItWasBefore) {
    const std::string path = Template([](EffectFx& fx) { fx.hangBone = BoneEnum::Foot; });
    DisplayComponent &first = Figure(2, {8, 0, 8}), &second = Figure(3, {-5, 0, -5});
    const std::function<void(XEffect&)> befores[] = {
        [&](XEffect& effect) { effect.hangEffect(&first), effect.unHang(); },
        [&](XEffect& effect) { effect.hangEffect(&first, nullptr, false); },
    };
    const Ptr<XEffect> fresh = Effects::CreateEffectSync(path, false);
    fresh->hangEffect(&second);
    for (const auto& before : befores) {
        const Ptr<XEffect> effect = Effects::CreateEffectSync(path, false);
        before(*effect);
        // Proves that the earlier hanging took hold: the two figures stand about 18 apart.
        EXPECT_LT((effect->GetPosition() - first.GetPosition()).Length(), 2);
        effect->hangEffect(&second);
        EXPECT_AT(effect->GetPosition(), fresh->GetPosition());
    }
}

TEST_F(EffectTest, KeepsItsLookOnMirroredBonesAndAsItLeavesThem) {
    const std::string path = Template(
        [](EffectFx& fx) { fx.hangBone = BoneEnum::Foot, fx.isFlip = true, fx.randomOffsetRadius = 0.5f; });
    DisplayComponent& bearer = Figure(2, {8, 0, 8});
    bearer.ChangeFaceTo(FacingDir::LeftUp);
    const Ref<Transform> mark = SceneObject::New("Mark")->GetTransform();
    bearer.Hang(mark, BoneEnum::Foot);
    mark->GetParent()->SetLocalScale({-1, 1, 1});  // as a model does it

    const Vector3 direction{0.6f, 0, 0.8f};
    for (const bool isTurnedFirst : {true, false}) {
        const Ptr<XEffect> effect = Effects::CreateEffectSync(path, false);
        if (isTurnedFirst) effect->SetDirection(direction);
        effect->hangEffect(&bearer);
        if (!isTurnedFirst) effect->SetDirection(direction);
        effect->MoveTo({2, 0, 0}, 1);
        Frames(3);
        const Vector3 place = effect->GetPosition(), corner = Node(*effect).TransformPoint({1, 0, 1});
        // Facing left mirrors the direction's x to -0.6 and the bone's scale of -1 turns it back,
        // so the effect's x axis must point along the given direction, whether it was turned
        // before or after hanging.
        EXPECT_AT(Node(*effect).TransformPoint({1, 0, 0}) - place, direction);
        effect->unHang();
        // Off the bone, the effect must keep its place, without a new random offset, and its
        // mirroring, even when a scale is set. The corner has a z part because a wrong sign of the
        // depth would not show on the x axis.
        effect->SetScale(1, 1, 1);
        Frames(3);
        EXPECT_AT(effect->GetPosition(), place);
        EXPECT_AT(Node(*effect).TransformPoint({1, 0, 1}), corner);
    }
}

TEST_F(EffectTest, NeverTouchesAnInstanceThatServesAnother) {
    const std::string path = Template([](EffectFx& fx) { fx.followSortingOrder = true; });
    for (const bool isTakenWithActor : {true, false}) {
        const Ptr<XEffect> first = Effects::CreateEffectSync(path, false);
        const Ref<SceneObject> instance = first->GetInstance();
        first->hangEffect(&Figure(2, {}));
        first->MoveTo({9, 0, 9}, 1);
        Frames(3);
        EXPECT_GT(first->GetPosition().x, 0);
        // The instance goes back to its pool in two ways: along with the removed actor, while
        // first is still unreleased, or by Release before the actor goes.
        if (!isTakenWithActor) first->Release();
        Entities().RemoveEntity(2);

        const Ptr<XEffect> second = Effects::CreateEffectSync(path, false);
        ASSERT_EQ(second->GetInstance(), instance);
        second->SetPosition({1, 0, 0});
        // The handle is stale now: placing, hiding and releasing through it must not reach the
        // instance that second uses.
        first->SetPosition({7, 7, 7});
        first->setActive(false);
        Frames(3);
        first->Release();
        EXPECT_TRUE(second->GetInstance() && instance->IsActiveSelf());
        EXPECT_AT(second->GetPosition(), 1, 0, 0);
        EXPECT_EQ(OrderOf(*second), 0);
        second->Release();
    }
}

TEST_F(EffectTest, CallbacksRunOnceAndMayDoAnything) {
    const std::string path = Template();
    std::string story;
    Ptr<XEffect> first, child;
    first = Effects::CreateAutoDestroyEffect(
        path, [&] { story += "1", first->Release(), child = Effects::CreateEffectSync(path, false); });
    Effects::CreateAutoDestroyEffect(path, [&] { story += "2"; })->Release();
    Effects::CreateAutoDestroyEffect(path, [&] { story += "3", Effects::Clear(); })->Load(true);
    Frames(3);
    // The first callback releases its own effect and makes a child. The second effect was released
    // before its turn, so its callback stays silent. The third clears the facade from inside a
    // callback, which takes the child too.
    EXPECT_EQ(story, "13");
    EXPECT_TRUE(child->IsReleased() && Effects::GetCount() == 0);

    const Ptr<XEffect> missing =
        Effects::CreateAutoDestroyEffect("Effect/None.prefab", [&] { story += "4"; });
    // This makes 9.8 s, and the two frames below 10.2 s: without a template the callback still
    // runs once, and the effect is given up after about ten seconds.
    Frames(49, 0.2);
    EXPECT_TRUE(story == "134" && !missing->IsReleased() && !missing->GetInstance());
    Frames(2, 0.2);
    EXPECT_TRUE(missing->IsReleased());
    EXPECT_NE(Logged().find("Can not CreateGameObject From Pool:Effect/None.prefab"), std::string::npos);
}

TEST_F(EffectTest, ReportsWhatItsAuthorGotWrong) {
    const std::string endless = Template([](EffectFx& fx) { fx.duration = 0; });
    const Ptr<XEffect> effect = Effects::CreateEffectSync(endless, true);
    effect->Load(false);
    // Ending by itself with a zero duration and loading twice are both logged, not thrown. Reading
    // the log empties it, so the comparison below sees the line's message alone.
    EXPECT_EQ(Logged(), "元素效果时间错误,totalTime:0 ，" + endless + "\nEffect Have Been Downloaded\n");
    const Ptr<XLineEffect> line = Effects::CreateLineEffectAsync(endless, false);
    Frames(2);
    line->SetEndPoint(nullptr, nullptr, {1, 0, 1}, {2, 0, 2});
    EXPECT_TRUE(effect->IsReleased() && line->GetInstance());
    EXPECT_EQ(Logged(), "LineEffectFx is null: " + endless + "\n");
}

TEST_F(EffectTest, TheDebugModeMirrorsWhatLives) {
    // The switch is static, so it is on for this one creation and off again before anything else
    // is made.
    Effects::m_Debug = true;
    const Ref<DebugEffect> mirror = Effects::CreateEffectSync(Template(), true)->GetDebugEffect();
    Effects::m_Debug = false;
    Frames(3, 0.1);
    EXPECT_NEAR(mirror->effectTime, 0.7, 0.001);
    Frames(9, 0.1);
    EXPECT_FALSE(mirror);
}

TEST_F(EffectTest, ALineGrowsFollowsAndLeavesItsTemplateAsItWas) {
    GameEntity& source = Figure(2, {1, 0, 0}).GetEntity();
    const Ptr<XLineEffect> line = Effects::CreateLineEffectAsync(kTether, false);
    for (int i = 0; i < 100000 && !line->GetInstance(); ++i)
        Frames();
    const Ref<LineEffectFx> fx = line->GetInstance()->GetComponent<LineEffectFx>();
    const Ref<ParticleSystem> sparks = fx->particleSystemParm.at(0);
    const auto length = [&] { return fx->scaleContainer->GetLocalScale().x; };
    const auto tiling = [&] {
        const Ptr<PropertyBlock> block = Make<PropertyBlock>();
        fx->renderTiling.at(0)->GetPropertyBlock(*block);
        return block->GetVector(Material::PropertyToID("_MainTex_ST")).x;
    };
    fx->speed = 2;
    Frames(1, 0.1);
    line->SetEndPoint(&source, nullptr, {}, {1, 0, 5});
    Frames(9, 0.1);
    // The frame before SetEndPoint counts too: ten frames of 0.1 s at speed 2 give 2, nine would
    // give 1.8.
    EXPECT_NEAR(length(), 2, 0.01);
    Frames(20, 0.1);
    // Two more seconds would make 6, but the ends lie 5 apart and growth stops there. Tiling and
    // box take on the length, the rate is the template's 7 times 5, and the sparks sit halfway.
    EXPECT_TRUE(length() == 5 && tiling() == 5 && sparks->box.x == 5 && sparks->rate == 35);
    EXPECT_AT(sparks->GetTransform()->GetPosition(), 1, 0, 2.5f);

    source.Get<MoveComponent>()->TransferToPosition({1, 0, 2});
    Frames();
    Entities().RemoveEntity(2);
    fx->directionType = LineDirectionType::FromDestinationToSource;
    Frames(2);
    // The source moved to z 2 and then vanished, and its last place still counts. Drawn in
    // reverse, the line starts at z 5 and runs back by 3.
    EXPECT_AT(Node(*line).GetPosition(), 1, 0, 5);
    EXPECT_AT(Node(*line).GetRight() * length(), 0, 0, -3);

    line->SetAutoDestroy(true);
    line->SetLifeTime(0.25f);
    Frames(3, 0.1);
    // Both belong to the pooled instance, so the release must undo what the line wrote: the rate
    // falls from 35 to 7 and the tiling is gone.
    EXPECT_TRUE(line->IsReleased() && sparks->rate == 7 && tiling() == 0);
}

TEST_F(EffectTest, InAWindowItLivesItsWholeDurationFromItsArrival) {
    const std::string second = Template(), endless = Template([](EffectFx&fx) { fx.duration = 0; });
    const Ref<Transform> window = SceneObject::New("Window")->GetTransform();
    const Ptr<XUIEffect> brief = Effects::CreateUIEffect(second, true),
                         kept = Effects::CreateUIEffect(second, false);
    const Ptr<XUIEffect> own = XUIEffect::Create(endless);
    brief->SetParent(window);
    brief->SetPosition({1, 2, 3});
    brief->SetRotation(0, 0, 90);
    brief->SetScale(2, 2, 2);
    Frames(1, 0.25);
    Effects::Tick();
    ASSERT_TRUE(brief->GetInstance());
    EXPECT_EQ(Node(*brief).GetParent(), window);
    // All of this was set before the arrival: {1, 0, 0} doubled and turned by 90 degrees about z
    // is {0, 2, 0}, and adding the position gives {1, 4, 3}.
    EXPECT_AT(Node(*brief).TransformPoint({1, 0, 0}), 1, 4, 3);
    // The frame and the extra Tick took 0.25 s each, half of the duration; three more frames reach
    // 1.25 s and end it.
    EXPECT_FLOAT_EQ(brief->getTotalTime(), 0.5f);
    Frames(3, 0.25);
    own->Tick();
    // The facade's count leaves window effects out, as kept is still alive. The one made without
    // the facade is ticked and released by hand.
    EXPECT_TRUE(brief->IsReleased() && !kept->IsReleased() && !own->IsReleased() && Effects::GetCount() == 0);
    own->Release();
}

}  // namespace
}  // namespace halcyon::test
