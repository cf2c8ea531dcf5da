/*
 * Binds the HUD's containers to the names under which they are stored and called, and reads
 * localized widgets anew when the language changes. The refresh walks two trees, the general
 * container and the bubbles, and goes through them once for each kind of widget.
 */
#include "ui/hud/UIRoot.h"

#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "ui/localization/LocalizedWidgets.h"
#include "ui/localization/XLocalizedSkel.h"

namespace halcyon {

// The kinds are searched for by their own type, so a further kind of localized widget needs its
// own call in OnLanguageChange.
template <class Localized>
static void RefreshAll(SceneObject& container) {
    // The argument true includes inactive objects, which would otherwise show the former language
    // when they appear.
    for (const Ref<Localized>& each : container.GetComponentsInChildren<Localized>(true))
        each->Refresh();
}

void UIRoot::OnLanguageChange() {
    // Taken separately, so bubbles are refreshed wherever their container hangs. If it is not set,
    // the loop skips the null.
    const Ref<SceneObject> bubbles = m_BubbleContainer ? m_BubbleContainer->GetObject() : nullptr;
    for (const Ref<SceneObject>& container : {m_Container, bubbles}) {
        if (!container) continue;
        RefreshAll<XStaticText>(*container);
        RefreshAll<XLocalizedImage>(*container);
        RefreshAll<XLocalizedSkel>(*container);
    }
}

HALCYON_DESCRIBE(UIRoot) {
    // The stored name and the field can differ: m_UIContainer fills m_Container. Renaming a string
    // here would cut the field off from stored data.
    type.Stored("effectRoot", &UIRoot::effectRoot)
        .Stored("m_UIContainer", &UIRoot::m_Container)
        .Stored("m_FloatDigitContainer", &UIRoot::m_FloatDigitContainer)
        .Stored("m_UICameraContainer", &UIRoot::m_UICameraContainer)
        .Stored("m_ActorTitleContainer", &UIRoot::m_ActorTitleContainer)
        .Stored("m_TextContainer", &UIRoot::m_TextContainer)
        .Stored("m_DropContainer", &UIRoot::m_DropContainer)
        .Stored("m_DropTextContainer", &UIRoot::m_DropTextContainer)
        .Stored("m_BubbleContainer", &UIRoot::m_BubbleContainer)
        .Stored("m_BubbleTextContainer", &UIRoot::m_BubbleTextContainer)
        .Stored("m_PathContainer", &UIRoot::m_PathContainer)
        .Stored("m_CapturePetContainer", &UIRoot::m_CapturePetContainer);

    // Getters and adders are instances of two templates, with the field chosen at compile time. A
    // new container therefore needs its field, a stored name above and its instances here, but no
    // new method body.
    type.Method("GetInstance", &UIRoot::GetInstance)
        .ReadOnly("effectRoot", &UIRoot::effectRoot)
        .Method("GetFloatDigitContainer", &UIRoot::Get<&UIRoot::m_FloatDigitContainer>)
        .Method("GetUICameraContainer", &UIRoot::Get<&UIRoot::m_UICameraContainer>)
        .Method("GetTitleContainer", &UIRoot::Get<&UIRoot::m_ActorTitleContainer>)
        .Method("GetTextContainer", &UIRoot::Get<&UIRoot::m_TextContainer>)
        .Method("GetCaptruePetContainer", &UIRoot::Get<&UIRoot::m_CapturePetContainer>)
        .Method("AddActorTitle", &UIRoot::Add<&UIRoot::m_ActorTitleContainer>)
        .Method("AddTextContent", &UIRoot::Add<&UIRoot::m_TextContainer>)
        .Method("AddBubbleContent", &UIRoot::Add<&UIRoot::m_BubbleContainer>)
        .Method("AddBubbleTextContent", &UIRoot::Add<&UIRoot::m_BubbleTextContainer>)
        .Method("AddDropContent", &UIRoot::Add<&UIRoot::m_DropContainer>)
        .Method("AddDropTextContent", &UIRoot::Add<&UIRoot::m_DropTextContainer>)
        .Method("AddPathContent", &UIRoot::Add<&UIRoot::m_PathContainer>)
        .Method("OnLanguageChange", &UIRoot::OnLanguageChange);
}

}  // namespace halcyon
