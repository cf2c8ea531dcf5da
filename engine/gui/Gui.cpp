/*
 * Runs an immediate-mode GUI: components call Label and Button anew in each pass, and one shared
 * State carries what must outlast a pass. ClaimTouches matches new touches against the buttons of
 * the last picture and turns finished presses into clicks. RunPasses then runs the GUI steps once
 * per click, where the matching Button answers true, and once more to record the buttons and fill
 * the elements for drawing. ClaimTouches has to follow Input::BeginFrame, which sets the phases
 * that it reads.
 */
#include "engine/gui/Gui.h"

#include <algorithm>
#include <deque>
#include <optional>
#include <utility>

#include "engine/gui/GuiElement.h"
#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "engine/scene/World.h"

namespace halcyon {
namespace {

constexpr float kDefaultFontSize = 18, kMargin = 4, kRowsPerLine = 1.5f;
constexpr Vector2 kButtonSize{200, 40};
constexpr Color32 kNoBackground{0, 0, 0, 0}, kButton{27, 43, 58, 220}, kPressedButton{76, 127, 163, 240};

/// A finger that came down on a button.
struct Press {
    int finger;
    Vector2 down, now;
    // Both ends must lie on the same button, so a finger that slides from one button to another
    // clicks neither.
    bool IsOn(const Rect& place) const { return place.Contains(down) && place.Contains(now); }
};

struct State {
    std::vector<Press> presses, clicks;
    std::vector<Rect> buttons;  // as they were last drawn

    // The pass that runs: for a click, or for the picture.
    std::optional<Press> click;
    bool isDrawing = false;
    float nextRow = 0;
    std::deque<GuiElement> elements;  // in the order of the calls, which seldom changes
    std::size_t elementCount = 0;
};
State& Now() {
    static State& state = *new State;
    return state;
}

// Flips from y down to y up: on a screen 64 high, a place with y 20 and height 20 gets 64 - 20 -
// 20 = 24 as its lower edge.
Rect OnScreen(Rect place) {
    return {place.x, float(Screen::Height()) - place.y - place.height, place.width, place.height};
}

float FontSizeOf(const GuiStyle& style) {
    return style.fontSize > 0 ? float(style.fontSize) : kDefaultFontSize;
}

// The first row of a button starts at 0 + 4 and ends at 44, so the second starts at 48.
Rect NextRow(float height) {
    const float top = Now().nextRow + kMargin;
    Now().nextRow = top + height;
    return {kMargin, top, kButtonSize.x, height};
}

void Show(Rect onScreen, std::string_view text, const GuiStyle& style, Color32 background,
          TextOverflow overflow) {
    State& now = Now();
    // Elements are reused by their position in the pass, so an unchanged text keeps its laid-out
    // letters. The pool grows to the largest pass and never shrinks.
    if (now.elementCount == now.elements.size()) now.elements.emplace_back();
    const TextStyle textStyle{.size = FontSizeOf(style),
                              .horizontal = style.horizontal,
                              .vertical = style.vertical,
                              .wrap = false,
                              .markup = false,
                              .overflow = overflow,
                              .color = style.color};
    now.elements[now.elementCount++].Set(onScreen, text, textStyle, background);
}

void RunPass() {
    Now().nextRow = 0;
    World::RunGuiSteps();
}

}  // namespace

GuiStyle& GuiStyle::Shared() {
    static GuiStyle style;
    return style;
}

void Gui::Label(Rect place, std::string_view text, const GuiStyle& style) {
    State& now = Now();
    // A label at {0, 0, 150, 60} moves nextRow to 60, so the next automatic row starts at 64. One
    // that begins below nextRow, or at x 200 or more, leaves the rows alone.
    if (place.x < kButtonSize.x && place.y <= now.nextRow)
        now.nextRow = std::max(now.nextRow, place.y + place.height);
    if (now.isDrawing) Show(OnScreen(place), text, style, kNoBackground, TextOverflow::Show);
}

bool Gui::Button(Rect place, std::string_view text) {
    State& now = Now();
    const Rect onScreen = OnScreen(place);
    if (now.isDrawing) {
        const bool isPressed =
            std::ranges::any_of(now.presses, [&](const Press& p) { return p.IsOn(onScreen); });
        Show(onScreen, text, {.horizontal = HorizontalAlign::Center, .vertical = VerticalAlign::Middle},
             isPressed ? kPressedButton : kButton, TextOverflow::Shrink);
        now.buttons.push_back(onScreen);
    }
    if (!now.click || !now.click->IsOn(onScreen)) return false;
    now.click.reset();  // not also for a button that this one's action puts in its place
    return true;
}

void Gui::Label(std::string_view text, const GuiStyle& style) {
    Label(NextRow(FontSizeOf(style) * kRowsPerLine), text, style);
}

bool Gui::Button(std::string_view text) {
    return Button(NextRow(kButtonSize.y), text);
}

void Gui::ClaimTouches() {
    State& now = Now();
    const auto beginsOnButton = [&](const Touch& touch) {
        return touch.phase == TouchPhase::Began && std::ranges::any_of(now.buttons, [&](const Rect& place) {
                   return place.Contains(touch.position);
               });
    };
    // Claim erases from the list, so the loop runs backwards, fetches the span anew each time and
    // works on a copy of the touch.
    for (std::size_t i = Input::GetTouches().size(); i-- > 0;)
        if (const Touch touch = Input::GetTouches()[i]; beginsOnButton(touch)) {
            now.presses.push_back({touch.id, touch.position, touch.position});
            Input::Claim(touch.id);
        }
    // An Ended touch becomes a click; a Cancelled one, or one that is no longer claimed, just ends
    // the press. The comparison relies on Ended and Cancelled standing last in TouchPhase.
    std::erase_if(now.presses, [&](Press& press) {
        const std::span<const Touch> claimed = Input::GetClaimedTouches();
        const auto touch = std::ranges::find(claimed, press.finger, &Touch::id);
        if (touch == claimed.end()) return true;
        press.now = touch->position;
        if (touch->phase == TouchPhase::Ended) now.clicks.push_back(press);
        return touch->phase >= TouchPhase::Ended;
    });
}

void Gui::RunPasses(DrawList* overlay) {
    State& now = Now();
    for (const Press& click : std::exchange(now.clicks, {})) {
        now.click = click;
        RunPass();
    }
    // A click that met no button ends here, or a button in the picture pass could still take it.
    now.click.reset();

    now.buttons.clear();
    now.elementCount = 0;
    now.isDrawing = true;
    RunPass();
    now.isDrawing = false;
    if (!overlay) return;
    for (std::size_t i = 0; i < now.elementCount; ++i)
        now.elements[i].Draw(*overlay);
}

}  // namespace halcyon
