#pragma once

#include "engine/ui/Image.h"

namespace halcyon {

/// Keeps a background as large as what lies on it, a text say, and a little larger.
class XImageFitterWithTarget final : public Component {
    HALCYON_CLASS(XImageFitterWithTarget, Component)
public:
    void Refresh();

protected:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    Ref<Image> m_Image;  // its own unless set
    Ref<SceneObject> m_Target;
    Vector2 m_Margin{6, 6};
    Vector2 m_LastSize;
};

/// Gives an image the size of each new sprite.
class XAutoNativeImageHandler final : public Component {
    HALCYON_CLASS(XAutoNativeImageHandler, Component)
protected:
    void OnLateFrame() override;

private:
    Ref<Image> m_Image;
    Ptr<Sprite> m_Seen;
};

}  // namespace halcyon
