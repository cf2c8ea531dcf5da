/*
 * Opens a real window with an OpenGL ES 3 context through SDL and turns SDL's events into the
 * engine's. TakeEvents polls until SDL's queue is empty; Translate and TranslateWindow pick the
 * kinds that matter, and the Add helpers append them to m_Events, with positions turned into
 * pixels from the lower left. Those conversions rest on the drawable size that Measure stores, so
 * it is taken once at the start and again whenever the window changes size.
 */
#include <SDL.h>
#include <algorithm>

#include "engine/core/Error.h"
#include "engine/platform/System.h"
#include "engine/window/Window.h"

namespace halcyon {

namespace {

class SdlWindow : public Window {
public:
    explicit SdlWindow(const WindowOptions& options) {
        // The hints come before SDL_Init, which chooses the video driver by them.
        SDL_SetHint(SDL_HINT_VIDEODRIVER, System::GetVideoDrivers().c_str());
        SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
        // SDL can report a touch as a mouse event too, and the reverse. With both turned off, one
        // press arrives once.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
        if (SDL_Init(SDL_INIT_VIDEO) != 0)
            Fail("there is no display. Start from a desktop session, set DISPLAY, or add --offscreen");

        // SDL reads these attributes when it creates the window and the context, so setting them
        // later would have no effect on either.
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
        SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
        m_Window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                    options.width, options.height,
                                    SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
        // A missing window leaves the context null too, so the one check below covers both
        // failures.
        m_Context = m_Window ? SDL_GL_CreateContext(m_Window) : nullptr;
        if (!m_Context) Fail(std::string("the display has no OpenGL ES 3 (") + SDL_GetError() + ")");
        SDL_GL_SetSwapInterval(1);
        // SDL 2 may start with text input switched on; text is wanted only after StartTextInput.
        SDL_StopTextInput();
        Measure();
    }

    ~SdlWindow() override { Close(); }

    const std::vector<WindowEvent>& TakeEvents() override {
        m_Events.clear();
        for (SDL_Event event; SDL_PollEvent(&event);)
            Translate(event);
        return m_Events;
    }

    void Present() override { SDL_GL_SwapWindow(m_Window); }

    void StartTextInput(Rect field) override {
        // SDL expects window units counted from the top. In a drawable 1440 pixels high with 2
        // pixels per unit, a field whose Top() is 280 and whose height is 80 gets y (1440 - 280) /
        // 2 = 580 and height 40.
        const float scale = PixelsPerUnit();
        const SDL_Rect rect{int(field.x / scale), int((float(m_Height) - field.Top()) / scale),
                            int(field.width / scale), int(field.height / scale)};
        SDL_SetTextInputRect(&rect);
        SDL_StartTextInput();
    }
    void StopTextInput() override { SDL_StopTextInput(); }

private:
    void Close() {
        // Fail can call this before either part exists, hence the null checks. The context goes
        // before the window it was made for.
        if (m_Context) SDL_GL_DeleteContext(m_Context);
        if (m_Window) SDL_DestroyWindow(m_Window);
        SDL_Quit();
    }

    [[noreturn]] void Fail(const std::string& why) {
        // The reason was already copied into a string, so SDL's error text survives the shutdown.
        Close();
        throw Error("Cannot open a window: " + why + ".");
    }

    void Measure() { SDL_GL_GetDrawableSize(m_Window, &m_Width, &m_Height); }

    /// Sharp displays have more pixels than the units in which the system counts.
    float PixelsPerUnit() const {
        int width = 0;
        SDL_GetWindowSize(m_Window, &width, nullptr);
        // 2560 pixels over 1280 units give 2. A width of 0 gives 1 instead of a division by zero.
        return width > 0 ? float(m_Width) / float(width) : 1;
    }

    // The returned reference points into m_Events, so it holds only until the next event is added.
    WindowEvent& Add(WindowEventKind kind) {
        m_Events.push_back({.kind = kind});
        return m_Events.back();
    }

    void AddSwitch(WindowEventKind kind, bool isOn) { Add(kind).isOn = isOn; }

    void AddMouse(WindowEventKind kind, int x, int y) {
        const float scale = PixelsPerUnit();
        // SDL's y names a row counted from the top, and y + 1 is that row's lower edge. At 720
        // pixels and scale 1, the bottom row 719 becomes 0 and the top row 0 becomes 719.
        Add(kind).position = {float(x) * scale, float(m_Height) - float(y + 1) * scale};
    }

    void AddTouch(WindowEventKind kind, const SDL_TouchFingerEvent& touch) {
        WindowEvent& event = Add(kind);
        event.finger = FingerNumber(touch.fingerId);
        // SDL gives touches as fractions of the window, from 0 to 1 with y downwards, so they are
        // multiplied by the pixel size directly and need no scale.
        event.position = {touch.x * float(m_Width), (1 - touch.y) * float(m_Height)};
        // The place is freed only after the event has its number, and it stays in the list so that
        // the other fingers keep theirs.
        if (kind == WindowEventKind::FingerUp) m_Fingers[std::size_t(event.finger)] = kNoFinger;
    }

