/*
 * Two components that size images by polling each frame. One compares its target's size with the
 * size last applied, the other the image's sprite with the last one seen, and both act only on a
 * change.
 */
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"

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
    // The target's size at the last refresh, without the margin.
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

void XImageFitterWithTarget::OnFirstFrame() {
    // Has to come before Refresh, which gives up without an image.
    if (!m_Image) m_Image = GetComponent<Image>();
    if (!m_Target) Log::Error("目标为空");
    Refresh();
}

void XImageFitterWithTarget::Refresh() {
    if (!m_Image || !m_Target) {
        Log::Error(Format("请检查，目标Text是否为null：{0},目标Image是否为null:{1}",
                          Value(m_Target).ToString(), Value(m_Image).ToString()));
        return;
    }
    // A target without a rectangle leaves the last size in place. One of 200 by 40 makes the image
    // 206 by 46 with the default margin.
    if (const RectTransform* target = m_Target->GetTransform()->AsRect()) m_LastSize = target->GetSize();
    m_Image->GetRectTransform().SetSizeDelta(m_LastSize + m_Margin);
}

void XImageFitterWithTarget::OnFrame() {
    // Missing parts are passed over silently here, since Refresh would log an error on every
    // frame.
    const RectTransform* target = m_Image && m_Target ? m_Target->GetTransform()->AsRect() : nullptr;
    if (target && !Near(target->GetSize(), m_LastSize)) Refresh();
}

HALCYON_DESCRIBE(XImageFitterWithTarget) {
    type.Setting("image", &XImageFitterWithTarget::m_Image)
        .Setting("targets", &XImageFitterWithTarget::m_Target)
        .Setting("sizeOffset", &XImageFitterWithTarget::m_Margin)
        .Method("Refresh", &XImageFitterWithTarget::Refresh);
}

void XAutoNativeImageHandler::OnLateFrame() {
    // A size set by other code stays until the sprite changes. Taking the sprite away counts as a
    // change too.
    if (!m_Image || m_Image->GetSprite() == m_Seen) return;
    m_Seen = m_Image->GetSprite();
    m_Image->SetNativeSize();
}

HALCYON_DESCRIBE(XAutoNativeImageHandler) {
    type.Stored("m_image", &XAutoNativeImageHandler::m_Image);
}

}  // namespace halcyon
