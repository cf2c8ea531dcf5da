/*
 * Turns wishes about the game camera into calls on the rig, which moves it, and on the camera
 * itself, which holds the layer mask. It remembers the latest wish in its own fields, so that a
 * borrower's loan can store the whole view and Return can bring it back. The close-up effect is a
 * borrower like others, except that it is ended whenever anybody borrows or returns. OnCreated has
 * to run first, as nearly all methods need the rig, the effect or the camera.
 */
#include "game/stage/camera/CameraManager.h"

#include <algorithm>
#include <utility>

#include "engine/events/Gestures.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderPipeline.h"
#include "engine/render/Volume.h"
#include "engine/scene/Transform.h"
#include "framework/constants/GameConsts.h"
#include "framework/transform/GameView.h"
#include "game/stage/camera/CameraLookAtEffect.h"
#include "game/stage/camera/XCamera.h"

namespace halcyon {
namespace {

constexpr float kDistance = 10;
constexpr Vector3 kRotation{45, 180, 0};
constexpr Vector3 kChest{0, 0, 0.7f};  // figures lie toward +z, which is up on the screen
constexpr float kLeastPinchedSize = 5, kMostPinchedSize = 7, kSizePerPixel = 0.01f;
constexpr float kViewKeptWithin = 0.1f;
constexpr float kMotionBlur = 0.5f;
constexpr int kWithPostProcessing = 0, kWithoutPostProcessing = 1;

}  // namespace

// Constructor and destructor are defined here because the header only declares the classes of the
// rig and the close-up, which are complete in this file.
CameraManager::CameraManager() = default;
CameraManager::~CameraManager() = default;

void CameraManager::OnCreated() {
    m_Camera = GameView::GetWorldCamera();
    // Without a camera the mask starts as every layer but the UI.
    m_Mask = m_Camera ? m_Camera->GetCullingMask() : ~(1 << int(Layer::UI));
    m_CloseUp = Make<CameraLookAtEffect>();
    m_Rig = Make<XCamera>(m_Camera);
    ApplyViewSize();
    m_Rig->ChangeMoveSpeed(m_MoveSpeed);

    Gestures::Get()->Pinched.Add({this, &CameraManager::OnPinch});
}

void CameraManager::OnFrame() {
    m_Rig->UpdateFrame();
    if (GameConsts::ShowDebug) m_Rig->Draw();
}

void CameraManager::OnPinch(Gesture pinch) {
    if (!m_CanPinch || pinch.isOverUi) return;
    // With a view size of 6, a delta of 50 gives 6 - 0.5 = 5.5, and one of 150 would give 4.5 and
    // is held at 5. A size set by ChangeViewSize may lie outside the range; the next pinch brings
    // it back in.
    ChangeViewSize(
        std::clamp(m_ViewSize - kSizePerPixel * pinch.pinchDelta, kLeastPinchedSize, kMostPinchedSize));
}

void CameraManager::FollowTarget(Ref<ICameraTarget> target, Callback<void()> arrived) {
    Aim(target);
    m_Rig->FollowTarget(target, kDistance, kRotation, kChest, {}, std::move(arrived));
}
void CameraManager::FollowTargetNow(Ref<ICameraTarget> target) {
    Aim(target);
    m_Rig->FollowTargetNow(target, kDistance, kRotation, kChest);
}
void CameraManager::LookAt(Vector3 point, Callback<void()> arrived) {
    // Aiming at nothing also takes a new number, so Return can tell that the borrower has looked
    // elsewhere and undo it.
    Aim(nullptr);
    m_Rig->LookAt(point, kDistance, kRotation, {}, std::move(arrived));
}
void CameraManager::LookAtNow(Vector3 point) {
    Aim(nullptr);
    m_Rig->LookAtNow(point, kDistance, kRotation);
}
void CameraManager::MoveRelative(Vector3 offset) {
    if (!m_Target) LookAtNow(GetCurrentLookPosition() + offset);
}

Vector3 CameraManager::GetCurrentLookPosition() const {
    const Vector3 eye = m_Camera->GetTransform()->GetPosition();
    return {eye.x, 0, eye.z};
}

void CameraManager::ChangeLimitRect(Rect ground) {
    m_Rig->ChangeLimitRect(ground);
}
void CameraManager::ChangeMoveSpeed(float speed) {
    m_Rig->ChangeMoveSpeed(m_MoveSpeed = speed);
}
void CameraManager::ChangeViewSize(float size) {
    m_ViewSize = size;
    ApplyViewSize();
}
void CameraManager::Zoom(float size, float share) {
    m_ZoomSize = size;
    m_ZoomShare = share;
    ApplyViewSize();
}
// A share of 0 shows the view size alone. A size of 6 with a zoom to 4 and a share of 0.5 shows 5,
// while m_ViewSize stays 6, so loans and GetViewSize never contain the zoom.
void CameraManager::ApplyViewSize() {
    m_Rig->ChangeViewSize(Lerp(m_ViewSize, m_ZoomSize, m_ZoomShare));
}

void CameraManager::CloseUp(Vector3 point, float size, float seconds) {
    m_CloseUp->LookAt(point, size, seconds);
}
void CameraManager::CloseUpRevert() {
    m_CloseUp->LookBack();
}

// Replaces a field only where it still has the value of `from`. With a mask of 1 in `from` and 3
// in `to`, a mask of 1 becomes 3 but one of 7 stays. Targets are compared by their number, so
// aiming at the same target again counts as a change.
void CameraManager::View::Change(const View& from, const View& to) {
    if (aim == from.aim) target = to.target, aim = to.aim;
    if (moveSpeed == from.moveSpeed) moveSpeed = to.moveSpeed;
    if (viewSize == from.viewSize) viewSize = to.viewSize;
    if (mask == from.mask) mask = to.mask;
}

void CameraManager::Borrow(const void* borrower) {
    if (std::ranges::count(m_Loans, borrower, &Loan::borrower) > 0) return;
    // Ends a close-up before the view is stored, or the borrower would later bring back its point,
    // size and mask.
    m_CloseUp->End();
    m_Loans.push_back({borrower, GetView()});
}

// What a borrower changed is the difference between the view he found and the one the next
// borrower found, or the present one if he is the latest. This difference is taken out of all
// later loans and the present view. Say A finds speed 6 and sets 3, then B borrows. When A
// returns, B's stored speed becomes 6, and so does the present one, unless B has set his own, such
// as 9.
bool CameraManager::Return(const void* borrower) {
    // Has to precede the search, since it may erase the close-up's loan and make iterators
    // invalid.
    m_CloseUp->End();
    const auto own = std::ranges::find(m_Loans, borrower, &Loan::borrower);
    if (own == m_Loans.end()) return false;
    View without = own->view;
    const auto next = m_Loans.erase(own);
    const bool isLast = next == m_Loans.end();
    View with = isLast ? GetView() : next->view;
    for (auto later = next; later != m_Loans.end(); ++later) {
        // The next loan is compared with this view as it was, so it is copied before the change.
        const View found = later->view;
        later->view.Change(with, without);
        with = found;
        without = later->view;
    }
    View now = GetView();
    now.Change(with, without);
    if (isLast || now.aim != m_Aim) FollowTarget(now.target);
    // FollowTarget has just given out a new number. The old one is put back so that it still
    // matches the numbers in earlier loans.
    m_Aim = now.aim;
    ChangeMoveSpeed(now.moveSpeed);
    ChangeViewSize(now.viewSize);
    ChangeLayerMask(now.mask);
    return isLast;
}

void CameraManager::JumpWith(Ref<ICameraTarget> player) {
    // The first loan holds the view that remains when all have returned theirs. Only its target
    // changes; the number stays, so comparisons in Return still work.
    if (!m_Loans.empty()) m_Loans.front().view.target = player;
    const auto isScripts = [](const Loan& loan) { return !loan.borrower; };  // which may never return it
    // Also true without loans, so the player is then followed at once.
    if (std::ranges::all_of(m_Loans, isScripts)) FollowTargetNow(player);
}

bool CameraManager::IsInCameraView(Vector3 position) {
    const Vector3 eye = m_Camera->GetTransform()->GetPosition();
    // Compares squares to save a root: a move of 0.05 keeps the stored frustum, one of 0.2 takes a
    // new one. A point exactly on a side counts as in view.
    if ((eye - m_ViewedFrom).SquaredLength() > kViewKeptWithin * kViewKeptWithin) {
        m_ViewedFrom = eye;
        m_View = m_Camera->GetFrustum();
    }
    return std::ranges::none_of(m_View.planes,
                                [&](const Plane& side) { return side.DistanceTo(position) < 0; });
}

void CameraManager::SetRenderPaused(bool isPaused) {
    // Without a camera the flag stays as it is. Asking twice for the same state does nothing, and
    // m_Mask survives the pause, so it can be put back afterwards.
    if (m_Camera && std::exchange(m_IsPaused, isPaused) != isPaused)
        m_Camera->SetCullingMask(isPaused ? 0 : m_Mask);
}
int CameraManager::GetCurrentLayerMask() const {
    return m_Camera->GetCullingMask();
}
void CameraManager::ChangeLayerMask(int mask) {
    m_Camera->SetCullingMask(m_Mask = mask);
}

void CameraManager::ChangePlaceMask(int mask) {
    // Every loan gets the mask too, or a later Return would bring back that of the former place.
    for (Loan& loan : m_Loans)
        loan.view.mask = mask;
    ChangeLayerMask(mask);
}

void CameraManager::ChangeCameraRenderer(int index) {
    if (m_Camera) m_Camera->SetRenderer(index);
}
void CameraManager::ChangePostProcessing(bool isOn) {
    m_DefaultRenderer = isOn ? kWithPostProcessing : kWithoutPostProcessing;
    ChangeCameraRendererToDefault();
}
void CameraManager::ChangeAntialiasing(bool isOn) {
    m_Camera->SetSmoothsEdges(isOn);
}
void CameraManager::ChangeMotionBlur(bool isOn) {
    // Off means an intensity of 0; the volume and its effect are made on first use and stay.
    if (m_Camera)
        m_Camera->GetOrAddComponent<Volume>()->GetOrAdd<MotionBlur>()->intensity.Override(isOn ? kMotionBlur
                                                                                               : 0);
}
void CameraManager::ChangeRenderScale(float scale) {
    RenderPipeline::SetRenderScale(scale);
}
void CameraManager::ChangeFSR(bool isOn) {
    RenderPipeline::upscalesSharply = isOn;
}
void CameraManager::ChangeDynamicBatching(bool isOn) {
    RenderPipeline::batchesDynamically = isOn;
}
void CameraManager::ChangePipelineBatcher(bool isOn) {
    RenderPipeline::batchesShaders = isOn;
}

// ChangeLimitRect has two forms, so Overload has to name the parameters of the one that is meant.
HALCYON_DESCRIBE(CameraManager) {
    DescribeSingleton(type)
        .Constant("ViewSizeMin", kLeastPinchedSize)
        .Constant("ViewSizeMax", kMostPinchedSize)
        .Constant("UpdateSqrDistance", kViewKeptWithin * kViewKeptWithin)
        .Method("GetCamera", &CameraManager::GetCamera)
        .Method("FollowTarget", &CameraManager::FollowTarget, nullptr)
        .Method("FollowTargetNow", &CameraManager::FollowTargetNow)
        .Method("LookAt", &CameraManager::LookAt, nullptr)
        .Method("LookAtNow", &CameraManager::LookAtNow)
        .Method("MoveRelative", &CameraManager::MoveRelative)
        .Method("GetCurrentLookPosition", &CameraManager::GetCurrentLookPosition)
        .Method("ChangeLimitRect", Overload<Rect>(&CameraManager::ChangeLimitRect))
        .Method("ChangeLimitRect", Overload<float, float, float, float>(&CameraManager::ChangeLimitRect))
        .Method("ChangeMoveSpeed", &CameraManager::ChangeMoveSpeed)
        .Method("ChangeViewSize", &CameraManager::ChangeViewSize)
        .Method("SetCanPinch", &CameraManager::SetCanPinch)
        .Method("SetCanSwipe", &CameraManager::SetCanSwipe)
        .Method("CloseUp", &CameraManager::CloseUp)
        .Method("CloseUpRevert", &CameraManager::CloseUpRevert)
        .Method("RecordCameraParam", &CameraManager::RecordCameraParam)
        .Method("BackToRecord", &CameraManager::BackToRecord)
        .Method("IsInCameraView", &CameraManager::IsInCameraView)
        .Method("SetRenderPaused", &CameraManager::SetRenderPaused)
        .Method("GetCurrentLayerMask", &CameraManager::GetCurrentLayerMask)
        .Method("ChangeLayerMask", &CameraManager::ChangeLayerMask)
        .Method("ChangeCameraRenderer", &CameraManager::ChangeCameraRenderer)
        .Method("ChangeCameraRendererToDefault", &CameraManager::ChangeCameraRendererToDefault)
        .Method("ChangePostProcessing", &CameraManager::ChangePostProcessing)
        .Method("ChangeAntialiasing", &CameraManager::ChangeAntialiasing)
        .Method("ChangeMotionBlur", &CameraManager::ChangeMotionBlur)
        .Method("ChangeRenderScale", &CameraManager::ChangeRenderScale)
        .Method("ChangeFSR", &CameraManager::ChangeFSR)
        .Method("ChangeDynamicBatching", &CameraManager::ChangeDynamicBatching)
        .Method("ChangePipelineBatcher", &CameraManager::ChangePipelineBatcher);
}

}  // namespace halcyon
