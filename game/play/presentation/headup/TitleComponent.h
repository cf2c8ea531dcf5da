#pragma once

#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Observers.h"
#include "game/play/presentation/headup/HealthBar.h"
#include "game/play/presentation/headup/TitlePlate.h"
#include "game/stage/avatar/BoneEnum.h"

namespace halcyon {

/// The name at an entity's feet, and what goes with it. It shows while four votes agree, and holds its
/// objects no longer than that.
class TitleComponent : public AbstractEntityComponent {
    HALCYON_PART(TitleComponent, AbstractEntityComponent)
public:
    bool IsShow() const { return m_Vetoes == 0; }
    void SetVisibleByActor(bool isVisible) { Vote(kActor, isVisible); }  ///< the display's; no at first
    void SetVisibleByPlot(bool isVisible) { Vote(kPlot, isVisible); }
    void SetVisibleByRide(bool isVisible) { Vote(kRide, isVisible); }
    void SetVisibleBySetting(bool isVisible) { Vote(kSetting, isVisible); }

    virtual void UpdateInfo() {}  ///< the entity's name or level may be another one
    virtual void OnLanguageChange() {}

protected:
    /// The templates of a kind of title.
    struct Look {
        std::string_view pictures, texts;
    };
    TitleComponent(GameEntity& entity, Look look) : Super(entity), m_Look(look) {}

    void OnRelease() override { Hide(); }

    virtual void Show() { Init(); }  ///< at every vote that leaves it shown
    virtual void Hide();
    bool Init();                ///< takes the objects unless it has them; false without the templates
    virtual void OnInit() = 0;  ///< fills them
    void UpdatePosition() const;
    virtual Vector3 GetOffset() const = 0;  ///< from the entity
    Vector3 GetBoneOffset(BoneEnum bone) const;

    TitlePlate m_Plate;

private:
    enum Voter : unsigned { kActor = 1, kPlot = 2, kRide = 4, kSetting = 8 };
    void Vote(Voter voter, bool isVisible);

    const Look m_Look;
    unsigned m_Vetoes = kActor;
    bool m_LacksTemplates = false;  // so that they are not asked for in every frame
};

/// A title with a bar of hit points.
class HealthTitleComponent : public TitleComponent, public IPropObserver {
    HALCYON_CLASS(HealthTitleComponent, TitleComponent)
protected:
    HealthTitleComponent(GameEntity& entity, Look look, bool hidesScratches = false)
        : Super(entity, look), m_Bar(hidesScratches) {}

    void OnInit() override;
    void Hide() override;
    void OnHPChange() override { UpdateHp(); }
    void UpdateHp();

    bool IsHurt() const;
    /// For those that show only now and then. They keep their objects in between, which spares the pools.
    void SetContentShown(bool isShown);

private:
    HealthBar m_Bar;
    bool m_IsContentShow = false;
};

}  // namespace halcyon
