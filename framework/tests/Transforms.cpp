/*
 * Sets a small scene for Lua cases about transforms: a UI root with its own camera, a world camera
 * below "Main", and a door with an animation. Scripts reach the world camera and the door as
 * globals and make further rects with newRect.
 */
#include "engine/asset/tests/TestContent.h"
#include "engine/render/Camera.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/ui/Canvas.h"
#include "framework/tests/ScriptTest.h"
#include "framework/transform/GameView.h"

namespace halcyon::test {

/// The launcher's objects that the UI and the game are seen through.
class Transforms : public ScriptTest {
protected:
    void SetUp() override {
        ScriptTest::SetUp();
        Ref<SceneObject> ui = SceneObject::New("UIRoot", RectTransform::StaticType());
        Ref<Camera> uiCamera = SceneObject::New("UICamera")->AddComponent<Camera>();
        uiCamera->SetOrthographic(true);
        ui->AddComponent<Canvas>()->SetCamera(uiCamera);
        Ref<SceneObject> main = SceneObject::New("Main"), camera = SceneObject::New("UniqueCamera");
        camera->GetTransform()->SetParent(main->GetTransform());
        m_State->SetGlobal("worldCamera", camera->AddComponent<Camera>());
        // The empty first curve leaves x alone; the second takes y from 0 to 10 over the two
        // seconds.
        m_Content = OpenTestFiles({
            {"Open.asset", R"({"class": "AnimationClip", "length": 2, "tracks": [{"property": "LocalPosition",
                "curves": [{}, {"keys": [[0, 0, 5, 5], [2, 10, 5, 5]]}]}]})"},
            {"Door.prefab",
             R"({"components": [{"class": "ClipAnimation", "enabled": false, "clips": ["Open.asset"]}]})"},
        });
        // Needs the files opened above. Its animation starts disabled, so the door rests until a
        // script enables it.
        m_State->SetGlobal("door", Assets::Load<ObjectTemplate>("Door.prefab")->Instantiate());
        m_State->SetGlobal("newRect", Callback<Ref<SceneObject>(std::string)>([](std::string name) {
                               return SceneObject::New(name, RectTransform::StaticType());
                           }));
    }
    void TearDown() override {
        // The door goes with the world before its content is unloaded.
        ScriptTest::TearDown();
        m_Content->Unload(true);
    }

private:
    Ptr<Bundle> m_Content;
};
HALCYON_LUA_FIXTURE(Transforms);

}  // namespace halcyon::test
