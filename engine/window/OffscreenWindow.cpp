/*
 * Draws into an EGL pbuffer in memory instead of a window. The constructor goes from display to
 * config, surface and context and makes that context current; when a step it checks fails, Fail
 * releases what was made so far and throws. Afterwards Present swaps the buffers, and TakeEvents
 * reports nothing but Quit, which the signal handlers request through a shared atomic flag.
 */
#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <atomic>
#include <csignal>

#include "engine/core/Error.h"
#include "engine/window/Window.h"

namespace halcyon {

namespace {

/// Ctrl-C closes it, as it closes a real one.
std::atomic<bool> g_IsClosing = false;
constexpr int kSignals[] = {SIGINT, SIGTERM};

/// A surface in memory. The software driver needs neither a display nor a graphics card for it.
class OffscreenWindow : public Window {
public:
    explicit OffscreenWindow(const WindowOptions& options) {
        m_Width = options.width, m_Height = options.height;
        // This function belongs to an EGL extension, so it is looked up at run time; if the lookup
        // gives null, the display stays EGL_NO_DISPLAY and the check below fails.
        const auto getDisplay =
            reinterpret_cast<PFNEGLGETPLATFORMDISPLAYEXTPROC>(eglGetProcAddress("eglGetPlatformDisplayEXT"));
        m_Display = getDisplay ? getDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr)
                               : EGL_NO_DISPLAY;
        if (m_Display == EGL_NO_DISPLAY || !eglInitialize(m_Display, nullptr, nullptr)) Fail("no driver");

        // Names and values alternate up to EGL_NONE. The sizes are minimums, so a config with more
        // bits can be chosen as well.
        const EGLint wanted[] = {EGL_SURFACE_TYPE,
                                 EGL_PBUFFER_BIT,
                                 EGL_RENDERABLE_TYPE,
                                 EGL_OPENGL_ES3_BIT,
                                 EGL_RED_SIZE,
                                 8,
                                 EGL_GREEN_SIZE,
                                 8,
                                 EGL_BLUE_SIZE,
                                 8,
                                 EGL_ALPHA_SIZE,
                                 8,
                                 EGL_DEPTH_SIZE,
                                 24,
                                 EGL_STENCIL_SIZE,
                                 8,
                                 EGL_NONE};
        EGLConfig config = nullptr;
        EGLint count = 0;
        // eglChooseConfig also succeeds when nothing matches, so the count has to be checked too.
        if (!eglChooseConfig(m_Display, wanted, &config, 1, &count) || count == 0) Fail("no fitting surface");

        const EGLint size[] = {EGL_WIDTH, m_Width, EGL_HEIGHT, m_Height, EGL_NONE};
        m_Surface = eglCreatePbufferSurface(m_Display, config, size);
        // eglCreateContext makes a context for the API that is bound at that moment, so the
        // binding comes first.
        eglBindAPI(EGL_OPENGL_ES_API);
        const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
        m_Context = eglCreateContext(m_Display, config, EGL_NO_CONTEXT, version);
        if (!eglMakeCurrent(m_Display, m_Surface, m_Surface, m_Context)) Fail("no context");
        // The handlers are installed last: a constructor that throws runs no destructor, and
        // nothing would set them back to the default.
        for (const int signal : kSignals)
            std::signal(signal, [](int) { g_IsClosing = true; });
    }

    ~OffscreenWindow() override {
        for (const int signal : kSignals)
            std::signal(signal, SIG_DFL);
        Close();
    }

    const std::vector<WindowEvent>& TakeEvents() override {
        m_Events.clear();
        // The exchange reads and clears the flag in one step, so a signal that arrives in between
        // is not lost. Several signals between two calls give a single Quit.
        if (g_IsClosing.exchange(false)) m_Events.push_back({.kind = WindowEventKind::Quit});
        return m_Events;
    }
    void Present() override { eglSwapBuffers(m_Display, m_Surface); }
    void StartTextInput(Rect) override {}
    void StopTextInput() override {}

private:
    void Close() {
        if (m_Display == EGL_NO_DISPLAY) return;
        // EGL puts off destroying a context that is still current, so it is released first.
        eglMakeCurrent(m_Display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        if (m_Context != EGL_NO_CONTEXT) eglDestroyContext(m_Display, m_Context);
        if (m_Surface != EGL_NO_SURFACE) eglDestroySurface(m_Display, m_Surface);
        // The display stays: it is the process's only one, and drivers are better at being loaded than at
        // being unloaded.
    }

    [[noreturn]] void Fail(const char* what) {
        // The destructor will not run for this half-built object, so its parts are released here.
        Close();
        throw Error(std::string("Cannot draw off screen: ") + what +
                    " for OpenGL ES 3. Install the software renderer (package libgl1-mesa-dri).");
    }

    EGLDisplay m_Display = EGL_NO_DISPLAY;
    EGLSurface m_Surface = EGL_NO_SURFACE;
    EGLContext m_Context = EGL_NO_CONTEXT;
    std::vector<WindowEvent> m_Events;
};

}  // namespace

std::unique_ptr<Window> OpenOffscreenWindow(const WindowOptions& options) {
    return std::make_unique<OffscreenWindow>(options);
}

}  // namespace halcyon
