#include "game/graph/plot/PlotModule.h"

#include <utility>

#include "assets/facade/ResFacade.h"
#include "engine/core/Text.h"
#include "engine/events/Gestures.h"
#include "engine/object/ClassBuilder.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/log/XLogger.h"
#include "game/graph/plot/PlotNode.h"
#include "game/graph/runtime/GraphFacade.h"
#include "game/graph/runtime/GraphNodeRuntime.h"
#include "game/play/entity/Anchor.h"
#include "game/play/entity/EntityAPI.h"
#include "game/play/entity/EntityModule.h"
#include "game/play/entity/PlotStateComponent.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/world/Errand.h"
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

void SetCameraFollow(bool follows) {
    const GameEntity* master = EntityAPI::GetMaster();
    if (master && master->Get<DisplayComponent>()) master->Get<DisplayComponent>()->IsCameraFollow = follows;
}

void ShowHeadUp(GameEntity* entity, bool isVisible) {
    entity->GetAnchor().Hide(Anchor::Story, !isVisible);
}

void ShowIfOtherPlayer(GameEntity* entity, bool isVisible) {
    if (entity && entity->GetEntityType() == GameEntityType::RoleEntity)
        entity->Get<DisplayComponent>()->SetVisibleByPlot(isVisible);
}

void ShowAll(void (*show)(GameEntity*, bool), bool isVisible) {
    Entities().ForEach([=](GameEntity* entity) { show(entity, isVisible); });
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
    if (force) StopPlot(false);
    if (m_IsPlaying) return;
    const std::string path = "DataAsset/tlgraph/" + Text::From(plotId) + ".tlgraph";
    if (const auto graph = ResFacade::LoadDataAssetByPath(path).As<GraphNodeObject>())
        PlayGraph(*graph, std::move(onComplete));
}

void PlotModule::PlayGraph(GraphNodeObject& graph, Callback<void()> onComplete) {
    if (m_IsPlaying) return;
    if (m_IsEnding) {  // a window that comes back, say: it must not record a world that is half restored
        m_StartAfterEnd = [this, graph = Ptr(&graph), onComplete] { PlayGraph(*graph, onComplete); };
        return;
    }
    SetCameraFollow(false);
    if (EntityAPI::GetMaster()) m_RecordJoyStickControl = EntityAPI::GetJoyStickControlAllowed();
    m_PlayersErrand = Errand::Present().GetNumber();
    CameraManager::GetInstance()->RecordCameraParam();
    m_CompleteCallback = std::move(onComplete);
    m_IsPlaying = true;
    m_HiddenUI.reset();  // what a script has hidden between plots is not this one's to bring back
    m_IsHideOtherPlayer = false;

    const unsigned plot = ++m_PlotCount;
    bool hasStarted = false;
    XLogger::Guard([&] {
        GraphFacade::playTimeline(graph, [this] { StopPlot(true); });
        hasStarted = true;
    });
    if (!hasStarted && plot == m_PlotCount) StopPlot(false);
}

void PlotModule::StopPlot(bool callBack) {
    if (!std::exchange(m_IsPlaying, false)) return;
    const Callback<void()> onComplete = std::exchange(m_CompleteCallback, nullptr);
    EndPlot();
    std::exchange(m_StartAfterEnd, nullptr)();
    if (callBack) onComplete();
}

void PlotModule::EndPlot() {
    static constexpr void (*kSteps[])(PlotModule&) = {
        [](PlotModule&) { GraphFacade::stopTimeline(); },
        [](PlotModule&) { SetCameraFollow(true); },
        [](PlotModule&) { CameraManager::GetInstance()->BackToRecord(); },
        [](PlotModule& self) { self.ClearPlotEntity(); },
        [](PlotModule&) { XUIManager::CloseWindow(kMaskWindow); },
        [](PlotModule& self) { self.RestoreUI(); },
        [](PlotModule&) { XUIManager::CloseWindow(kSkipWindow); },
        [](PlotModule& self) { self.RestoreOtherPlayers(); },
        [](PlotModule&) { Gestures::Get()->detectsUi = true; },
        [](PlotModule& self) { self.RestoreJoyStick(); },
    };
    m_IsEnding = true;
    for (const auto step : kSteps)
        XLogger::Guard([&] { step(*this); });
    m_IsEnding = false;
}

// ---- Entities ----

void PlotModule::AddEntity(GameEntity& entity) {
    Entities().AddEntity(entity);
    m_CreateEntityList.push_back(&entity);
}

void PlotModule::AddPlotEntity(GameEntity& entity) {
    if (std::ranges::count(m_PlotEntityList, Ref(&entity)) == 0) m_PlotEntityList.push_back(&entity);
}

void PlotModule::ClearPlotEntity() {
    for (const Ref<GameEntity>& created : std::exchange(m_CreateEntityList, {}))
        if (created && !created.Get()->IsRelease())
            Entities().RemoveEntity(created.Get()->GetId());  // else its id may be another's
    for (const Ref<GameEntity>& changed : std::exchange(m_PlotEntityList, {}))
        if (PlotStateComponent* state = FindPlotState(changed.Get())) state->Clear();
}

void PlotModule::HideOtherPlayer() {
    m_IsHideOtherPlayer = true;
    ShowAll(ShowIfOtherPlayer, false);
}

void PlotModule::OnEntityEnter(const Value& entity) {
    if (m_IsPlaying && m_IsHideOtherPlayer) ShowIfOtherPlayer(entity.As<GameEntity>(), false);
}

void PlotModule::RestoreOtherPlayers() {
    if (std::exchange(m_IsHideOtherPlayer, false)) ShowAll(ShowIfOtherPlayer, true);
}

// ---- Windows and controls ----

void PlotModule::CloseAllUI() {
    const int depth = XUIManager::GetHistoryDepth();
    if (!m_HiddenUI) m_HiddenUI = HiddenUI{depth};
    ShowAll(ShowHeadUp, false);
    const bool isFirst = m_HiddenUI->historyDepth == depth;
    if (isFirst) m_HiddenUI->isRecorded = XUIManager::IsAnyWindowOpened();
    XUIManager::CloseAllWindow(true);
}

void PlotModule::RestoreUI() {
    const std::optional<HiddenUI> hidden = std::exchange(m_HiddenUI, std::nullopt);
    if (!hidden) return;
    ShowAll(ShowHeadUp, true);
    // Dialogues have recorded steps of their own since.
    const bool goesBack = hidden->isRecorded && XUIManager::GetHistoryDepth() > hidden->historyDepth;
    XUIManager::CutHistory(hidden->historyDepth + (goesBack ? 1 : 0));
    if (goesBack) XUIManager::GoBackWindow();
}

void PlotModule::ForbidJoyStickControl() {
    if (EntityAPI::GetMaster()) EntityAPI::SetJoyStickControlAllowed(false);
    if (Errand::Present().IsUnderWay(m_PlayersErrand)) Errand::Present().Halt();
}

void PlotModule::RestoreJoyStick() {
    const bool wasAllowed = std::exchange(m_RecordJoyStickControl, std::nullopt).value_or(true);
    if (EntityAPI::GetMaster()) EntityAPI::SetJoyStickControlAllowed(wasAllowed);
}

void PlotModule::OpenFunction(int functionId) {
    dispatchEvent(PlotEventDefine::Open_Function, functionId);
}

HALCYON_DESCRIBE(PlotModule) {
    using Self = PlotModule;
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
