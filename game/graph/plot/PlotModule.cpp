/*
 * Starts and ends plots, and undoes at the end what a plot has changed in the world. PlayPlot
 * loads a graph for PlayGraph, which saves what must be restored, enters the Playing state and has
 * the timeline runtime build and play the graph. Meanwhile the nodes make their changes through
 * methods such as AddEntity, NoteHeight or CloseAllUI, which keep records. StopPlot leads to
 * PutWorldBack, which works off these records in a fixed order. Scripts may start or stop a plot
 * in between, so m_State is tested again after calls that can run them.
 */
#include "game/graph/plot/PlotModule.h"

#include <utility>

#include "assets/facade/ResFacade.h"
#include "engine/core/Text.h"
#include "engine/events/Gestures.h"
#include "engine/object/ClassBuilder.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/log/XLogger.h"
#include "framework/modules/ModuleManager.h"
#include "framework/modules/Need.h"
#include "game/graph/plot/PlotNode.h"
#include "game/graph/runtime/GraphFacade.h"
#include "game/graph/runtime/GraphNodeRuntime.h"
#include "game/play/entity/Anchor.h"
#include "game/play/entity/GameEntityType.h"
#include "game/play/parts/MasterMoveComponent.h"
#include "game/play/parts/PlotStateComponent.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/Errand.h"
#include "game/play/world/InteractiveModule.h"
#include "game/stage/camera/CameraManager.h"
#include "ui/window/XUIManager.h"

