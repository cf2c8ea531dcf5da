-- Fixture: GraphTest

add, link = Graphs.Add, Graphs.Link
graph = Graphs.New()
runtime:SetNodeStartCallback(function(node) if node.nodeVo then tell(node.nodeId) end end)
function tick(count, seconds) frame(seconds, count) end
function play() plots:PlayGraph(GraphNodeObject(graph), function() tell("end") end) end
function expectLogged(text)
    local lines = logged()
    assert(lines:find(text, 1, true), lines)
end

function isSilent() return CameraManager.Instance:GetCamera().object:GetComponent("SoundController"):IsAllComplete() end

function ATickPassesOneFinishedNode()
    for _ = 1, 3 do add(graph, "EntryNode") end
    play() same(told(), "2")
    for _, wanted in ipairs({"3", "4", "end", ""}) do tick() same(told(), wanted) end
end

function AnEmptyGraphEndsInTheNextTickAndItsActionMayStartAnother()
    plots:PlayGraph(GraphNodeObject(graph), function() add(graph, "Unknown") play() end)
    tick() same(told(), "2")
    tick(16, 0.125) same(told(), "")
    tick() same(told(), "end")
end

function BranchesMayMeetAndTheLastOneEndsTheNode()
    local both = add(graph, "ParallelGraphNode")
    local a = add(graph, "ActionNode", {delayTime = 0.1}, both, true)
    add(graph, "ActionNode", {delayTime = 0.5}, both, true)
    link(graph, a, add(graph, "EntryNode"))
    add(graph, "EntryNode", nil, both)
    play() same(told(), "2 3 4")
    tick(4, 0.125) same(told(), "5")
    tick(1, 0.125) same(told(), "5")
    tick() same(told(), "6")
end

function ASelectorPlaysOneBranch()
    local own, seen = GraphNodeRuntime(), {}
    own.graphNodeFactory:Regist("Any", SelectorGraphNode)
    fails("registered already", function() own.graphNodeFactory:Regist("Any", ActionNode) end)
    local any = add(graph, "Any")
    for _ = 1, 2 do add(graph, "EntryNode", nil, any, true) end
    own:SetNodeStartCallback(function(node) if node.nodeId > any then tell(node.nodeId) end end)
    for _ = 1, 64 do
        own:loadgraph(graph) own:playGraph() own:Tick()
        assert(not own.isPlaying)
        seen[told()] = true
    end
    assert(seen["3"] and seen["4"] and not seen["3 4"])
end

function NothingStartsAfterAStopFromInside()
    local both = add(graph, "ParallelGraphNode")
    add(graph, "OpenFunctionNode", {functionId = 5}, both, true)
    add(graph, "EntryNode", nil, both, true)
    plots:addListener(7001, function() plots:StopPlot(true) end)
    play() tick(3)
    same(told(), "2 3 end")
end

function WhoHearsOfAPlotsEndMayPlayTheNextOne()
    local Encore = Class("Encore")
    package.loaded["UICom.Encore"] = Encore
    function Encore:OnStop() plots:PlayPlot(1001, false, nil) end
    add(graph, "LuaNode", {className = "Encore"})
    play() tick()
    plots:StopPlot(false)
    assert(plots.IsPlaying)
end

function BadGraphsAreNamedAndLeaveNothingPlaying()
    local lame = NodePropertyVO("optionList", "")
    lame.childPropVOList:Add(NodePropertyVO("option", ""))
    for text, spoil in pairs({
        ['no "EntryNode"'] = function() graph:removeNodeAt(0) end,
        ['BubbleNode 2: "bubbleId" is missing'] = function() add(graph, "BubbleNode", {entityId = 0}) end,
        ['ActionNode 2: "delayTime"'] = function() add(graph, "ActionNode", {delayTime = "soon"}) end,
        ['DialogueOptionNode 2: "optionList"'] = function() add(graph, "DialogueOptionNode", {lame}) end,
        ['A 2: its "OutPort"'] = function() add(graph, "A") link(graph, add(graph, "B"), 2) end,
        ['ParallelGraphNode 2: its "SubOutPort"'] = function()
            link(graph, add(graph, "B", nil, add(graph, "ParallelGraphNode"), true), 2)
        end,
    }) do
        graph = Graphs.New()
        spoil() play() tick()
        expectLogged(text)
        assert(not plots.IsPlaying and not runtime.isPlaying and told() == "")
    end
