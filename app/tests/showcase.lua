-- Every piece of the showcase is drawn.

local Steps = dofile(Harness.folder .. "/support/Steps.lua")

SceneObject.Find("UIRoot"):SetActive(false)
Scene.Load("Showcase")
require("Game.Showcase").Dress()

local video, panel = SceneObject.Find("Video"), SceneObject.Find("Debug"):GetComponent("GuiPanel")
Harness.Listen()
for _ = 1, 40 do coroutine.yield() end
assert(Harness.Listen() > 0.01, "the chime is heard")
Harness.Tap(1100, 120)
for _ = 1, 3 do coroutine.yield() end
assert(panel.label == "A button was tapped")
assert(video:GetComponent("VideoPlayer").time > 0.5)

for _, name in ipairs {"Waves", "Fish", "Flame", "Fountain"} do
    assert(SceneObject.Find(name):GetComponent("Renderer").wasSeen, name .. " is in view")
end
local mascot = SceneObject.Find("LocalMascot")
for language = 1, 7 do
    LangFacade.SetLanguageSuffix(language)
    mascot:GetComponent("XLocalizedSkel"):Refresh()
    coroutine.yield()
    assert(mascot.transform.childCount == 1, "each language has its figure")
end
Steps.Shot("showcase")
coroutine.yield()
Harness.Quit(0)
