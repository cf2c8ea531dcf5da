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
    assert(effect:GetComponent("Canvas").sortingOrder == 2111)
    open("UI_A")
    assert(b:GetBaseDepth() == 2051 and effect:GetComponent("Canvas").sortingOrder == 2161)
    effect.transform:SetParent(b.transform, false)
    assert(b:GetMaxCanvasDepth() == 2111 and a:GetMaxCanvasDepth() == 2161)
    effect:SetActive(false)
    assert(b:GetMaxCanvasDepth() == 2051)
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
    assert(root.transform.sizeDelta == Vector2(56, 26))
    root:GetComponent("ContentScaleFitter").enabled = false
    assert(root.transform.localScale.x == 1)
end
