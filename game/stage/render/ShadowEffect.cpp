/*
 * Fades copies of a figure and stores such copies for reuse. SetData notes the colour, OnFrame
 * dims it and at the end switches the object off. The fade never touches ShadowPool; whoever wants
 * a copy back must Add it.
 */
#include "game/stage/render/ShadowEffect.h"

#include <utility>

#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

static const int kColor = PropertyId("_Color");

void ShadowEffect::SetData(float seconds) {
    // Must come before the colour is read, or a restart would take a half-faded colour for the
    // full one.
    RestoreColor();  // of a fade that is under way
    m_Duration = seconds;
    m_Timer = 0;
    m_Renderer = GetComponent<MeshRenderer>();
    if (m_Renderer) m_Color = m_Renderer->GetMaterial()->GetColor(kColor);
}

void ShadowEffect::OnFrame() {
    m_Timer += float(Clock::Step());
    // A duration of 0 hides the object at the first step that is longer than 0, with no fading.
    if (m_Timer > m_Duration) {
        RestoreColor();
        GetObject()->SetActive(false);
    } else if (m_Renderer && m_Duration > 0) {
        // Scales the noted colour, not the present one, so the steps do not compound: after 0.5 of
        // 2 seconds, 0.75 of it is left.
        const float left = 1 - m_Timer / m_Duration;
        m_Renderer->GetMaterial()->SetColor(kColor, m_Color * Color{left, left, left, left});
    }
}

void ShadowEffect::RestoreColor() {
    // Clearing m_Renderer makes a second call harmless to a colour set since.
    if (const Ref<MeshRenderer> renderer = std::exchange(m_Renderer, nullptr))
        renderer->GetMaterial()->SetColor(kColor, m_Color);
}

HALCYON_DESCRIBE(ShadowEffect) {
    type.Setting("instanceId", &ShadowEffect::instanceId)
        .Setting("roleLeaveShadow", &ShadowEffect::roleLeaveShadow)
        .Setting("isMounting", &ShadowEffect::isMounting)
        .Method("SetData", &ShadowEffect::SetData);
}

Ptr<ShadowPool> ShadowPool::GetInstance() {
    static const Ptr<ShadowPool> instance = Make<ShadowPool>();
    return instance;
}

// The loop also pops the object it has found before it ends, so that one and the dead ones ahead
// of it leave the queue. An unknown id adds no entry.
Ref<SceneObject> ShadowPool::TackOut(int id) {
    Ref<SceneObject> object;
    if (const auto found = m_Objects.find(id); found != m_Objects.end())
        for (auto& waiting = found->second; !object && !waiting.empty(); waiting.pop_front())
            object = waiting.front();  // it may have gone with its scene
    return object;
}

HALCYON_DESCRIBE(ShadowPool) {
    type.Property("Instance", &ShadowPool::GetInstance)
        .Method("Add", &ShadowPool::Add)
        .Method("TackOut", &ShadowPool::TackOut);
}

}  // namespace halcyon
