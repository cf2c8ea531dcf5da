/*
 * Drives the controls as a player would: pointer and key input is fed in, a frame is run, and then
 * values, positions or drawn colours are compared. The fixture supplies a stage and an event
 * system, and its helpers run one frame per action, so that presses, moves and releases are
 * handled apart. Scroll views get a fixture of their own on top of it, and the main text field
 * test runs once for each kind of field. The last tests cover listeners that interfere with the
 * control that called them.
 */
#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/asset/tests/TestContent.h"
#include "engine/controls/Button.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Slider.h"
#include "engine/controls/TextField.h"
#include "engine/controls/Toggle.h"
#include "engine/events/EventSystem.h"
#include "engine/input/Input.h"
#include "engine/input/TextInput.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/ui/Label.h"
#include "engine/ui/MeshText.h"
#include "engine/ui/tests/UiStage.h"

namespace halcyon {
namespace {

class ControlsTest : public testing::Test {
protected:
    ControlsTest() {
        // The input state is shared by all tests. It is cleared before and after each one so that
        // no press or keystroke carries over.
        Input::Clear();
        SceneObject::New("Events")->AddComponent<EventSystem>();
    }
    ~ControlsTest() override { Input::Clear(); }

    /// A control on a graphic that can be hit.
    template <class T>
    T& Add(Rect place, Transform* parent = nullptr) {
        // The graphic comes first and the control joins it on the same object, which is why tests
        // can fetch it from the control with GetComponent.
        return *stage.Add<Graphic>(place, parent).GetObject()->AddComponent<T>();
    }
    static void Do(void (*act)(int, Vector2), Vector2 position) {
        act(0, position);
        // A frame of 0.02 s follows each action, so 50 of them make a second.
        FrameLoop::RunFrame(0.02);
    }
    static void Press(Vector2 position) { Do(&Input::Press, position); }
    static void Move(Vector2 position) { Do(&Input::Move, position); }
    static void Release(Vector2 position) { Do(&Input::Release, position); }
    static void Tap(Vector2 position) {
        Press(position);
        Release(position);
    }
    static void Frames(int count) {
        for (int i = 0; i < count; ++i)
            FrameLoop::RunFrame(0.02);
    }

