#pragma once

#include <deque>
#include <unordered_map>

#include "engine/render/MeshRenderer.h"

namespace halcyon {

/// Fades a left-behind copy of a figure to nothing, then hides it with its colour restored.
class ShadowEffect final : public Component {
    HALCYON_CLASS(ShadowEffect, Component)
public:
    void SetData(float seconds);  ///< begins the fade

    // Kept for whoever made the copy.
    int instanceId = 0;
    Ref<Component> roleLeaveShadow;
    bool isMounting = false;

protected:
    void OnFrame() override;

private:
    void RestoreColor();

    Ref<MeshRenderer> m_Renderer;  // while it fades
    Color m_Color;                 // before that
    float m_Duration = 0, m_Timer = 0;
};

/// Such copies by an id, to be used again in the order in which they came.
class ShadowPool final : public Counted {
    HALCYON_CLASS(ShadowPool, Counted)
public:
    static Ptr<ShadowPool> GetInstance();

    void Add(Ref<SceneObject> object, int id) { m_Objects[id].push_back(object); }
    Ref<SceneObject> TackOut(int id);  ///< nothing when there is none

private:
    std::unordered_map<int, std::deque<Ref<SceneObject>>> m_Objects;
};

}  // namespace halcyon
