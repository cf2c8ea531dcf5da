/*
 * Writes prefabs and scenes as JSON into test files, loads them and checks the objects that come
 * out, the problems reported for bad content and the way scenes replace or join each other. Door
 * is the component the content names: its fields cover a number, references to objects, components
 * and interfaces, and an asset, and its created hook adds to the global g_Created. That string
 * shows which objects came to life, in which order, and whether the others were there by then.
 */
#include "engine/asset/tests/TestContent.h"
#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/SceneLoading.h"
#include "engine/scene/Transform.h"
#include "engine/ui/RectTransform.h"

namespace halcyon {
namespace {

// An interface outside the component classes. Door declares it with Implements, and m_Handles
// refers to doors through it.
class Handle {
public:
    virtual ~Handle() = default;
};
HALCYON_DESCRIBED(Handle)
HALCYON_DESCRIBE_PLAIN(Handle) {}

std::string g_Created;

/// A door that knows others, and writes down when it comes to life.
class Door : public Component, public Handle {
    HALCYON_CLASS(Door, Component)
public:
    int m_Width = 0;
    Ref<SceneObject> m_Frame;
    Ref<Door> m_Next;
    std::vector<Ref<Handle>> m_Handles;
    Ptr<Asset> m_Sign;

protected:
    // Makes the call countable: a stored width of 3 must read 4 afterwards, so neither a missed
    // nor a repeated call goes unnoticed.
    void OnFieldsLoaded() override { ++m_Width; }
    // The "+" appears only if the reference is already set and an object named Last can be found
    // while the hook runs.
    void OnCreated() override {
        g_Created += GetObject()->GetName() + (m_Next && SceneObject::Find("Last") ? "+ " : " ");
    }
};
HALCYON_DESCRIBE(Door) {
    type.Implements<Handle>()
        .Stored("width", &Door::m_Width)
        .Stored("frame", &Door::m_Frame)
        .Stored("next", &Door::m_Next)
        .Stored("handles", &Door::m_Handles)
        .Stored("sign", &Door::m_Sign);
}
// Adds no fields of its own. It gives an object a second component that is also a Door, so that a
// reference has to name the class it means.
class WideDoor : public Door {
    HALCYON_CLASS(WideDoor, Door)
};
HALCYON_DESCRIBE(WideDoor) {}

class TemplateTest : public ContentTest {
protected:
    void SetUp() override { g_Created.clear(); }
};

TEST_F(TemplateTest, CopiesPointIntoThemselves) {
    // References are paths from the object that holds them: "." is that object itself, "Wall/Door"
    // a descendant, and ":WideDoor" picks a component by class. The inner object is inactive and
    // its first Door disabled, to keep the two states apart.
    OpenTestFiles({{"House.prefab", R"({
        "name": "House", "tag": "Hall", "layer": "Player",
        "transform": {"position": [1, 2, 3], "rotation": [0, 90, 0]},
        "components": [{"class": "Door", "width": 3, "frame": ".", "next": "Wall/Door:WideDoor",
                        "handles": ["Wall/Door", null, "."], "sign": "House.txt"}],
        "children": [{"name": "Wall", "children": [
            {"name": "Door", "active": false, "components": [{"class": "Door", "enabled": false}, {"class": "WideDoor"}]}]}]
    })"},
                   {"House.txt", "1"}});
    const auto house = Assets::Load<ObjectTemplate>("House.prefab");
    ASSERT_TRUE(house);
    // Loading builds only the template: nothing can be found in the world and no hook has run.
    EXPECT_FALSE(SceneObject::Find("House"));
    EXPECT_EQ(g_Created, "");

    const Ref<SceneObject> copy = house->Instantiate();
    EXPECT_EQ(g_Created, "House ");
    EXPECT_EQ(copy->GetTag(), "Hall");
    EXPECT_EQ(copy->GetLayer(), Layer::Player);
    EXPECT_EQ(copy->GetTransform()->GetPosition(), Vector3(1, 2, 3));
    // A turn of 90 degrees about y points the forward axis along x.
    EXPECT_NEAR(copy->GetTransform()->GetForward().x, 1, 1e-5);
    const Ref<Door> door = copy->GetComponent<Door>();
    const Ref<Transform> inner = copy->GetTransform()->Find("Wall/Door");
    EXPECT_EQ(door->m_Width, 4);
    EXPECT_EQ(door->m_Frame, copy);
    EXPECT_EQ(door->m_Next, inner->GetComponent<WideDoor>());
    // The entry without a class finds the plain Door, which stands before the WideDoor; null stays
    // as an empty item, so positions in the list are kept.
    EXPECT_EQ(door->m_Handles, (std::vector<Ref<Handle>>{inner->GetComponent<Door>(), nullptr, door}));
    EXPECT_EQ(door->m_Sign, Assets::Load<Asset>("House.txt"));
    EXPECT_FALSE(inner->GetComponent<Door>()->IsEnabled());

