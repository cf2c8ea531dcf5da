/*
 * Checks how many particles live and where they are painted. Systems come from a shared helper
 * that places them at (32, 32, 5) and activates them once they are set up. Counts are taken after
 * stepping through whole frames or through Simulate; places are compared as the box of red pixels
 * in a drawn frame, so emission, movement and meshing are covered together.
 */
#include <cmath>
#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/tests/GlTest.h"
#include "engine/scene/Transform.h"
#include "engine/ui/tests/UiStage.h"

namespace halcyon {
namespace {

class ParticleTest : public GlTest {
protected:
    // The object is inactive while setUp runs, so that enabling sees the finished settings.
    // Otherwise playsWhenEnabled, for one, would be read before a case could change it.
    Ref<ParticleSystem> New(const std::function<void(ParticleSystem&)>& setUp) {
        const Ref<SceneObject> object = SceneObject::New("Particles");
        object->SetActive(false);
        object->GetTransform()->SetPosition({32, 32, 5});
        const Ref<ParticleSystem> system = object->AddComponent<ParticleSystem>();
        setUp(*system);
        object->SetActive(true);
        return system;
    }
    /// The box around the pixels that are red.
    Rect Painted() {
        m_Renderer->DrawFrame();
        const Picture picture = Shot();
        Bounds box;
        for (int y = 0; y < kSide; ++y)
            for (int x = 0; x < kSide; ++x)
                if (picture.At(x, y) == Color32(255, 0, 0)) box.Add({float(x), float(y)});
        // Both ends are pixels that count, hence the 1: red from x = 40 to 43 is 4 wide.
        return box.IsEmpty()
                   ? Rect{}
                   : Rect{box.min.x, box.min.y, box.max.x - box.min.x + 1, box.max.y - box.min.y + 1};
    }

    UiStage stage{kSide, kSide};
};

TEST_F(ParticleTest, EmitsAsItsAuthorSays) {
    using System = ParticleSystem&;
    // A rate of 10 gives 15 in 1.5 s, and 14 is allowed because the sum of rounded steps may fall
    // just short of a whole particle. The delay leaves 0.5 s and so 5; a single cycle of 1 s gives
    // 10. An infinite rate must still stop at mostParticles, and NaN must emit nothing.
    const struct {
        const char* name;
        std::function<void(System)> setUp;
        int least, most;  // alive after 1.5 s
    } cases[] = {
        {"a rate", [](System s) { s.rate = 10; }, 14, 15},
        {"they die",
         [](System s) {
             // At 100 a second and half a second of life, about 50 are alive at any time once the
             // first have died.
             s.rate = 100, s.life = {0.5f, 0.5f};
         },
         48, 52},
        {"a delay", [](System s) { s.rate = 10, s.delay = 1; }, 4, 5},
        {"one cycle", [](System s) { s.rate = 10, s.looping = false; }, 9, 10},
        {"bursts in each cycle",
         [](System s) {
             // In 1.5 s the first cycle gives 3 + 10 and the second has reached its burst at 0
             // alone: 16.
             s.bursts = {{0, 3}, {0.75f, 10}};
         },
         16, 16},
        {"not by itself", [](System s) { s.rate = 10, s.playsWhenEnabled = false; }, 0, 0},
        {"a bound", [](System s) { s.rate = INFINITY, s.duration = 0, s.mostParticles = 7; }, 7, 7},
        {"no numbers", [](System s) { s.rate = s.duration = s.delay = NAN; }, 0, 0},
    };
    for (const auto& [name, setUp, least, most] : cases)
        for (const int frames : {6, 90}) {
            // The long life comes before setUp, so a case can shorten it; in the others nothing
            // dies within 1.5 s. Steps of 1/4 s and of 1/60 s must lead to the same counts.
            const Ref<ParticleSystem> system = New([&](System s) { s.life = {9, 9}, setUp(s); });
            for (int i = 0; i < frames; ++i)
                FrameLoop::RunFrame(1.5 / frames);
            EXPECT_GE(system->GetParticleCount(), least) << name;
            EXPECT_LE(system->GetParticleCount(), most) << name;
        }
}

// The 2.5 s simulated stay below the life of 9 s, so the five must survive Stop. After
// reactivation there must be five again, not ten: the old ones went with deactivation and the
// burst at 0 came anew.
TEST_F(ParticleTest, StopLetsThemLiveAndActivationBeginsAnew) {
    const Ref<ParticleSystem> system = New([](ParticleSystem& s) { s.bursts = {{0, 5}}, s.life = {9, 9}; });
    system->Simulate(0.5f);
    system->Stop();
    system->Simulate(2);
    EXPECT_EQ(system->GetParticleCount(), 5);
    system->GetObject()->SetActive(false);
    EXPECT_FALSE(system->IsPlaying());
    system->GetObject()->SetActive(true);
    system->Simulate(0.1f);
    EXPECT_EQ(system->GetParticleCount(), 5);
}

TEST_F(ParticleTest, AreDrawnWhereTheyAre) {
    using System = ParticleSystem&;
    const auto moves = [](System s) { s.GetTransform()->Translate({0, 10, 0}); };
    // The parent stands where the system does, so growing it scales the flight and the size but
    // leaves the origin in place.
    const auto growsParent = [](System s) {
        const Ref<Transform> parent = SceneObject::New("Parent")->GetTransform();
        parent->SetPosition({32, 32, 5});
        s.GetTransform()->SetParent(parent);
        parent->SetLocalScale({2, 2, 2});
    };
    // A particle flies 20 × 0.5 = 10 from 32, so its centre is at 42 and its 4 pixels begin at 40.
    // Stretched, it is 4 + 20 × 0.4 = 12 long and begins at 42 − 6 = 36. Under the doubled parent
    // it flies 20 and is 8 wide: 32 + 20 − 4 = 48.
    const struct {
        const char* name;
        std::function<void(System)> setUp, then;
        Rect painted;
    } cases[] = {
        {"flying", [](System) {}, [](System) {}, {40, 30, 4, 4}},
        {"stretched",
         [](System s) {
             s.stretched = true, s.velocityScale = 0.4f, s.direction = {90, 90};
         },
         [](System) {},
         {30, 36, 4, 12}},
        {"carried along", [](System) {}, moves, {40, 40, 4, 4}},
        {"left behind", [](System s) { s.leavesTrail = true; }, moves, {40, 30, 4, 4}},
        {"scaled by its parent", [](System) {}, growsParent, {48, 28, 8, 8}},
        {"or not", [](System s) { s.scalesWithHierarchy = false; }, growsParent, {40, 30, 4, 4}},
    };
    for (const auto& [name, setUp, then, painted] : cases) {
        const Ref<ParticleSystem> system = New([&](System s) {
            s.bursts = {{0, 1}}, s.startSize = 4, s.speed = {20, 20}, s.direction = {};
            s.SetColor({1, 0, 0, 1});
            setUp(s);
        });
        // A tiny step brings the burst out before the object is moved or scaled. Were it born
        // afterwards, a particle left behind would look like one carried along.
        system->Simulate(0.001f);
        then(*system);
        system->Simulate(0.5f);
        EXPECT_EQ(Painted(), painted) << name;
        // Else the next case would find this one's red pixels in its picture too.
        system->GetObject()->DestroyNow();
    }
}

}  // namespace
}  // namespace halcyon
