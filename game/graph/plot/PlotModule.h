#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/play/Forward.h"
#include "game/play/world/IPlotPlayer.h"
#include "online/GameBaseModule.h"

namespace halcyon {

class GraphNodeObject;

/// Plays stories ("plots"), one at a time. Its nodes change the world freely: every way out of a plot goes
/// through `EndPlot`, which puts all of it back.
class PlotModule final : public GameBaseModule, public IPlotPlayer {
    HALCYON_CLASS(PlotModule, GameBaseModule)
public:
    /// The action of a plot that is refused, missing or bad never runs.
    void PlayPlot(int plotId, bool force = false, Callback<void()> onComplete = {}) override;
    void PlayGraph(GraphNodeObject& graph,
                   Callback<void()> onComplete);  ///< the same for one that is no asset
    void StopPlot(bool callBack) override;
    bool IsPlaying() const override { return m_IsPlaying; }

    // For its nodes
    void AddEntity(GameEntity& entity);  ///< registered until the plot ends; an id that is taken is an Error
    void AddPlotEntity(GameEntity& entity);  ///< its plot state is cleared then
    void ClearPlotEntity();
    void CloseAllUI();
    bool IsUIHidden() const { return m_HiddenUI.has_value(); }
    void HideOtherPlayer();
    void ForbidJoyStickControl();
    void OpenFunction(int functionId);

private:
    /// Where the windows' history stood before the plot closed them.
    struct HiddenUI {
        int historyDepth;
        bool isRecorded = false;
    };

    void OnInit() override;
    void OnDestroy() override { StopPlot(false); }
    void OnEntityEnter(const Value& entity);

    void EndPlot();
    void RestoreUI();
    void RestoreOtherPlayers();
    void RestoreJoyStick();

    bool m_IsPlaying = false, m_IsHideOtherPlayer = false;
    bool m_IsEnding = false;
    unsigned m_PlotCount = 0;
    std::optional<HiddenUI> m_HiddenUI;
    int m_PlayersErrand = 0;                      // which he had when the plot began
    std::optional<bool> m_RecordJoyStickControl;  // none without an own player
    Callback<void()> m_CompleteCallback;
    Callback<void()> m_StartAfterEnd;  // a plot that was asked for in the middle of an end
    std::vector<Ref<GameEntity>> m_CreateEntityList, m_PlotEntityList;
};

}  // namespace halcyon