namespace halcyon {

namespace {

/// Each is played by the class of its name.
constexpr const char* kKinds[] = {
    "LuaNode",      "EntityMoveNode",     "CameraMoveNode",  "BubbleNode",         "EntityCreateNode",
    "UISwitchNode", "AnimationNode",      "EffectNode",      "UIClickNode",        "EntityRotationNode",
    "DialogueNode", "ConditionNode",      "ChangeStateNode", "DialogueOptionNode", "OpenFunctionNode",
    "EmotionNode",  "ChangePositionNode", "SoundNode",       "DisplayVisibleNode", "SendToServerNode",
};

// May give nothing, so the callers test the result.
MasterMoveComponent* FindLegs() {
    return FindComponent<MasterMoveComponent>(Entities().GetMaster());
}

void ShowIfOtherPlayer(GameEntity* entity, bool isVisible) {
    if (entity->GetEntityType() == GameEntityType::RoleEntity)
        entity->Get<DisplayComponent>()->SetVisibleByPlot(isVisible);
}

void ShowOtherPlayers(bool isVisible) {
    Entities().ForEach([=](GameEntity* entity) { ShowIfOtherPlayer(entity, isVisible); });
}

}  // namespace

void PlotModule::OnInit() {
    const GraphNodeFactory& factory = *GraphFacade::GetTimelineGraph()->GetGraphNodeFactory();
    for (const char* kind : kKinds)  // the runtime outlasts the module
        if (!factory.IsRegistered(kind)) GraphFacade::RegistTimelineNode(kind, Type::Find(kind));
    Listen(GlobalEventDefine::On_Entity_Enter_Scene, {this, &PlotModule::OnEntityEnter});
    Install();
}

// ---- Start and end ----

void PlotModule::PlayPlot(int plotId, bool force, Callback<void()> onComplete) {
    // A forced start ends the running plot without calling its completion callback.
    if (force) StopPlot(false);
    // Needed after a forced stop too: a script that ran during it may have begun another plot.
    if (IsPlaying()) return;
    // Plot 12 is loaded from "DataAsset/tlgraph/12.tlgraph".
    const std::string path = "DataAsset/tlgraph/" + Text::From(plotId) + ".tlgraph";
    // If the asset is missing or of another type, nothing starts and onComplete is not called.
    if (const auto graph = ResFacade::LoadDataAssetByPath(path).As<GraphNodeObject>())
        PlayGraph(*graph, std::move(onComplete));
}

void PlotModule::PlayGraph(GraphNodeObject& graph, Callback<void()> onComplete) {
    // The old plot's changes must be undone before the lines below record the state of the world,
    // or they would be taken for the original.
    if (m_State == State::Ending) PutWorldBack();   // whoever hears of a plot's end may begin the next one
    if (!IsPlaying()) GraphFacade::stopTimeline();  // a script's, which may begin a plot as it ends
    if (IsPlaying()) return;
    const MasterMoveComponent* legs = FindLegs();
    // Read before any node can call ForbidJoyStickControl. Without a player to ask, control counts
    // as allowed.
    m_RecordJoyStickControl = !legs || legs->IsJoyStickControlAllowed();
    // Remembers which errand was current at the start, so that ForbidJoyStickControl halts that
    // one and not one begun later.
    m_PlayersErrand = Errand::Present().GetNumber();
    CameraManager::GetInstance()->Borrow(this);
    m_CompleteCallback = std::move(onComplete);
    // Set before the graph is built, because StopPlot does nothing unless a plot is playing, and a
    // node's script may call it during the build.
    m_State = State::Playing;
    // What a script has hidden between plots is not this one's to bring back.
    m_IsHideUI = m_IsHideOtherPlayer = false;
    m_ClosingSteps.clear();

    GraphNodeRuntime& runtime = *GraphFacade::GetTimelineGraph();
    XLogger::Guard([&] {
        runtime.loadgraph(Need(graph.getGraphData(), "the asset's graph"));
        // The nodes' scripts hear of it as it is built, and may have stopped it.
        if (IsPlaying())
            runtime.playGraph([this] {
                m_Heights.clear();  // all stay where it has put them
                StopPlot(true);
            });
    });
    // Also reached when loading threw inside the guard. If the plot has already ended, StopPlot
    // returns at once.
    if (!runtime.HasAction()) StopPlot(false);  // it is bad
}

void PlotModule::StopPlot(bool callBack) {
    if (!IsPlaying()) return;
    // From here on a nested StopPlot, say from a window's script, returns at once and does not
    // start a second clean-up.
    m_State = State::Ending;
    // Taken out before the clean-up, during which a new plot may begin and store its own callback
    // in the member.
    const Callback<void()> onComplete = std::exchange(m_CompleteCallback, nullptr);
    PutWorldBack();
    // Comes after the clean-up, so the callback finds the world restored and may begin the next
    // plot.
    if (callBack) onComplete();
}

void PlotModule::PutWorldBack() {
    // The windows come last: their scripts find the world as it was.
    static constexpr void (*kSteps[])(PlotModule&) = {
        [](PlotModule&) { GraphFacade::stopTimeline(); },
        [](PlotModule& self) { CameraManager::GetInstance()->Return(&self); },
        [](PlotModule& self) { self.ClearPlotEntity(); },
        [](PlotModule& self) { self.RestoreHeights(); },
        [](PlotModule& self) { self.RestoreHeadUps(); },
        [](PlotModule& self) { self.RestoreOtherPlayers(); },
        [](PlotModule&) { Gestures::Get()->detectsUi = true; },
        [](PlotModule& self) { self.RestoreJoyStick(); },
        [](PlotModule&) { NeedModule<InteractiveModule>().UpdateCurrentTrigger(); },
        [](PlotModule&) { XUIManager::CloseWindow(kMaskWindow); },
        [](PlotModule&) { XUIManager::CloseWindow(kSkipWindow); },
        [](PlotModule& self) { self.RestoreWindows(); },
    };
    // Each step has its own guard, so one that throws does not keep the later ones from running.
    for (const auto step : kSteps) {
        XLogger::Guard([&] { step(*this); });
        // A plot begun from within a step makes PlayGraph run this whole method again, from the
        // first step. That inner run has done all the work, so the outer one must stop here and
        // not undo what the new plot does.
        if (m_State != State::Ending) return;  // the next plot has begun, after all of these
    }
    m_State = State::Idle;
}

// ---- Entities ----

void PlotModule::AddEntity(GameEntity& entity) {
    Entities().AddEntity(entity);
    m_CreateEntityList.push_back(&entity);
}

void PlotModule::AddPlotEntity(GameEntity& entity) {
    // An entity is listed once, however many nodes change it.
    if (std::ranges::count(m_PlotEntityList, Ref(&entity)) == 0) m_PlotEntityList.push_back(&entity);
}

void PlotModule::ClearPlotEntity() {
    // The list is emptied before the walk, so entries added during a removal do not disturb the
    // loop, and a second call finds nothing to do twice.
    for (const Ref<GameEntity>& created : std::exchange(m_CreateEntityList, {}))
        // The id of a released one may be another's.
        if (created && !created.Get()->IsRelease()) Entities().RemoveEntity(created.Get()->GetId());
    for (const Ref<GameEntity>& changed : std::exchange(m_PlotEntityList, {}))
        if (PlotStateComponent* state = FindPlotState(changed.Get())) state->Clear();
}

// The first height counts: for an entity taken from 0 to 5 and then to 8, the 0 is kept.
void PlotModule::NoteHeight(GameEntity& entity) {
    if (std::ranges::none_of(m_Heights, [&](const auto& known) { return known.first.Get() == &entity; }))
        m_Heights.emplace_back(&entity, entity.Get<MoveComponent>()->GetHeight());
}

// Has an effect only when a plot is broken off, since its natural end clears m_Heights beforehand.
void PlotModule::RestoreHeights() {
    for (const auto& [entity, height] : std::exchange(m_Heights, {}))
        if (entity && !entity.Get()->IsRelease()) entity.Get()->Get<MoveComponent>()->ReturnTo(height);
}

void PlotModule::HideOtherPlayer() {
    m_IsHideOtherPlayer = true;
    ShowOtherPlayers(false);
}

// Covers players who enter the scene after HideOtherPlayer has gone through those present.
void PlotModule::OnEntityEnter(const Value& value) {
    GameEntity* entity = value.As<GameEntity>();
    if (IsPlaying() && entity && m_IsHideOtherPlayer) ShowIfOtherPlayer(entity, false);
}

void PlotModule::RestoreOtherPlayers() {
    // Shows them only if this plot hid them, and clears the flag so that a repeated step does
    // nothing.
    if (std::exchange(m_IsHideOtherPlayer, false)) ShowOtherPlayers(true);
}

// ---- Windows and controls ----

void PlotModule::CloseAllUI() {
    m_IsHideUI = true;
    Anchor::HideAll(Anchor::Story, true);
    // If the next step is 7, then 7 is noted. When closing records a step, the counter moves on,
    // say to 8, and erasing 8 leaves the 7 in place. When it records none, the counter is still 7
    // and the note is removed again.
    m_ClosingSteps.push_back(XUIManager::GetNextStep());
    XUIManager::CloseAllWindow(true);
    std::erase(m_ClosingSteps, XUIManager::GetNextStep());  // nothing was recorded
}

void PlotModule::RestoreHeadUps() {
    if (std::exchange(m_IsHideUI, false)) Anchor::HideAll(Anchor::Story, false);
}

void PlotModule::JumpWindow(const std::string& name, const Value& param) {
    // Noted before the jump, so that RestoreWindows already finds the step if a window's script
    // ends the plot during the call.
    m_ClosingSteps.push_back(XUIManager::GetNextStep());
    XUIManager::JumpWindow(name, param);
    std::erase(m_ClosingSteps, XUIManager::GetNextStep());
}

/// The first step holds what lay open before the plot, unless a window has gone back there itself.
void PlotModule::RestoreWindows() {
    // Goes from the oldest step to the newest and ends with the first that can be returned to.
    for (const int step : std::exchange(m_ClosingSteps, {}))
        if (XUIManager::GoBackTo(step)) return;
}

void PlotModule::ForbidJoyStickControl() {
    if (auto* legs = FindLegs()) legs->SetJoyStickControlAllowed(false);
    if (Errand::Present().IsUnderWay(m_PlayersErrand)) Errand::Present().Halt();
}

void PlotModule::RestoreJoyStick() {
    // Puts back the recorded value, not simply true, so a ban from before the plot stays in force.
    if (auto* legs = FindLegs()) legs->SetJoyStickControlAllowed(m_RecordJoyStickControl);
}

void PlotModule::OpenFunction(int functionId) {
    // Only announces the wish; opening the function is up to the listeners of the event.
    dispatchEvent(PlotEventDefine::Open_Function, functionId);
}

HALCYON_DESCRIBE(PlotModule) {
    using Self = PlotModule;
    // The values after a method pointer are defaults for its last parameters: a script may call
    // PlayPlot with the id alone, which means no force and no callback.
    type.Property("IsPlaying", &Self::IsPlaying)
        .Method("PlayPlot", &Self::PlayPlot, false, nullptr)
        .Method("PlayGraph", &Self::PlayGraph, nullptr)
        .Method("StopPlot", &Self::StopPlot)
        .Method("AddEntity", &Self::AddEntity)
        .Method("AddPlotEntity", &Self::AddPlotEntity)
        .Method("ClearPlotEntity", &Self::ClearPlotEntity)
        .Method("CloseAllUI", &Self::CloseAllUI)
        .Method("HideOtherPlayer", &Self::HideOtherPlayer)
        .Method("ForbidJoyStickControl", &Self::ForbidJoyStickControl)
        .Method("OpenFunction", &Self::OpenFunction);
}

}  // namespace halcyon
