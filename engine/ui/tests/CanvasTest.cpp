/*
 * Checks what canvases draw, what pointers hit and how much work is repeated between frames. A
 * recording device keeps the buffers of each draw, and the fixture decodes them back into corners
 * and into one-letter names that are carried in the red channel. Tests change the scene, draw a
 * frame and compare the names, places or build counts. Many use tables whose cases run in order on
 * the same scene, so each case starts from what the one before has left.
 */
#include <functional>
#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/core/Text.h"
#include "engine/core/bench/Allocations.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/tests/UiStage.h"

namespace halcyon {

/// Counts how often it is built. Its name is the red of its colour.
class CountedGraphic : public Graphic {
    HALCYON_CLASS(CountedGraphic, Graphic)
public:
    int builds = 0;

protected:
    void BuildMesh(GraphicMesh& mesh) override {
        ++builds;
        // The base class supplies the rectangle, whose six indices Drawn counts on.
        Graphic::BuildMesh(mesh);
    }
};
HALCYON_DESCRIBE(CountedGraphic) {}

// A stage with a renderer that draws into memory, and helpers that read the result.
class CanvasTest : public testing::Test {
protected:
    // By default graphics cover the same square, so a hit or a drawing shows their order and not
    // their place.
    CountedGraphic& Add(char name, Rect place = {0, 0, 10, 10}, Transform* parent = nullptr) {
        CountedGraphic& graphic = m_Stage.Add<CountedGraphic>(place, parent);
        graphic.SetColor(Color32(std::uint8_t(name), 0, 0));
        return graphic;
    }
    // A canvas that sorts by its own number and no longer by its place in the hierarchy.
    Canvas& AddCanvas(int order, Transform* parent = nullptr) {
        Canvas& canvas = m_Stage.Add<Canvas>({0, 0, 100, 100}, parent);
        canvas.SetOverridesSorting(true);
        canvas.SetSortingOrder(order);
        return canvas;
    }

    void Draw() {
        // Drops the draws of earlier frames, so that Draws() holds this frame only.
        m_Device.Forget();
        m_Renderer.DrawFrame();
    }
    /// The corners that reached the screen, in order.
    std::vector<Vertex> DrawnCorners() {
        Draw();
        std::vector<Vertex> corners;
        for (const DrawCall& call : m_Device.Draws()) {
            const auto* indices =
                reinterpret_cast<const std::uint32_t*>(m_Device.Content(call.indices).data());
            const std::byte* vertices = m_Device.Content(call.vertices).data();
            const auto* places =
                reinterpret_cast<const Vector4*>(m_Device.Content(call.uniforms).data() + call.placesOffset);
            for (std::uint32_t i = 0; i < call.indexCount; ++i) {
                // The stride comes from the layout of the call, as a vertex may carry more than a
                // Vertex.
                const std::byte* vertex = vertices + indices[call.firstIndex + i] * call.layout->stride;
                Vertex& corner = corners.emplace_back(*reinterpret_cast<const Vertex*>(vertex));
                // Without places the positions in the buffer are final.
                if (call.placesSize == 0) continue;
                // The float right behind the Vertex is an index into the places of this draw.
                // Adding that offset here does what is otherwise left to the drawing, so a move
                // shows even when the vertices were not built again.
                const Vector4& place = places[int(*reinterpret_cast<const float*>(vertex + sizeof(Vertex)))];
                corner.position += Vector3(place.x, place.y, place.z);
            }
        }
        return corners;
    }
    /// The names of the graphics, as they were drawn.
    std::string Drawn() {
        const std::vector<Vertex> corners = DrawnCorners();
        std::string names;
        // Six corners make one rectangle, and the first is enough to name it.
        for (std::size_t i = 0; i < corners.size(); i += 6)
            names += char(corners[i].color.r);
        return names;
    }
    std::string HitAt(Vector2 point) {
        std::string names;
        const std::vector<Canvas*>& canvases = Canvas::GetShown();
        // Canvases come in drawing order, so going backwards puts the topmost first. The test
        // before the decrement lets the unsigned index end at 0.
        for (std::size_t i = canvases.size(); i-- > 0;) {
            std::vector<Graphic*> hits;
            canvases[i]->FindHits(point, hits);
            for (Graphic* hit : hits)
                names += char(Color32(hit->GetColor()).r);
        }
        return names;
    }

