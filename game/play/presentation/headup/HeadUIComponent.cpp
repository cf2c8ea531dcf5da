/*
 * Keeps the requested templates by type and loads the one of the highest type into a container of
 * its own. Put, Remove and RemoveAll change the map and call Rebuild where the shown content may
 * be affected. Rebuild empties the container, fills it again and passes the new wish to the base
 * class, whose calls to OnShow and OnHide only switch the container on and off. A click comes back
 * with the type that is current at that moment.
 */
#include "game/play/presentation/headup/HeadUIComponent.h"

#include "assets/facade/ResFacade.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"
#include "framework/pointer/XUIEventListener.h"
#include "game/play/parts/ActorInteractableComponent.h"
#include "ui/hud/UIRoot.h"

namespace halcyon {

void OverheadComponent::Put(int type, const std::string& path) {
    if (!IsEnabled() || IsRelease() || type < 1) return;
    // A known type takes the new path, and an equal path ends here without a reload. With 1 and 3
    // stored, a new path for 1 is only kept for later, since 3 still shows.
    const auto [known, isNew] = m_Paths.try_emplace(type, path);
    if (!isNew && std::exchange(known->second, path) == path) return;
    if (type == GetCurrentType()) Rebuild();
}

void OverheadComponent::Remove(int type) {
    // The type is already gone here, so it was the one on show if it lies above the current one.
    // Of 1 and 3, taking 3 leaves 1 and rebuilds, while taking 1 leaves 3 and does not. After the
    // last one the current type is 0.
    if (m_Paths.erase(type) && type > GetCurrentType()) Rebuild();
}

void OverheadComponent::RemoveAll() {
    m_Paths.clear();
    if (m_Container) Rebuild();
}

void OverheadComponent::Rebuild() {
    if (!m_Container) {
        m_Container = SceneObject::New(m_ContainerName, TypeOf<RectTransform>());
        m_Container->SetLayer(Layer::WorldUI);
        m_Container->SetActive(false);
        UIRoot::GetInstance()->Add<&UIRoot::m_BubbleContainer>(m_Container->GetTransform());
    }
    for (const Transform* old : std::vector(m_Container->GetTransform()->Children())) {
        old->Owner()->SetActive(false);  // else it would be drawn once more
        old->Owner()->Destroy();
    }
    // The path is copied because loading can run a script that removes the entity, and OnRelease
    // would then clear the map under a reference.
    if (!m_Paths.empty()) Fill(std::string(m_Paths.rbegin()->second));
    Switch(m_IsOn);
}

void OverheadComponent::Fill(const std::string& path) {
    const Ref<SceneObject> content = path.empty() ? nullptr : ResFacade::LoadGameObjectByPath(path);
    if (!content) return;
    if (!m_Container) return content->Destroy();  // a script of its own has removed the entity
    content->GetTransform()->SetParent(m_Container->GetTransform(), false);
    content->GetTransform()->SetLocalPosition({});
    for (const Ref<Graphic>& graphic : content->GetComponentsInChildren<Graphic>(true))
        if (graphic->IsHittable())
            XUIEventListener::Get(graphic->GetObject())->onClick = {this, &OverheadComponent::OnClicked};
}

void OverheadComponent::Switch(bool isOn) {
    m_IsOn = isOn;
    Want(isOn && !m_Paths.empty());
}

FloatingComponent::Parts OverheadComponent::OnShow() {
    m_Container->SetActive(true);
    return {m_Container->GetTransform()};
}

void OverheadComponent::OnHide() {
    m_Container->SetActive(false);
}

void OverheadComponent::OnRelease() {
    // This goes first, while the container exists: it withdraws the wish through Rebuild and
    // Switch, and the OnHide that may follow uses the container.
    RemoveAll();
    if (m_Container) std::exchange(m_Container, nullptr)->Destroy();
}

// ---- Icons ------------------------------------------------------------------------------------------------

void HeadUIComponent::OnClick(int type) {
    if (IsRelease()) return;
    if (auto* actor = GetEntity().Get<ActorInteractableComponent>()) actor->HandleUIAction(type);
}

HALCYON_DESCRIBE(OverheadComponent) {}

HALCYON_DESCRIBE(HeadUIComponent) {
    using Self = HeadUIComponent;
    type.Constructor<GameEntity&>()
        .Property("IsShow", &Self::IsShow)
        .Method("AddHeadTopIcon", &Self::AddHeadTopIcon)
        .Method("RemoveHeadTopIcon", &Self::RemoveHeadTopIcon)
        .Method("RemoveAllHeadTopIcon", &Self::RemoveAllHeadTopIcon)
        .Method("SetVisibleByPlot", &Self::SetVisibleByPlot);
}

HALCYON_DESCRIBE(SpecialEffectComponent) {
    using Self = SpecialEffectComponent;
    type.Constructor<GameEntity&>()
        .Method("AddSpecialEffect", &Self::AddSpecialEffect)
        .Method("RemoveSpecialEffect", &Self::RemoveSpecialEffect)
        .Method("RemoveAllSpecialEffect", &Self::RemoveAllSpecialEffect)
        .Method("Show", &Self::Show)
        .Method("Hide", &Self::Hide);
}

}  // namespace halcyon
