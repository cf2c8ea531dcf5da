/*
 * Tests the small behaviours of the stage by building a scene, letting frames pass and looking at
 * what was drawn or changed. The scenes come from code or from short JSON texts. The expected
 * values depend on the number of frames between the steps, so adding or dropping a Frames call
 * changes what a test means.
 */
#include "engine/particles/ParticleSystem.h"
#include "engine/skeleton/SkeletonRenderer.h"
#include "game/stage/render/DepthBias.h"
#include "game/stage/render/MotionGhost.h"
#include "game/stage/render/SceneryBehaviours.h"
#include "game/stage/render/ShaderKeywordCollect.h"
#include "game/stage/render/ShadowEffect.h"
#include "game/stage/render/UIParticles.h"
#include "game/stage/render/tests/StageTest.h"

namespace halcyon::test {
namespace {

class BehavioursTest : public StageTest {
protected:
    static Ref<MeshRenderer> AddQuad() {
        // No material is set, so the quad is drawn with the standard one.
        const Ref<MeshRenderer> quad = WorldStage::Add<MeshRenderer>();
        quad->SetMesh(Mesh::Quad());
        return quad;
    }
};

TEST_F(BehavioursTest, AfterimagesComeWithMovementAndLeaveNothing) {
    const Ref<MeshRenderer> quad = AddQuad();
    const Ref<MotionGhost> ghost = quad->GetObject()->AddComponent<MotionGhost>();
    ghost->SetMesh(quad->GetTransform());
    ghost->openMotionGhost = true;
    ghost->durationTime = 0.5f;
    ghost->ghostColor = {1, 1, 1, 1};
    Frames(3);
    EXPECT_EQ(device.Draws().size(), 1u);
    // Counted after a few frames at rest, so that whatever the first drawing creates is already
    // part of the number.
    const int living = device.LivingThings();

    for (int i = 1; i <= 100; ++i) {
        // Moves by 0.02 in each frame, since afterimages need movement. A hundred of them would
        // show up in the counts below if old ones were not dropped.
        quad->GetTransform()->SetPosition({float(i) / 50, 0, 0});
        Frames();
    }
    // The quad and three afterimages.
    EXPECT_EQ(device.Draws().size(), 4u) << "itself, and those of the last half second";
    Frames(4);
    EXPECT_EQ(device.Draws().size(), 1u);
    // The same count as before the movement: no mesh or material of an afterimage is left on the
    // device.
    EXPECT_EQ(device.LivingThings(), living);
}

TEST_F(BehavioursTest, AShadowFadesHidesAndHasItsColourBack) {
    const Ref<MeshRenderer> quad = AddQuad();
    const Ref<ShadowEffect> shadow = quad->GetObject()->AddComponent<ShadowEffect>();
    // The second call comes when the colour is already at a half. If the fade took that as its
    // start, the second pass would see 0.25 and not 0.5.
    for (int i = 0; i < 2; ++i) {  // anew in the middle of the first fade
        shadow->SetData(0.5f);
        Frames(2);
        EXPECT_EQ(quad->GetMaterial()->GetColor(PropertyId("_Color")), (Color{0.5f, 0.5f, 0.5f, 0.5f}));
    }
    Frames(3);
    EXPECT_FALSE(quad->GetObject()->IsActiveSelf());
    // The object is hidden by now, but its colour is whole again, so it would not reappear faded.
    EXPECT_EQ(quad->GetMaterial()->GetColor(PropertyId("_Color")), (Color{1, 1, 1, 1}));
}

TEST_F(BehavioursTest, ADisplayKeepsItsTimetable) {
    // The start is not random and the two interval limits lie close together, so that one fixed
    // string can be expected.
    const Ref<SceneObject> object = Build(R"({"children": [{"name": "Glow"}], "SpecialEffectsDisplay": {
        "ShowObject": "./Glow", "startTimeIsRandom": false, "displayTime": 0.3, "minIntervalTime": 0.5, "maxIntervalTime": 0.55}})");
    std::string seen;
    for (int i = 0; i < 9; ++i) {
        Frames();
        // One character for each frame, '#' for shown and '.' for hidden: three frames shown, four
        // hidden, then shown again.
        seen += object->GetTransform()->GetChild(0)->GetObject()->IsActiveSelf() ? '#' : '.';
    }
    EXPECT_EQ(seen, "###....##");
}

TEST_F(BehavioursTest, TheSunCirclesAndWhatIsSpentGoes) {
    const Ref<SceneObject> sun = Build(R"({"Sun": {"m_RotateSpeed": 720}, "ObjAutoDestory": {}})");
    // It has nothing to display, and is expected to be gone after a single frame.
    const Ref<SceneObject> empty = Build(R"({"SpecialEffectsDisplay": {}})");
    Frames();
    EXPECT_NEAR(sun->GetTransform()->GetPosition().y, 100, 0.01);
    EXPECT_FALSE(empty);
    Frames(14);
    // Still there after 15 frames in all, and gone after 17. A Ref to a destroyed object tests as
    // false.
    EXPECT_TRUE(sun);
    Frames(2);
    EXPECT_FALSE(sun);
}

