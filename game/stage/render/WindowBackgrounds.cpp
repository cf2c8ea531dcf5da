/*
 * Fills the backgrounds of windows with blurred snapshots. A BlurredBackground that is enabled or
 * resized prepares its look, counts itself as waiting and raises XUIManager::takeShot; when the
 * manager's RefreshCallbacks run, it stops waiting and shows the result. The subclasses change
 * only what is prepared and shown: the live picture, a private copy, or the scene without the
 * windows. The count of those waiting is shared by all of them, so that the request is withdrawn
 * only when nobody needs it any more.
 */
#include "game/stage/render/WindowBackgrounds.h"

#include <utility>

#include "engine/object/ClassBuilder.h"
#include "game/stage/camera/CameraManager.h"
#include "ui/window/XUIManager.h"

namespace halcyon {
namespace {

constexpr int kSnapshotRenderer = 4;  // the game camera's path with the SceneBlurFeature
constexpr Color kUnseen{1, 1, 1, 0}, kOpaque{1, 1, 1, 1};

}  // namespace

HALCYON_DESCRIBE(XUIBGAlpha) {}

void BlurredBackground::OnEnabled() {
    RawImage::OnEnabled();
    Ask();
    if (const Ref<XUIManager> manager = XUIManager::TryGetInstance())
        manager->RefreshCallbacks.Add({this, &BlurredBackground::OnRefresh});
}

void BlurredBackground::OnRectChanged() {
    if (IsActiveAndEnabled()) Ask();  // or it would stretch the old one
}

void BlurredBackground::Ask() {
    const Ref<XUIManager> manager = XUIManager::TryGetInstance();
    if (!manager) return;
    Prepare(*manager);
    // Raised after Prepare, which may first have to switch the camera to another renderer.
    SetWaiting(true);
    XUIManager::takeShot = true;
}

void BlurredBackground::OnDisabled() {
    RawImage::OnDisabled();
    SetWaiting(false);
    const SceneObject* parent = GetObject()->ParentObject();
    // The request is still open and its last asker is leaving, so it is taken back. The camera
    // must return to its default renderer as well, because XUIBGScreenShot may have changed it.
    if (s_Waiting == 0 && std::exchange(XUIManager::takeShot, false)) {
        if (const Ref<CameraManager> camera = CameraManager::TryGetInstance())  // it may end first
            camera->ChangeCameraRendererToDefault();
        XLogger::LogError("XUIManager.takeShot wrong: " + (parent ? parent->GetName() : ""));
    }
    if (const Ref<XUIManager> manager = XUIManager::TryGetInstance())
        manager->RefreshCallbacks.Remove({this, &BlurredBackground::OnRefresh});
}

void BlurredBackground::SetWaiting(bool waits) {
    // Adds the change and not the state: asking twice gives 1 - 1 = 0 the second time, so one
    // background never counts as two.
    s_Waiting += int(waits) - int(std::exchange(m_IsWaiting, waits));
}

void BlurredBackground::OnRefresh() {
    SetWaiting(false);
    if (const Ref<XUIManager> manager = XUIManager::TryGetInstance()) Show(*manager);
}

void BlurredBackground::Prepare(XUIManager&) {
    SetColor(kUnseen);
    SetTexture(nullptr);
}

void BlurredBackground::Show(XUIManager& manager) {
    SetColor(kOpaque);
    SetTexture(manager.uiBlurRt);
}

HALCYON_DESCRIBE(BlurredBackground) {
    type.Method("OnRefresh", &BlurredBackground::OnRefresh);
}
HALCYON_DESCRIBE(XUIBGUIBlur) {}

void XUIBGUIBlurNoRefresh::Show(XUIManager& manager) {
    // A texture that is already there is kept, which is what ignores later snapshots. Prepare
    // clears it, so a resize leads to a new copy.
    if (GetTexture() || !manager.uiBlurRt) return;
    m_Copy = manager.uiBlurRt->Copy();
    SetColor(kOpaque);
    SetTexture(m_Copy);
}

void XUIBGUIBlurNoRefresh::Prepare(XUIManager& manager) {
    BlurredBackground::Prepare(manager);
    DropCopy();
}

void XUIBGUIBlurNoRefresh::OnDisabled() {
    BlurredBackground::OnDisabled();
    DropCopy();
}

void XUIBGUIBlurNoRefresh::DropCopy() {
    // The image lets go of the copy before it is destroyed.
    SetTexture(nullptr);
    if (const Ptr<Texture> copy = std::exchange(m_Copy, nullptr)) copy->Destroy();
}

HALCYON_DESCRIBE(XUIBGUIBlurNoRefresh) {}

void XUIBGScreenShot::OnEnabled() {
    // Must be settled before the base class runs, since its OnEnabled calls Prepare, which reads
    // it.
    m_IsUIBlur = XUIManager::IsUILayerOpened(int(UILayer::PopUp));  // later its own window may be one
    BlurredBackground::OnEnabled();
}

void XUIBGScreenShot::Prepare(XUIManager& manager) {
    if (m_IsUIBlur) return BlurredBackground::Prepare(manager);
    CameraManager::GetInstance()->SetRenderPaused(false);  // until the picture is taken
    CameraManager::GetInstance()->ChangeCameraRenderer(kSnapshotRenderer);
    // The texture is attached at once, so Show has nothing left to do in this mode.
    SetTexture(manager.sceneBlurRt);
}

void XUIBGScreenShot::Show(XUIManager& manager) {
    if (m_IsUIBlur) BlurredBackground::Show(manager);
}

HALCYON_DESCRIBE(XUIBGScreenShot) {}

void XOcclude::OnInitComponent() {
    if (currentType == EOccludeType::Screenshot)
        GetObject()->AddComponent<XUIBGScreenShot>()->SetMaterial(blurmater);
    else if (currentType == EOccludeType::Alpha)
        GetObject()->AddComponent<XUIBGAlpha>();
}

HALCYON_DESCRIBE(XOcclude) {
    type.Setting("currentType", &XOcclude::currentType).Setting("blurmater", &XOcclude::blurmater);
}

}  // namespace halcyon
