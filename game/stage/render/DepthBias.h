#pragma once

#include "engine/asset/Curve.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

namespace halcyon {

/// Hands a curve over 0…1 to the shader of the renderer beside it, as the texture _DepthBiasMap. It is baked
/// once, when the component is first switched on, and goes with it. This one sets it in the shared material.
class DepthBias : public Component {
    HALCYON_CLASS(DepthBias, Component)
public:
    Curve depthBias;

protected:
    virtual void Apply(const Ptr<Texture>& map);
    void OnEnabled() override;
    void OnDestroyed() override;

private:
    Ptr<Texture> m_Map;
};

/// The same for its own renderer alone: skeletons share their materials.
class SkelDepthBias final : public DepthBias {
    HALCYON_CLASS(SkelDepthBias, DepthBias)
protected:
    void Apply(const Ptr<Texture>& map) override;
};

}  // namespace halcyon
