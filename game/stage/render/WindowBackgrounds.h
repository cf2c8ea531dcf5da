#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/RawImage.h"
#include "ui/widget/XBaseComponent.h"

// What windows lay behind their content.
namespace halcyon {

class XUIManager;

/// Draws nothing, and keeps pointers from what lies below.
class XUIBGAlpha final : public Image {
    HALCYON_CLASS(XUIBGAlpha, Image)
protected:
    void BuildMesh(GraphicMesh& mesh) override { mesh.Clear(); }
};

/// Asks for a snapshot (see Blur.h) whenever it is switched on or gets another size, and hears of all that
/// follow. All share one request, which ends with the last of them that waits for it.
class BlurredBackground : public RawImage {
    HALCYON_CLASS(BlurredBackground, RawImage)
public:
    void OnRefresh();  ///< there is a new snapshot

protected:
    /// Unless overridden: unseen at first, then the newest snapshot of the screen.
    virtual void Prepare(XUIManager& manager);
    virtual void Show(XUIManager& manager);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnRectChanged() override;

private:
    void Ask();
    void SetWaiting(bool waits);

    static inline int s_Waiting = 0;
    bool m_IsWaiting = false;  // for its first snapshot
};

/// The screen, following every later snapshot.
class XUIBGUIBlur final : public BlurredBackground {
    HALCYON_CLASS(XUIBGUIBlur, BlurredBackground)
};

/// The screen as it was when this one came, in a copy of its own.
class XUIBGUIBlurNoRefresh final : public BlurredBackground {
    HALCYON_CLASS(XUIBGUIBlurNoRefresh, BlurredBackground)
protected:
    void Prepare(XUIManager& manager) override;
    void Show(XUIManager& manager) override;
    void OnDisabled() override;

private:
    void DropCopy();

    Ptr<Texture> m_Copy;
};

/// The world alone; the whole screen when a window is open on the layer PopUp.
class XUIBGScreenShot final : public BlurredBackground {
    HALCYON_CLASS(XUIBGScreenShot, BlurredBackground)
protected:
    void OnEnabled() override;
    void Prepare(XUIManager& manager) override;
    void Show(XUIManager& manager) override;

private:
    bool m_IsUIBlur = false;
};

HALCYON_ENUM_AS(EOccludeType, "XOcclude.EOccludeType", Node, Screenshot, Alpha)

/// A widget that becomes one of these when it is set up.
class XOcclude final : public XBaseComponent {
    HALCYON_CLASS(XOcclude, XBaseComponent)
public:
    EOccludeType currentType = EOccludeType::Node;
    Ptr<Material> blurmater;  ///< of the screenshot

protected:
    void OnInitComponent() override;
};

}  // namespace halcyon
