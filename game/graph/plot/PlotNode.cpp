/*
 * Runs the timing that story nodes share. A play waits out the delay, then `Begin` arms the
 * duration timer and starts the node's own work. A stop ends the timed calls, closes the node's
 * window and lets the node give back what it holds.
 */
#include "game/graph/plot/PlotNode.h"

#include "engine/object/ClassBuilder.h"
#include "game/graph/plot/PlotModule.h"
#include "game/play/parts/PlotStateComponent.h"
#include "game/play/world/EntityModule.h"
#include "ui/window/XUIManager.h"

namespace halcyon {

void PlotNode::OnInit() {
    Optional("delay", m_DelayTime);
    Optional("duration", m_DurationTime);
    m_IsStart = false;
    ReadSettings();
}

void PlotNode::OnStartPlay() {
    // A replay must not inherit a timed call from the play before.
    StopCalls();
    m_IsStart = false;
    if (m_DelayTime > 0)
        CallLater(m_DelayTime, {this, &PlotNode::Begin});
    else
        Begin();
}

void PlotNode::Begin() {
    m_IsStart = true;
    // Armed before `OnStart`, because that may complete the node at once, and `OnComplete` then
    // drops this call too.
    if (HasDuration()) CallLater(m_DurationTime, {this, &PlotNode::OnDurationEnd});
    OnStart();
    if (IsComplete()) CloseWindow();  // a script has stopped the plot on the way to the open window
}

void PlotNode::OnStop() {
    StopCalls();
    CloseWindow();
    OnCancel();
}

void PlotNode::CloseWindow() const {
    if (const char* window = GetWindow()) XUIManager::CloseWindow(window);
}

PlotModule& Plots() {
    return NeedModule<PlotModule>();
}

GameEntity* FindActor(EntityId id) {
    GameEntity* entity = id == 0 ? Entities().GetMaster() : Entities().GetEntity(id);
    return entity && !entity->IsRelease() ? entity : nullptr;
}

PlotStateComponent* FindPlotState(GameEntity* entity) {
    return entity ? entity->Get<PlotStateComponent>() : nullptr;
}

HALCYON_DESCRIBE(PlotNode) {}

}  // namespace halcyon