end

function AnErrorInATickIsLoggedAndThePlotStays()
    add(graph, "EntryNode") add(graph, "EntryNode")
    play()
    runtime:SetNodeStartCallback(function() error("stumbled") end)
    tick(3) expectLogged("stumbled")
    assert(plots.IsPlaying)
end

function AfterAStoryTheHeroMayDealWithWhoIsBesideHim()
    spawn(PlayerRoleEntity, 1)
    local neighbor, triggers = spawn(DynamicEntity, 2), modules:GetModule("InteractiveModule")
    add(graph, "ActionNode", {delayTime = 99})
    play() frame()
    triggers:TriggerEnter(neighbor)
    same(triggers:GetCurrentTrigger(), nil)
    plots:StopPlot(false)
    same(triggers:GetCurrentTrigger(), neighbor)
end

function TheViewReturnsInWhateverOrderThoseGoWhoHadIt()
    local hero, camera, home = spawn(PlayerRoleEntity, 1, 7, 5), CameraManager.Instance, modules:GetModule("HomeBuildModule")
    add(graph, "ActionNode", {delayTime = 99})
    local story = {play, function() plots:StopPlot(false) end}
    local arranging = {function() home:EnterEditMode() end, function() home:LeaveEditMode() end}
    local closeUp = {function() camera:CloseUp(Vector3(20, 0, 20), 3, 0.3) end, function() camera:CloseUpRevert() end}
    local function view()
        frame(0.1, 20)
        near(camera:GetCurrentLookPosition() - hero.displayPosition, 0, 0.7)
        return camera:GetCurrentLayerMask() .. " " .. camera:GetCamera().orthographicSize
    end
    local usual = view()
    for _, pair in ipairs({{story, arranging}, {arranging, story}, {story, closeUp}, {closeUp, story}, {arranging, closeUp}, {closeUp, arranging}}) do
        for first = 1, 2 do
            pair[1][1]() frame(0.1) pair[2][1]() frame(0.1, 5)
            hero.moveComponent:TransferToPosition(Vector3(3 * first, 0, 9))  -- as the server may do
            pair[first][2]() frame(0.1) pair[3 - first][2]()
            same(view(), usual)
        end
    end

    -- A story that closes the editor shows its cast.
    arranging[1]() home:MoveCameraRelative(-3, 0) play() frame()
    arranging[2]()
    same(view(), usual)
    plots:StopPlot(false)
    same(view(), usual)

    -- The player drags the view as he likes, whatever happens meanwhile.
    play()
    camera:LookAtNow(Vector3(9, 0, 9))
    arranging[1]()
    for _, happens in ipairs({story[2], function() play() frame() plots:StopPlot(false) end, function() hero.moveComponent:TransferToPosition(Vector3(1, 0, 1)) end}) do
        happens() frame(0.1, 20)
        local before = camera:GetCurrentLookPosition()
        home:MoveCameraRelative(2, 0) frame()
        assert((camera:GetCurrentLookPosition() - before):Length() > 1)
    end
    home:Clear()
    same(view(), usual)
end

function AStopInTheDelayCancelsTheWork()
    local hero = spawn(PlayerRoleEntity, 1)
    add(graph, "ChangePositionNode", {delay = 0.5, entityId = 0, position = "3,0,4", speed = 0, isBlink = true})
    play() tick(3, 0.125) plots:StopPlot(false) tick(8, 0.125)
    near(hero.displayPosition, 0, 0)
    play() tick(6, 0.125)
    near(hero.displayPosition, 3, 4)
end

function AGlideEndsExactlyAtItsTarget()
    local hero = spawn(PlayerRoleEntity, 1)
    add(graph, "ChangePositionNode", {entityId = 0, position = "6,0,8", speed = 5, isBlink = false})
    play() tick(8, 0.125) near(hero.displayPosition, 3, 4)
    tick(8, 0.125) near(hero.displayPosition, 6, 8)
    same(told(), "2 end")
end

function AnIdInUseKeepsItsOwnerAndAReleasedWalkerEndsItsNode()
    local owner = spawn(RoleEntity, 7)
    for id = 7, 8 do add(graph, "EntityCreateNode", {entityId = id, showId = 1, position = "4,9,7", direction = 2}) end
    add(graph, "EntityMoveNode", {entityId = 8, position = "50,0,7", speed = 1, isBlink = false})
    play() expectLogged("in use")
    tick() near(entities:GetEntity(8).displayPosition, 4, 7)
    tick(5) same(told(), "2 3 4")
    entities:RemoveEntity(8)
    tick() same(told(), "end")
    same(entities:GetEntity(7), owner)
