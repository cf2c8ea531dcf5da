#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/object/CallbackChain.h"
#include "framework/objectpool/PoolLease.h"
#include "game/stage/avatar/ActorType.h"
#include "game/stage/avatar/AnimationParam.h"
#include "game/stage/avatar/BoneEnum.h"
#include "game/stage/avatar/FacingDir.h"
#include "game/stage/avatar/Looks.h"

namespace halcyon {

class AvatarObject;
class AvatarSkinData;
class Mount;
class MultipleAnimation;

/// The root of all that is seen of one entity. It comes from a pool (ActorFacade::loadActor), holds one model
/// at a time below a node that leans toward the camera, and goes back with `Destroy`. Whoever may outlive
/// that holds it by an ActorLease.
///
/// Place, looks and what holds its animation are its own, from model to model. Without a model it takes every
/// call harmlessly.
class Actor : public Component {
    HALCYON_CLASS(Actor, Component)
public:
    using Completion = Callback<void()>;
    static Quaternion GetTilt() { return Quaternion::Euler({85, 0, 0}); }

    Actor();
    ~Actor() override;
    void Destroy();  ///< back to the pool, as new

    // ---- Loading. Each drops the last model and the load under way; the completion also runs when there is
    // no model to be had, and inside the call unless `async`. ----

    /// A player, monster, NPC or pet. For other types nothing is loaded and nothing completes.
    void Load(ActorType type, int staticId, Ptr<AvatarSkinData> skin = nullptr, Completion onComplete = {},
              bool async = false);
    void LoadBuilding(int staticId, int variantId, int skinId, int state, Completion onComplete, bool async);
    void LoadYardBuilding(int staticId, int state, Completion onComplete, bool async);
    void LoadOther(const std::string& resName, Completion onComplete, bool async);
    void Unload();  ///< also a load under way, which never completes
    bool LoadComplete() const;

    ActorType actorType() const { return m_ActorType; }
    const Ptr<AvatarObject>& getAvatarObject() const { return m_Avatar; }
    AvatarObject& Avatar() const;  ///< without a model it is one that does nothing
    const Ptr<AvatarSkinData>& getAvatarSkinData() const { return m_Skin; }
    Ref<Transform> getAvatarTf() const { return m_ModelNode; }
    Ref<SceneObject> GetModel() const;
    template <class T>
    Ref<T> GetComponentOnModel() const {
        return GetModel() ? GetModel()->template GetComponent<T>() : nullptr;
    }

    // ---- Placement ----

    void SetOwner(std::uint64_t entityId);
    std::uint64_t OwnerId() const { return m_Place.ownerId; }
    void SetName(std::string name) { GetObject()->SetName(std::move(name)); }
    void SetParent(Ref<Transform> parent);
    void SetPosition(Vector3 position) { OwnTransform().SetPosition(position); }
    void SetRotation(Quaternion rotation);  ///< of the model, like scale and offset
    void SetScale(Vector3 scale);
    Vector3 GetScale() const { return m_Place.scale; }
    void Flinch(Vector2 stretch, float flash);  ///< beside its own scale and colours
    void SetAvatarOffset(Vector3 offset);
    void SetFlyHeight(float height);  ///< with its vehicle
    void SetVolumeRadius(float radius);
    void AddShadow();  ///< it goes with the model
    void Show() { SetShown(true); }
    void Hide() { SetShown(false); }
    bool IsShow() const { return m_Place.isShown; }

    void FaceTo(FacingDir dir);
    void FaceTo(Vector3 worldDirection) { FaceTo(Direction2FacingDir(worldDirection)); }
    void TurnDirection(int stepsClockwise) { FaceTo(Facing::Turned(m_Place.facing, stepsClockwise)); }
    FacingDir GetFacingDir() const { return m_Place.facing; }
    FacingDir Direction2FacingDir(Vector3 worldDirection) const;  ///< Right or Left, as the camera sees it

    // ---- Bones. Their nodes are made when first asked for, and stay from model to model. ----

    Ref<Transform> GetBoneTf(BoneEnum bone);
    Vector3 GetBonePosition(BoneEnum bone);  ///< from the root
    void Hang(Ref<Transform> node, BoneEnum bone);
    void Unhang(Ref<Transform> node, BoneEnum bone);

