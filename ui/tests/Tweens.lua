-- Fixture: WindowTest

function GroupsOfTweens()
    local function anim(name, seconds) return ([[{"name": "%s", "rect": {}, "components": [{
        "class": "TweenAnimation", "property": "LocalPosition", "end": [10, 0, 0, 0], "duration": %s
    }, {"class": "XTweenAnim"}]}]]):format(name, seconds) end
    local root = load([[{"name": "All", "rect": {}, "components": [
        {"class": "XTweenAnimList", "m_TweenList": ["A", "B"]},
        {"class": "XAsyncTweenGroup", "mAnimationList": ["A", "B"]}
    ], "children": [ ]] .. anim("A", 0.2) .. "," .. anim("B", 0.4) .. "]}")
    for _, class in ipairs {"XTweenAnimList", "XAsyncTweenGroup"} do
        local tween, count = root:GetComponent(class), 0
        root:GetComponent("XTweenAnimList"):RevertTween()
        frame(0.1, 10)
        tween:SetCompleteCallBack(function() count = count + 1 end)
        tween:StartTween()
        frame(0.1, 3)
        assert(count == 0, class)
        frame(0.1, 3)
        assert(count == 1 and root.transform:Find("B").localPosition.x == 10, class)
        tween:RevertTween()
        frame(0.1, 10)
        assert(count == (class == "XTweenAnimList" and 2 or 1), class)
    end
end

function OneAfterAnother()
    local member = [[{"name": "%s", "rect": {}, "components": [{"class": "TweenAnimation", "duration": 0.1}, {"class": "XTweenAnim"}]}]]
    local root = load(([[{"name": "All", "rect": {}, "components": [{"class": "XSyncTweenGroup", "mAnimationList": ["A", null, "B"]}],
        "children": [%s, %s]}]]):format(member:format("A"), member:format("B")))
    local group, count = root:GetComponent("XSyncTweenGroup"), 0
    group:SetCompleteCallBack(function() count = count + 1 end)
    group:StartTween()
    for i, name in ipairs {"A", "A", "B", "B"} do
        local tween = root.transform:Find(name).object:GetComponent("XTweenAnim")
        tween:Rewind()
        tween:StartTween()
        frame(0.05, 4)
        assert(count == (i < 3 and 0 or 1), i)
    end
end

function EntriesThatSlideIn()
    local entries, moves = {}, {}
    for i = 1, 5 do
        entries[i] = ([[{"name": "Row%d", "rect": {}, "children": [{"name": "E", "rect": {"anchoredPosition": [0, %d]},
            "components": [{"class": "TweenAnimation", "duration": 0.1}, {"class": "CanvasGroup"}]}]}]]):format(i, -i)
        moves[i] = ('"Row%d/E"'):format(i)
    end
    local root = load(([[{"name": "G", "rect": {}, "components": [{"class": "XChildTweenGroup",
        "mAnimationMoveList": [%s], "mAnimationFadeList": [%s], "delayTime": 0.1, "startX": 50, "nOtherMoveAnim": "Other"
    }], "children": [%s, {"name": "Other", "rect": {}, "components": [{"class": "TweenAnimation"}]}]}]])
        :format(table.concat(moves, ","), table.concat(moves, ","), table.concat(entries, ",")))
    local function entry(i) return root.transform:Find("Row" .. i .. "/E") end
    entry(1).object:SetActive(false)
    entry(3).object:SetActive(false)
    local group = root:GetComponent("XChildTweenGroup")
    group:StartTween()
    same(entry(5).localPosition, Vector3(50, -3, 0))
    frame(0.05, 20)
    assert(entry(2).localPosition == Vector3(0, -1, 0) and entry(5).localPosition == Vector3(0, -3, 0))
    same(root.transform:Find("Other").localPosition.x, -240)
    entry(2).object:SetActive(false)
    group:StartTween()
    frame(0.05, 20)
    assert(root.transform:Find("Other").localPosition.x == -160, "it makes room for those that are there now")
    entry(2).object:SetActive(true)
    group:StartTween()
    frame(0.05, 20)
    group:RevertTween()
    frame(0.05, 30)
    assert(not root.transform:Find("Row2").object.activeSelf and root.transform:Find("Other").localPosition.x == 0)

    group:StartTween()
    frame(0.05, 1)
    group:RevertTween()
    frame(0.05, 30)
    assert(entry(2).localPosition.x == 50 and entry(5).localPosition.x == 50, "they turn about")

    group:StartTween()
    frame(0.05, 30)
    group:OnUpatePosition(nil, 1)
    group:RevertTween()
    frame(0.05, 10)
    assert(entry(2).object:GetComponent("CanvasGroup").alpha == 0, "it fades one way")

    for _, case in ipairs {{"StartTween", 0, -240}, {"RevertTween", 50, 0}} do
        group[case[1]](group)
        frame(0.05, 1)
        root:SetActive(false)
        frame(0.05, 30)
        root:SetActive(true)
        frame(0.05, 30)
        assert(entry(5).localPosition.x == case[2] and root.transform:Find("Other").localPosition.x == case[3], case[1] .. " while it is hidden")
    end
end

function Flashes()
    local group = new("CanvasGroup")
    local function record(...)
        local alphas, ended = {}, false
        TweenUtil.AddFlashTweenPro(...)
        for i = 1, 4 do
            frame(0.25, 2)
            alphas[i] = math.floor(group.alpha * 100 + 0.5)
        end
        return table.concat(alphas, " ")
    end
    local kinds = TweenUtil.FlashType
    same(record(kinds.BeginWithZeroAlpha, group, 2, 1), "75 0 0 0")
    same(record(kinds.EndWithZeroAlpha, group, 1.5, 1.5), "0 100 0 0")
    same(record(kinds.EndWithOneAlpha, group, 1.5, 1.5), "100 0 100 100")
    fails("flashType", function() TweenUtil.AddFlashTweenPro(4, group, 1, 1) end)

    XTween.DoFlicker(group.transform, 2.5, 1)
    frame(0.25, 2)
    assert(group.alpha > 0.99)
    frame(0.25, 2)
    assert(group.alpha < 0.01)
    local still = new("CanvasGroup")
    still.alpha = 0.5
    XTween.DoFlicker(still.transform, 1, 0)
    frame(0.25, 2)
    assert(still.alpha == 0.5, "without a period there is nothing to see")
end

-- Window scripts keep their tweens, whose callbacks know the script.
function AnEndedTweenLetsGoOfItsScript()
    local endings = {
        ["its end"] = function() frame(0.25, 2) end,
        ["a kill"] = function(script) for _, tween in ipairs(script) do XTween.KillTween(tween) end end,
        ["the end of what it moves"] = function(script, label)
            XTween.PauseTween(script[1])
            label.object:DestroyNow()
            frame(0.25, 2)
        end,
    }
    for name, finish in pairs(endings) do
        local scripts = setmetatable({}, {__mode = "k"})
        do
            local script, label = {}, new("Label")
            local function note() script.isDone = true end
            script[1] = XTween.DOFade(label, 0, 0.2, 0, note)
            script[2] = XTween.DoVitualFloat(0, 1, 0.2, note, note)
            script[3] = XTween.SequenceAppendCallback(XTween.DOSequence(), note)
            scripts[script] = true
            finish(script, label)
        end
        frame()
        for _ = 1, 3 do collectgarbage() end
        assert(next(scripts) == nil, name)
    end
end

function TweensOfScripts()
    local label, done = new("Label"), 0
    local function finish() done = done + 1 end
    XTween.DOLocalMove(label.transform, Vector3(10, 0, 0), 1, 0, finish)
    XTween.DONumberText(label, 0, 2000, 1, "N0", finish)
    frame(0.25, 2)
    assert(label.transform.localPosition.x == 5 and label.text == "1,000")
    frame(0.25, 4)
    assert(done == 2 and label.text == "2,000")
    for format, shown in pairs {N2 = "-1,234.50", N = "-1,234.50", F1 = "-1234.5", ["0.00"] = "-1234.50",
            ["#,##0.##"] = "-1,234.5", ["000000.0 m"] = "-001234.5 m", ["0%"] = "-123450%", P0 = "-123,450%", G4 = "-1234.5", [""] = "-1234.5"} do
        XTween.DONumberText(label, 0, -1234.5, 0.1, format)
        frame(0.25)
        assert(label.text == shown, format .. " gave " .. label.text)
    end

    TweenUtil.AddFlashTweenPro(0, label, 1, 1, 0, function() error("it was cleared") end)
    TweenUtil.ClearTween(label)
    frame(0.25, 6)

    local tween = XTween.DOFade(label, 0, 1)
    XTween.TweenSetEase(tween, 1)
    frame(0.25)
    assert(label.color.a == 0.75 and not XTween.TweenIsComplete(tween))
    XTween.CompleteTween(tween)
    assert(label.color.a == 0 and XTween.TweenIsComplete(tween) and XTween.TweenIsComplete(nil))
    for _, order in ipairs {"KillTween", "PauseTween", "RestartTween", "TweenOutSine"} do XTween[order](nil) end

    local sequence = XTween.DOSequence()
    XTween.SequenceAppendInterval(sequence, 0.5)
    XTween.SequenceAppendCallback(XTween.SequenceAppend(sequence, XTween.DOScale(label.transform, Vector3(2, 2, 2), 0.5)), finish)
    frame(0.25, 6)
    assert(done == 3 and label.transform.localScale.x == 2)

    local handle = XTween.DoFlicker(finish, 0.5)
    frame(0.25, 8)
    assert(done >= 6)
    XTween.KillTween(handle)
    local last = done
    frame(0.25, 8)
    same(done, last)
    XTween.DoFlicker(finish, 0)
    frame(0.25, 8)
    assert(done == last + 8, "without a period it is once a frame")
end
