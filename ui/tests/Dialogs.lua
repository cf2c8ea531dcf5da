-- Fixture: DialogTest

function part(class, name)
    return ('{"name": "%s", "rect": {}, "components": [{"class": "%s"}]}'):format(name, class)
end
function dialog(class, buttons, labels)
    local fields, children = class == "UI_Alert" and ', "mInputTxt": "Input"' or "", {part("TextField", "Input")}
    for name, text in pairs(buttons) do
        fields = fields .. (', "%s": "%s"'):format(name, text)
        children[#children + 1] = part("Image", text)
    end
    for name, text in pairs(labels) do
        fields = fields .. (', "%s": "%s"'):format(name, text)
        children[#children + 1] = part("Label", text)
    end
    templates[class] = ('{"name": "x", "rect": {}, "components": [{"class": "%s"%s}], "children": [%s]}')
        :format(class, fields, table.concat(children, ","))
    function find(name) return XUIManager.FindWindow(class).transform:Find(name) end
    function text(name) return find(name).object:GetComponent("Label").text end
end

function Alerts()
    dialog("UI_Alert", {mConfirmBtn = "Confirm", mCenterBtn = "Center", mCancelBtn = "Cancel", mCloseBtn = "Close"},
        {mConfirmTxt = "ConfirmTxt", mCenterTxt = "CenterTxt", mContentTxt = "Content", mTitleTxt = "Title", mTipTxt = "Tip"})
    local answers = {}
    local function answer(value) answers[#answers + 1] = value end
    local clicks = {}
    for kind = 0, 1 do hooks["UI_Alert.Click" .. kind] = function(_, button) clicks[#clicks + 1] = kind .. button end end
    UI_Alert.ShowCommonOK("Hello", nil, nil, answer)
    assert(text("Content") == "Hello" and text("CenterTxt") == "好" and text("Title") == "注意")
    for name, isShown in pairs {Confirm = false, Center = true, Cancel = false, Close = true, Content = true, Title = false} do
        assert(find(name).object.activeSelf == isShown, name)
    end
    same(XUIManager.FindWindow("UI_Alert").layer, UILayer.Alert)
    tap(find("Center"))
    assert(answers[1] == 1 and not XUIManager.IsWindowOpened("UI_Alert"))
    UI_Alert.ShowCommonOK("Hello", "Title", "Yes", answer)
    same(text("CenterTxt"), "Yes")
    tap(find("Close"))
    assert(answers[2] == -1 and table.concat(clicks, " ") == "0Center 1Close")

    -- The answer opens it again; of two requests the last one counts.
    UI_Alert.ShowCommonOKCancel("1", nil, nil, function() UI_Alert.ShowCommonOKCancel("2", nil, nil, answer) end)
    tap(find("Confirm"))
    UI_Alert.ShowCommonOKCancel("3", nil, nil, answer)
    same(text("Content"), "3")
    tap(find("Cancel"))
    assert(#answers == 3 and answers[3] == -1 and not XUIManager.IsWindowOpened("UI_Alert"))

    UI_Alert.RepeatShow("again")
    tap(find("Center"))
    same(text("Content"), "again")
    XUIManager.CloseWindow("UI_Alert")

    local param = AlertParam(UI_Alert.Type_Common_OkCancel, "Soon", nil, nil, "Go", nil, 3, nil, answer)
    param.uiLayer = UILayer.Top
    UI_Alert.Show(param)
    same(find("Confirm").parent.parent.object.name, "Layer_Top")
    frame(0.25, 5)
    same(text("ConfirmTxt"), "Go2")
    frame(0.25, 9)
    assert(not XUIManager.IsWindowOpened("UI_Alert") and #answers == 3)

    -- Typed text is the answer, if there is any.
    for typed, wanted in pairs {["Marina"] = "Marina", [""] = "none"} do
        local told = "none"
        UI_Alert.StaticTypeShow(5, typed, nil, nil, nil, nil, -1, nil, function(value) told = value end)
        tap(find("Confirm"))
        assert(told == wanted, typed)
    end

    assert(UI_Alert.Type_UI[5] == UI_Alert.Type_Input_OkCancel and UI_AlertTip.Type_UI[0] == UI_AlertTip.Type_Common_Ok_Cancel)
    UI_Alert.StaticTypeShow(99, "c", nil, nil, nil, nil, -1, nil, nil)
    assert(find("Title").object.activeSelf and find("Tip").object.activeSelf)
end

function Tips()
    dialog("UI_AlertTip", {mConfirmBtn = "Confirm", mCenterConfirmBtn = "Center", mTopCancelBtn = "Top", mCancelBtn = "Cancel", mCloseBtn = "Close"},
        {mContentTxt = "Content", mCenterConfirmTxt = "CenterTxt", mTitleTxt = "Title", mTipsTxt = "Tips"})
    local answer
    UI_AlertTip.ShowCommonOK("Hello", "Fine", function(value) answer = value end)
    assert(text("Content") == "Hello" and text("CenterTxt") == "Fine" and text("Title") == "提示")
    assert(not find("Top").object.activeSelf and find("Center").object.activeSelf)
    tap(find("Center"))
    same(answer, 1)
    UI_AlertTip.ShowCommonCenterOkCancelTopTipsTitle("c", nil, "tips", "title", function(value) answer = value end)
    assert(text("Tips") == "tips" and text("Title") == "title")
    tap(find("Top"))
    same(answer, -1)
    UI_AlertTip.ShowCommonOK("Hello", nil, function() error("closing it is no answer") end)
    tap(find("Close"))
    assert(not XUIManager.IsWindowOpened("UI_AlertTip"))
    UI_AlertTip.ShowCommonOK("Hello", nil, nil)
    UI_AlertTip.Close()
    assert(not XUIManager.IsWindowOpened("UI_AlertTip"))
end

function ADialogFollowsADialog()
    for _, class in ipairs {"UI_Alert", "UI_AlertTip"} do
        dialog(class, {mConfirmBtn = "Confirm", mCancelBtn = "Cancel"}, {mContentTxt = "Content"})
        local answers = {}
        local function ask(text)
            _G[class].ShowCommonOKCancel(text, nil, nil, function(answer) answers[#answers + 1] = text .. answer end)
        end
        local function next()
            XUIManager.RemoveCloseListener(next)
            ask("second")
        end
        XUIManager.AddCloseListener(next)
        ask("first")
        tap(find("Confirm"))
        assert(table.concat(answers, " ") == "first1" and text("Content") == "second", class)
        tap(find("Cancel"))
        assert(answers[2] == "second-1" and not XUIManager.IsWindowOpened(class), class)
    end
end

function NobodyAnswersAQuestionThatWasClosed()
    for _, class in ipairs {"UI_Alert", "UI_AlertTip"} do
        dialog(class, {mConfirmBtn = "Confirm"}, {})
        local answer
        _G[class].ShowCommonOKCancel("Really?", nil, nil, function(value) answer = value end)
        XUIManager.CloseWindow(class)
        XUIManager.OpenWindow(class)
        tap(find("Confirm"))
        assert(answer == nil and not XUIManager.IsWindowOpened(class), class)
    end
end

function TheBackKeyAnswersAsATapDoes()
    templates.UI_AlertTip = ([[{"name": "x", "rect": {}, "components": [{"class": "UI_AlertTip",
        "CanRespondBackKey": true, "mTopCancelBtn": "Top", "mCloseBtn": "Top"}], "children": [%s]}]]):format(part("Image", "Top"))
    for name, act in pairs {tap = function() tap(XUIManager.FindWindow("UI_AlertTip").transform:Find("Top")) end, goBack = goBack} do
        local answer
        UI_AlertTip.ShowCommonCenterOkCancelTopTipsTitle("c", nil, nil, nil, function(value) answer = value end)
        frame()
        act()
        assert(answer == -1 and not XUIManager.IsWindowOpened("UI_AlertTip"), name)
    end
end

function ByClassWithAndWithoutAParameter()
    for name, param in pairs {UI_Alert = AlertParam(), UI_AlertTip = AlertTipParam()} do
        local class = _G[name]
        dialog(name, {mConfirmBtn = "Confirm", mCancelBtn = "Cancel"}, {mContentTxt = "Content"})
        XUIManager.OpenWindow(class)
        assert(find("Confirm").object.activeSelf and find("Cancel").object.activeSelf, name)
        XUIManager.CloseWindow(class)
        assert(not XUIManager.IsWindowOpened(class))
        XUIManager.JumpWindow(class, param)
        assert(XUIManager.IsWindowOpened(class) and XUIManager.FindWindow(name):GetParam() == param)
    end
end

function Languages()
    assert(LangFacade.GetLang("") == "" and LangFacade.GetLang(nil) == "")
    assert(LangFacade.GetLang("none") == "Can not find LangId:none" and logged():find("none"))
    local list = XDataList()
    list:Add(3)
    for _, values in ipairs {3, {3}, list} do same(LangFacade.GetFormatLang("greet", values), "你好 3") end
    same(GameUtil.LvToString(5), "5级")
    assert(LangFacade.GetLanguageSuffixById(8) == "cn" and LangFacade.GetLanguageSuffixById(7) == "vn")
    local root = load([[{"name": "Hud", "rect": {}, "components": [{"class": "UIRoot", "m_UIContainer": ".",
        "m_PathContainer": "Paths"}], "children": [{"name": "Paths", "rect": {}},
        {"name": "Off", "active": false, "rect": {}, "children": [{"name": "Text", "rect": {}, "components": [
            {"class": "Label"}, {"class": "XStaticText", "languageId": "greet"}]}]}]}]])
    local text = root.transform:Find("Off/Text").object
    local label = text:GetComponent("Label")
    LangFacade.SetLanguageSuffix(3)
    UIRoot.GetInstance():OnLanguageChange()
    same(label.text, "Hello {0}")
    text:GetComponent("XStaticText").languageId = "none"
    same(label.text, "Can not find LangId:none")
    UIRoot.GetInstance():AddPathContent(text.transform)
    assert(text.transform.parent.object.name == "Paths" and logged():find("none"))
end

function WindowsAbove()
    open("UI_A")
    local window = XUIManager.FindWindow("UI_A")
    same(GameUtil.FindParentWindow(window.transform:Find("Title/Close_Btn").object), window)
    assert(GameUtil.FindParentWindow(XUIManager.cacheUIRoot) == nil and GameUtil.FindParentWindow(nil) == nil)
end
