-- A player's way through every control of the toolkit scene.
SceneObject.Find("UIRoot"):DestroyNow()  -- the scene brings its own
Scene.Load("Toolkit")

local function wait(frames)
    for _ = 1, frames or 2 do coroutine.yield() end
end

-- The middle of an element, on the screen.
local function place(name)
    local transform = SceneObject.Find(name).transform
    local rect = transform.rect
    local middle = transform:TransformPoint(Vector3(rect.x + rect.width / 2, rect.y + rect.height / 2))
    local point = SceneObject.Find("UICamera"):GetComponent("Camera"):WorldToScreenPoint(middle)
    return point.x, point.y
end
local function control(name, class) return SceneObject.Find(name):GetComponent(class) end
local function tap(name)
    Harness.Tap(place(name))
    wait(3)
end

wait()
local clicks = 0
control("Play", "Button").Clicked:Add(function() clicks = clicks + 1 end)
tap("Play")
assert(clicks == 1, "one tap is one click")

local music = control("Music", "Toggle")
tap("Music")
assert(not music.on, "a tap switches the toggle off")

tap("Volume")
local volume = control("Volume", "Slider")
assert(math.abs(volume.value - 0.5) < 0.02, "the slider goes where it is touched")

local name, edited = control("Name", "InputField"), 0
name.EditEnded:Add(function() edited = edited + 1 end)
tap("Name")
Harness.Key("Return", true)
wait()
Harness.Key("Return", false)
assert(edited == 1, "the return key ends the edit")

local x, y = place("Harbours/View")
local content = SceneObject.Find("Content").transform
local before = content.anchoredPosition.y
Harness.Press(0, x, y)
for step = 1, 10 do
    Harness.Move(0, x, y + step * 20)
    wait(1)
end
Harness.Release(0, x, y + 200)
wait()
assert(content.anchoredPosition.y > before + 100, "the list follows the finger")
Harness.Quit(0)
