/*
 * Turns window events into the input state of one frame. Handle only queues; BeginFrame ages the
 * state of the last frame, applies the queue and then moves the axes, and the getters read the
 * result. An event of a finger that has already had its phase is carried over to the next frame. A
 * touch lives either in touches or in claimed, and Claim moves it from the first to the second.
 */
#include "engine/input/Input.h"

#include <algorithm>
#include <deque>
#include <utility>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "engine/input/TextInput.h"

namespace halcyon {
namespace {

struct AxisKeys {
    std::string_view name;
    std::string_view negative[2], positive[2];
};
constexpr AxisKeys kAxes[] = {
    {"Horizontal", {"A", "Left"}, {"D", "Right"}},
    {"Vertical", {"S", "Down"}, {"W", "Up"}},
    {"CameraPitch", {"F"}, {"R"}},
    {"CameraYaw", {"Q"}, {"E"}},
    {"CameraDistance", {"PageUp"}, {"PageDown"}},
};
constexpr float kAxisSpeed = 3;  // from 0 to 1 in a third of a second

// A released key stays listed until the next BeginFrame, so that a press and release within one
// frame can still be seen.
struct HeldKey {
    std::string name;
    bool isHeld = true;
    bool wentDown = true;  // in this frame, however short
};

struct State {
    std::vector<WindowEvent> waiting, postponed;
    std::vector<Touch> touches, claimed;
    std::vector<HeldKey> keys;
    std::deque<Keystroke> keystrokes;
    float axes[std::size(kAxes)] = {};
    Vector2 pointer, wheel;
    bool pointerWentDown = false;
};
State& Now() {
    static State& state = *new State;
    return state;
}

// Relies on the finger kinds standing first in WindowEventKind, with FingerLost as the last of
// them.
bool IsFinger(const WindowEvent& event) {
    return event.kind <= WindowEventKind::FingerLost;
}

// Looks in both lists, so a claimed finger goes on receiving its moves and its release. The
// pointer holds only until the lists change.
Touch* FindTouch(int id) {
    for (std::vector<Touch>* touches : {&Now().touches, &Now().claimed})
        if (const auto found = std::ranges::find(*touches, id, &Touch::id); found != touches->end())
            return &*found;
    return nullptr;
}
HeldKey* FindKey(std::string_view name) {
    auto& keys = Now().keys;
    auto found = std::ranges::find(keys, name, &HeldKey::name);
    return found == keys.end() ? nullptr : &*found;
}

/// Answers false when the finger has had its phase in this frame.
bool TakeFinger(const WindowEvent& event) {
    Touch* touch = FindTouch(event.finger);
    const bool isNew = event.kind == WindowEventKind::FingerDown;
    // Began, Ended and Cancelled bar further events in this frame, while Still and Moved take the
    // next one, so that moves fold together.
    if (touch && touch->phase != TouchPhase::Still && touch->phase != TouchPhase::Moved) return false;
    // The mouse moves the pointer without any touch. FingerLost is left out, as it may come
    // without a position.
    if (event.finger == 0 && event.kind != WindowEventKind::FingerLost) Now().pointer = event.position;
    if (isNew) {
        if (touch) return true;  // it is down already
        Now().touches.push_back({event.finger, event.position, TouchPhase::Began, event.position});
        if (event.finger == 0) Now().pointerWentDown = true;
    } else if (touch) {
        if (event.kind == WindowEventKind::FingerLost) {
            touch->phase = TouchPhase::Cancelled;
            return true;
        }
        if (event.kind == WindowEventKind::FingerUp)
            touch->phase = TouchPhase::Ended;
        else if (event.position != touch->position)
            touch->phase = TouchPhase::Moved;
        // Sums up the moves of the frame: from (1, 2) over (3, 4) to (4, 4) gives (2, 2) + (1, 0)
        // = (3, 2).
        touch->step += event.position - touch->position;
        touch->position = event.position;
    }
    return true;
}

void ReleaseKeys() {
    for (HeldKey& key : Now().keys)
        key.isHeld = false;
}

void Take(const WindowEvent& event) {
    switch (event.kind) {
        case WindowEventKind::Wheel:
            Now().wheel += event.notches;
            break;
        case WindowEventKind::KeyDown:
            // A repeat finds isHeld true and leaves wentDown as it is; a key that came up earlier
            // in this frame and goes down again sets it. Both add a keystroke.
            if (HeldKey* key = FindKey(event.text))
                key->wentDown |= !std::exchange(key->isHeld, true);
            else
                Now().keys.push_back({event.text});
            Now().keystrokes.push_back({event.text, true});
            break;
        case WindowEventKind::KeyUp:
            if (HeldKey* key = FindKey(event.text)) key->isHeld = false;
            break;
        case WindowEventKind::Text:
            Now().keystrokes.push_back({event.text, false});
            break;
        case WindowEventKind::Focus:  // what is released elsewhere is never heard of
            if (!event.isOn) ReleaseKeys();
            break;
        case WindowEventKind::Pause:
            if (!event.isOn) break;
            ReleaseKeys();
            // Postponed taps would otherwise show after the pause. Claimed touches go without a
            // Cancelled phase; Gui::ClaimTouches drops a press whose touch is gone.
            Now().postponed.clear();
            Now().claimed.clear();
            for (Touch& touch : Now().touches)
                touch.phase = TouchPhase::Cancelled;
            break;
        default:
            break;
    }
}

}  // namespace

void Input::BeginFrame() {
    State& now = Now();
    for (std::vector<Touch>* touches : {&now.touches, &now.claimed}) {
        // Ended and Cancelled touches have had their one frame. They go before the new events are
        // applied, so that the same finger can come down again.
        std::erase_if(*touches, [](const Touch& touch) { return touch.phase >= TouchPhase::Ended; });
        for (Touch& touch : *touches)
            touch.phase = TouchPhase::Still, touch.step = {};
    }
    std::erase_if(now.keys, [](const HeldKey& key) { return !key.isHeld; });
    for (HeldKey& key : now.keys)
        key.wentDown = false;
    now.keystrokes.clear();
    now.pointerWentDown = false;
    now.wheel = {};

    for (const WindowEvent& event : now.waiting) {
        // What follows a postponed event of its finger waits as well.
        auto isSameFinger = [&](const WindowEvent& other) { return other.finger == event.finger; };
        if (!IsFinger(event))
            Take(event);
        else if (std::ranges::any_of(now.postponed, isSameFinger) || !TakeFinger(event))
            now.postponed.push_back(event);
    }
    now.waiting.clear();
    // Postponed events become the head of the next queue, ahead of what Handle adds later.
    now.waiting.swap(now.postponed);

    // The axes come last because they read the keys just updated. A step of 0.1 s allows a change
    // of 3 * 0.1 = 0.3.
    const float most = kAxisSpeed * float(Clock::UnscaledStep());
    for (std::size_t i = 0; i < std::size(kAxes); ++i) {
        float target = GetRawAxis(kAxes[i].name);
        if (now.axes[i] * target < 0) now.axes[i] = 0;  // turns about at once
        now.axes[i] = MoveToward(now.axes[i], target, most);
    }
}

std::span<const Touch> Input::GetTouches() {
    return Now().touches;
}
// Erasing shifts the later touches, so a caller that claims while it loops over GetTouches has to
// go backwards.
void Input::Claim(int finger) {
    State& now = Now();
    const auto touch = std::ranges::find(now.touches, finger, &Touch::id);
    if (touch == now.touches.end()) return;
    now.claimed.push_back(*touch);
    now.touches.erase(touch);
    if (finger == 0) now.pointerWentDown = false;
}
std::span<const Touch> Input::GetClaimedTouches() {
    return Now().claimed;
}
Vector2 Input::GetPointerPosition() {
    return Now().pointer;
}
bool Input::DidPointerGoDown() {
    return Now().pointerWentDown;
}
Vector2 Input::GetWheel() {
    return Now().wheel;
}

bool Input::IsKeyHeld(std::string_view key) {
    const HeldKey* found = FindKey(key);
    return found && (found->isHeld || found->wentDown);
}
bool Input::DidKeyGoDown(std::string_view key) {
    const HeldKey* found = FindKey(key);
    return found && found->wentDown;
}
// A key that was already released in the same frame no longer counts as held after this, since
// only wentDown kept it so.
bool Input::TakeKey(std::string_view key) {
    HeldKey* found = FindKey(key);
    return found && std::exchange(found->wentDown, false);
}
std::optional<Keystroke> Input::TakeKeystroke() {
    std::deque<Keystroke>& keystrokes = Now().keystrokes;
    if (keystrokes.empty()) return std::nullopt;
    Keystroke first = std::move(keystrokes.front());
    keystrokes.pop_front();
    return first;
}

float Input::GetAxis(std::string_view name) {
    for (std::size_t i = 0; i < std::size(kAxes); ++i)
        if (kAxes[i].name == name) return Now().axes[i];
    return 0;
}
float Input::GetRawAxis(std::string_view name) {
    auto isAnyHeld = [](const std::string_view(&keys)[2]) {
        return IsKeyHeld(keys[0]) || IsKeyHeld(keys[1]);
    };
    // Opposite keys cancel out: 1 - 1 = 0.
    for (const AxisKeys& axis : kAxes)
        if (axis.name == name) return float(isAnyHeld(axis.positive)) - float(isAnyHeld(axis.negative));
    return 0;
}

void Input::Handle(const WindowEvent& event) {
    Now().waiting.push_back(event);
}

void Input::Press(int finger, Vector2 position) {
    Handle({.kind = WindowEventKind::FingerDown, .finger = finger, .position = position});
}
void Input::Move(int finger, Vector2 position) {
    Handle({.kind = WindowEventKind::FingerMove, .finger = finger, .position = position});
}
void Input::Release(int finger, Vector2 position) {
    Handle({.kind = WindowEventKind::FingerUp, .finger = finger, .position = position});
}
void Input::TurnWheel(Vector2 notches) {
    Handle({.kind = WindowEventKind::Wheel, .notches = notches});
}
void Input::Key(std::string_view name, bool down) {
    Handle({.kind = down ? WindowEventKind::KeyDown : WindowEventKind::KeyUp, .text = std::string(name)});
    // The text is queued after its key. Whether text input is open is decided at the time of the
    // call, not when the event shows.
    if (!down || !TextInput::IsOpen()) return;
    if (name.size() == 1) Type(Text::ToLower(name));  // as a keyboard does
    if (name == "Space") Type(" ");
}
void Input::Type(std::string_view text) {
    Handle({.kind = WindowEventKind::Text, .text = std::string(text)});
}

void Input::Clear() {
    Now() = State();
}

}  // namespace halcyon
