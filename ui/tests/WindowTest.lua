hooks, templates = {}, {}
local told = {}
function calls()
    local text = table.concat(told, " ")
    told = {}
    return text
end
onHook(function(window, hook, param)
    local name = window.uiName .. "." .. hook
    told[#told + 1] = name
    if hooks[name] then hooks[name](window, param) end
end)
local function tell(text) return function(window) told[#told + 1] = text .. (window.uiName or window) end end
XUIManager.AddOpenListener(tell("+"))
XUIManager.AddCloseListener(tell("-"))
XUIManager.AddOpenChildListener(tell("+"))
XUIManager.AddCloseChildListener(tell("-"))
open = XUIManager.OpenWindow
function new(class, parent) return make(class, parent) end
function tap(component) XUIEventListener.Get(component.object).onClick(component.object) end
