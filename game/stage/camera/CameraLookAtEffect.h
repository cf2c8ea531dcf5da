#pragma once

#include <optional>

#include "engine/core/Math.h"
#include "engine/tween/Tween.h"

namespace halcyon {

/// Glides the game camera to a close-up of a point, without the world's UI, and back.
class CameraLookAtEffect final : public Counted {
    HALCYON_CLASS(CameraLookAtEffect, Counted)
public:
    void LookAt(Vector3 point, float size, float seconds);
    /// From wherever it has got to, to where the first of several close-ups began. Then the camera follows
    /// again whom it followed before.
    void LookBack();
    void Stop();
    void End();  ///< the view is as it was before

private:
    struct View {
        Vector3 point;
        float size = 0;
    };
    void GlideTo(View goal, Ease ease);
    void Show(float progress);

    std::optional<View> m_Origin;
    View m_From, m_To;
    float m_Seconds = 0;
    Ref<Tween> m_Glide;  // which holds this effect
};

}  // namespace halcyon
