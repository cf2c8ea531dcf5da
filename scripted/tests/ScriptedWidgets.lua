-- Fixture: HostTest

function TitlesComeFromPoolsOfTheHud()
    local hud = ResFacade.LoadGameObjectByPath("UI/Prefab/Hud.prefab")
    local title = SimplePoolManager.GetTitlePooledObject("UI/Prefab/UI_NoScript.prefab")
    local object = title.gameObject
    assert(object.transform.parent.object.name == "Titles" and object.transform.localScale.x == 1)
    SimplePoolManager.ReleaseTitlePooldObject(title)
    assert(object.transform.localScale.x == 0 and object.activeSelf)
    same(SimplePoolManager.GetTitlePooledObject("UI/Prefab/UI_NoScript.prefab").gameObject, object)
    hud:DestroyNow()
    ResFacade.LoadGameObjectByPath("UI/Prefab/Hud.prefab")
    assert(SimplePoolManager.GetTitlePooledObject("UI/Prefab/UI_NoScript.prefab").gameObject)
end

function PointersReachTheScriptFirst()
    XUIManager.OpenWindow("UI_Probe")
    local cell = XUIManager.FindWindow("UI_Probe"):GetUI("Cell")
    cell:SetData("berries")
    local params = {}
    onHook.OnClick = function(self, click) params[#params + 1] = click end
    cell:SetClickCallback(function(click) told[#told + 1] = "outer"; params[#params + 1] = click end)
    calls()
    local icon = cell:GetUI("Icon").object
    tap(icon)
    same(calls(), "OnClick outer")
    for _, click in ipairs(params) do
        assert(click.actionGO == icon and click.actionParam == "berries" and click.actionUIGroup == cell)
    end
    local inner = cell:GetUI("Inner")
    tap(inner.object)
    assert(calls() == "OnClick OnClick outer", "the inner script, the outer script, who listens")
    same(params[#params].actionUIGroup, inner)
    cell:DestroyComponent()
    tap(icon)
    XUIEventListener.Get(icon).onDown(icon)
    cell:SetSelect(true)
    cell:SetSelect(false)
    assert(calls() == "" and cell.luaCtrl, "the script lives as long as the widget")
end

function AWidgetThatFailsKeepsNothingFromTheOneAroundIt()
    local count = 0
    onHook.OnInitComponent = function()
        count = count + 1
        if count == 1 then error("on purpose") end  -- the inner one is set up first
    end
    XUIManager.OpenWindow("UI_Probe")
    local cell = XUIManager.FindWindow("UI_Probe"):GetUI("Cell")
    calls()
    tap(cell:GetUI("Inner").object)
    assert(count == 2 and calls() == "OnClick OnClick" and logged():find("on purpose"))
end

function AScriptMayDestroyWhatWasTapped()
    local function tapInner(destroy)
        XUIManager.OpenWindow("UI_Probe")
        local cell = XUIManager.FindWindow("UI_Probe"):GetUI("Cell")
        local inner = cell:GetUI("Inner").object
        cell:SetClickCallback(function() told[#told + 1] = "outer" end)
        onHook.OnClick = function(script) if script == cell.luaCtrl then destroy(cell, inner) end end
        calls()
        tap(inner)
        same(logged(), "")
        return calls():gsub("OnDisableComponent ?", "")
    end
    same(tapInner(function(_, inner) inner:DestroyNow() end), "OnClick OnClick outer")
    XUIManager.CloseWindow("UI_Probe")
    XUIManager.ClearCache()
    frame()
    same(tapInner(function(cell) cell.object:DestroyNow() end), "OnClick OnClick ")
end

function Selection()
    XUIManager.OpenWindow("UI_Probe")
    local cell = XUIManager.FindWindow("UI_Probe"):GetUI("Cell")
    local off, on = cell.transform:Find("Off").object, cell.transform:Find("On").object
    assert(off.activeSelf and not on.activeSelf)
    calls()
    cell:SetSelect(true)
    cell:SetSelect(true)
    assert(calls() == "OnSelect" and on.activeSelf and not off.activeSelf)
    tap(on)
    assert(calls() == "OnUnSelect" and off.activeSelf)

    onHook.OnSelect = function() error("on purpose") end
    cell:SetSelect(true)
    cell:SetSelect(false)
    assert(calls() == "OnSelect OnUnSelect" and logged():find("on purpose") and off.activeSelf and not on.activeSelf)

    local pressed
    cell:SetSelectCallback(function(item) pressed = item end)
    tap(off)
    assert(pressed == cell and calls() == "" and off.activeSelf, "the list decides")
end