    UiStage stage{400, 400};
};

TEST_F(ControlsTest, AButtonIsClickedWhileItIsInteractable) {
    Button& button = Add<Button>({0, 0, 100, 50});
    Ref<Graphic> graphic = button.GetComponent<Graphic>();
    button.SetTargetGraphic(graphic);
    int clicks = 0;
    button.Clicked.Add([&] { ++clicks; });
    Press({5, 5});
    Release({5, 5});
    button.SetInteractable(false);
    // The same tap that counted before must add nothing now, so the count stays at 1.
    Tap({5, 5});
    EXPECT_EQ(clicks, 1);
}

TEST_F(ControlsTest, APressedButtonIsDarkerWhateverBecomesOfItsColour) {
    Button& button = Add<Button>({0, 0, 100, 50});
    Ref<Graphic> graphic = button.GetComponent<Graphic>();
    button.SetTargetGraphic(graphic);
    RecordingDevice device;
    FrameRenderer renderer(device);
    const auto drawn = [&] {
        // Earlier draws are forgotten, so the front one below belongs to this frame. The colour of
        // its first vertex stands for the whole graphic.
        device.Forget();
        renderer.DrawFrame();
        const auto& vertices = device.Content(device.Draws().front().vertices);
        return reinterpret_cast<const Vertex*>(vertices.data())->color;
    };
    // The second turn uses a translucent colour, to show that darkening leaves the alpha alone.
    for (const std::uint8_t alpha : {255, 153}) {
        graphic->SetColor(Color32(255, 100, 0, alpha));
        EXPECT_EQ(drawn(), Color32(255, 100, 0, alpha));
        Press({5, 5});
        // Pressing multiplies the colour channels by 0.8: 255 becomes 204 and 100 becomes 80.
        EXPECT_EQ(drawn(), Color32(204, 80, 0, alpha));
        graphic->SetColor(Color32(100, 100, 100, alpha));  // it fades meanwhile
        EXPECT_EQ(drawn(), Color32(80, 80, 80, alpha));
        Release({5, 5});
        // The colour set during the press comes back in full. Had the darkening been written into
        // the graphic's own colour, or the old colour been restored, this would fail.
        EXPECT_EQ(drawn(), Color32(100, 100, 100, alpha));
    }
}

TEST_F(ControlsTest, AToggleTellsOfEveryChange) {
    Toggle& toggle = Add<Toggle>({0, 0, 50, 50});
    std::string values;
    toggle.ValueChanged.Add([&](bool on) { values += on ? '1' : '0'; });
    Tap({5, 5});
    Tap({5, 5});
    toggle.SetOn(true);
    toggle.SetOn(true);
    // The two taps give 1 and 0 and the first SetOn gives 1. The second SetOn changes nothing and
    // is not heard.
    EXPECT_EQ(values, "101");
}

TEST_F(ControlsTest, ASliderFollowsThePointerAndKeepsItsLimits) {
    // The slider covers x from 100 to 300, so a pointer at 150 stands at a quarter of it.
    Slider& slider = Add<Slider>({100, 0, 200, 20});
    RectTransform& fill = stage.Box({0, 0, 0, 0}, slider.GetTransform().Get());
    slider.SetFill(&fill);
    slider.SetMaximum(10);
    std::vector<float> values;
    slider.ValueChanged.Add([&](float value) { values.push_back(value); });
    Press({150, 5});
    Move({200, 5});
    Move({900, 5});
    Release({900, 5});
    // With limits of 0 and 10, the places 150 and 200 give 2.5 and 5. 900 lies far beyond the
    // right end and gives the maximum. The release adds no value.
    EXPECT_EQ(values, (std::vector<float>{2.5f, 5, 10}));
    EXPECT_EQ(fill.GetAnchorMax().x, 1);
    // 20 is cut to 10, which the slider already has, and the 4 is set silently, so the count of
    // notices stays at 3.
    slider.SetValue(20);
    slider.SetValueSilently(4);
    EXPECT_EQ(values.size(), 3u);
    // The value of 4 no longer fits, so the new limit pulls it down to 2, and that is told like
    // any other change.
    slider.SetMaximum(2);
    EXPECT_EQ(values.back(), 2);
}

TEST_F(ControlsTest, NeighborsAreFoundByDirection) {
    // The right button stands 5 higher than the middle one, so a neighbor need not be exactly in
    // line. The far one is in line but further away.
    Button &middle = Add<Button>({100, 100, 20, 20}), &right = Add<Button>({150, 105, 20, 20}),
           &above = Add<Button>({100, 200, 20, 20}), &far = Add<Button>({300, 100, 20, 20});
    EXPECT_EQ(middle.FindNeighbor({1, 0}), Ref<Selectable>(&right));
    EXPECT_EQ(middle.FindNeighbor({0, 1}), Ref<Selectable>(&above));
    // Nothing stands to the left, and the search does not wrap around to the other side.
    EXPECT_FALSE(middle.FindNeighbor({-1, 0}));
    // A control that is switched off is passed over, and the next one in that direction is found.
    right.SetInteractable(false);
    EXPECT_EQ(middle.FindNeighbor({1, 0}), Ref<Selectable>(&far));
}

// ---- Scroll view ----

class ScrollViewTest : public ControlsTest {
protected:
    /// A viewport of 100 × 100 over content that hangs from its upper left corner.
    ScrollView& MakeView(Vector2 contentSize) {
        ScrollView& view = Add<ScrollView>({0, 0, 100, 100});
        content = &stage.Box({0, 0, contentSize.x, contentSize.y}, view.GetTransform().Get());
        // With the pivot and both anchors in the upper left corner, the anchored position is 0 at
        // the start, and its y grows as the view moves down the content.
        content->SetPivot({0, 1});
        content->SetAnchorMin({0, 1});
        content->SetAnchorMax({0, 1});
        content->SetAnchoredPosition({});
        view.SetContent(content);
        return view;
    }
    Vector2 Place() const { return content->GetAnchoredPosition(); }
    Ref<RectTransform> content;
};

TEST_F(ScrollViewTest, FollowsThePointerThenCoastsAndComesBack) {
    ScrollView& view = MakeView({100, 1000});
    Press({50, 20});
    // The first move begins the drag and moves nothing itself. The content then follows from y =
    // 40, so a pointer at 60 gives 20 and one at 80 gives 40.
    Move({50, 40});  // from here on
    Move({50, 60});
    EXPECT_TRUE(Near(Place(), {0, 20}));
    Move({50, 80});
    EXPECT_TRUE(Near(Place(), {0, 40}));
    Release({50, 80});
    Frames(5);
    // The drag ended at 40, so anything above 45 comes from coasting after the release.
    EXPECT_GT(Place().y, 45);
    // Eight seconds are enough for it to stop. The exact comparison below shows that it really
    // rests and does not creep on.
    Frames(400);
    const float rest = Place().y;
    Frames(5);
    EXPECT_EQ(Place().y, rest);

    content->SetAnchoredPosition({0, -50});  // beyond the start
    // Placing the content from outside is not corrected at once; the frames that follow bring it
    // back.
    EXPECT_EQ(Place().y, -50);
    Frames(60);
    EXPECT_NEAR(Place().y, 0, 0.1f);
    Press({50, 99});
    Move({50, 80});
    // The drag begins at 80, so the pointer has gone 50 past the start here, but the content
    // follows by less than 40.
    Move({50, 30});
    EXPECT_LT(Place().y, -10);
    EXPECT_GT(Place().y, -40);  // it gives way less and less
    view.SetEdge(ScrollEdge::Clamped);
    // With a clamped edge the same drag cannot pull the content past its start, and the overshoot
    // is gone with the next move.
    Move({50, 20});
    EXPECT_NEAR(Place().y, 0, 1e-3f);
}

TEST_F(ScrollViewTest, KeepsTheSpeedOfTheFingerOnly) {
    MakeView({100, 5000});
    Press({50, 20});
    Move({50, 40});
    Move({50, 41});
    // The jump of 400 falls between two moves of 1. Counted as speed, it would be 20000 units a
    // second instead of 50, and the content would coast far past the upper bound below.
    content->SetAnchoredPosition({0, 400});  // a list that skips to another item under the finger
    Move({50, 42});
    Move({50, 43});
    Release({50, 43});
    Frames(200);
    // The finger's own moves bring the content to 402, so it has to coast a little further, but
    // not as far as 450.
    EXPECT_GT(Place().y, 402);
    EXPECT_LT(Place().y, 450);
}

TEST_F(ScrollViewTest, NormalizedPositionsCountFromTheBottomLeft) {
    struct Case {
        Vector2 size, set, read, place;
    };
    // A content of 300 × 500 in a view of 100 × 100 has 200 and 400 to spare. Half of 200 is 100
    // to the left; a quarter from the bottom is three quarters from the top, 300.
    for (Case c : {Case{{300, 500}, {0.5f, 0.25f}, {0.5f, 0.25f}, {-100, 300}},
                   {{300, 500}, {0, 1}, {0, 1}, {0, 0}},
                   {{50, 50}, {0.5f, 0.5f}, {0, 1}, {0, 0}},
                   {{100, 300}, {0.5f, 0}, {0, 0}, {0, 200}}}) {
        ScrollView& view = MakeView(c.size);
        view.SetNormalizedPosition(c.set);
        EXPECT_EQ(view.GetNormalizedPosition(), c.read);
        EXPECT_EQ(Place(), c.place);
    }
}

TEST_F(ScrollViewTest, TellsOfMovementOncePerFrameWhoeverMoved) {
    ScrollView& view = MakeView({100, 300});
    // The first frames let the view settle, so that its setup is not taken for a movement.
    Frames(2);
    std::vector<Vector2> values;
    view.ValueChanged.Add([&](Vector2 value) { values.push_back(value); });
    Frames(3);
    EXPECT_TRUE(values.empty());
    content->SetAnchoredPosition({0, 50});
    content->SetAnchoredPosition({0, 100});
    Frames(3);
    // Two moves within one frame make one notice with the final place: 100 of the 200 to spare is
    // half.
    EXPECT_EQ(values, (std::vector<Vector2>{{0, 0.5f}}));
    view.ValueChanged.Clear();
    content->SetAnchoredPosition({0, 0});
    Frames(1);
    EXPECT_EQ(values.size(), 1u);
}

TEST_F(ScrollViewTest, DragPhasesReadThePositionOfTheRecord) {
    ScrollView& view = MakeView({300, 300});
    // The handlers are called directly with an event made by hand, so only the position in it can
    // steer the view.
    Ptr<PointerEvent> event = Make<PointerEvent>();
    event->position = {500, 50};
    // The pointer is already far off, but a drag that was never begun moves nothing.
    view.OnDrag(*event);  // without a beginning
    EXPECT_EQ(Place(), Vector2());
    event->position = {0, 50};
    view.OnBeginDrag(*event);
    event->position = {0, 80};
    view.OnDrag(*event);
    EXPECT_TRUE(Near(Place(), {0, 30}));
    content->SetAnchoredPosition({0, 150});  // a list that skips to another item under the finger
    event->position = {0, 85};
    view.OnDrag(*event);
    // The last 5 of the pointer are added to where the list now stands, 150. Measured from the
    // beginning of the drag, the place would be 35.
    EXPECT_TRUE(Near(Place(), {0, 155}));
    // Disabling ends the drag under way, and as long as the view is disabled no new one can begin.
    view.SetEnabled(false);
    event->position = {0, 90};
    view.OnDrag(*event);
    view.OnBeginDrag(*event);
    view.OnDrag(*event);
    EXPECT_TRUE(Near(Place(), {0, 155}));
}

// ---- Text fields ----

template <class Types>
class TextFieldTest : public ControlsTest {};
// A typed test takes one type per run, so this pair carries the field and the text it writes into
// together.
template <class F, class T>
struct FieldAndText {
    using Field = F;
    using TextKind = T;
};
using FieldKinds = testing::Types<FieldAndText<InputField, Label>, FieldAndText<MeshInputField, MeshText>>;
TYPED_TEST_SUITE(TextFieldTest, FieldKinds);

TYPED_TEST(TextFieldTest, TakesKeysWhileItIsSelected) {
    Graphic& back = this->stage.template Add<Graphic>({0, 0, 200, 40});
    // The text is made before the field, because the field looks for it among its children when it
    // is created.
    auto& text =
        this->stage.template Add<typename TypeParam::TextKind>({0, 0, 200, 40}, back.GetTransform().Get());
    Ref<TextField> field = back.GetObject()->AddComponent<typename TypeParam::Field>();
    std::string changes, ends;
    field->ValueChanged.Add([&](std::string value) { changes += value + ";"; });
    field->EditEnded.Add([&](std::string value) { ends += value + ";"; });
    // A key goes down and up before the frame runs, so the field has to find it in the queue
    // rather than see it held.
    auto key = [&](const char* name) {
        Input::Key(name, true);
        Input::Key(name, false);
        this->Frames(1);
    };

    // Typed while no field is edited, this must not turn up later, when one is.
    Input::Type("lost");
    this->Frames(1);
    EXPECT_FALSE(TextField::IsAnyEdited());
    this->Tap({5, 5});
    EXPECT_TRUE(TextField::IsAnyEdited() && field->IsEdited() && TextInput::IsOpen());
    // The line break at the end is dropped. The other five characters each raise ValueChanged,
    // though they arrive in one piece.
    Input::Type("aé<b>\n");
    this->Frames(1);
    EXPECT_EQ(field->GetText(), "aé<b>");
    EXPECT_EQ(text.GetText(), "aé<b>");
    EXPECT_EQ(text.GetLayout().Characters().size(), 5u);  // tags are text
    // From "aé<b>" with the caret at 5: Backspace leaves "aé<b", two steps left stand behind the
    // é, and Backspace removes it whole although it is two bytes. Home and Delete take the a, X
    // puts an x in front, and End goes to 3.
    for (const char* name : {"Backspace", "Left", "Left", "Backspace", "Home", "Delete", "X", "End"})
        key(name);
    EXPECT_EQ(field->GetText(), "x<b");
    EXPECT_EQ(changes, "a;aé;aé<;aé<b;aé<b>;aé<b;a<b;<b;x<b;");
    EXPECT_EQ(field->GetCaret(), 3);

    key("Return");
    EXPECT_FALSE(TextField::IsAnyEdited() || TextInput::IsOpen() || field->IsSelected());
    EXPECT_EQ(ends, "x<b;");
    field->Select();
    EXPECT_TRUE(field->IsEdited());
    // Switching the field off ends the editing, just as disabling it does below. Both have to
    // release the shared reference, or the game would go on losing its keys to a field that cannot
    // take them.
    field->SetInteractable(false);
    EXPECT_FALSE(field->IsEdited());
    field->Select();
    field->SetInteractable(true);
    field->Select();
    field->SetEnabled(false);
    EXPECT_FALSE(TextField::IsAnyEdited());
}

TEST_F(ControlsTest, ATextLongerThanItsFieldMovesWithTheCaret) {
    // The template's caret hangs on the field and not on the text, so it does not move along by
    // itself. The text is 20 narrower than the field, 80, and stands 5 off its middle.
    const Ptr<Bundle> bundle = OpenTestFiles({{"Field.prefab", R"({
        "rect": {"sizeDelta": [100, 40]},
        "components": [{"class": "InputField", "label": "Text", "caret": "Caret"}],
        "children": [
            {"name": "Text", "rect": {"anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [-20, 0],
                                       "anchoredPosition": [5, 0]},
             "components": [{"class": "Label", "style": {"vertical": "Middle"}}]},
            {"name": "Caret", "rect": {"sizeDelta": [2, 30]}, "components": [{"class": "Graphic"}]}
        ]})"}});
    RectTransform& window = stage.Box({0, 0, 100, 40});
    // The text is set while the window is hidden, and it must still stand at its usual place once
    // the window appears.
    window.GetObject()->SetActive(false);
    const Ref<SceneObject> object = bundle->Load<ObjectTemplate>("Field.prefab")->Instantiate(&window);
    bundle->Unload(false);
    const Ref<InputField> field = object->GetComponent<InputField>();
    const Ref<Transform> text = object->GetTransform()->Find("Text"),
                         caret = object->GetTransform()->Find("Caret");
    const float start = text->GetLocalPosition().x;
    field->SetText("a name that is much longer than its field");
    window.GetObject()->SetActive(true);
    EXPECT_EQ(text->GetLocalPosition().x, start);
    field->Select();
    // The text has 41 characters, so these are its end, its middle and its start. Going backwards
    // makes the text return as well as move away.
    for (const int place : {41, 20, 0}) {
        field->SetCaret(place);
        const Vector2 gap = text->GetComponent<Label>()->GetLayout().GapPosition(place);
        EXPECT_NEAR(caret->GetPosition().x, text->TransformPoint(gap).x, 0.01f) << place;
        // The text box reaches 40 to either side of its middle, and the caret must stay within
        // that, with a little room for rounding.
        EXPECT_LE(std::abs(caret->GetLocalPosition().x - start), 40.01f) << place;
        EXPECT_NEAR(caret->GetLocalPosition().y, 0, 5) << place;  // beside the letters, not below them
    }
    field->SetCaret(41);
    field->SetEnabled(false);
    // Once the field is left, the text goes back to its beginning even though the caret was at the
    // end.
    EXPECT_EQ(text->GetLocalPosition().x, start);
}

TEST_F(ControlsTest, AFilterSeesEveryCharacterAndMayRefuseOrChangeIt) {
    InputField& field = Add<InputField>({0, 0, 200, 40});
    std::string seen;
    field.SetFilter([&](std::string text, int position, char32_t character) -> char32_t {
        seen += text + "|" + std::to_string(position) + " ";
        return character == U'界' ? 0 : character == U'a' ? U'A' : character;
    });
    field.Select();
    Input::Type("a世界b");
    Frames(1);
    EXPECT_EQ(field.GetText(), "A世b");
    // The a is taken as A, so the next call already sees A. The refused character leaves text and
    // position as they were, which is why the last two entries are equal.
    EXPECT_EQ(seen, "|0 A|1 A世|2 A世|2 ");
}

TEST_F(ControlsTest, WhatIsTypedBehindAConfirmedTextGoesToTheNextField) {
    InputField *first = &Add<InputField>({0, 0, 200, 40}), *second = &Add<InputField>({0, 50, 200, 40});
    // The second turn swaps the fields, so the result cannot depend on which of them has its frame
    // first.
    for (int turn = 0; turn < 2; ++turn, std::swap(first, second)) {
        first->SetText("");
        second->SetText("");
        first->Confirmed.Clear();
        first->Confirmed.Add([&](std::string) { second->Select(); });
        first->Select();
        Input::Type("ab");  // all in one slow frame
        Input::Key("Return", true);
        Input::Key("Return", false);
        Input::Type("cd");
        // One frame handles the whole queue: a and b go to the first field, Return confirms it and
        // selects the second, and c and d follow there.
        Frames(1);
        EXPECT_EQ(first->GetText(), "ab");
        EXPECT_EQ(second->GetText(), "cd");
    }
}

TEST_F(ControlsTest, WhatAListenerCorrectsIsTheLastThatTheOthersHear) {
    Toggle& toggle = Add<Toggle>({0, 0, 50, 50});
    toggle.ValueChanged.Add([&](bool) { toggle.SetOn(false); });
    bool on = true;
    toggle.ValueChanged.Add([&](bool now) { on = now; });
    // The first listener switches it off again while this notice is still under way. The second
    // hears off from the inner call, and must not hear the outdated on when the outer one resumes.
    toggle.SetOn(true);
    EXPECT_FALSE(on);

    Slider& slider = Add<Slider>({0, 0, 50, 50});
    slider.ValueChanged.Add([&](float) { slider.SetValue(0.5f); });
    float value = 0;
    slider.ValueChanged.Add([&](float now) { value = now; });
    slider.SetValue(1);
    EXPECT_EQ(value, 0.5f);

    InputField& field = Add<InputField>({0, 0, 50, 50});
    field.ValueChanged.Add([&](const std::string& now) { field.SetText(now.substr(0, 2)); });
    std::string text;
    field.ValueChanged.Add([&](const std::string& now) { text = now; });
    // The first listener cuts the text to two characters. Its own inner notice sets the same two
    // again, which changes nothing, so the correction ends there.
    field.SetText("abc");
    EXPECT_EQ(text, "ab");
}

TEST_F(ControlsTest, NoticesMayDestroyTheirControl) {
    Button& button = Add<Button>({0, 0, 50, 50});
    Toggle& toggle = Add<Toggle>({100, 0, 50, 50});
    Slider& slider = Add<Slider>({200, 0, 50, 50});
    InputField& field = Add<InputField>({300, 0, 50, 50});
    button.Clicked.Add([&] { button.GetObject()->DestroyNow(); });
    toggle.ValueChanged.Add([&](bool) { toggle.GetObject()->DestroyNow(); });
    slider.ValueChanged.Add([&](float) { slider.GetObject()->DestroyNow(); });
    field.ValueChanged.Add([&](std::string) {
        if (field.GetObject()) field.GetObject()->DestroyNow();
    });
    // Each tap falls on one control. The slider is hit at 10 of 50, so its value leaves 0 and it
    // sends a notice; the field is only selected for now.
    for (float x : {10, 110, 210, 310})
        Tap({x, 10});
    // The first character already destroys the field, with two more still to be typed. They must
    // find no field to go to.
    Input::Type("abc");
    Frames(2);
    EXPECT_EQ(stage.canvas->GetTransform()->GetChildCount(), 0);
    EXPECT_FALSE(TextField::IsAnyEdited());
}

}  // namespace
}  // namespace halcyon
