#pragma once

#include <functional>
#include <memory>
#include <string>

namespace halcyon {

class ScriptRoutine;

/// A Lua file that plays the client: the way end-to-end tests are written. It runs as a coroutine, and a
/// yield waits for the next frame. While it runs, the global table Harness lets it act and look; positions
/// are screen pixels from the lower left, fingers count from 0:
///
///     Harness.Tap(x, y)
///     Harness.Press(finger, x, y)  Harness.Move(finger, x, y)  Harness.Release(finger, x, y)
///     Harness.Key("Return", true)  Harness.Type("Wren")
///     Harness.Shot("menu.png")     -- the frame that has just been drawn
///     Harness.Quit(0)
///     Harness.folder               -- where the script lies, for `dofile`
class PlayerScript {
public:
    /// In the game's script state, which must be there.
    PlayerScript(const std::string& file, std::function<void(const std::string&)> saveShot);
    ~PlayerScript();

    /// Runs the script up to its next yield. When it has failed, prints its traceback and ends the program
    /// with 1.
    void AfterFrame();

private:
    void AddHarness(const std::string& folder);

    const std::function<void(const std::string&)> m_SaveShot;
    std::unique_ptr<ScriptRoutine> m_Routine;
};

}  // namespace halcyon
