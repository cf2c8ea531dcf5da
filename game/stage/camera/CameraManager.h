#pragma once

#include <vector>

#include "engine/render/Frustum.h"
#include "framework/modules/XSingletonBehavior.h"
#include "game/stage/camera/ICameraTarget.h"

namespace halcyon {

class Camera;
class CameraLookAtEffect;
class XCamera;
struct Gesture;

/// The one owner of the game camera, which looks straight down. Whoever wants the view changed asks here.
class CameraManager final : public XSingletonBehavior<CameraManager> {
    HALCYON_CLASS(CameraManager, Component)
public:
    CameraManager();
    ~CameraManager() override;

    Ref<Camera> GetCamera() const { return m_Camera; }

    // What it looks at. The forms without "Now" take effect, and call back, in its next frame step.
    void FollowTarget(Ref<ICameraTarget> target, Callback<void()> arrived = {});  ///< none: it stays
    void FollowTargetNow(Ref<ICameraTarget> target);
    void LookAt(Vector3 point, Callback<void()> arrived = {});
    void LookAtNow(Vector3 point);
    void MoveRelative(Vector3 offset);       ///< not while it follows a target
    Vector3 GetCurrentLookPosition() const;  ///< the ground below the camera
    void ChangeLimitRect(Rect ground);       ///< its y is the world's z; all zero: no limit
    void ChangeLimitRect(float x, float z, float width, float depth) {
        ChangeLimitRect({x, z, width, depth});
    }
    void ChangeMoveSpeed(float speed);
    void ChangeViewSize(float size);
    float GetViewSize() const { return m_ViewSize; }  ///< as it was asked for, without a zoom
    /// A skill's wish beside the view size: the picture is that share of the way from one to the other.
    void Zoom(float size, float share);
    void SetCanPinch(bool canPinch) { m_CanPinch = canPinch; }
    void SetCanSwipe(bool) {}  ///< no swipe moves it

    void CloseUp(Vector3 point, float size, float seconds);
    void CloseUpRevert();

    // Who shows something else for a while borrows target, speed, view size and mask. What he has changed
    // returns when he goes, unless a later borrower has changed it again. A close-up ends as soon as somebody
    // else borrows or returns them.
    void Borrow(const void* borrower);  ///< once is enough
    bool Return(const void* borrower);  ///< whether the view is the old one again
    // The same for scripts, which may take it only while nobody else has it.
    void RecordCameraParam() {
        if (m_Loans.empty()) Borrow(nullptr);
    }
    void BackToRecord() { Return(nullptr); }
    /// The own player has jumped. He is followed now, or once those who show something else have gone.
    void JumpWith(Ref<ICameraTarget> player);

    /// As the view was when the camera last moved.
    bool IsInCameraView(Vector3 position);

    // What it draws
    void SetRenderPaused(bool isPaused);
    int GetCurrentLayerMask() const;                    ///< 0 in a pause
    int GetLayerMaskInForce() const { return m_Mask; }  ///< also in a pause
    void ChangeLayerMask(int mask);                     ///< draws again, also in a pause
    // What there is to draw where the player is. It lasts when whoever has borrowed the view returns it.
    int GetPlaceMask() const { return m_Loans.empty() ? m_Mask : m_Loans.front().view.mask; }
    void ChangePlaceMask(int mask);

    // How it draws
    void ChangeCameraRenderer(int index);
    void ChangeCameraRendererToDefault() { ChangeCameraRenderer(m_DefaultRenderer); }
    void ChangePostProcessing(bool isOn);
    void ChangeAntialiasing(bool isOn);
    void ChangeMotionBlur(bool isOn);
    void ChangeRenderScale(float scale);
    void ChangeFSR(bool isOn);
    void ChangeDynamicBatching(bool isOn);
    void ChangePipelineBatcher(bool isOn);

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    struct View {
        Ref<ICameraTarget> target;
        int aim;  // a new number for each new target, also for none
        float moveSpeed, viewSize;
        int mask;

        void Change(const View& from, const View& to);  ///< but for what is no longer as in `from`
    };
    struct Loan {
        const void* borrower;
        View view;  // which the borrower has found
    };
    View GetView() const { return {m_Target, m_Aim, m_MoveSpeed, m_ViewSize, m_Mask}; }
    void Aim(Ref<ICameraTarget> target) {
        m_Target = target;
        m_Aim = ++m_LastAim;
    }

    void OnPinch(Gesture pinch);
    void ApplyViewSize();

    Ref<Camera> m_Camera;
    Ptr<XCamera> m_Rig;
    Ptr<CameraLookAtEffect> m_CloseUp;
    Ref<ICameraTarget> m_Target;
    int m_Aim = 0, m_LastAim = 0;
    float m_ViewSize = 6, m_ZoomSize = 0, m_ZoomShare = 0;
    float m_MoveSpeed = 6;
    int m_Mask = 0, m_DefaultRenderer = 0;
    bool m_CanPinch = true, m_IsPaused = false;
    std::vector<Loan> m_Loans;  // the latest last
    Frustum m_View;             // the many sounds of a frame share it
    Vector3 m_ViewedFrom;
};

}  // namespace halcyon
