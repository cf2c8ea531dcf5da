#pragma once

#include <memory>

#include "app/Options.h"
#include "engine/object/Callback.h"

namespace halcyon {

class GpuDevice;
class Renderer;
class Window;

/// The running program: opens the window and the content, loads the first scene and runs frame by frame until
/// the player or a script quits.
class Client {
public:
    explicit Client(const Options& options);  ///< an Error says in one line what is missing and what to do
    ~Client();

    /// The program's exit code.
    int Run();

private:
    void OpenContent();
    void HandleEvents();
    double TakeStep();
    void SaveShot(const std::string& file);

    const Options m_Options;
    std::unique_ptr<Window> m_Window;
    std::unique_ptr<GpuDevice> m_Device;
    std::unique_ptr<Renderer> m_Renderer;
    Callback<void()> m_Draw;
    double m_LastFrame = 0;
};

}  // namespace halcyon
