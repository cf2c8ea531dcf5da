-- Fixture: WindowTest

function DepthsWithinAWindow()
    templates.UI_A = [[{"name": "x", "rect": {}, "components": [{"class": "TellingWindow"}], "children": [
        {"name": "Effect", "rect": {}, "components": [{"class": "Canvas", "overridesSorting": true},
            {"class": "XCanvasDepth", "depthOffset": 60, "m_bindingCanvasList": ["Effect"]}]}]}]]
    open("UI_A")
    open("UI_B")
    local a, b = XUIManager.FindWindow("UI_A"), XUIManager.FindWindow("UI_B")
    local effect = a.transform:Find("Effect").object
    assert(a:GetBaseDepth() == 2051 and a:GetMaxCanvasDepth() == 2111 and b:GetBaseDepth() == 2161)
    same(effect:GetComponent("Canvas").sortingOrder, 2111)
    open("UI_A")
    assert(b:GetBaseDepth() == 2051 and effect:GetComponent("Canvas").sortingOrder == 2161)
    local depth = effect:GetComponent("XCanvasDepth")
    depth.depthOffset = 5
    assert(effect:GetComponent("Canvas").sortingOrder == a:GetBaseDepth() + 5 and a:GetMaxCanvasDepth() == a:GetBaseDepth() + 5)
    depth.depthOffset = 60
    effect.transform:SetParent(b.transform, false)
    assert(b:GetMaxCanvasDepth() == 2111 and a:GetMaxCanvasDepth() == 2161)
    effect:SetActive(false)
    same(b:GetMaxCanvasDepth(), 2051)
    b:SetDepthUpperOffset(0x7FFFFFFF)
    assert(b:GetMaxCanvasDepth() > 2051, "as high as it likes, but no farther than numbers go")
end

function SizesThatFollow()
    local root = load([[{"name": "Tip", "rect": {"sizeDelta": [10, 10]}, "components": [
        {"class": "Image"}, {"class": "XImageFitterWithTarget", "targets": "Text"},
        {"class": "ContentScaleFitter", "m_ReferenceResolution": [960, 720], "Match": 0.5}
    ], "children": [{"name": "Text", "rect": {"sizeDelta": [100, 20]}}]}]])
    root.transform:SetParent(XUIManager.cacheUIRoot.transform, false)
    frame()
    assert(root.transform.sizeDelta == Vector2(106, 26) and root.transform.localScale.x == 1.75)
    root.transform:Find("Text").sizeDelta = Vector2(50, 20)
    frame()
    same(root.transform.sizeDelta, Vector2(56, 26))
    screen(960, 720)
    frame()
    same(root.transform.localScale.x, 1)
    screen(1920, 1080)
    frame()
    same(root.transform.localScale.x, 1.75)
    root:GetComponent("ContentScaleFitter").enabled = false
    same(root.transform.localScale.x, 1)
end

function ABubbleStaysOnTheScreenWhileItsSpeakerDoes()
    local root = load([[{"name": "World", "rect": {"sizeDelta": [0, 0]}, "components": [{"class": "Canvas", "kind": "World", "camera": "Eye"}],
        "children": [{"name": "Eye", "components": [{"class": "Camera", "orthographic": true}]},
            {"name": "Speaker", "rect": {"sizeDelta": [0, 0]}, "children": [{"name": "Bubble",
                "rect": {"pivot": [0, 0], "anchoredPosition": [1, 0], "sizeDelta": [2, 1]}, "components": [{"class": "StayOnScreen"}]}]}]}]])
    local speaker = root.transform:Find("Speaker")
    local edge = root.transform:Find("Eye").object:GetComponent("Camera"):ViewportToWorldPoint(Vector3(1, 0.5, 10)).x
    local margin = edge / 50
    for _, case in ipairs({{0, 1}, {edge - 2, edge - margin - 2}, {edge + 5, edge + 5 + 1 - 2}, {-edge - 2, -edge + margin}, {0, 1}}) do
        speaker.localPosition = Vector3(case[1], 0, 10)
        frame()
        assert(math.abs(speaker:GetChild(0).position.x - case[2]) < 0.001, case[1])
    end
end
