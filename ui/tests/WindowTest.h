#pragma once

#include "framework/tests/ScriptTest.h"

namespace halcyon::test {

/// For windows and widgets. There is a UI root, and a template for every window whose name begins with "UI_",
/// one for child windows where it begins with "Child_"; they tell the test of their hooks. The screen has
/// 1920 x 1080 pixels. Beside what ScriptTest gives, there are these globals:
///
///     open(name, param)       XUIManager.OpenWindow
///     hooks["UI_A.OnOpenWindow"] = function(window, param) ... end
///                             names as window scripts have them
///     calls()                 the hooks that ran and the events that were raised since the last call
///     windows(name)           how many copies of its template there are
///     late, arrive()          templates come when arrive() is called, if late is true
///     templates["UI_A"]       the text of a template file of its own for a window
///     new(class, parent)      a component on a new UI object, below that of another component or on top
///     load(text)              the object of a template file with that text
///     tap(component)          a click on its object
///     press(place), move(place), release(place), lose()
///                             of a finger, shown in the next frame; the last argument may tell which one
///     key(name, isDown)       likewise
///     goBack()                the back key; tells which window has answered it
///     wheel(place, notches)   of the mouse, likewise
///     screen(width, height)   has another size from the next frame on
class WindowTest : public ScriptTest {
protected:
    void SetUp() override;
    void TearDown() override;
};

}  // namespace halcyon::test
