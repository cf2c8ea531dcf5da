#pragma once

#include "engine/core/Math.h"
#include "engine/tween/Tween.h"

namespace halcyon {

/// Glides the game camera to a close-up of a point, without the world's UI, and back.
class CameraLookAtEffect final : public Counted {
    HALCYON_CLASS(CameraLookAtEffect, Counted)
public:
    void LookAt(Vector3 point, float size, float seconds);
    /// From wherever it has got to. At the end the camera follows again whom it followed before.
    void LookBack();
    void Stop();

private:
    struct View {
        Vector3 point;
        float size = -1;
    };
    void GlideTo(View goal, Ease ease);
    void Show(float progress);
    void OnBack();

    View m_From, m_To;  // without a size in the first there is no way back
    float m_Seconds = 0;
    Ref<Tween> m_Glide;  // which holds this effect
};

}  // namespace halcyon
