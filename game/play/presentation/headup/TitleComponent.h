#pragma once

#include "game/play/entity/Observers.h"
#include "game/play/presentation/headup/FloatingComponent.h"
#include "game/play/presentation/headup/HealthBar.h"
#include "game/play/presentation/headup/TitlePlate.h"

namespace halcyon {

/// The name at an entity's feet, and what goes with it. It holds its objects no longer than it shows.
class TitleComponent : public FloatingComponent {
    HALCYON_PART(TitleComponent, FloatingComponent)
public:
    // These speak of all that floats at the entity; what is no title heeds only the first two.
    void SetVisibleByActor(bool isVisible) { SetVisible(Anchor::Unseen, isVisible); }
    void SetVisibleByPlot(bool isVisible) { SetVisible(Anchor::Story, isVisible); }
    void SetVisibleByRide(bool isVisible) { SetVisible(Anchor::Riding, isVisible); }
    void SetVisibleBySetting(bool isVisible) { SetVisible(Anchor::Setting, isVisible); }

    virtual void UpdateInfo() {}  ///< the entity's name or level may be another one
    virtual void OnLanguageChange() { UpdateInfo(); }

protected:
    /// The templates of a kind of title.
    struct Look {
        std::string_view pictures, texts;
    };
    TitleComponent(GameEntity& entity, Look look, const Spot& spot) : Super(entity, spot), m_Look(look) {
        m_Spot.isTitle = true;
    }

    Parts OnShow() final;
    void OnHide() override { m_Plate.GiveBack(); }
    Rect GetBounds() const final { return m_Plate.GetBounds(); }
    virtual void Fill() = 0;  ///< the objects have been taken

    TitlePlate m_Plate;

private:
    const Look m_Look;
};

/// A title with a bar of hit points.
class HealthTitleComponent : public TitleComponent, public IPropObserver {
    HALCYON_CLASS(HealthTitleComponent, TitleComponent)
protected:
    HealthTitleComponent(GameEntity& entity, Look look, const Spot& spot, bool hidesScratches = false)
        : Super(entity, look, spot), m_Bar(hidesScratches) {}

    void Fill() override;
    void OnHide() override;
    void OnHPChange() override { UpdateHp(); }
    void UpdateHp();
    void WantWhileHurt();

private:
    HealthBar m_Bar;
};

}  // namespace halcyon
