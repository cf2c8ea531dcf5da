#pragma once

#include <functional>
#include <memory>

#include "app/Options.h"
#include "engine/platform/FolderLock.h"

namespace halcyon {

class GpuDevice;
class FrameRenderer;
class Window;
struct WindowEvent;

/// The running program: opens the window and the content, loads the first scene and runs frame by frame until
/// the player or a script quits.
class Client {
public:
    explicit Client(const Options& options);  ///< an Error says in one line what is missing and what to do
    /// Draws every frame with that device, in place of the window's.
    /// `makeDevice` is called once there is a window.
    Client(const Options& options, const std::function<std::unique_ptr<GpuDevice>()>& makeDevice);
    ~Client();

    /// Answers the program's exit code. `afterFrame` is for those who play it: it sees each whole picture.
    int Run(const std::function<void()>& afterFrame = {});

private:
    void OpenContent();
    void Handle(const WindowEvent& event);
    double TakeStep();
    void SaveShot(const std::string& file);

    const Options m_Options;
    FolderLock m_DataLock;
    std::unique_ptr<Window> m_Window;
    std::unique_ptr<GpuDevice> m_Device;
    std::unique_ptr<FrameRenderer> m_Renderer;
    bool m_IsHidden = false;  // nothing is drawn then
    double m_LastFrame = 0;
};

}  // namespace halcyon
