#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/object/Ptr.h"
#include "engine/window/WindowEvent.h"

namespace halcyon {

class ScriptRoutine;

/// A Lua file that plays the client: the way end-to-end tests are written. It runs as a coroutine, and a
/// yield waits for the next frame. While it runs, the global table Harness lets it act and look; positions
/// are screen pixels from the lower left, fingers count from 0:
///
///     Harness.Tap(x, y)
///     Harness.Press(finger, x, y)  Harness.Move(finger, x, y)  Harness.Release(finger, x, y)
///     Harness.Key("Return", true)  Harness.Type("Wren")
///     Harness.TurnWheel(x, y, -1)  -- by a notch towards the player, there
///     Harness.Focus(false)         -- the player turns to another window
///     Harness.Pause(true)          -- ours is out of sight
///     Harness.Shot("menu.png")     -- the frame that has just been drawn
///     Harness.SetTimeScale(100)    -- of game time
///     Harness.Count()              -- {objects, textures, timers, listeners, scriptBytes}
///     Harness.CountByClass()       -- the living objects among those made since its first call
///     Harness.Inspect()            -- {timedCalls, timeScale (%), tapListeners, windowHistory, detectsUi}
///     Harness.Describe()           -- {["Player/Name (Label) … Wren"] = 1}: how many of each kind run
///     Harness.Describe(object)     -- of those in and below that scene object
///     Harness.AllowErrors({"TooManyRoles"})  -- with --strict, these don't fail the run
///     Harness.GetHandledMessages() -- the ids that anybody in the client has listened to
///     Harness.Quit(0)
///     Harness.folder               -- where the script lies, for `dofile`
///
/// It begins once the game's scripts have started. An update that is offered before is agreed to, and leaves
/// the picture "update.png" in the data folder.
class PlayerScript {
public:
    PlayerScript(const std::string& file, std::function<void(const std::string&)> saveShot,
                 std::function<void(const WindowEvent&)> handle);
    ~PlayerScript();

    /// Runs the script up to its next yield. When it has failed, prints its traceback and ends the program
    /// with 1.
    void AfterFrame();
    bool Allows(const std::string& error) const;

private:
    void AgreeToUpdate();
    void Begin();
    void AddHarness(const std::string& folder);

    const std::string m_File;
    const std::function<void(const std::string&)> m_SaveShot;
    const std::function<void(const WindowEvent&)> m_Handle;
    bool m_HasBegun = false;
    int m_FramesOfQuestion = 0;
    Ptr<ScriptRoutine> m_Routine;
    std::vector<std::string> m_AllowedErrors;
};

}  // namespace halcyon
