#pragma once

#include "engine/scene/Transform.h"
#include "game/play/fx/EffectFx.h"
#include "game/play/fx/PooledEffect.h"

namespace halcyon {

/// An effect at one place, in the world or in a window. What is set before its instance has come is applied
/// then. Places are local to the parent.
class PlacedEffect : public PooledEffect {
    HALCYON_CLASS(PlacedEffect, PooledEffect)
public:
    void SetParent(Ref<Transform> parent);
    virtual void setAutoDestroy(bool autoDestroy) { m_AutoDestroy = autoDestroy; }

    // These need the instance.
    void setActive(bool visible);
    void clearParticleSystem();
    Ref<EffectFx> getResource() const { return GetInstance() ? m_EffectFx : nullptr; }
    BoneEnum getHangBone() const;

    Ref<DebugEffect> GetDebugEffect() const { return m_DebugEffect; }
    void SetDebugEffect(Ref<DebugEffect> mirror);

protected:
    using Super::Super;

    Ref<Transform> GetNode() const;  ///< of the instance
    /// Reads its settings, and puts it below its parent at its position.
    void Adopt(SceneObject& instance);
    void LowerRenderQueue();
    void ShowTimeLeft() {
        if (m_DebugEffect) m_DebugEffect->effectTime = m_LifeTime - m_Age;
    }

    /// What is switched on in the instance, also while that which it hangs on is hidden.
    template <class T, class Visit>
    void ForEachActive(const Visit& visit) {
        if (const Ref<Transform> root = GetNode())
            root->Walk([&](Transform& node) {
                if (!node.Owner()->IsActiveSelf()) return false;
                for (Component* component : node.Owner()->Components())
                    if (T* found = ComponentAs<T>(component)) visit(*found);
                return true;
            });
    }

    Ref<Transform> m_Parent;
    Vector3 m_Position, m_Scale{1, 1, 1};

private:
    Ref<EffectFx> m_EffectFx;
    Ref<DebugEffect> m_DebugEffect;
};

}  // namespace halcyon
