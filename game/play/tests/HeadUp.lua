-- Fixture: DisplayTest

function ATitleNeedsEveryVote()
    SettingFacade.SetOtherPlayerTitleState(true)
    local own, other = hero(1), hero(2, 3, 0)
    loaded(own)
    loaded(other)
    local function count() frame() return select(2, floating("Titles")) end
    for _, vote in ipairs({"SetVisibleByActor", "SetVisibleByPlot", "SetVisibleByRide", "SetVisibleBySetting"}) do
        other.titleComponent[vote](other.titleComponent, false)
        same(count(), 1)
        other.titleComponent[vote](other.titleComponent, true)
        same(count(), 2)
    end
    for id, master in ipairs({1, 2}) do
        local pet = spawn(FightPetEntity, 10 + id)
        pet:initWithSummary(message("AOIPetSummary", {static_id = 1, master_id = master, master_name = "size=900"}))
        shown(pet)
    end
    same(count(), 4)
    SettingFacade.SetOtherPlayerTitleState(false)
    same(count(), 2)
    assert(floating("Names"):find("size=900") and not floating("Names"):find("<size=900>"))
end

function TheTitlesOfACrowdComeOverSomeFrames()
    SettingFacade.SetOtherPlayerTitleState(false)
    for id = 2, 31 do loaded(hero(id)) end
    local function count() return select(2, floating("Titles")) end
    frame()
    same(count(), 0)
    SettingFacade.SetOtherPlayerTitleState(true)
    frame()
    assert(count() > 0 and count() < 30)
    frame(0.02, 2)
    same(count(), 30)
end

function AMonstersTitleShowsWhileItIsHurtAndNear()
    local puddle = monster(2, 2001)
    shown(puddle)
    local function shows() frame() return select(2, floating("Titles")) == 1 and floating("Names") ~= "" end
    puddle.hpComponent:SetHp(50, 100)
    assert(not shows())
    local own = hero(1, 12, 0)
    own.titleComponent:SetVisibleByPlot(false)
    puddle.displayComponent:SetIsInAOI(true)
    assert(not shows())
    own.moveComponent:UpdatePositionInfo(Vector3(11.9, 0, 0))
    assert(shows())
    puddle.titleComponent:SetVisibleByPlot(false)
    assert(not shows())
    puddle.titleComponent:SetVisibleByPlot(true)
    assert(shows())
    puddle.hpComponent.Hp = 100
    assert(not shows())
end

function ATrailCoversWhatWasLostWaitsAndShrinks()
    local own = hero(1)
    local points = own.hpComponent
    points:SetHp(1000, 1000)
    shown(own)
    frame()
    local bar = select(3, floating("Titles")):Find("Bg/HpBar")
    local trail, width = bar:Find("Damage"), bar.rect.width
    local image = trail.object:GetComponent("Image")
    points.Hp = 995
    same(image.fillAmount, 0)
    points.Hp = 800
    frame(0.05, 3)  -- the delay is 0.2
    points.Hp = 500
    near1(trail.anchoredPosition.x, width * 0.5)
    near1(trail.rect.width, width * 0.3)
    frame(0.05, 3)
    assert(image.fillAmount < 1)
    points.Hp = 400
    frame(0.05, 1)
    assert(image.fillAmount < 1 and image.fillAmount > 0.8)

    own.titleComponent:SetVisibleByPlot(false)
    frame()
    points.Hp = 100
    own.titleComponent:SetVisibleByPlot(true)
    frame(0.05, 2)
    same(image.fillAmount, 0)
    near1(bar.object:GetComponent("Slider").value, 0.1)
end

function NpcsAndBuildingsShareTheirTexts()
    local name, title = LangFacade.GetLang("npc_mira"), LangFacade.GetLang("npc_mira_title")
    local function meetMira()
        local mira = object(100101)
        frame()
        same(floating("Names"), name .. " 1 " .. title)
        EntityAPI.ChangeFavourLevel(mira.id, 4)
        same(floating("Names"), name .. " 4 " .. title)
        mira.moveComponent:TransferToPosition(Vector3(1, 0, 1))
        frame()
        near(select(3, floating("Names")).position, 1, 1)
        entities:RemoveEntity(mira.id)
    end
    meetMira()
    local tower = spawn(BuildingNpcEntity, 5)
    tower:initWithSummary(message("AOIProtectedBuildingSummary", {dynamic_object_id = 100902}))
    tower.titleComponent:UpdateObjectShowId(1)
    shown(tower)
    frame()
    for _, hp in ipairs({100, 99, 100, 99, 100}) do
        tower.hpComponent:SetHp(hp, 100)
        same(floating("Names"), hp < 100 and name .. " " .. title or "")
    end
    entities:RemoveEntity(5)
    meetMira()