TEST_F(BehavioursTest, SkeletonsRestartAndOffsetsNeverAddUp) {
    OpenTestFiles(
        {{"wave.asset", R"({"class": "SkeletonClip", "length": 2})"},
         {"Figure.asset",
          R"({"class": "SkeletonAsset", "bones": [{"name": "root"}], "animations": ["wave.asset"]})"}});
    // One child follows the bone "root", which exists, the other a bone "none", which does not.
    const Ref<SceneObject> figure =
        Build(R"({"SkeletonRenderer": {"skeleton": "Figure.asset", "animation": "wave"},
        "SkelAnimResetEffectFx": {"skeletionAnimations": ["./"]}, "children": [
            {"name": "root", "BoneFollowWithOffset": {"skeleton": "../", "bone": "root", "offset": [1, 2, 3], "followZPosition": false}},
            {"name": "none", "BoneFollowWithOffset": {"skeleton": "../", "bone": "none", "offset": [1, 2, 3]}}]})");
    Frames(5);
    // After five frames the offset has been applied once and not five times. Its z counts too,
    // although followZPosition is false.
    EXPECT_EQ(figure->GetTransform()->GetChild(0)->GetPosition(), Vector3(1, 2, 3));
    // Without its bone the child stays where it was, without the offset.
    EXPECT_EQ(figure->GetTransform()->GetChild(1)->GetPosition(), Vector3());
    // Switching the figure off and on must start the animation again, so its time is near 0
    // despite the frames already played.
    figure->SetActive(false);
    figure->SetActive(true);
    const Ptr<TrackEntry> entry = figure->GetComponent<SkeletonRenderer>()->GetTracks()->GetCurrent(0);
    EXPECT_LT(entry->GetTrackTime(), 0.01f);
    EXPECT_FALSE(entry->loop);
}

TEST_F(BehavioursTest, ParticlesOfWindowsFindTheirLayer) {
    const Ref<SceneObject> canvas = Build(R"({"rect": {}, "Canvas": {}})");
    // All cases ask for order 7. It survives only where a canvas is found; the last case has one
    // as its parent, but CustomBind does not search and none was set.
    const struct {
        CanvasBindType bind;
        Ref<SceneObject> parent;
        SortingLayer layer;
        int order;
    } cases[] = {{CanvasBindType::Default, canvas, SortingLayer::Top, 4000},
                 {CanvasBindType::RelativeParent, canvas, SortingLayer::Default, 7},
                 {CanvasBindType::RelativeParent, nullptr, SortingLayer::Top, 4000},
                 {CanvasBindType::CustomBind, canvas, SortingLayer::Top, 4000}};
    for (const auto& [bind, parent, layer, order] : cases) {
        const Ref<UIParticleEffect> effect = EffectHelper::CreatEffect(1, parent, int(bind), 7);
        // The effect starts through CallLater even with a delay of 0, so layer and order are
        // settled only after a frame.
        Frames();
        EXPECT_EQ(std::pair(effect->m_SortLayerId, effect->m_OrderLayer), std::pair(int(layer), order));
    }
}

TEST_F(BehavioursTest, ParticlesShrinkOnNarrowScreensAndAreClippedInTheirOwnMaterial) {
    Screen::SetSize(400, 300);
    const Ref<SceneObject> object = Build(
        R"({"ParticleSystem": {"startSize": 2, "rate": 50}, "ScaleParticles": {}, "UIParticleMask": {}})");
    // OnCreated has already shrunk the particles once. A second round must leave 2 * 0.75 = 1.5;
    // taking the shrunken size as the original would give 1.125.
    object->GetComponent<ScaleParticles>()->CacheParticleScale();
    object->GetComponent<ScaleParticles>()->ResetParticleScale();
    EXPECT_FLOAT_EQ(object->GetComponent<ParticleSystem>()->startSize, 1.5f);
    Frames(2);
    ASSERT_EQ(device.Draws().size(), 1u);
    // The two 8s here differ in meaning: this one is the mask's stencil value, while the one
    // expected of the standard material is the comparison that always passes. That the latter is
    // unchanged shows that only the system's own material was altered.
    EXPECT_EQ(device.Draws()[0].state.stencil, 8);
    EXPECT_EQ(device.Draws()[0].state.stencilTest, 3);
    EXPECT_EQ(Material::Standard()->Resolve().state.stencilTest, 8);
}

TEST_F(BehavioursTest, DepthBiasGoesToTheMaterialOrToTheRendererAlone) {
    const int map = PropertyId("_DepthBiasMap");
    const Ref<MeshRenderer> quad = AddQuad();
    // This one works through the renderer's property block, so the material must stay without the
    // map.
    quad->GetObject()->AddComponent<SkelDepthBias>();
    PropertyBlock block;
    quad->GetPropertyBlock(block);
    EXPECT_TRUE(block.GetTexture(map));

    const Ptr<Material> material = quad->GetMaterial();
    EXPECT_FALSE(material->GetTexture(map));
    quad->GetObject()->AddComponent<DepthBias>();
    EXPECT_TRUE(material->GetTexture(map));
    // The material is still held by the test, so it can be checked after its object has gone:
    // DepthBias has to take its map back out.
    quad->GetObject()->DestroyNow();
    EXPECT_FALSE(material->GetTexture(map));
}

TEST_F(BehavioursTest, KeywordsAreReported) {
    // Created first, so that it hears everything the test logs.
    LogRecorder log;
    const Ref<MeshRenderer> quad = AddQuad();
    quad->GetMaterial()->EnableKeyword("PREMULTIPLIED");
    quad->GetObject()->AddComponent<ShaderKeywordCollect>()->PrintShaderKeyWord();
    // Searches for the report within the log, as other text may stand around it.
    EXPECT_NE(log.Take().find("isMatValid:True\n\n0.PREMULTIPLIED,\n\nshadername:Standard\nshaderCount:2\n"),
              std::string::npos);
}

}  // namespace
}  // namespace halcyon::test