    /// Fingers count from 0: a new one takes the lowest free number and keeps it while it touches.
    int FingerNumber(SDL_FingerID id) {
        // If fingers 0 and 1 touch and 0 is lifted, the next new finger becomes 0 while the other
        // remains 1. The list grows only when no place is free.
        auto place = std::find(m_Fingers.begin(), m_Fingers.end(), id);
        if (place == m_Fingers.end()) place = std::find(m_Fingers.begin(), m_Fingers.end(), kNoFinger);
        if (place == m_Fingers.end()) place = m_Fingers.insert(place, id);
        *place = id;
        return int(place - m_Fingers.begin());
    }

    void Translate(const SDL_Event& event) {
        using enum WindowEventKind;
        switch (event.type) {
            case SDL_QUIT:
                Add(Quit);
                break;
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP:
                // The other mouse buttons are dropped.
                if (event.button.button == SDL_BUTTON_LEFT)
                    AddMouse(event.type == SDL_MOUSEBUTTONDOWN ? FingerDown : FingerUp, event.button.x,
                             event.button.y);
                break;
            case SDL_MOUSEMOTION:
                AddMouse(FingerMove, event.motion.x, event.motion.y);
                break;
            case SDL_MOUSEWHEEL:
                Add(Wheel).notches = {event.wheel.preciseX, event.wheel.preciseY};
                break;
            case SDL_FINGERDOWN:
                AddTouch(FingerDown, event.tfinger);
                break;
            case SDL_FINGERMOTION:
                AddTouch(FingerMove, event.tfinger);
                break;
            case SDL_FINGERUP:
                AddTouch(FingerUp, event.tfinger);
                break;
            case SDL_KEYDOWN:
            case SDL_KEYUP:
                // SDL repeats SDL_KEYDOWN while a key is held, and each repeat becomes a KeyDown
                // as well. The name comes from the key code, so it follows the keyboard layout.
                Add(event.type == SDL_KEYDOWN ? KeyDown : KeyUp).text = SDL_GetKeyName(event.key.keysym.sym);
                break;
            case SDL_TEXTINPUT:
                Add(Text).text = event.text.text;
                break;
            // These two go past m_IsMinimized, which follows only the window events.
            case SDL_APP_DIDENTERBACKGROUND:
                AddSwitch(Pause, true);
                break;
            case SDL_APP_WILLENTERFOREGROUND:
                AddSwitch(Pause, false);
                break;
            case SDL_WINDOWEVENT:
                TranslateWindow(event.window.event);
                break;
            default:
                break;
        }
    }

    void TranslateWindow(Uint8 event) {
        using enum WindowEventKind;
        switch (event) {
            case SDL_WINDOWEVENT_SIZE_CHANGED:
                // Measuring comes first, so that whoever handles Resized already reads the new
                // size.
                Measure();
                Add(Resized);
                break;
            case SDL_WINDOWEVENT_FOCUS_GAINED:
                AddSwitch(Focus, true);
                break;
            case SDL_WINDOWEVENT_FOCUS_LOST:
                AddSwitch(Focus, false);
                break;
            case SDL_WINDOWEVENT_MINIMIZED:
            case SDL_WINDOWEVENT_HIDDEN:
                SetMinimized(true);
                break;
            case SDL_WINDOWEVENT_RESTORED:
            case SDL_WINDOWEVENT_SHOWN:
                SetMinimized(false);
                break;
            default:
                break;
        }
    }

    void SetMinimized(bool minimized) {
        if (m_IsMinimized == minimized) return;  // "restored" is also said of a window that was maximised
        // Minimized followed by hidden gives one Pause, and the "shown" of a window that has just
        // opened gives none, as the flag starts out false.
        m_IsMinimized = minimized;
        AddSwitch(WindowEventKind::Pause, minimized);
    }

    // Marks a free place in m_Fingers.
    static constexpr SDL_FingerID kNoFinger = -1;

    SDL_Window* m_Window = nullptr;
    SDL_GLContext m_Context = nullptr;
    std::vector<WindowEvent> m_Events;
    std::vector<SDL_FingerID> m_Fingers;
    bool m_IsMinimized = false;
};

}  // namespace

void Window::ShowFailure(const std::string& title, const std::string& text) {
    // The box has no parent window, so it can be shown before a window was opened or after opening
    // failed.
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), nullptr);
}

std::unique_ptr<Window> OpenSdlWindow(const WindowOptions& options) {
    return std::make_unique<SdlWindow>(options);
}

}  // namespace halcyon
