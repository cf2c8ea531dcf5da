#include "game/graph/plot/PlotNode.h"

#include <utility>

#include "engine/object/ClassBuilder.h"
#include "framework/time/TimeFacade.h"
#include "game/graph/plot/PlotModule.h"
#include "game/play/entity/EntityAPI.h"
#include "game/play/entity/EntityModule.h"
#include "game/play/entity/PlotStateComponent.h"

namespace halcyon {

void PlotNode::OnInit() {
    Optional("delay", m_DelayTime);
    Optional("duration", m_DurationTime);
    m_IsStart = false;
    ReadSettings();
}

void PlotNode::OnStartPlay() {
    StopTimers();
    m_IsStart = false;
    if (m_DelayTime > 0)
        m_DelayTimer = TimeFacade::CallLater(m_DelayTime, {this, &PlotNode::Begin});
    else
        Begin();
}

void PlotNode::Begin() {
    m_IsStart = true;
    m_DelayTimer = -1;
    if (HasDuration())
        m_DurationTimer = TimeFacade::CallLater(m_DurationTime, {this, &PlotNode::EndDuration});
    OnStart();
}

void PlotNode::EndDuration() {
    m_DurationTimer = -1;
    OnDurationEnd();
}

void PlotNode::OnStop() {
    StopTimers();
    OnCancel();
}

void PlotNode::StopTimers() {
    for (int* timer : {&m_DelayTimer, &m_DurationTimer})
        if (*timer > 0) TimeFacade::StopTimer(std::exchange(*timer, -1));
}

PlotModule& Plots() {
    return NeedModule<PlotModule>();
}

GameEntity* FindActor(EntityId id) {
    GameEntity* entity = id == 0 ? EntityAPI::GetMaster() : EntityAPI::GetEntity(id);
    return entity && !entity->IsRelease() ? entity : nullptr;
}

PlotStateComponent* FindPlotState(GameEntity* entity) {
    return entity ? entity->Get<PlotStateComponent>() : nullptr;
}

HALCYON_DESCRIBE(PlotNode) {}

}  // namespace halcyon