    // Both components were waiting for the object to become active. The disabled Door is created
    // too, since "created" depends on the object's activity and not on the enabled flag.
    inner->GetObject()->SetActive(true);
    EXPECT_EQ(g_Created, "House Door Door ");
}

TEST_F(TemplateTest, RectanglesHaveTheirSizeAtOnce) {
    OpenTestFiles({{"A.prefab", R"({"name": "A", "rect": {"sizeDelta": [100, 100]}, "children": [
        {"name": "B", "rect": {"anchorMin": [0, 0], "anchorMax": [1, 0.5], "sizeDelta": [-10, 0]}}]})"}});
    const Ref<SceneObject> copy = Assets::Load<ObjectTemplate>("A.prefab")->Instantiate();
    // The anchors span 100 by 50 of A's 100 by 100, and sizeDelta takes 10 off the width. The
    // middle of that lower half lies 25 below the middle of A. No frame runs before the check.
    EXPECT_EQ(copy->GetTransform()->GetChild(0)->AsRect()->GetSize(), (Vector2{90, 50}));
    EXPECT_EQ(copy->GetTransform()->GetChild(0)->GetLocalPosition(), Vector3(0, -25));
}

TEST_F(TemplateTest, ProblemsNameTheirPlace) {
    // Gathers reports as lines of "asset: problem", so that one comparison covers their text,
    // number and order.
    struct Watcher final : ContentWatcher {
        void OnReference(const PackedAsset&, const PackedAsset&) override {}
        void OnProblem(const PackedAsset& asset, const std::string& problem) override {
            all += std::string(asset.GetEntry().name) + ": " + problem + "\n";
        }
        std::string all;
    } watcher;
    // A problem begins with the path of the object at fault, "." being the root. Items of a list
    // count from 0, so "item 1" is the "X" after ".". The last case yields two reports, for the
    // cycle and then for the field, which is why its text contains a second "T.prefab: ".
    const struct {
        const char *content, *problem;
    } cases[] = {
        {R"({"name": "T", "colour": 1})", ".: an object has no colour"},
        {R"({"name": "T", "layer": "Sky"})", ".: layer: Layer has no Sky"},
        {R"({"name": "T", "children": [{"name": "B", "components": [{"class": "Window"}]}]})",
         "B: there is no component Window"},
        {R"({"name": "T", "components": [{"class": "Transform"}]})", ".: there is no component Transform"},
        {R"({"name": "T", "components": [{"width": 1}]})", ".: a component without its \"class\""},
        {R"({"name": "T", "components": [{"class": "Door", "height": 1}]})", ".: Door has no field height"},
        {R"({"name": "T", "components": [{"class": "Door", "width": "1"}]})",
         ".: Door.width: integer expected, got text"},
        {R"({"name": "T", "components": [{"class": "Door", "frame": "A/B"}]})",
         ".: Door.frame: there is no object A/B"},
        {R"({"name": "T", "components": [{"class": "Door", "next": ".:WideDoor"}]})",
         ".: Door.next: . has no WideDoor"},
        {R"({"name": "T", "components": [{"class": "Door", "next": ".:BoxCollider"}, {"class": "BoxCollider"}]})",
         ".: Door.next: the BoxCollider of . is no Door, which the field takes"},
        {R"({"name": "T", "components": [{"class": "Door", "handles": [".", "X"]}]})",
         ".: Door.handles: item 1: there is no object X"},
        {R"({"name": "T", "components": [{"class": "Door", "sign": "x.txt"}]})",
         ".: Door.sign: there is no Asset x.txt"},
        {R"({"name": "T", "components": [{"class": "Door", "sign": "T.prefab"}]})",
         "it needs itself\nT.prefab: .: Door.sign: there is no sound Asset T.prefab"},
    };
    // Points to a local, so it has to be null again before the test returns.
    ContentWatcher::current = &watcher;
    for (const auto& [content, problem] : cases) {
        watcher.all.clear();
        const Ptr<Bundle> bundle = OpenTestFiles({{"T.prefab", content}});
        bundle->Load<ObjectTemplate>("T.prefab");
        // The cases share the name T.prefab, so the bundle goes before the next one opens.
        bundle->Unload(true);
        EXPECT_EQ(watcher.all, "T.prefab: " + std::string(problem) + "\n");
    }
    ContentWatcher::current = nullptr;
}

TEST_F(TemplateTest, APrototypeStaysAsItIs) {
    OpenTestFiles({{"Hut.prefab", R"({"name": "Hut", "children": [{"name": "Roof"}]})"}});
    const auto hut = Assets::Load<ObjectTemplate>("Hut.prefab");
    const Ref<Transform> roof = hut->GetPrototype()->GetTransform()->GetChild(0);
    const Ref<Transform> copy = hut->Instantiate()->GetTransform();
    // The border between prototype and world is closed both ways: no prototype part may move out,
    // and no live object may move in.
    EXPECT_THROW(roof->SetParent(copy), Error);
    EXPECT_THROW(copy->SetParent(roof), Error);
    EXPECT_THROW(roof->GetObject()->Destroy(), Error);
    // Children of an instance are ordinary objects and may leave it.
    copy->GetChild(0)->SetParent(nullptr);
}

TEST_F(TemplateTest, ScenesReplaceOthersOrJoinThem) {
    OpenTestFiles({{"Scene/Town.scene", R"({"children": [
                       {"name": "First", "components": [{"class": "Door", "next": "Last"}]},
                       {"name": "Last", "components": [{"class": "Door"}]}]})"},
                   {"Scene/Sky.scene", R"({"children": [{"name": "Cloud"}]})"}});
    // The default mode replaces what is there, so old must go while survivor, marked below, stays.
    const Ref<SceneObject> old = SceneObject::New("Old"), survivor = SceneObject::New("Survivor");
    survivor->SurviveSceneLoads();

    const Ref<Scene> town = Scene::Load("Town");
    EXPECT_EQ(Scene::GetActive(), town);
    EXPECT_EQ(town->GetName(), "Town");
    EXPECT_FALSE(old);
    EXPECT_TRUE(survivor);
    EXPECT_EQ(g_Created, "First+ Last ");  // all objects were there before the first hook
    // An unknown name gives an empty result instead of throwing, and town remains the active
    // scene.
    EXPECT_FALSE(Scene::Load("Village"));
    EXPECT_FALSE(Scene::LoadAsync("Village"));

    const Ptr<SceneLoading> sky = Scene::LoadAsync("Sky", SceneMode::Additive);
    // Holds the load just before its objects appear: progress stops at 0.9 and IsDone stays false
    // for as long as this is off.
    sky->SetActivationAllowed(false);
    RunUntil([&] { return sky->GetProgress() >= 0.9f; });
    // Extra frames, to tell a load that is held from one that is merely slow.
    for (int i = 0; i < 3; ++i)
        FrameLoop::RunFrame(0.01);
    EXPECT_FALSE(sky->IsDone());
    EXPECT_FLOAT_EQ(sky->GetProgress(), 0.9f);
    EXPECT_FALSE(SceneObject::Find("Cloud"));
    sky->SetActivationAllowed(true);
    // With the content ready, one frame is enough to finish.
    FrameLoop::RunFrame(0.01);
    EXPECT_TRUE(sky->IsDone());
    EXPECT_EQ(SceneObject::Find("Cloud")->GetScene(), sky->GetScene());
    // Additive leaves the active scene alone; AdditiveActive below makes the new one active until
    // its unloading hands the role back to town.
    EXPECT_EQ(Scene::GetActive(), town);

    const Ptr<SceneLoading> level = Scene::LoadAsync("Sky", SceneMode::AdditiveActive);
    RunUntil([&] { return level->IsDone(); });
    EXPECT_EQ(Scene::GetActive(), level->GetScene());
    level->GetScene()->Unload();
    EXPECT_EQ(Scene::GetActive(), town);

    g_Created.clear();
    // Replacing removes the additive Sky too, and the old Town even though the new scene bears the
    // same name, so its handle reads as empty.
    const Ptr<SceneLoading> again = Scene::LoadAsync("Town");
    RunUntil([&] { return again->IsDone(); });
    EXPECT_EQ(g_Created, "First+ Last ");
    EXPECT_FALSE(SceneObject::Find("Cloud"));
    EXPECT_FALSE(town);
}

}  // namespace
}  // namespace halcyon
