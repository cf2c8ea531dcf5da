#pragma once

#include "framework/events/CallOwner.h"
#include "game/graph/runtime/GraphNode.h"
#include "game/play/Forward.h"

namespace halcyon {

class PlotModule;

/// A node of a story. Its work (`OnStart`) begins after "delay" seconds; "duration" seconds later comes
/// `OnDurationEnd`. Its timed calls and listeners (see CallOwner) end with its play. A kind reads its own
/// settings in `ReadSettings`, and gives back what it holds in `OnCancel`.
class PlotNode : public GraphNode, protected CallOwner {
    HALCYON_CLASS(PlotNode, GraphNode)
protected:
    virtual void ReadSettings() {}
    virtual void OnStart() {}
    virtual void OnDurationEnd() {}
    virtual void OnCancel() {}  ///< it was stopped, perhaps before its work began
    /// The window in which it asks the player. It closes with a stop.
    virtual const char* GetWindow() const { return nullptr; }

    bool HasStarted() const { return m_IsStart; }
    float GetDuration() const { return m_DurationTime; }
    bool HasDuration() const { return m_DurationTime > 0; }

private:
    void OnInit() final;
    void OnStartPlay() final;
    void OnStop() final;
    void OnComplete() final { StopCalls(); }

    void Begin();
    void CloseWindow() const;

    float m_DelayTime = 0, m_DurationTime = 0;
    bool m_IsStart = false;
};

// What the kinds share.
constexpr const char *kMaskWindow = "UI_Mask", *kSkipWindow = "UI_PlotSkip";

PlotModule& Plots();
GameEntity* FindActor(EntityId id);  ///< 0 is the own player; nothing for one that is not in the scene
PlotStateComponent* FindPlotState(GameEntity* entity);  ///< nothing without either

}  // namespace halcyon
