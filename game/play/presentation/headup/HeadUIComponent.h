#pragma once

#include <map>
#include <string>

#include "engine/scene/SceneObject.h"
#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Observers.h"

namespace halcyon {

HALCYON_ENUM(HeadTopIconType, None, Common, Task, Carrier, Team, Death)
HALCYON_ENUM(ESpecialEffectType, None, Favour)

/// One thing over an entity's head. Several may be asked for, each as a template under a type; the highest
/// type shows. While it is disabled it takes no more.
class OverheadComponent : public AbstractEntityComponent, public IMoveObserver, public ILoadObserver {
    HALCYON_CLASS(OverheadComponent, AbstractEntityComponent)
protected:
    OverheadComponent(GameEntity& entity, const char* containerName)
        : Super(entity), m_ContainerName(containerName) {}

    void Put(int type, const std::string& path);
    void Remove(int type);
    void RemoveAll();
    void SetShown(bool isShown);
    virtual void OnClick(int type) {}

private:
    void OnMoving() override { UpdatePosition(); }
    void OnSyncDisplayPos() override { UpdatePosition(); }
    void OnActorLoadComplete() override { UpdatePosition(); }
    void OnDisable() override { SetShown(false); }
    void OnRelease() override;

    int GetCurrentType() const { return m_Paths.empty() ? 0 : m_Paths.rbegin()->first; }
    void Rebuild();
    void Fill(const std::string& path);
    void UpdatePosition() const;
    void OnClicked(Ref<SceneObject>) { OnClick(GetCurrentType()); }

    const char* const m_ContainerName;
    std::map<int, std::string> m_Paths;
    Ref<SceneObject> m_Container;  // from the first use on
    bool m_IsShow = true;
};

/// An icon that can be clicked: a task, a death. It hides with the entity, and during stories.
class HeadUIComponent final : public OverheadComponent, public IDisplayObserver {
    HALCYON_PART(HeadUIComponent, OverheadComponent)
public:
    explicit HeadUIComponent(GameEntity& entity) : Super(entity, "HeadIconContainer") {}

    void AddHeadTopIcon(HeadTopIconType type, const std::string& path) { Put(int(type), path); }
    void RemoveHeadTopIcon(HeadTopIconType type) { Remove(int(type)); }
    void RemoveAllHeadTopIcon() { RemoveAll(); }

    bool IsShow() const { return m_IsVisibleByActor && m_IsVisibleByPlot; }
    void SetVisibleByPlot(bool isVisible);

private:
    void OnDisplayVisibleUpdate(bool isShow) override;
    void OnClick(int type) override;
    void UpdateVisible();

    bool m_IsVisibleByActor = true, m_IsVisibleByPlot = true;
};

/// An effect, which shows whether its entity does or not.
class SpecialEffectComponent final : public OverheadComponent {
    HALCYON_PART(SpecialEffectComponent, OverheadComponent)
public:
    explicit SpecialEffectComponent(GameEntity& entity) : Super(entity, "SpecialEffectContainer") {}

    void AddSpecialEffect(ESpecialEffectType type, const std::string& path) { Put(int(type), path); }
    void RemoveSpecialEffect(ESpecialEffectType type) { Remove(int(type)); }
    void RemoveAllSpecialEffect() { RemoveAll(); }
    void Show() { SetShown(IsEnabled()); }
    void Hide() { SetShown(false); }
};

}  // namespace halcyon
