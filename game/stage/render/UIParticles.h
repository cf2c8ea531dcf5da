#pragma once

#include <vector>

#include "framework/transform/ObjectOrComponent.h"

// Particles in windows.
namespace halcyon {

class Canvas;
class ParticleSystem;

/// Where the sorting layer of such particles comes from: no canvas, the nearest one above, or the one that
/// was set. Without a canvas it is the layer Top, at order 4000.
HALCYON_ENUM(CanvasBindType, Default, RelativeParent, CustomBind)

/// Puts the built-in particles "Prefab/TestParticle" under its object, after a delay.
class UIParticleEffect final : public Component {
    HALCYON_CLASS(UIParticleEffect, Component)
public:
    void CreatEffect();  ///< the following three
    void Init();         ///< settles layer and order
    void Creat();
    void BindScale();

    int m_EffectId = 0;  ///< only kept
    bool m_StaticLayer = false;
    CanvasBindType m_CanvasBindType = CanvasBindType::Default;
    int m_SortLayerId = 0, m_OrderLayer = 0;
    Ref<Canvas> m_RelativeCanvas;
    float m_Delay = 0;

protected:
    void OnCreated() override { CallLater(m_Delay, {this, &UIParticleEffect::CreatEffect}); }
};

class EffectHelper {
    HALCYON_PLAIN(EffectHelper)
    static Ref<UIParticleEffect> CreatEffect(int particleId, ObjectOrComponent parent, int bindType,
                                             int orderLayer);
};

/// On the root of a template of particles.
class RuntimeParticle final : public Component {
    HALCYON_CLASS(RuntimeParticle, Component)
public:
    void SetLayer(int sortingLayer, int order);  ///< of all below it

    // They play for as long as they are active.
    void Play() {}
    void Pause() {}
};

/// Shrinks the particles below it on screens that are narrower than 16 : 9.
class ScaleParticles final : public Component {
    HALCYON_CLASS(ScaleParticles, Component)
public:
    void CacheParticleScale();  ///< notes the sizes of those that it does not know yet
    void ResetParticleScale();

protected:
    void OnCreated() override;

private:
    struct Original {
        Ref<ParticleSystem> system;
        float startSize, lengthScale, velocityScale;
    };
    std::vector<Original> m_Originals;
};

/// Lets the particles below it show only inside a Mask.
class UIParticleMask final : public Component {
    HALCYON_CLASS(UIParticleMask, Component)
public:
    void SetMaskMaterial();
    void ResetMaskMaterial();  ///< they show everywhere again

protected:
    void OnCreated() override { SetMaskMaterial(); }

private:
    void SetStencil(int value, int comparison);
};

}  // namespace halcyon
