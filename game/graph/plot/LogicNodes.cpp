/*
 * Plays the story steps that run a script, test conditions, switch an entity's state, report to
 * the server or open a function. Each class takes its settings from the node's properties, in
 * ReadSettings or OnInit, and reports with complete that it is done. Most do so within their start
 * method and wait for no answer; LuaNode instead lasts until its script stops it. ConditionNode
 * builds on GraphNode directly and makes its decision in canNext.
 */
#include <utility>

#include "api/client/client_message.pb.h"
#include "api/client/common.pb.h"
#include "api/client/scene.pb.h"
#include "config/table/ConfigUtil.h"
#include "engine/object/ClassBuilder.h"
#include "game/graph/plot/PlotModule.h"
#include "game/graph/plot/PlotNode.h"
#include "game/play/parts/PlotStateComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/WorldManager.h"
#include "scripted/ConditionFacade.h"
#include "ui/resource/XUIResource.h"

namespace halcyon {

// The nodes of a story that run scripts, decide, and talk to the server.

/// Lasts until its script, of the class "className", calls the node's `stop`.
class LuaNode final : public PlotNode {
    HALCYON_CLASS(LuaNode, PlotNode)

    void ReadSettings() override {
        std::string className;
        Require("className", className);
        m_LuaTable = XUIResource::GetInstance()->NewUIComScript(className);
        if (!m_LuaTable) Refuse("className", "names no script: " + className);
        // The script receives the node so that it can call stop on it later. From here on the two
        // refer to each other, until OnDiscard drops the table.
        Call("OnInit", Ptr<GraphNode>(this));
    }
    void OnStart() override { Call("OnStart"); }
    void OnCancel() override {
        // Has to come before OnDiscard: once the table is gone, Call does nothing.
        Call("OnStop");
        OnDiscard();
    }
    void OnDiscard() override { m_LuaTable = nullptr; }  // the script holds the node

    template <class... A>
    void Call(const char* name, const A&... arguments) {
        // A local reference, because the function may stop the node, and OnDiscard then clears
        // m_LuaTable while the call is still running.
        const Ptr<ScriptTable> script = m_LuaTable;
        if (!script) return;
        // A function that the script does not define is skipped, so a script needs only those it
        // has a use for.
        if (const auto function = XUIResource::GetInstance()->GetLuaFunction(script, name))
            function->Call(script, arguments...);
    }

    Ptr<ScriptTable> m_LuaTable;
};

/// Ends its sequence unless all of its conditions hold.
class ConditionNode final : public GraphNode {
    HALCYON_CLASS(ConditionNode, GraphNode)

    void OnInit() override {
        Require("entityId", m_EntityId);
        const std::string& conditions = Require("condtionList").proValue;
        try {
            m_ConditionList = ConfigUtil::Parse<ListInt>(conditions);
        } catch (const Error& error) {
            // A parse error becomes a refusal that names the setting, which tells whoever edits
            // the graph where to look.
            Refuse("condtionList", "is no list of ids: " + error.Message());
        }
    }
    bool canNext() override {
        // The id 0 stands for the own player. He is looked up when the decision is due, not in
        // OnInit, and his id is then kept.
        if (m_EntityId == 0) m_EntityId = Entities().GetMasterId();
        // Stops at the first condition that fails; an empty list passes. The walk uses a copy, so
        // it does not depend on the member staying unchanged while isFit runs.
        return std::ranges::all_of(ListInt(m_ConditionList),
                                   [this](int id) { return ConditionFacade::isFit(id, m_EntityId); });
    }
    void OnStartPlay() override { complete(); }

    EntityId m_EntityId = 0;
    ListInt m_ConditionList;
};

// Sets the plot state of an entity here and, with "sendToServer", has the server told as well.
class ChangeStateNode final : public PlotNode {
    HALCYON_CLASS(ChangeStateNode, PlotNode)
    static constexpr int kPlotStateFunction = 9;

    void ReadSettings() override {
        Require("entityId", m_EntityId);
        Require("state", m_State);
        Optional("sendToServer", m_SendToServer);
    }
    void OnStart() override {
        // A missing actor or component skips only this local change; the request is still sent and
        // the node still completes.
        if (PlotStateComponent* state = FindPlotState(FindActor(m_EntityId))) state->SetState(m_State);
        if (m_SendToServer) {
            api::scene::TriggerObjectFunRequest request;
            request.set_dynamicobjectid(std::int32_t(m_EntityId));
            request.set_funtype(kPlotStateFunction);
            request.set_funid(m_State);
            WorldManager::GetInstance()->Send(api::client::CLIENT_TRIGGER_OBJECT_FUN_REQUEST, request);
        }
        complete();
    }

    EntityId m_EntityId = 0;
    int m_State = 0;
    bool m_SendToServer = false;
};

/// Reports the progress of a mission.
class SendToServerNode final : public PlotNode {
    HALCYON_CLASS(SendToServerNode, PlotNode)

    void ReadSettings() override { Require("value", m_Value); }
    void OnStart() override {
        api::Int32Wrapper progress;
        progress.set_val(m_Value);
        WorldManager::GetInstance()->Send(api::client::CLIENT_MISSION_CONDITION_PROGRESS_REQUEST, progress);
        // Done once the message is handed over; no reply is awaited.
        complete();
    }

    int m_Value = 0;
};

class OpenFunctionNode final : public PlotNode {
    HALCYON_CLASS(OpenFunctionNode, PlotNode)

    void ReadSettings() override { Require("functionId", m_FunctionId); }
    void OnStart() override {
        // Completes first, because OpenFunction dispatches an event whose listeners may act on the
        // plot; by then this node is already done.
        complete();
        Plots().OpenFunction(m_FunctionId);
    }

    int m_FunctionId = 0;
};

// PlotModule::OnInit finds these classes by name with Type::Find. The descriptions are empty
// because the nodes offer scripts no members of their own.
HALCYON_DESCRIBE(LuaNode) {}
HALCYON_DESCRIBE(ConditionNode) {}
HALCYON_DESCRIBE(ChangeStateNode) {}
HALCYON_DESCRIBE(SendToServerNode) {}
HALCYON_DESCRIBE(OpenFunctionNode) {}

}  // namespace halcyon