end

function ATitleShowsWhatItsObjectIsNow()
    local thing = object(900101)
    frame()
    same(floating("Names"), "")
    thing:setDynamicObjectId(100101)
    frame()
    assert(floating("Names"):find(LangFacade.GetLang("npc_mira")))

    local own = hero(1)
    shown(own)
    for _, isDead in ipairs({true, false}) do
        if isDead then own.hpComponent:SetHp(0, 10) else own.hpComponent:Revive() end
        frame()
        same(named("UI_ActorTitle")[1]:Find("Bg/DeadMask").object.activeSelf, isDead)
    end
end

function TheHighestIconShows()
    local role = hero(2)
    local display, icons = shown(role), role.headUIComponent
    local function icon()
        frame()
        local container = select(3, floating("Bubbles"))
        return container and container.childCount .. container:GetChild(0).object.name:match("UI_(%a+)Icon") or ""
    end
    local task = "UI/Prefab/worldUI/UI_TaskIcon.prefab"
    icons:AddHeadTopIcon(HeadTopIconType.Task, task)
    same(icon(), "1Task")
    role.hpComponent.Hp = 0
    icons:AddHeadTopIcon(HeadTopIconType.Team, task)
    same(icon(), "1Death")
    role.hpComponent:Revive()
    same(icon(), "1Task")
    display:SetVisibleByFunction(false)
    icons:SetVisibleByPlot(true)
    icons:AddHeadTopIcon(HeadTopIconType.Team, "UI/Prefab/worldUI/UI_DeathIcon.prefab")
    same(icon(), "")
    display:SetVisibleByFunction(true)
    same(icon(), "1Death")
    icons:RemoveAllHeadTopIcon()
    same(icon(), "")
end

function ABubbleIsTypedAndEndsByItsOwnTimer()
    shown(hero(2))
    EntityAPI.ShowBubble(2, 0, "One", 1, "Me", true, 1)
    frame(0.1, 5)
    assert(EntityAPI.IsBubbleOutput(2) and floating("Bubbles") == "Me One")
    EntityAPI.ShowBubble(2, 0, "Two", 2, "", false, 0)
    assert(not EntityAPI.IsBubbleOutput(2))
    frame(0.1, 19)
    same(floating("Bubbles"), "Two")
    frame(0.1, 2)
    same(floating("Bubbles"), "")
    for _, text in ipairs({"Three", ""}) do
        EntityAPI.ShowBubble(2, 0, text, 9)
        frame()
        same(floating("Bubbles"), text)
    end
end

function ABubbleFloatsOverTheSeatOfItsSpeaker()
    local speaker, bench = hero(2), object(100901)
    loaded(speaker)
    loaded(bench)
    EntityAPI.ShowBubble(2, 0, "One", 9, "", false, 0)
    for _, seat in ipairs({1, 0}) do
        speaker:GetComponent("RideComponent"):UpdateState(seat > 0 and bench.id or 0, seat, true)
        frame(0.1, 20)
        near1(select(3, floating("Bubbles")).position.x, speaker.displayComponent:GetActorRoot().position.x)
    end
end

function ABubbleHasRoomForItsSpeakersName()
    shown(hero(2))
    for _, name in ipairs({"Me", "Bartholomew the Old", "Bartholomew the Old of the Hill beside the Sea"}) do
        EntityAPI.ShowBubble(2, 0, "Yes", 0, name)
        frame()
        local bubble = named("UI_Bubble")[1]:Find("content")
        local tag = bubble:Find("name")
        assert(tag.localPosition.x + tag.rect.x + tag.rect.width < bubble.rect.x + bubble.rect.width, name)
    end
end

