-- Fixture: HttpTest

-- Calls f with an address or a request, a callback and the rest; answers what the callback gets.
local function ask(f, what, ...)
    local answer, count = nil, 0
    f(what, function(text) answer = text; count = count + 1 end, ...)
    assert(count == 0, "answered inside the call")
    while count == 0 do frame(0) end  -- game time stands still, so nothing times out
    frame(0)
    assert(count == 1, "answered twice")
    return answer
end
local function has(text, ...)
    for _, part in ipairs({...}) do assert(text:find(part, 1, true), text .. " lacks " .. part) end
end

function RequestsOfScripts()
    has(ask(FacadeHttp.HttpGet, host .. "/a"), "GET /a HTTP/1.1")
    local form = HttpForm()
    form:AddField("name", "a b")
    form:AddField("level", 5)
    has(ask(FacadeHttp.HttpPost, host .. "/a", form), "POST /a ", "x-www-form-urlencoded", "\r\n\r\nname=a+b&level=5")
    has(ask(FacadeHttp.HttpPostByParam, host .. "/a", {level = 5}), "\r\n\r\nlevel=5")
    assert(logged() == "" and FacadeHttp.GetLastHttpError() == "")

    same(ask(FacadeHttp.HttpGet, host .. "/missing"), "")
    has(logged(), host .. "/missing:404 Not Found")
    assert(FacadeHttp.GetLastHttpError() == "404 Not Found" and XFacade.GetLastHttpError() == "404 Not Found")
    assert(ask(FacadeHttp.HttpPostNoLog, host .. "/missing") == "" and logged() == "")

    local request = FacadeHttp.GetHttpPostRequest(host .. "/a", '{"a":"ü"}')
    FacadeHttp.SetRequestHeader(request, "X-Role", "mage")
    FacadeHttp.SetRequestHeader(request, "X-Role", "healer")
    local answer = ask(FacadeHttp.HttpRequest, request, true)
    has(answer, "POST /a ", "Content-Type: application/json", "X-Role: healer", '\r\n\r\n{"a":"ü"}')
    assert(not answer:find("mage") and FacadeHttp.GetLastHttpError() == "")
    same(ask(FacadeHttp.HttpRequest, FacadeHttp.GetHttpGetRequest(host .. "/missing"), true), "no such thing")
    has(logged(), "/missing:404 Not Found:no such thing")
    answer = ask(FacadeHttp.HttpRequest, FacadeHttp.GetHttpPostRequest(host .. "/b"), true)
    assert(answer:find("^POST /b ") and not answer:find("Content-Type", 1, true), answer)

    -- Ten seconds are allowed. Prepared requests wait for ever.
    local ended, waits = nil, true
    FacadeHttp.HttpGet(host .. "/silent", function(text) ended = text end)
    FacadeHttp.HttpRequest(FacadeHttp.GetHttpGetRequest(host .. "/silent"), function() waits = false end, true)
    for i = 1, 39 do frame(0.25) end
    same(ended, nil)
    frame(0.25)
    frame(0.25)
    assert(ended == "" and waits and FacadeHttp.GetLastHttpError() == "Client Time Out")
    has(logged(), "/silent: TimeOut \n")
end