end

function TheEndUndoesTheSwitchAlsoForThoseWhoCameMeanwhile()
    SettingFacade.SetOtherPlayerModelShowState(true)
    SettingFacade.SetOtherPlayerTitleState(true)
    spawn(PlayerRoleEntity, 1)
    add(graph, "UISwitchNode", {isHideUI = true, isHideOhterPlayer = true, joyStickControl = false, openMask = true})
    for _, wasAllowed in ipairs({false, true}) do
        EntityAPI.SetJoyStickControlAllowed(wasAllowed)
        play()
        local other = spawn(RoleEntity, wasAllowed and 2 or 3)
        other.displayComponent:SetIsInAOI(true) other.displayComponent:SetIsInSameShot(true)
        assert(other.displayComponent.IsShow)
        GlobalEventListener.DispatchEvent(203, other)
        assert(not other.displayComponent.IsShow and not detectsUi() and not EntityAPI.GetJoyStickControlAllowed())
        other.displayComponent:SetVisibleByPlot(true)
        assert(not other.titleComponent.IsShow)
        plots:StopPlot(false)
        assert(other.displayComponent.IsShow and other.titleComponent.IsShow and detectsUi())
        same(EntityAPI.GetJoyStickControlAllowed(), wasAllowed)
    end
end

function AStoryAndAScriptsTimelineEndEachOther()
    spawn(PlayerRoleEntity, 1)
    add(graph, "UISwitchNode", {joyStickControl = false})
    add(graph, "ActionNode", {delayTime = 5})
    local timeline = Graphs.New()
    add(timeline, "SoundNode", {soundName = "Click", isLoop = true})
    play() tick(2)
    GraphFacade.playTimeline(GraphNodeObject(timeline))
    assert(not plots.IsPlaying and EntityAPI.GetJoyStickControlAllowed() and not isSilent())
    play() tick()
    assert(plots.IsPlaying and isSilent())
    GraphFacade.stopTimeline()
    assert(not plots.IsPlaying and EntityAPI.GetJoyStickControlAllowed())
end

