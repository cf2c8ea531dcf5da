#include <algorithm>

#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"

namespace halcyon {

struct CameraExtensions {
    HALCYON_PLAIN(CameraExtensions)
};

/// How far the far plane reaches along the world's x and z axes, for a camera turned like the transform.
static Vector2 FarClipSize(Ref<Camera> camera, Ref<Transform> transform) {
    const Matrix4 toWorld = (transform ? transform : camera->GetTransform())->GetLocalToWorld();
    Vector3 least{1e30f, 0, 1e30f}, most = -least;
    for (Vector3 corner : camera->GetFarCorners()) {
        const Vector3 p = toWorld.Direction(corner);
        least = {std::min(least.x, p.x), 0, std::min(least.z, p.z)};
        most = {std::max(most.x, p.x), 0, std::max(most.z, p.z)};
    }
    return {most.x - least.x, most.z - least.z};
}

HALCYON_DESCRIBE(CameraExtensions) {
    type.Extension("FarClipSize", &FarClipSize, nullptr);
}

}  // namespace halcyon