    RecordingDevice m_Device;
    FrameRenderer m_Renderer{m_Device};
    UiStage m_Stage;
};

TEST_F(CanvasTest, OrderDecidesForDrawingAndForHits) {
    Add('a');
    Canvas& popup = AddCanvas(5);
    Add('p', {0, 0, 10, 10}, popup.GetTransform().Get());
    Canvas& inner = m_Stage.Add<Canvas>({0, 0, 100, 100});  // sorted like its surroundings
    Add('i', {0, 0, 10, 10}, inner.GetTransform().Get());
    Canvas& window = AddCanvas(2);
    Add('w', {0, 0, 10, 10}, window.GetTransform().Get());
    Add('z');
    // The inner canvas keeps its place between a and z. Those with an order of their own follow, 2
    // before 5, and hits come in exactly the reverse order.
    EXPECT_EQ(Drawn(), "aizwp");
    EXPECT_EQ(HitAt({5, 5}), "pwzia");

    window.SetSortingOrder(9);
    EXPECT_EQ(Drawn(), "aizpw");
    EXPECT_EQ(HitAt({5, 5}), "wpzia");
    // The layer outweighs the order: popup has 5 against 9 and still comes last.
    popup.SetSortingLayer(SortingLayer::Top);
    EXPECT_EQ(Drawn(), "aizwp");
    EXPECT_EQ(HitAt({5, 5}), "pwzia");
}

TEST_F(CanvasTest, FollowsEveryChangeOfTheHierarchy) {
    CountedGraphic &a = Add('a'), &b = Add('b'), &c = Add('c');
    Canvas& window = AddCanvas(1);
    struct Case {
        const char* what;
        std::function<void()> change;
        const char* drawn;
    };
    // The expected strings follow from the steps before. After b c a, b moves to the window, which
    // draws later, and comes back as the last sibling: c a b both times. With c below b the order
    // is a b c. A canvas on b then holds both, so disabling it leaves only a, while removing it
    // gives b and c back to the canvas around them. Destroying b takes c along.
    const Case cases[] = {
        {"as added", [] {}, "abc"},
        {"sibling moved", [&] { a.GetTransform()->SetAsLastSibling(); }, "bca"},
        {"into another canvas", [&] { b.GetTransform()->SetParent(window.GetTransform()); }, "cab"},
        {"and back", [&] { b.GetTransform()->SetParent(m_Stage.canvas->GetTransform()); }, "cab"},
        {"component disabled", [&] { a.SetEnabled(false); }, "cb"},
        {"object inactive", [&] { b.GetObject()->SetActive(false); }, "c"},
        {"both back", [&] { a.SetEnabled(true), b.GetObject()->SetActive(true); }, "cab"},
        {"below another graphic", [&] { c.GetTransform()->SetParent(b.GetTransform()); }, "abc"},
        {"canvas added between", [&] { b.GetObject()->AddComponent<Canvas>(); }, "abc"},
        {"canvas moved", [&] { b.GetTransform()->SetAsFirstSibling(); }, "bca"},
        {"canvas disabled", [&] { b.GetComponent<Canvas>()->SetEnabled(false); }, "a"},
        {"canvas gone", [&] { b.GetComponent<Canvas>()->DestroyNow(); }, "bca"},
        {"destroyed", [&] { b.GetObject()->DestroyNow(); }, "a"},
    };
    for (const Case& test : cases) {
        test.change();
        EXPECT_EQ(Drawn(), test.drawn) << test.what;
    }
}

TEST_F(CanvasTest, BuildsOnlyWhatHasChanged) {
    RectTransform& group = m_Stage.Box({0, 0, 50, 50});
    const Ref<CanvasGroup> fade = group.GetObject()->AddComponent<CanvasGroup>();
    CountedGraphic &graphic = Add('a', {0, 0, 10, 10}, &group), &other = Add('b');
    // The first frame builds everything; the counts below begin after it.
    Draw();
    struct Case {
        const char* what;
        std::function<void()> change;
        int builds;
    };
    const Case cases[] = {
        {"nothing", [] {}, 0},
        {"moved",
         [&] {
             // The graphic moves with its group, but its rectangle in its own space is the same.
             group.SetAnchoredPosition({20, 20});
         },
         0},
        {"faded", [&] { fade->SetAlpha(0.5f); }, 0},
        {"reordered", [&] { group.SetAsLastSibling(); }, 0},
        {"coloured",
         [&] {
             graphic.SetColor({0, 1, 0, 1});
         },
         1},
        {"the same colour",
         [&] {
             // Repeats the value of the case before, which must not count as a change.
             graphic.SetColor({0, 1, 0, 1});
         },
         0},
        {"resized",
         [&] {
             graphic.GetRectTransform().SetSizeDelta({20, 10});
         },
         1},
        {"other pivot",
         [&] {
             // The size stays, but the rectangle now lies elsewhere around its origin, so the
             // vertices do change.
             graphic.GetRectTransform().SetPivot({1, 0});
         },
         1},
        {"two changes",
         [&] {
             // Both fall into one frame and must share a single build.
             graphic.SetColor({1, 1, 0, 1}), graphic.GetRectTransform().SetSizeDelta({9, 9});
         },
         1},
    };
    for (const Case& test : cases) {
        // Differences are compared, as the counters run on through all cases.
        const int before = graphic.builds, otherBefore = other.builds;
        test.change();
        Draw();
        // The second frame would reveal a graphic that stays dirty after it was built.
        Draw();
        EXPECT_EQ(graphic.builds - before, test.builds) << test.what;
        EXPECT_EQ(other.builds, otherBefore) << test.what;
    }
}

TEST_F(CanvasTest, AStillScreenAllocatesNothingAndLabelsShareDraws) {
    m_Stage.SetSize(2000, 2000);
    m_Stage.canvas->SetCamera(m_Stage.camera);
    Canvas& window = AddCanvas(1);
    const Ptr<Sprite> icon = Make<Sprite>(Make<Texture>(8, 8), Rect());
    std::vector<CountedGraphic*> graphics;
    // 25 columns of 80 and 80 rows of 25 fill the 2000 × 2000 screen without overlap. Only even
    // cells get a background, so there are 1,000 backgrounds, 2,000 icons and 2,000 labels.
    for (int i = 0; i < 2000; ++i) {  // cells of a background, an icon and a label, side by side
        const Rect cell{float(i % 25) * 80, float(i / 25) * 25, 80, 25};
        if (i % 2 == 0) graphics.push_back(&Add('a', cell, window.GetTransform().Get()));
        m_Stage.Add<Image>(cell, window.GetTransform().Get()).SetSprite(icon);
        Label& label = m_Stage.Add<Label>(cell, window.GetTransform().Get());
        label.SetText("No. " + std::to_string(i));
        label.SetFontSize(16);
    }
    // Lets builds, letters and buffers settle before anything is measured.
    for (int i = 0; i < 3; ++i)
        Draw();
    // 5,000 graphics in at most four draws: cells that do not overlap can be drawn kind by kind,
    // though the hierarchy mixes them.
    EXPECT_LE(m_Device.Draws().size(), 4u);

    const std::uint64_t before = CountAllocations();
    Draw();
    EXPECT_EQ(CountAllocations(), before);
    // Once in four frames. ASSERT stops at the first failure and so avoids a thousand messages.
    for (const CountedGraphic* graphic : graphics)
        ASSERT_EQ(graphic->builds, 1);
}

TEST_F(CanvasTest, GroupsAndMasksDecideWhatPointersReach) {
    // Its contents are 80 wide, so x = 60 lies outside the view but inside both graphics.
    RectTransform& view = m_Stage.Box({0, 0, 50, 50});
    const Ref<CanvasGroup> group = view.GetObject()->AddComponent<CanvasGroup>();
    Graphic& graphic = Add('a', {0, 0, 80, 80}, &view);
    Canvas& inner = AddCanvas(3, &view);
    Add('c', {0, 0, 80, 80}, inner.GetTransform().Get());
    EXPECT_EQ(HitAt({20, 20}), "ca");
    // A rectangle alone cuts nothing off.
    EXPECT_EQ(HitAt({60, 20}), "ca");

    const Ref<RectMask> mask = view.GetObject()->AddComponent<RectMask>();
    EXPECT_EQ(HitAt({20, 20}), "ca");
    // The mask also reaches into the inner canvas, though that sorts by itself.
    EXPECT_EQ(HitAt({60, 20}), "");
    graphic.SetHittable(false);
    EXPECT_EQ(HitAt({20, 20}), "c");
    // The group above silences the inner canvas as well, so c is gone too.
    group->SetBlocksHits(false);
    EXPECT_EQ(HitAt({20, 20}), "");
    mask->DestroyNow();
    group->SetBlocksHits(true);
    view.SetLocalEulerAngles({0, 0, 45});  // about its lower-left corner
    // Turned back by 45 degrees, (-30, 40) becomes about (7, 49), inside the graphic, and (60, 20)
    // becomes about (57, -28), below it.
    EXPECT_EQ(HitAt({-30, 40}), "c");
    EXPECT_EQ(HitAt({60, 20}), "");
}

TEST_F(CanvasTest, ScalesWithTheScreen) {
    const Ref<CanvasScaler> scaler = m_Stage.canvas->GetObject()->AddComponent<CanvasScaler>();
    struct Case {
        int width, height;
        float match;
        Vector2 size;
    };
    // A match of 0 keeps the width at 1920 and a match of 1 the height at 1080: 2400 / 1920 =
    // 1.25, and 1080 / 1.25 = 864. In the last case the factors are 2 and 0.5. Their geometric
    // mean is 1, so the size stays 3840 × 540; the arithmetic mean of 1.25 would give 3072 × 432.
    const Case cases[] = {
        {1920, 1080, 0, {1920, 1080}}, {1280, 720, 0, {1920, 1080}},   {2400, 1080, 0, {1920, 864}},
        {2400, 1080, 1, {2400, 1080}}, {3840, 540, 0.5f, {3840, 540}},  // half and twice
    };
    for (const Case& test : cases) {
        Screen::SetSize(test.width, test.height);
        scaler->SetMatch(test.match);
        scaler->UpdateScale();
        EXPECT_NEAR(m_Stage.canvas->GetSize().x, test.size.x, 0.01f) << test.width << " " << test.match;
        EXPECT_NEAR(m_Stage.canvas->GetSize().y, test.size.y, 0.01f) << test.width << " " << test.match;
        // Corner 0 is the lower left and corner 2 the upper right, so together they show that the
        // canvas fills the view.
        const std::array<Vector3, 4> corners = m_Stage.canvas->GetTransform()->AsRect()->GetWorldCorners();
        EXPECT_NEAR(m_Stage.camera->WorldToScreenPoint(corners[0]).x, 0, 0.01f);
        EXPECT_NEAR(m_Stage.camera->WorldToScreenPoint(corners[2]).y, test.height, 0.01f);
    }
}

TEST_F(CanvasTest, ItsCameraMayLieBelowIt) {
    // A canvas that is placed before its camera now carries that camera along. If each followed
    // the other, the two would drift from frame to frame.
    m_Stage.camera->GetTransform()->SetParent(m_Stage.canvas->GetTransform(), false);
    Screen::SetSize(200, 100);
    m_Stage.canvas->SetScaleFactor(2);
    Add('a', {90, 40, 10, 10});  // the upper right corner of 100 × 50 units
    for (int i = 0; i < 3; ++i)
        FrameLoop::RunFrame(0.01);
    // 200 × 100 pixels at two pixels per unit.
    EXPECT_EQ(m_Stage.canvas->GetSize(), (Vector2{100, 50}));
    EXPECT_EQ(HitAt({199, 99}), "a");
    // Pixel 179 is 89.5 units, just left of the graphic, which begins at 90.
    EXPECT_EQ(HitAt({179, 99}), "");
    EXPECT_EQ(Drawn(), "a");
}

TEST_F(CanvasTest, StandsInTheWorldUnderTheCameraThatShowsIt) {
    // Leaves out the layer of the titles, so the canvas has to find the other camera.
    m_Stage.camera->SetCullingMask(1 << int(Layer::Default));
    // Looks straight down, like that of the game.
    const Ref<Camera> game = SceneObject::New("Game")->AddComponent<Camera>();
    game->SetOrthographic(true);
    game->SetOrthographicSize(5);
    game->SetDepth(-1);
    game->GetTransform()->SetPosition({0, 10, 0});
    game->GetTransform()->SetEulerAngles({90, 0, 0});

    const Ref<SceneObject> object = SceneObject::New("Titles", RectTransform::StaticType());
    object->SetLayer(Layer::WorldUI);
    const Ref<Canvas> titles = object->AddComponent<Canvas>();
    titles->SetKind(CanvasKind::World);
    object->GetTransform()->SetEulerAngles({90, 0, 0});
    object->GetTransform()->SetLocalScale({0.1f, 0.1f, 1});
    Add('t', {0, 0, 10, 10}, object->GetTransform().Get());  // from (-5, -5) to the middle, of 10 × 10 units
    Label& label = m_Stage.Add<Label>({0, 0, 90, 90}, object->GetTransform().Get());
    label.SetText("x");
    // It covers t as well and would otherwise be the one that is hit.
    label.SetHittable(false);

    EXPECT_EQ(titles->GetCamera(), game);
    // The second name is the only letter of the label: its red is 255.
    EXPECT_EQ(Drawn(), "t\xff");
    EXPECT_EQ(HitAt({5, 5}), "t");
    EXPECT_EQ(HitAt({15, 5}), "");
    // Measuring must not depend on the scale at which the canvas stands in the world.
    EXPECT_EQ(label.GetLayout().Lines().at(0).width, label.GetPreferredWidth());
    titles->SetEnabled(false);
    EXPECT_EQ(Drawn(), "");
}

// Compares a picture that came about step by step with one made after the kept state was
// discarded. A change that the canvas misses shows up as a difference between the two.
TEST_F(CanvasTest, WhatItKeepsOfATitleFollowsEveryChange) {
    m_Stage.canvas->SetKind(CanvasKind::World);
    RectTransform &title = m_Stage.Box({10, 10, 40, 20}), &bar = m_Stage.Box({0, 0, 40, 5}, &title);
    CountedGraphic &back = Add('b', {0, 0, 40, 5}, &bar), &fill = Add('f', {1, 1, 20, 3}, &bar);
    Label& name = m_Stage.Add<Label>({0, 5, 40, 15}, &title);
    name.SetText("a");
    CountedGraphic& other = Add('o', {60, 60, 9, 9});
    Graphic& unseen = Add('u', {0, 0, 5, 5}, &title);
    // Inactive from the start, so that a later case can bring in a graphic that has not been drawn
    // before.
    unseen.GetObject()->SetActive(false);
    title.GetObject()->AddComponent<CountedGraphic>();
    Canvas& elsewhere = m_Stage.Add<Canvas>({0, 0, 50, 50});
    Transform& above = *SceneObject::New("Above")->GetTransform();
    m_Stage.canvas->GetTransform()->SetParent(&above);
    CanvasGroup& fading = *m_Stage.canvas->GetObject()->AddComponent<CanvasGroup>();

    const auto picture = [&] {
        Draw();
        Draw();  // letters fit the scale once it rests
        std::vector<Vector3> places;
        std::string colors;
        for (const Vertex& corner : DrawnCorners()) {
            places.push_back(corner.position);
            // Red tells the graphics and their tints apart; alpha shows the fading.
            colors += Text::From(int(corner.color.r)) + " " + Text::From(int(corner.color.a)) + " ";
        }
        return std::pair(places, colors);
    };
    struct Case {
        const char* what;
        std::function<void()> change;
    };
    const Case cases[] = {
        {"the whole moves out of the view",
         [&] {
             title.SetAnchoredPosition({-48, 0});
         }},
        {"and back",
         [&] {
             title.SetAnchoredPosition({20, 12});
         }},
        {"and turns",
         [&] {
             title.SetLocalEulerAngles({0, 0, 30});
         }},
        {"the canvas grows",
         [&] {
             m_Stage.canvas->GetTransform()->SetLocalScale({1.2f, 1.2f, 1});
         }},
        {"what is above the canvas moves",
         [&] {
             // Nothing below changes its local place here, only the matrix that all of it hangs
             // on.
             above.SetLocalPosition({3, 4});
         }},
        {"all fade", [&] { fading.SetAlpha(0.5f); }},
        {"and are back", [&] { fading.SetAlpha(1); }},
        {"a part moves",
         [&] {
             bar.SetAnchoredPosition({3, 0});
         }},
        {"a part turns",
         [&] {
             fill.GetTransform()->SetLocalEulerAngles({0, 0, 9});
         }},
        {"a part between grows",
         [&] {
             // The change lies between the title and its graphics, so it has to reach them through
             // a parent without a graphic of its own.
             bar.SetLocalScale({1, 2, 1});
         }},
        {"a part has another size",
         [&] {
             fill.GetRectTransform().SetSizeDelta({10, 3});
         }},
        {"the whole has another size",
         [&] {
             title.SetSizeDelta({50, 20});
         }},
        {"another colour",
         [&] {
             fill.SetColor({0.5f, 0, 0, 1});
         }},
        {"a tint",
         [&] {
             back.SetTint({100, 100, 100});
         }},
        {"another text", [&] { name.SetText("abc"); }},
        {"something more shows", [&] { unseen.GetObject()->SetActive(true); }},
        {"the bar hides", [&] { bar.GetObject()->SetActive(false); }},
        {"and is back", [&] { bar.GetObject()->SetActive(true); }},
        {"another order", [&] { bar.SetAsLastSibling(); }},
        {"a part goes elsewhere", [&] { fill.GetTransform()->SetParent(other.GetTransform()); }},
        {"and moves there",
         [&] {
             // A part must report to its new surroundings and no longer to the title that it has
             // left.
             fill.GetRectTransform().SetAnchoredPosition({2, 2});
         }},
        {"it changes in another canvas and is back",
         [&] {
             title.SetParent(elsewhere.GetTransform(), false);
             // The text changes while the first canvas cannot see it, so the return must not bring
             // back the old picture.
             name.SetText("ab");
             title.SetParent(m_Stage.canvas->GetTransform(), false);
         }},
        {"a canvas that is switched off comes last",
         [&] {
             m_Stage.Add<Canvas>({0, 0, 9, 9}).SetEnabled(false);
             // The canvas that is switched off shows nothing, so another colour has to make this
             // picture differ.
             other.SetColor({0.1f, 0, 0, 1});
         }},
        {"another title comes before it",
         [&] {
             // Moves everything behind it one place on, which would expose pieces that are still
             // found by their old position.
             Add('n', {70, 5, 9, 9}).GetTransform()->SetAsFirstSibling();
         }},
        {"it changes and comes first",
         [&] {
             // A change of content and one of order in the same frame: the new tint has to arrive
             // with the title at its new place.
             back.SetTint({90, 90, 90});
             title.SetAsFirstSibling();
         }},
        {"the other one goes", [&] { title.GetParent()->GetChild(1)->GetObject()->DestroyNow(); }},
        {"it gets a canvas of its own, and another text",
         [&] {
             title.GetObject()->AddComponent<Canvas>();
             // As a canvas of its own need not look different, the text supplies the visible
             // change.
             name.SetText("abcd");
         }},
        {"the title goes", [&] { title.GetObject()->DestroyNow(); }},
    };
    auto before = picture();
    for (const Case& test : cases) {
        test.change();
        const auto now = picture();
        // Guards the comparison below: a case without a visible effect would pass it without
        // testing anything.
        EXPECT_NE(now, before) << test.what;
        FontSet::SetDefault(FontSet::GetDefault());  // nothing that was kept is good any more
        EXPECT_EQ(picture(), now) << test.what;
        before = now;
    }
    // Once at the start and once for its new colour; neither the other cases nor the reset of the
    // fonts may build it again.
    EXPECT_EQ(other.builds, 2);
}

// Edges snap to whole pixels at rest and stay exact while they move. Each call of area() draws a
// frame, so the number of calls matters.
TEST_F(CanvasTest, WhatRestsIsSharpAndWhatMovesGlides) {
    Graphic& graphic = Add('a', {10.4f, 20.6f, 9.9f, 5.2f});
    const auto area = [&] {
        const std::vector<Vertex> corners = DrawnCorners();
        return std::array{corners[0].position.x, corners[0].position.y, corners[2].position.x,
                          corners[2].position.y};
    };
    // The edges are rounded one by one: 10.4 and 20.3 become 10 and 20, 20.6 and 25.8 become 21
    // and 26.
    EXPECT_EQ(area(), (std::array{10.0f, 21.0f, 20.0f, 26.0f}));
    graphic.GetRectTransform().SetAnchoredPosition({10.3f, 20.6f});
    // The first frame after the move shows the exact place, the second finds it at rest and rounds
    // it.
    EXPECT_FLOAT_EQ(area()[0], 10.3f);
    EXPECT_FLOAT_EQ(area()[0], 10.0f);
    graphic.GetRectTransform().SetSizeDelta({0.4f, 5});  // a thin line is not lost between pixels
    // Uses up the frame in which the change counts as movement, so that the next line measures at
    // rest.
    area();
    EXPECT_EQ(area()[2] - area()[0], 1);
}

}  // namespace halcyon
