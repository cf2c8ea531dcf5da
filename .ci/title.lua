-- Takes the title screen's picture. Without a title screen there is no picture.
for _ = 1, 30 do coroutine.yield() end
assert(XUIManager.IsWindowOpened("UI_LoginIn") and not XUIManager.IsWindowOpened("UI_Alert"), "no title screen")
Harness.Shot("build/title.png")
Harness.Quit(0)
