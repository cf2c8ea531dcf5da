/*
 * Plays fingers on boxes of a small stage and compares, word for word, what their components were
 * told. Recorders append "name:event" to one shared string; Press, Move and Release pass a touch
 * to Input, run a frame and hand back that string emptied, so an expectation holds the calls of
 * that frame in their order. Hooks on the recorders rewrite the record, switch things off, destroy
 * or throw in the midst of an event. The string and Input outlive a test, so the fixture clears
 * both before the next.
 */
#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/core/Error.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/events/EventSystem.h"
#include "engine/input/Input.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/tests/UiStage.h"

namespace halcyon {
namespace {

std::string g_Events;

std::string TakeEvents() {
    return std::exchange(g_Events, {});
}

/// Writes down what it receives as "name:event".
struct Recorder : Component {
    // Runs after the note is written, so calls that it sets off stand behind this one, and a throw
    // does not lose the note.
    std::function<void(std::string_view event, PointerEvent& record)> then;

protected:
    // The name is read before `then`, and nothing of the component is touched after it: the hook
    // may destroy the object.
    void Note(const char* event, PointerEvent& record) {
        g_Events += (g_Events.empty() ? "" : " ") + GetObject()->GetName() + ":" + event;
        if (then) then(event, record);
    }
};

class Presser : public Recorder,
                public IPointerDownHandler,
                public IPointerUpHandler,
                public IPointerClickHandler {
    HALCYON_CLASS(Presser, Component)
public:
    void OnPointerDown(PointerEvent& event) override { Note("down", event); }
    void OnPointerUp(PointerEvent& event) override { Note("up", event); }
    void OnPointerClick(PointerEvent& event) override { Note(event.dragging ? "dragclick" : "click", event); }
};
HALCYON_DESCRIBE(Presser) {
    type.Implements<IPointerDownHandler>().Implements<IPointerUpHandler>().Implements<IPointerClickHandler>();
}

class Dragger : public Recorder, public IBeginDragHandler, public IDragHandler, public IEndDragHandler {
    HALCYON_CLASS(Dragger, Component)
public:
    void OnBeginDrag(PointerEvent& event) override { Note("begin", event); }
    void OnDrag(PointerEvent& event) override {
        total += event.delta;
        Note("drag", event);
    }
    void OnEndDrag(PointerEvent& event) override { Note("end", event); }
    Vector2 total;
};
HALCYON_DESCRIBE(Dragger) {
    type.Implements<IBeginDragHandler>().Implements<IDragHandler>().Implements<IEndDragHandler>();
}

class Enterer : public Recorder, public IPointerEnterHandler, public IPointerExitHandler {
    HALCYON_CLASS(Enterer, Component)
public:
    void OnPointerEnter(PointerEvent& event) override { Note("enter", event); }
    void OnPointerExit(PointerEvent& event) override { Note("exit", event); }
};
HALCYON_DESCRIBE(Enterer) {
    type.Implements<IPointerEnterHandler>().Implements<IPointerExitHandler>();
}

class Choice : public Recorder, public ISelectable {
    HALCYON_CLASS(Choice, Component)
public:
    // A selection brings no record, so Note cannot serve. The space is written even in front of
    // the first word, hence " selected" in the expectations.
    void OnSelected() override { g_Events += " selected"; }
    void OnDeselected() override { g_Events += " deselected"; }
};
HALCYON_DESCRIBE(Choice) {
    type.Implements<ISelectable>();
}

class EventSystemTest : public testing::Test {
protected:
    EventSystemTest() {
        Input::Clear();
        TakeEvents();
        events = SceneObject::New("Events")->AddComponent<EventSystem>();
    }
    ~EventSystemTest() override { Input::Clear(); }

    // Hits are found among graphics, so each box has one: a box without handlers still catches the
    // finger, and the search goes on through its parents.
    Ref<SceneObject> Box(const char* name, Rect place, Ref<SceneObject> parent = nullptr) {
        Graphic& graphic = stage.Add<Graphic>(place, parent ? parent->GetTransform().Get() : nullptr);
        graphic.GetObject()->SetName(name);
        return graphic.GetObject();
    }
    static std::string Do(void (*act)(int, Vector2), Vector2 position, int finger) {
        act(finger, position);
        FrameLoop::RunFrame(0.01);
        return TakeEvents();
    }
    static std::string Press(Vector2 position, int finger = 0) { return Do(&Input::Press, position, finger); }
    static std::string Move(Vector2 position, int finger = 0) { return Do(&Input::Move, position, finger); }
    static std::string Release(Vector2 position, int finger = 0) {
        return Do(&Input::Release, position, finger);
    }