function AClearedScreenHasNoBubblesOfBuildingsEither()
    local field = HomeBuildingEntity(77)
    watch(field)
    field:SetBuildingLevelId(101, 11, 0, 0)
    field.StateUIComponent.Enabled = true
    field.StateUIComponent:ShowCanUpgrade()
    same(#named("UI_HomeBuildingStatus"), 1)
    add(graph, "UISwitchNode", {isHideUI = true, joyStickControl = true})
    add(graph, "ActionNode", {delayTime = 5})
    play() tick(2)
    same(#named("UI_HomeBuildingStatus"), 0)
    plots:StopPlot(false) tick()
    same(#named("UI_HomeBuildingStatus"), 1)
    field:Release()
end

function ALoopedSoundEndsWithItsDurationOrThePlot()
    add(graph, "SoundNode", {soundName = "Click", isLoop = true, duration = 4})
    play() tick(30, 0.125) assert(not isSilent())
    tick(4, 0.125) assert(isSilent()) same(told(), "2 end")
    play() tick() assert(not isSilent())
    plots:StopPlot(false) assert(isSilent())
end

function TextsThatCannotBeReadCountAsZero()
    same(GraphPropertyUtil.ConvertToVector2("10,20,30").y, 30)
    near(GraphPropertyUtil.ConvertToVector3("1,2"), 0, 0) expectLogged("ConvertToVector3 error: 1,2")
    same(GraphPropertyUtil.ConvertToBool("yes"), false) expectLogged("ConvertToBool error: yes")
    same(GraphPropertyUtil.ConvertToULong("-1"), 0) expectLogged("ConvertToULong error: -1")
end

function WhatAScriptHidBetweenPlotsStaysHidden()
    SettingFacade.SetOtherPlayerModelShowState(true)
    local other = spawn(RoleEntity, 2).displayComponent
    other:SetIsInAOI(true) other:SetIsInSameShot(true)
    assert(other.IsShow)
    plots:HideOtherPlayer()
    play() tick()
    assert(told() == "end" and not other.IsShow)
end

function AClickWithoutItsWindowIsLoggedAndPassed()
    add(graph, "UIClickNode", {position = "0,0,0", icon = "Shell"})
    play() expectLogged('UIClickNode 2: there is no UI_ClickNode with a "Btn_Click"')
    tick() same(told(), "2 end")
end

function ScriptsDefinePropertiesAndJoinTheirPorts()
    local definition = NodePropertyDefVO()
    definition.propName, definition.portList = "flow", {PortType.EnterPort}
    definition.portList:Add(PortType.OutPort)
    definition.portList:Add(PortType.PropInPort)
    define('<nodes><EntryNode/></nodes>')
    graph = GraphNodeData()
    graph.graphExtention = "tlgraph"
    for _, id in ipairs({0, 5, 0}) do graph:addNode(NodeVO("EntryNode", id)) end
    graph:InitData()
    local a, b = graph:getNodeAt(0), graph:getNodeAt(2)
    assert(a.nodeGuid == 6 and b.nodeGuid == 7)

    local from, to = definition:ToNodePropertyVO(a), definition:ToNodePropertyVO(b)
    local out, enter = from:getPort(PortType.OutPort), to:getPort(PortType.EnterPort)
    assert(out:IsCompatibleWith(enter) and not out:IsCompatibleWith(nil))
    for _, other in ipairs({from:getPort(PortType.EnterPort), to:getPort(PortType.OutPort), to:getPort(PortType.PropInPort)}) do
        assert(not out:IsCompatibleWith(other), other.portName)
    end
    for _ = 1, 2 do
        local edge = EdgeVO()
        edge.FromNodeGuid, edge.FromPortName, edge.ToNodeGuid, edge.ToPortName = 6, out.portName, 7, enter.portName
        graph:addEdge(edge)
    end
    expectLogged("error add same edge.")
    assert(graph:getEdgeCount() == 1 and not out:IsCompatibleWith(enter))
end

function TheServersValueFollowsTheType()
    local function property(type, name, value)
        local made = NodePropertyVO(name, value)
        made.proType = PropertyType[type]
        return made
    end
    local all = property("Composite", "all", "")
    all.childPropVOList = {property("Bool", "off", "FALSE"), property("Int", "many", "1.5"), property("Vector3", "at", "1,2.50,3,4"),
                           property("Vector3", "nowhere", "1,2"), property("ListObject", "list", "text")}
    local value = all:getServerValueObj()
    expectLogged("no vector")
    assert(value.off == false and value.many == "undef" and value.at == "1,2.5,3" and value.nowhere == "0,0,0" and value.list == "text")
    all.childPropVOList = {property("Bool", "off", "False"), property("Int", "off", "1")}
    fails("twice", all.getServerValueObj, all)
end

function NormalisationKeepsThePlayAndChangesNothingTheSecondTime()
    define([[<nodes version="2">
        <EntryNode><flow portType="EnterPort,OutPort"/></EntryNode>
        <Wait><flow portType="EnterPort,OutPort"/><delayTime type="float" default="0"/>
            <pair type="composite"><n type="Int" default="4" portType="PropInPort"/></pair>
            <list type="ListObject"><item/></list></Wait></nodes>]])
    graph.graphExtention = "tlgraph"
    add(graph, "Wait", {stale = 1}) add(graph, "EntryNode")
    add(graph, "EntryNode") graph:removeNodeAt(3)
    graph:addNode(NodeVO("Wait", 0))
    graph:InitData()
    local lines = logged()
    assert(lines:find("Wait,2,proName:stale", 1, true), lines)
    same(graph:getNodeAt(3).nodeGuid, 4)
    graph:removeNodeAt(3) graph:InitData() expectLogged("Cannot Find Node：4")

    local wait = graph:getNodeByGuid(2)
    local function portName() return wait:getNodePropertyVo("pair").childPropVOList[0]:getPort(PortType.PropInPort).portName end
    local before = portName()
    graph:InitData()
    assert(before == portName() and before:find("^n_PropInPort_") and #wait:getNodePropertyList() == 4)
    same(#wait:getNodePropertyVo("list").childPropVOList, 0)
    same(wait:getNodePropertyVo("pair"):Clone():getServerValueObj().n, 4)
    play() tick(2) same(told(), "2 3 end")

    define("<nodes")
    for _ = 1, 2 do assert(not pcall(GraphNodeDefConfig.getInstance, "tlgraph")) end
    fails("no family", GraphNodeDefConfig.getInstance, "other")
end
