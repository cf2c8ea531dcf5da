#pragma once

#include "game/play/fx/HeldSound.h"
#include "game/play/presentation/DisplayComponent.h"

namespace halcyon {

/// What a skill puts into the scene has no model: it is one effect and a sound, named by a row of the table
/// "skillAddShow". The effect stays when the display is hidden.
class EffectDisplayComponent : public DisplayComponent {
    HALCYON_CLASS(EffectDisplayComponent, DisplayComponent)
public:
    ~EffectDisplayComponent() override;
    XEffect* GetEffect() const;

protected:
    explicit EffectDisplayComponent(GameEntity& entity);

    void OnAdd() override {}  // an actor is taken only when something else is hung on it
    void OnEnd() override;
    void UpdatePosition(Vector3 position) override;

    // These need the row.
    void CreateEffect(const std::string& folder, Completion onLoaded = {});  ///< if the row names one

    void ReleaseEffect();

    const SkillAddShowCVO* m_Row = nullptr;
    HeldSound m_Sound;

private:
    Ptr<XEffect> m_Effect;
};

}  // namespace halcyon