    static std::string Tap(Vector2 press, Vector2 release) {
        // The two are evaluated from left to right, so the press has had its frame before the
        // release.
        const std::string down = Press(press), up = Release(release);
        return down + (down.empty() || up.empty() ? "" : " ") + up;
    }
    static std::string Tap(Vector2 position) { return Tap(position, position); }

    UiStage stage{200, 200};
    Ref<EventSystem> events;
};

TEST_F(EventSystemTest, APressedCellStillScrollsItsList) {
    Ref<SceneObject> list = Box("list", {0, 0, 200, 200}), cell = Box("cell", {10, 10, 100, 50}, list);
    Box("icon", {0, 0, 20, 20}, cell);  // handles nothing
    Ref<Dragger> dragger = list->AddComponent<Dragger>();
    cell->AddComponent<Presser>();

    EXPECT_EQ(Press({15, 15}), "cell:down");
    EXPECT_EQ(Release({16, 15}), "cell:up cell:click");

    Press({15, 15});
    EXPECT_EQ(Move({20, 15}), "");  // below the threshold
    // Fifteen pixels from the press make a drag; five did not. The cell handles no drag, so the
    // list above it is found. Since another object now has the drag, the cell loses its press and
    // no click can follow.
    EXPECT_EQ(Move({30, 15}), "list:begin cell:up list:drag");
    EXPECT_EQ(Move({31, 16}), "list:drag");
    EXPECT_EQ(Release({35, 16}), "list:drag list:end");
    // The deltas were (15, 0), (1, 1) and (4, 0): the way covered below the threshold is not lost,
    // so x adds up to 35 - 15 = 20.
    EXPECT_EQ(dragger->total, Vector2(20, 1));
}

TEST_F(EventSystemTest, AClickNeedsPressAndReleaseOnOneReceiver) {
    struct Case {
        Vector2 press, release;
        const char* calls;
    };
    Ref<SceneObject> a = Box("a", {0, 0, 50, 50}), b = Box("b", {100, 0, 50, 50});
    Box("part", {0, 0, 25, 25}, a);
    a->AddComponent<Presser>();
    b->AddComponent<Presser>();
    // In the first case the press hits `part` and the release `a` itself. Both lead up to `a`, so
    // it is a click although the graphics differ. A release elsewhere ends the press without one,
    // and a press on nothing leaves a release on `a` without effect.
    for (Case c : {Case{{5, 5}, {40, 40}, "a:down a:up a:click"},
                   {{5, 5}, {110, 5}, "a:down a:up"},
                   {{5, 5}, {5, 150}, "a:down a:up"},
                   {{5, 150}, {5, 5}, ""}})
        EXPECT_EQ(Tap(c.press, c.release), c.calls);
    Press({5, 5});
    // The finger still lies on `a`, but being taken away is not letting go: the press ends and no
    // click follows.
    Input::Handle({.kind = WindowEventKind::FingerLost});
    FrameLoop::RunFrame(0.01);
    EXPECT_EQ(TakeEvents(), "a:up");
}

TEST_F(EventSystemTest, AfterADragOnOneObjectTheClickSaysSo) {
    Ref<SceneObject> icon = Box("icon", {0, 0, 100, 100});
    icon->AddComponent<Presser>();
    icon->AddComponent<Dragger>();
    Press({5, 5});
    EXPECT_EQ(Move({50, 5}), "icon:begin icon:drag");
    // One object holds both press and drag, so the drag does not cost it the click. The end of the
    // drag comes last.
    EXPECT_EQ(Release({50, 5}), "icon:up icon:dragclick icon:end");
}

TEST_F(EventSystemTest, DisabledComponentsAreDeaf) {
    Ref<SceneObject> panel = Box("panel", {0, 0, 100, 100}), button = Box("button", {0, 0, 50, 50}, panel);
    panel->AddComponent<Presser>();
    Ref<Presser> presser = button->AddComponent<Presser>();
    presser->SetEnabled(false);
    // The search passes over the disabled component, so the panel gets the whole tap.
    EXPECT_EQ(Tap({5, 5}), "panel:down panel:up panel:click");
    presser->SetEnabled(true);
    EXPECT_EQ(Press({5, 5}), "button:down");
    presser->SetEnabled(false);
    // The release goes to those noted at the press, but the click does not reach a component that
    // is disabled by now.
    EXPECT_EQ(Release({5, 5}), "button:up");  // it has heard the beginning
}

TEST_F(EventSystemTest, AnObjectThatAppearsUnderAPressedPointerCanTakeIt) {
    Ref<SceneObject> panel = Box("panel", {0, 0, 200, 200}), stick = Box("stick", {50, 50, 50, 50}, panel);
    panel->AddComponent<Enterer>();
    stick->AddComponent<Dragger>();
    stick->AddComponent<Presser>();
    // A finger is claimed by writing the targets into its record. The check of eligibleForClick
    // leaves alone a pointer that is not pressed or whose drag another object has taken.
    stick->AddComponent<Enterer>()->then = [&](std::string_view event, PointerEvent& record) {
        if (event == "enter" && record.eligibleForClick) record.pressTarget = record.dragTarget = stick;
    };
    stick->SetActive(false);
    EXPECT_EQ(Press({60, 60}), "panel:enter");
    stick->SetActive(true);
    // The finger rests; the frame alone finds what has appeared under it. The new target hears the
    // press late, after the enter that claimed it.
    FrameLoop::RunFrame(0.01);
    EXPECT_EQ(TakeEvents(), "stick:enter stick:down");
    // The stick ends at x = 100, so the finger leaves it and yet drags it: what a finger holds
    // does not depend on what it hits. Letting go out there makes no click.
    EXPECT_EQ(Move({190, 60}), "stick:exit stick:begin stick:drag");
    EXPECT_EQ(Release({190, 60}), "stick:up stick:end panel:exit");
}

TEST_F(EventSystemTest, WhatOneFingerHoldsIsNothingToAnother) {
    Ref<SceneObject> list = Box("list", {0, 0, 200, 200}), cell = Box("cell", {0, 0, 200, 50}, list);
    list->AddComponent<Dragger>();
    cell->AddComponent<Presser>();
    EXPECT_EQ(Press({20, 20}), "cell:down");
    EXPECT_EQ(Press({100, 20}, 1), "");
    EXPECT_EQ(Release({100, 20}, 1), "");
    EXPECT_EQ(Move({20, 100}), "list:begin cell:up list:drag");

    // The one that waits its turn takes over from where it is then.
    EXPECT_EQ(Press({100, 20}, 1), "cell:down");
    // Finger 1 has moved 70 pixels and gives up the cell, but the list is still held by finger 0,
    // so no drag begins.
    EXPECT_EQ(Move({100, 90}, 1), "cell:up");
    EXPECT_EQ(Release({20, 100}), "list:end list:begin");
    // Finger 0 has left (0, 80) in the sum. Once that is cleared, the sum shows that the new drag
    // counts from y = 90, where the finger took over, and not from its press at 20: 95 - 90 = 5.
    list->GetComponent<Dragger>()->total = {};
    EXPECT_EQ(Move({100, 95}, 1), "list:drag");
    EXPECT_EQ(list->GetComponent<Dragger>()->total, Vector2(0, 5));
    EXPECT_EQ(Release({100, 95}, 1), "list:end");
}

TEST_F(EventSystemTest, EveryPressAndDragEndsOnceWhateverHappens) {
    Ref<SceneObject> page, icon, elsewhere = Box("elsewhere", {0, 0, 0, 0});
    elsewhere->SetActive(false);
    // Drags a fresh icon, lets `act` break that off and expects one release and one end of the
    // drag, both giving `how` as the reason. Afterwards the event system is made again or switched
    // on for the next case.
    const auto endsBy = [&](PointerEnding how, const std::function<void()>& act) {
        page = Box("page", {0, 0, 200, 200});
        icon = Box("icon", {0, 0, 100, 100}, page);
        // Sees the calls of both components: outside the two ends the record must give no reason.
        const auto check = [&](std::string_view event, PointerEvent& record) {
            const bool isEnd = event == "up" || event == "end";
            EXPECT_EQ(record.ending, isEnd ? how : PointerEnding::None) << event;
        };
        icon->AddComponent<Presser>()->then = check;
        icon->AddComponent<Dragger>()->then = check;
        Press({5, 5});
        EXPECT_EQ(Move({50, 5}), "icon:begin icon:drag");
        act();
        FrameLoop::RunFrame(0.01);
        EXPECT_EQ(TakeEvents(), "icon:up icon:end");
        if (!events) events = SceneObject::New("Events")->AddComponent<EventSystem>();
        events->SetEnabled(true);
        // In some cases Input still has the finger down. It must stay mute after its end, and
        // lifting it lets the next case press anew.
        EXPECT_EQ(Move({60, 5}) + Release({60, 5}), "");
        if (page) page->DestroyNow();
    };
    using enum PointerEnding;
    endsBy(Lost, [] { Input::Handle({.kind = WindowEventKind::FingerLost}); });
    endsBy(Lost, [] { Input::Handle({.kind = WindowEventKind::Pause, .isOn = true}); });
    endsBy(Lost, [] { Input::Clear(); });
    endsBy(Lost, [&] { events->SetEnabled(false); });
    endsBy(Lost, [&] { events->GetObject()->DestroyNow(); });
    endsBy(Hidden, [&] { icon->SetActive(false); });
    // By the time the frame runs the page is active again, but having been hidden in between must
    // still end both.
    endsBy(Hidden, [&] { page->SetActive(false), page->SetActive(true); });
    endsBy(Hidden, [&] { page->Destroy(); });
    endsBy(Hidden, [&] { page->DestroyNow(); });
    // Nobody switches the icon off here; its new parent is inactive, and that counts as hidden
    // too.
    endsBy(Hidden, [&] { icon->GetTransform()->SetParent(elsewhere->GetTransform()); });
}

TEST_F(EventSystemTest, FingersStayDownWhileAnotherEventSystemTakesOver) {
    Box("button", {0, 0, 50, 50})->AddComponent<Presser>();
    Press({5, 5});
    // The older system keeps its press while the newer one is there; once that is destroyed, the
    // release still makes a click.
    Ref<EventSystem> second = SceneObject::New("Events")->AddComponent<EventSystem>();
    EXPECT_EQ(Move({6, 5}), "");
    second->GetObject()->DestroyNow();
    EXPECT_EQ(Release({6, 5}), "button:up button:click");
}

TEST_F(EventSystemTest, NobodyHearsABeginningAfterItsEnd) {
    Ref<SceneObject> icon = Box("icon", {0, 0, 100, 100});
    const char* when = "down";
    // `when` is captured by reference, so one assignment turns all the hooks to another event.
    const auto goDeaf = [&](std::string_view event, PointerEvent&) {
        if (event == when) events->SetEnabled(false);
    };
    // Two components of a kind: the hook of the first strikes while the second still waits for the
    // same event.
    for (int i = 0; i < 2; ++i) {
        icon->AddComponent<Presser>()->then = goDeaf;
        icon->AddComponent<Dragger>()->then = goDeaf;
    }
    // Switching the system off ends the press at once for both. The second must not get its `down`
    // behind its `up`, so it is left out.
    EXPECT_EQ(Press({5, 5}), "icon:down icon:up icon:up");
    events->SetEnabled(true);
    Release({5, 5});
    when = "begin";
    EXPECT_EQ(Press({5, 5}), "icon:down icon:down");
    EXPECT_EQ(Move({50, 5}), "icon:begin icon:up icon:up icon:end icon:end");

    events->SetEnabled(true);
    Release({50, 5});
    Box("old", {100, 0, 50, 50})->AddComponent<Enterer>()->then = goDeaf;
    Box("new", {150, 0, 50, 50})->AddComponent<Enterer>();
    when = "exit";
    Press({110, 5});
    // The system goes off between the exit and the enter, so `new` hears nothing.
    EXPECT_EQ(Move({160, 5}), "old:exit");
}

TEST_F(EventSystemTest, ADragCanBeHandedOver) {
    Ref<SceneObject> list = Box("list", {0, 0, 200, 200}), icon = Box("icon", {0, 0, 50, 50}, list);
    icon->AddComponent<Presser>();
    const auto handTo = [](Ref<SceneObject> object) {
        return [=](std::string_view event, PointerEvent& record) {
            if (event == "begin") EventSystem::HandOver(record, object);
        };
    };
    icon->AddComponent<Dragger>()->then = handTo(list);
    Ref<Dragger> scroller = list->AddComponent<Dragger>();
    Press({5, 5});
    // The hand-over happens inside the icon's begin: its drag ends before that of the list begins,
    // and the list gets the first step. The press goes as well, since the drag is now another
    // object's.
    EXPECT_EQ(Move({45, 5}), "icon:begin icon:end list:begin icon:up list:drag");
    icon->SetActive(false);  // the list goes on without it
    EXPECT_EQ(Release({50, 5}), "list:drag list:end");

    icon->SetActive(true);
    // Each hook now passes the drag to the other object as it begins; the test is that Move
    // returns at all.
    scroller->then = handTo(icon);
    Press({5, 5});
    Move({45, 5});  // does not go on for ever
    TakeEvents();
    scroller->then = nullptr;
}

TEST_F(EventSystemTest, ReceiversShareAndChangeTheRecord) {
    Ref<SceneObject> list = Box("list", {0, 0, 200, 200});
    Vector2 seen;
    Ptr<PointerEvent> kept;
    list->AddComponent<Dragger>()->then = [&](std::string_view, PointerEvent& record) {
        record.position.x = 0;
        kept = &record;
    };
    // Added later, told later: it finds the x that the first one has set to 0.
    list->AddComponent<Dragger>()->then = [&](std::string_view, PointerEvent& record) {
        seen = record.position;
    };
    Press({50, 50});
    Move({80, 70});
    EXPECT_EQ(seen, Vector2(0, 70));
    EXPECT_EQ(kept->delta, Vector2(30, 20));
    Move({90, 70});
    // 90 - 80 = 10: steps are measured from where the finger really was. From the rewritten x of 0
    // it would be 90.
    EXPECT_EQ(kept->delta, Vector2(10, 0));
    Release({90, 70});
}

TEST_F(EventSystemTest, TheTopmostHitDecides) {
    Ref<SceneObject> below = Box("below", {0, 0, 100, 100}), above = Box("above", {0, 0, 100, 100});
    below->AddComponent<Presser>();
    std::vector<Ref<Graphic>> hits;
    EventSystem::FindHits({50, 50}, hits);
    ASSERT_EQ(hits.size(), 2u);
    EXPECT_EQ(hits[0]->GetObject(), above);
    // The search climbs through parents and does not turn to what lies beneath, so `above`, which
    // handles nothing, still keeps the tap from `below`.
    EXPECT_EQ(Tap({50, 50}), "");
    above->GetComponent<Graphic>()->SetHittable(false);
    EXPECT_EQ(Tap({50, 50}), "below:down below:up below:click");
    EXPECT_FALSE(EventSystem::IsOverUi({150, 150}));
}

TEST_F(EventSystemTest, APressSelectsTheNearestChoiceOrNone) {
    Ref<SceneObject> field = Box("field", {0, 0, 50, 50});
    Box("text", {0, 0, 50, 50}, field);
    field->AddComponent<Choice>();
    // The press hits the text, and the field is found above it.
    EXPECT_EQ(Tap({5, 5}), " selected");
    EXPECT_EQ(events->GetSelected(), field);
    // Pressing what is selected already tells it nothing.
    EXPECT_EQ(Tap({5, 5}), "");
    EXPECT_EQ(Tap({150, 5}), " deselected");
    EXPECT_FALSE(events->GetSelected());
}

TEST_F(EventSystemTest, HandlersMayDestroyTheirObjectTheEventSystemOrThrow) {
    LogRecorder log;
    // Eighteen runs, three victims at six events. A tap and then a drag bring up each event at
    // least once.
    for (const char* victim : {"object", "events", "nobody"})
        for (const char* when : {"down", "up", "click", "begin", "drag", "end"}) {
            SCOPED_TRACE(std::string(victim) + " " + when);
            if (!events) events = SceneObject::New("Events")->AddComponent<EventSystem>();
            Ref<SceneObject> box = Box("box", {0, 0, 100, 100});
            auto act = [&](std::string_view event, PointerEvent&) {
                if (event != when) return;
                if (*victim == 'n') throw Error("on purpose");
                (*victim == 'o' ? box : events->GetObject())->DestroyNow();
            };
            box->AddComponent<Presser>()->then = act;
            box->AddComponent<Dragger>()->then = act;
            Press({5, 5});
            Release({5, 5});
            Press({5, 5});
            Move({50, 5});
            Release({50, 5});
            // The Ref turns null with its object, which also proves that the hook was reached in
            // the runs with "object".
            EXPECT_EQ(bool(box), *victim != 'o');
            if (box) box->DestroyNow();
            EXPECT_EQ(log.Take().find("on purpose") != std::string::npos, *victim == 'n');
        }
}

}  // namespace
}  // namespace halcyon
