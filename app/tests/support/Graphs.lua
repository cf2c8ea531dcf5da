-- Graphs that a test builds for itself.

local Graphs = {}

local function port(node, type)
    return (GraphNodeUtil.getPortVO(node, type)).portName
end

-- With its entry node, which has the id 1.
function Graphs.New()
    local graph = GraphNodeData()
    Graphs.Add(graph, "EntryNode")
    return graph
end

function Graphs.Link(graph, from, to, isBranch)
    local edge = EdgeVO()
    edge.FromNodeGuid, edge.ToNodeGuid = from, to
    edge.FromPortName = port(graph:getNodeByGuid(from), isBranch and PortType.SubOutPort or PortType.OutPort)
    edge.ToPortName = port(graph:getNodeByGuid(to), PortType.EnterPort)
    graph:addEdge(edge)
end

-- Behind the last node, unless `after` names another. Answers its id.
function Graphs.Add(graph, kind, settings, after, isBranch)
    local id = graph:getNodeCount() + 1
    local node, flow = NodeVO(kind, id), NodePropertyVO("flow", "")
    for _, name in ipairs({"EnterPort", "OutPort", "SubOutPort"}) do flow:getPortList():Add(PortVO(PortType[name], name .. id)) end
    node:getNodePropertyList():Add(flow)
    for key, value in pairs(settings or {}) do
        node:getNodePropertyList():Add(type(value) == "userdata" and value or NodePropertyVO(key, tostring(value)))
    end
    graph:addNode(node)
    if id > 1 then Graphs.Link(graph, after or id - 1, id, isBranch) end
    return id
end

return Graphs
