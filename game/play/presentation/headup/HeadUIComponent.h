#pragma once

#include <map>
#include <string>

#include "game/play/presentation/headup/FloatingComponent.h"

namespace halcyon {

HALCYON_ENUM(HeadTopIconType, None, Common, Task, Carrier, Team, Death)
HALCYON_ENUM(ESpecialEffectType, None, Favour)

/// One thing over an entity's head. Several may be asked for, each as a template under a type; the highest
/// type shows. While it is disabled it takes no more.
class OverheadComponent : public FloatingComponent {
    HALCYON_CLASS(OverheadComponent, FloatingComponent)
protected:
    OverheadComponent(GameEntity& entity, const char* containerName, unsigned heeds)
        : Super(entity, {.heeds = heeds}), m_ContainerName(containerName) {}

    void Put(int type, const std::string& path);
    void Remove(int type);
    void RemoveAll();
    void Switch(bool isOn);
    virtual void OnClick(int type) {}

private:
    void OnRelease() override;
    Parts OnShow() override;
    void OnHide() override;

    int GetCurrentType() const { return m_Paths.empty() ? 0 : m_Paths.rbegin()->first; }
    void Rebuild();
    void Fill(const std::string& path);
    void OnClicked(Ref<SceneObject>) { OnClick(GetCurrentType()); }

    const char* const m_ContainerName;
    std::map<int, std::string> m_Paths;
    Ref<SceneObject> m_Container;  // from the first use on
    bool m_IsOn = true;
};

/// An icon that can be clicked: a task, a death. It hides with the entity, and during stories.
class HeadUIComponent final : public OverheadComponent {
    HALCYON_PART(HeadUIComponent, OverheadComponent)
public:
    explicit HeadUIComponent(GameEntity& entity)
        : Super(entity, "HeadIconContainer", Anchor::Unseen | Anchor::Story) {}

    void AddHeadTopIcon(HeadTopIconType type, const std::string& path) { Put(int(type), path); }
    void RemoveHeadTopIcon(HeadTopIconType type) { Remove(int(type)); }
    void RemoveAllHeadTopIcon() { RemoveAll(); }

    void SetVisibleByPlot(bool isVisible) { SetVisible(Anchor::Story, isVisible); }

private:
    void OnClick(int type) override;
};

/// An effect, which shows whether its entity does or not.
class SpecialEffectComponent final : public OverheadComponent {
    HALCYON_PART(SpecialEffectComponent, OverheadComponent)
public:
    explicit SpecialEffectComponent(GameEntity& entity) : Super(entity, "SpecialEffectContainer", 0) {}

    void AddSpecialEffect(ESpecialEffectType type, const std::string& path) { Put(int(type), path); }
    void RemoveSpecialEffect(ESpecialEffectType type) { Remove(int(type)); }
    void RemoveAllSpecialEffect() { RemoveAll(); }
    void Show() { Switch(true); }
    void Hide() { Switch(false); }
};

}  // namespace halcyon
