#pragma once

#include "game/play/presentation/EffectDisplayComponent.h"

namespace halcyon {

/// Trigger areas, the server's bullets and circle walls. The effect comes with the first show.
class TriggerDisplayComponent final : public EffectDisplayComponent {
    HALCYON_CLASS(TriggerDisplayComponent, EffectDisplayComponent)
public:
    explicit TriggerDisplayComponent(GameEntity& entity) : Super(entity) {}

    void SetAddShowId(int addShowId);

    bool IsShow() const override { return m_IsInAOI && m_IsVisibleByPlot && m_IsVisibleBySetting; }
    void OnStartMove() override {}
    void OnEndMove() override {}

private:
    void LoadAvatarObject() override;
};

}  // namespace halcyon