function AllThatFloatsGoesWithItsFigure()
    SettingFacade.SetOtherPlayerTitleState(true)
    hero(1).forceId = 1
    local foe = hero(2, 3, 0)
    foe.forceId = 2
    local display, life = loaded(foe), foe.hpComponent
    foe.headUIComponent:AddHeadTopIcon(HeadTopIconType.Task, "UI/Prefab/worldUI/UI_TaskIcon.prefab")
    EntityAPI.ShowBubble(2, 1, "Hello", 0)
    local things = {icon = "HeadIconContainer", bubble = "UI_Bubble", title = "UI_ActorName"}
    -- How high on the screen each of them floats above its figure.
    local function heights()
        frame(0.05, 20)
        local found = {}
        for thing, name in pairs(things) do
            for _, node in ipairs(named(name)) do
                local offset = node.position - foe.displayPosition
                if math.abs(offset.x) < 1 and math.abs(offset.z) < 9 then found[thing] = offset.z end
            end
        end
        return found
    end

    local effect
    local function buffed(element)
        return function(isOn) if isOn then effect = buff(foe, element) else effect:Complete() end end
    end
    local function ride(isOn) if isOn then display:MountOn(1) else display:MountOff() end end
    local function die(isOn) if isOn then life.Hp = 0 else life:Revive() end end
    local UP, SAME, GONE = 1, 0, nil
    for _, case in ipairs({
        {"hidden", function(isOn) display:SetVisibleByFunction(not isOn) end, GONE, GONE},
        {"far away", function(isOn) display:SetIsInAOI(not isOn) end, GONE, GONE},
        {"stealthed", buffed(904), GONE, GONE},
        {"mounted", ride, UP, SAME},
        {"dead", die, SAME, SAME},
        {"fallen from its mount", function(isOn) ride(isOn) die(isOn) end, SAME, SAME},
        {"thrown up", buffed(908), UP, UP},
        {"grown", buffed(911), UP, SAME},
        {"elsewhere", function(isOn) foe.moveComponent:TransferToPosition(Vector3(isOn and -4 or 3, 0, 2)) end, SAME, SAME},
    }) do
        local name, deed, overhead, atFeet = table.unpack(case)
        local before = heights()
        deed(true)
        local now = heights()
        for thing, wanted in pairs({icon = overhead, bubble = overhead, title = atFeet}) do
            assert(now[thing] and before[thing], name .. ": no " .. thing)
            local rise = now[thing] - before[thing]
            if wanted == UP then assert(rise > 0.1, name .. ": " .. thing .. " rises by " .. rise)
            else assert(math.abs(rise) < 0.05, name .. ": " .. thing .. " moves by " .. rise) end
        end
        if not overhead then assert(not next(now), name .. ": " .. tostring(next(now))) end
        deed(false)
        for thing, height in pairs(heights()) do
            assert(math.abs(height - before[thing]) < 0.01, "after " .. name .. ": " .. thing)
        end
    end
end

function NothingFloatsOverABeatenMonsterThatHasGone()
    hero(1).titleComponent:SetVisibleByPlot(false)
    local puddle = monster(2, 2001)
    loaded(puddle)
    puddle.hpComponent:SetHp(0, 100)
    frame()
    same(select(2, floating("Titles")), 1)
    await(function() return puddle.displayComponent.IsRelease end)
    frame()
    same(select(2, floating("Titles")), 0)
end

function TitlesOfThoseWhoStandCloseMakeWay()
    SettingFacade.SetOtherPlayerTitleState(true)
    local people = {}
    local function come(id, name, x, z)
        local person = hero(id, x, z)
        person:initRoleSummary(message("AOIRoleSummary", {name = name, gender = 1, jobId = 100, playerModel = {fashion = {1, 2}}}))
        people[name] = person
        loaded(person)
    end
    -- How far each hangs below its place.
    local function drops()
        local found = {}
        for _, title in ipairs(named("UI_ActorName")) do
            local name = title:Find("Name").object:GetComponent("TextGraphic").text
            found[name] = people[name].displayPosition.z - title.position.z
        end
        return found
    end
    come(1, "Own", 0, 0)
    come(2, "Behind", 0.2, 0.4)
    come(3, "Aside", 5, 0)
    come(4, "Twin", 0, 0)  -- in the same place
    frame(0.02, 90)
    local group = drops()
    near1(group.Own + group.Aside, 0)
    assert(group.Behind > 0.4 and group.Twin > 0.8, group.Behind .. ", " .. group.Twin)

    -- Who walks through them moves nobody's, and who leaves makes room again.
    come(5, "Walker", -3, 0.2)
    for x = -3, 3, 0.03 do
        people.Walker.moveComponent:UpdatePositionInfo(Vector3(x, 0, 0.2))
        frame(0.02)
        for name, drop in pairs(drops()) do near1(drop, group[name] or 0) end
    end
    entities:RemoveEntity(2)
    frame(0.02, 90)
    assert(drops().Twin < group.Twin - 0.4)

    -- However many stand in one place, all can be read there.
    for id = 6, 14 do come(id, "Guest" .. id, 0, 0) end
    frame(0.02, 120)
    local titles = named("UI_ActorName")
    for i, title in ipairs(titles) do
        for j = i + 1, #titles do
            local way = title.position - titles[j].position
            assert(math.abs(way.x) > 0.8 or math.abs(way.z) > 0.4)
        end
        assert(title.position.z > -3)
    end
end
