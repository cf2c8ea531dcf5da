#pragma once

#include <string>
#include <vector>

#include "game/play/Forward.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/world/IPlotPlayer.h"
#include "online/GameBaseModule.h"

namespace halcyon {

class GraphNodeObject;

/// Plays stories ("plots"), one at a time. Its nodes change the world freely: every way out of a plot goes
/// through `PutWorldBack`.
class PlotModule final : public GameBaseModule, public IPlotPlayer {
    HALCYON_CLASS(PlotModule, GameBaseModule)
public:
    /// The action of a plot that is refused, missing or bad never runs.
    void PlayPlot(int plotId, bool force = false, Callback<void()> onComplete = {}) override;
    /// The same for one that is no asset.
    void PlayGraph(GraphNodeObject& graph, Callback<void()> onComplete);
    void StopPlot(bool callBack) override;
    bool IsPlaying() const override { return m_State == State::Playing; }
    bool IsEnding() const override { return m_State == State::Ending; }

    // For its nodes
    void AddEntity(GameEntity& entity);  ///< registered until the plot ends; an id that is taken is an Error
    void AddPlotEntity(GameEntity& entity);  ///< its plot state is cleared then
    void ClearPlotEntity();
    void NoteHeight(GameEntity& entity);  ///< it gets that back when the plot is stopped before its end
    void CloseAllUI();
    /// What these two close returns when the plot ends, if it can still be gone back to.
    void JumpWindow(const std::string& name, const Value& param);
    void HideOtherPlayer();
    void ForbidJoyStickControl();
    void OpenFunction(int functionId);

private:
    void OnInit() override;
    void OnDestroy() override { StopPlot(false); }
    void OnEntityEnter(const Value& entity);

    void PutWorldBack();
    void RestoreHeights();
    void RestoreHeadUps();
    void RestoreOtherPlayers();
    void RestoreJoyStick();
    void RestoreWindows();

    enum class State { Idle, Playing, Ending } m_State = State::Idle;
    bool m_IsHideUI = false, m_IsHideOtherPlayer = false;
    std::vector<int> m_ClosingSteps;  // of the windows' history
    int m_PlayersErrand = 0;          // which he had when the plot began
    bool m_RecordJoyStickControl = true;
    Callback<void()> m_CompleteCallback;
    std::vector<Ref<GameEntity>> m_CreateEntityList, m_PlotEntityList;
    std::vector<std::pair<Ref<GameEntity>, MoveComponent::Height>> m_Heights;  // from before
};

}  // namespace halcyon
