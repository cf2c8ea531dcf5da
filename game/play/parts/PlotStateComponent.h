#pragma once

#include <string>
#include <vector>

#include "game/play/entity/AbstractEntityComponent.h"

namespace halcyon {

/// The look that a story, or a scene object's row, gives an entity. It lasts until `Clear`.
class PlotStateComponent final : public AbstractEntityComponent {
    HALCYON_PART(PlotStateComponent, AbstractEntityComponent)
public:
    explicit PlotStateComponent(GameEntity& entity);
    ~PlotStateComponent() override;

    int GetState() const { return m_State; }  ///< -1 before the first
    void SetState(int state);                 ///< another one ends the effects
    /// With `ignoreCondition` a scene object shows whatever the condition of its row says.
    void SetVisible(bool visible, bool ignoreCondition);
    bool IgnoresCondition() const { return m_IgnoresCondition; }
    Ptr<XEffect> PlayEffect(const std::string& effectPath, bool autoDestroy);  ///< nothing for an empty cell
    void PlayAnimation(const std::string& animationName, bool isLoop, float mixDuration, float startPosition);
    const std::string& GetPlayingAnimation() const { return m_PlayingAnimation; }  ///< the last one
    std::string GetLoopName() const { return m_IsLoop ? m_PlayingAnimation : std::string(); }
    void EndLoop() { m_IsLoop = false; }  ///< something else has taken its place
    void PlayEmotion(int emoteId, float delayTime, float lastTime);
    void Clear();

private:
    void OnRelease() override { Clear(); }
    void ReleaseEffects();

    int m_State = -1;
    bool m_IgnoresCondition = false;
    std::vector<Ptr<XEffect>> m_Effects;
    std::string m_PlayingAnimation;
    bool m_IsLoop = false;
};

}  // namespace halcyon
