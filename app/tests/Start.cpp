/*
 * Runs the game's launch against built-in content that holds one UI prefab and an empty bundle
 * list. The fixture builds the scene from that prefab and then adds Main; the tests move time by
 * hand with FrameLoop::RunFrame and look at the state's name, the widgets, the log and the
 * application's failure. Managers, tables and content are shared by the whole process, so the
 * fixture's destructor clears them for the next test.
 */
#include <gtest/gtest.h>

#include "app/GameStateManager.h"
#include "app/Main.h"
#include "config/dynamic/FacadeDTable.h"
#include "engine/app/Application.h"
#include "engine/app/FrameLoop.h"
#include "engine/asset/tests/TestContent.h"
#include "engine/controls/Slider.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/World.h"
#include "engine/ui/Label.h"
#include "engine/ui/tests/UiStage.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/objectpool/TemplateSource.h"
#include "framework/time/AppPauseTimeOut.h"

namespace halcyon {
namespace {

// The slider starts at 0.5 and the label at "?", so the first test can tell that the launch has
// reset them to 0 and to an empty text.
constexpr const char* kRoot = R"({
    "name": "UIRoot", "rect": {"sizeDelta": [1920, 1080]},
    "components": [{"class": "Canvas"}, {"class": "XUIManager", "mCacheRootGO": "Root", "mOverlayCanvas": "."}],
    "children": [{"name": "Root", "rect": {}, "children": [{
        "name": "UI_Launch", "rect": {}, "components": [{"class": "UI_Launch", "m_Slider": "Root/UI_Launch/Bar",
            "m_Tips": "Root/UI_Launch/Text"}],
        "children": [
            {"name": "Bar", "rect": {}, "components": [{"class": "Slider", "value": 0.5}]},
            {"name": "Text", "rect": {}, "components": [{"class": "Label", "text": "?"}]}
        ]
    }]}]
})";

/// The game without any content but its first scene.
class MainTest : public ContentTest {
protected:
    MainTest() {
        if (!FontSet::GetDefault()) FontSet::SetDefault(UiStage::MakeFonts());
        // The files must be in place first, as the next line loads the prefab from them.
        Assets::UseBuiltIn(OpenTestFiles({{"Root.prefab", kRoot}, {"BundleList.txt", ""}}));
        Assets::LoadBuiltIn<ObjectTemplate>("Root")->Instantiate();
        SceneObject::New("Main")->AddComponent<Main>();
    }
    ~MainTest() override {
        GameStateManager::DestroyInstance();
        FacadeDTable::ClearXTable();
        TemplateSource::Use(nullptr);
        Assets::OpenWith({});
    }

    static std::string State() { return GameStateManager::GetInstance()->GetCurrentStateName(); }
};

}  // namespace

TEST_F(MainTest, TheLaunchFillsItsBarAndSaysWhatFails) {
    const auto bar = SceneObject::Find("UI_Launch/Bar")->GetComponent<Slider>();
    EXPECT_EQ(State(), "LaunchState");
    EXPECT_EQ(bar->GetValue(), 0);
    EXPECT_EQ(SceneObject::Find("UI_Launch/Text")->GetComponent<Label>()->GetText(), "");

    float last = 0;
    for (int frame = 0; frame < 40; ++frame) {  // 0.8 s
        FrameLoop::RunFrame(0.02);
        // The bar may stand still for a frame but may not go back.
        EXPECT_GE(bar->GetValue(), last);
        last = bar->GetValue();
    }
    EXPECT_GT(last, 0.9f);

    LogRecorder log;
    // Another 0.1 s, up to 0.9 s in all, must bring the launch to its end. The recorder starts
    // after the first 40 frames, so the error has to come within these five.
    for (int frame = 0; frame < 5; ++frame)
        FrameLoop::RunFrame(0.02);
    const std::string logged = log.Take();
    EXPECT_NE(logged.find("Complete Launch Error:Error: The game's scripts have not started"), logged.npos)
        << logged;
    EXPECT_FALSE(SceneObject::Find("UI_Launch"));
    EXPECT_NE(Application::GetFailure().find("is damaged"), std::string::npos);
}

TEST_F(MainTest, TheLaunchGoesOnWhenItsStateIsGivenUp) {
    // With the manager gone, 50 frames (1 s) must still bring the launch to its end, which the
    // logged error proves.
    GameStateManager::DestroyInstance();
    LogRecorder log;
    for (int frame = 0; frame < 50; ++frame)
        FrameLoop::RunFrame(0.02);
    EXPECT_NE(log.Take().find("Complete Launch Error"), std::string::npos);
}

TEST_F(MainTest, PausesAndTheEndAreEvents) {
    // Static, because the listeners are not removed here and may be called after this body has
    // ended.
    static std::string told;
    told.clear();
    for (const int id : {GlobalEventDefine::On_Application_Quit, GlobalEventDefine::On_Application_Pause,
                         GlobalEventDefine::On_Application_Resume})
        GlobalEventListener::AddListener(id, [id](const Value&) {
            told += std::to_string(id) + (AppPauseTimeOut::IsAppPaused() ? "p " : " ");
        });
    Application::NotePaused(true);
    Application::NotePaused(false);
    const LogRecorder log;  // the timer of the uploads has last words, if it runs
    World::Notify(ComponentHooks::Quit);
    // Pausing sends 3 while the game already counts as paused, hence the "p"; resuming sends 4
    // when it no longer does, and the end sends 2.
    EXPECT_EQ(told, "3p 4 2 ");
}

}  // namespace halcyon