    // ---- Animation. The last request for the body that finds no model, or one that is paused, is played as
    // soon as that changes. A loop of the upper body goes on from model to model, until it is cleared. Who is
    // frozen keeps his pose, and does what he is asked for afterwards. ----

    bool PlayAnimationWeak(const AnimationParam& request) { return PlayBody(request, false); }
    bool PlayAnimationForce(const AnimationParam& request) { return PlayBody(request, true); }
    void PlayUpperAnimation(const AnimationParam& request);
    void ClearUpperAnimation();
    std::string GetAnimationName() const;  ///< of the body; empty where the model does not know it
    float GetAnimationSeconds(const std::string& name) const;   ///< half a second where that is not known
    float FindAnimationSeconds(const std::string& name) const;  ///< 0 there
    void PauseAnimation() { Hold(m_IsPaused, true); }
    void ContinueAnimation() { Hold(m_IsPaused, false); }
    void SetFrozen(bool isFrozen) {  ///< beside the pause
        if (isFrozen != m_IsFrozen) Hold(m_IsFrozen, isFrozen);
    }

    CallbackChain<const std::string&> EventOnSkelEventEnter;

    Looks& GetLooks() const { return *m_Looks; }
    /// Scripts know the operations of both as its own.
    template <class Part>
    Part& GetPart() const {
        if constexpr (std::is_same_v<Part, Looks>)
            return GetLooks();
        else
            return Avatar();
    }

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    friend class ActorFacade;
    friend class Mount;

    struct Place {
        std::uint64_t ownerId = 0;
        FacingDir facing = FacingDir::Right;
        Vector3 scale{1, 1, 1};
        Vector2 stretch;  // by a flinch
        Quaternion rotation = GetTilt();
        float volumeRadius = 1, flyHeight = 0;
        bool isShown = true;
    };

    template <class Start>
    void LoadWith(ActorType type, Ptr<AvatarSkinData> skin, Completion onComplete, const Start& start);
    void OnLoadComplete(Ref<SceneObject> model);
    void InitAvatarObject(Ref<SceneObject> model);
    void ReleaseOldAvatar();
    void StopLoading();
    void Reset();
    void ApplyPlace();
    void SetShown(bool shown);
    void ApplyScale();
    void ApplyFlyHeight();
    Ptr<Looks> NewLooks();
    void Paint();
    void Arrange();
    void SetVehicle(Ptr<Mount> vehicle);

    Ref<Transform> FindBone(BoneEnum bone);
    bool PlayBody(const AnimationParam& request, bool isForced);
    bool Play(const AnimationParam& request, bool isForced);
    bool PlayUpper(const AnimationParam& request);
    void PlayWaiting();
    void CountDown();
    void EndAnimation();
    void Hold(bool& reason, bool holds);
    void HoldModel();
    bool IsHeld() const { return m_IsPaused || m_IsFrozen; }
    bool KeepsPose() const { return m_IsFrozen && m_Avatar; }

    Ref<Transform> m_ModelNode;
    Place m_Place;
    std::vector<std::pair<BoneEnum, Ref<Transform>>> m_Bones;  // a few
    Ptr<Mount> m_Vehicle;
    Ptr<Looks> m_Looks;
    Ptr<AvatarObject> m_Avatar;

    ActorType m_ActorType{};
    Ptr<AvatarSkinData> m_Skin;
    Ptr<GameObjectRequest> m_LoadRequest;
    Completion m_OnComplete;

    std::optional<AnimationParam> m_WaitingAnimation, m_UpperLoop;
    std::optional<AnimationParam> m_WaitingUpper;  // without a name it is to be cleared
    std::string m_BodyLoop;                        // none after one that ends
    bool m_IsPaused = false, m_IsFrozen = false;
    Callback<void()> m_OnAnimationOver;
    float m_SecondsLeft = 0;  // at m_CountedFrom
    double m_CountedFrom = 0;
    TimedCall m_EndCall;

    Ref<MultipleAnimation> m_MultipleAnimation;
    PoolLease m_Shadow;
};

}  // namespace halcyon
