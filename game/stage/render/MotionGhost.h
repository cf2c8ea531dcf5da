#pragma once

#include <vector>

#include "engine/render/MeshRenderer.h"

namespace halcyon {

/// Leaves fading afterimages of a mesh while that moves. Switching it off drops them.
class MotionGhost final : public Component {
    HALCYON_CLASS(MotionGhost, Component)
public:
    void SetMesh(Ref<Transform> target);  ///< an object with a MeshRenderer

    bool openMotionGhost = false;  ///< off: those that are there still fade
    float durationTime = 0;        ///< unscaled seconds that each one lives
    float spawnTimeInterval = 0;   ///< seconds of movement between two
    Color ghostColor{0, 0, 0, 0};
    float fadeOutSpeed = 1.5f;  ///< alpha a second

protected:
    void OnFrame() override;
    void OnDisabled() override { m_Ghosts.clear(); }

private:
    struct Ghost {
        Ptr<Mesh> mesh;
        Ptr<Material> material;
        Matrix4 toWorld;
        double beginTime;
    };

    void DrawGhosts();
    bool AddGhost();

    Ref<Transform> m_Target;
    Ref<MeshRenderer> m_Renderer;
    Vector3 m_LastPosition;
    float m_SpawnTimer = 0;
    std::vector<Ghost> m_Ghosts;  // the oldest first
};

}  // namespace halcyon
