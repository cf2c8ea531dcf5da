#pragma once

#include "engine/scene/Transform.h"

namespace halcyon {

/// Holds the UI that floats over the world: titles, bubbles, what lies on the ground, numbers of a fight.
/// Each kind has a container of its own, so that it is drawn in one go.
class UIRoot final : public Component {
    HALCYON_CLASS(UIRoot, Component)
public:
    static Ref<UIRoot> GetInstance() { return s_Instance; }

    Ref<Transform> effectRoot;  ///< names and calls of skills
    Ref<Transform> m_FloatDigitContainer;
    Ref<Transform> m_UICameraContainer;
    Ref<Transform> m_ActorTitleContainer, m_TextContainer;    ///< titles and names
    Ref<Transform> m_DropContainer, m_DropTextContainer;      ///< what was dropped, and its labels
    Ref<Transform> m_BubbleContainer, m_BubbleTextContainer;  ///< speech, icons over heads, building states
    Ref<Transform> m_PathContainer, m_CapturePetContainer;

    template <Ref<Transform> UIRoot::*container>
    Ref<Transform> Get() const {
        return this->*container;
    }
    template <Ref<Transform> UIRoot::*container>
    void Add(Ref<Transform> part) {
        part->SetParent(this->*container, false);
    }

    /// Everything in the player's language is read anew, also what is not shown now.
    void OnLanguageChange();

protected:
    void OnCreated() override { s_Instance = this; }

private:
    static inline Ref<UIRoot> s_Instance;
    Ref<SceneObject> m_Container;  // around all that is in a language
};

}  // namespace halcyon
