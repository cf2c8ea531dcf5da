// The engine's sample scene as a whole, from the packed content.

#include <algorithm>
#include <vector>

#include "assets/load/XResourceLoader.h"
#include "engine/app/FrameLoop.h"
#include "engine/asset/Assets.h"
#include "engine/platform/MainThread.h"
#include "engine/render/FrameRenderer.h"
#include "engine/render/RecordingDevice.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "game/play/tests/PlayTest.h"

namespace halcyon::test {

// Draws the sample scene through a device that records the draws. Enter loads the scene and draws
// one frame, Leave gives back what the visit took, and CountDraws tells the draws of exactly one
// frame.
class ShowcaseTest : public PlayTest {
protected:
    void Enter() {
        Screen::SetSize(1280, 720);
        ASSERT_TRUE(Scene::Load("Showcase"));
        CountDraws();
    }
    void Leave() {
        // Each step prepares the next: the scene lets go of its assets, then the loader of its
        // cache, and only then are they unreferenced and can be unloaded.
        MainThread::Post([] {  // within a frame, as the game does it
            Scene::GetActive()->Unload();
            XResourceLoader::GetInstance()->UnLoadCacheResource(false);
            Assets::UnloadUnreferenced();
        });
        Frames(5);
    }
    std::size_t CountDraws() {
        m_Device.Forget();
        FrameLoop::RunFrame(0.02, &m_Renderer);
        return m_Device.Draws().size();
    }

    // Declared before the renderer, which is built on it, and so also destroyed after it.
    RecordingDevice m_Device;
    FrameRenderer m_Renderer{m_Device};
};

TEST_F(ShowcaseTest, LeavesNothingBehind) {
    // The first visit also makes what the program keeps for good: built-in shaders, pages of letters.
    Enter();
    // Handles that hold nothing back: after leaving, each of them has to test false.
    std::vector<Ref<Asset>> assets;
    for (const char* path : {"Showcase/Waves.png", "Showcase/Fish.mesh", "Showcase/Picture.shader",
                             "Monster/Puddle/Puddle.asset", "Monster/Puddle/Baked.floats",
                             "Vehicle/Snail/Snail.asset", "UI/FloatDigit/Digits.fontsettings"})
        ASSERT_TRUE(assets.emplace_back(Assets::Load<Asset>(path).Get())) << path;
    Leave();
    for (const Ref<Asset>& asset : assets)
        if (asset) ADD_FAILURE() << "Still alive: " << asset->ToString();

    // The count after the first visit is the measure: the second visit has to add more than ten
    // things and give back exactly as many.
    const int living = m_Device.LivingThings();
    Enter();
    EXPECT_GT(m_Device.LivingThings(), living + 10);
    Leave();
    EXPECT_EQ(m_Device.LivingThings(), living);
}

TEST_F(ShowcaseTest, ABakedCrowdTakesNoMoreDrawsThanOneModel) {
    SceneObject::Find("UniqueCamera")->SetActive(false);
    Enter();
    const std::size_t alone = CountDraws();
    const Ref<SceneObject> model = SceneObject::Find("BakedPuddle");
    for (int i = 0; i < 99; ++i) {
        const Ref<SceneObject> copy = model->Copy();
        copy->GetTransform()->SetPosition(model->GetTransform()->GetPosition());
        // Each copy gets values of its own, 0 to 98 in the first number, so that drawing them
        // together has to work with differing properties.
        Material& own = *copy->GetComponent<Renderer>()->GetMaterial();
        for (const char* name : {"_Color", "_AddColor", "_AnimParams", "_PlayParams"})
            own.SetVector(PropertyId(name), {float(i), 1, 1, 1});
    }
    EXPECT_EQ(CountDraws(), alone);
    // The model and its 99 copies have to make one draw of 100.
    EXPECT_EQ(std::ranges::count(m_Device.Draws(), 100u, &DrawCall::instanceCount), 1);
}

}  // namespace halcyon::test
