#pragma once

#include "engine/render/CommandList.h"

namespace halcyon {

class Camera;

/// The way of a camera's picture to its target: blur along the camera's movement, edge smoothing, then the
/// change of size. What is switched off costs nothing.
class PostProcessing {
public:
    /// Targets may be the same; none is the screen.
    void Apply(Camera& camera, bool usesVolume, Ptr<RenderTexture> picture, const Ptr<RenderTexture>& target);

private:
    Ptr<Material> m_Material;
    CommandList m_Commands{"PostProcessing"};
};

}  // namespace halcyon
