#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "engine/object/CallbackChain.h"
#include "framework/objectpool/PoolLease.h"
#include "game/stage/avatar/ActorType.h"
#include "game/stage/avatar/AnimationParam.h"
#include "game/stage/avatar/BoneEnum.h"
#include "game/stage/avatar/FacingDir.h"

namespace halcyon {

class AvatarObject;
class AvatarSkinData;
class MultipleAnimation;
class Texture;
enum class AvatarPart;

/// The root of all that is seen of one entity. It comes from a pool (ActorFacade::loadActor), holds one model
/// at a time below a node that leans toward the camera, and goes back with `Destroy`. Whoever may outlive
/// that holds it by an ActorLease.
///
/// Without a model it takes every call harmlessly; colours and draw order are those of one model only.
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
    bool LoadComplete() const;

    ActorType actorType() const { return m_ActorType; }
    const Ptr<AvatarObject>& getAvatarObject() const { return m_Avatar; }
    const Ptr<AvatarSkinData>& getAvatarSkinData() const { return m_Skin; }
    Ref<Transform> getAvatarTf() const { return m_ModelNode; }
    Ref<SceneObject> GetModel() const;
    Ref<Transform> FindChild(std::string_view path) const;  ///< in the model
    template <class T>
    Ref<T> GetComponentOnModel() const {
        return GetModel() ? GetModel()->template GetComponent<T>() : nullptr;
    }
    template <class T>
    std::vector<Ref<T>> GetComponentsOnModel() const {
        return GetModel() ? GetModel()->template GetComponents<T>() : std::vector<Ref<T>>();
    }

    // ---- Placement ----

    void SetOwner(std::uint64_t entityId);
    std::uint64_t OwnerId() const { return m_Place.ownerId; }
    void SetName(std::string name) { GetObject()->SetName(std::move(name)); }
    void SetParent(Ref<Transform> parent);
    void SetPosition(Vector3 position);
    void SetRotation(Quaternion rotation);  ///< of the model, like scale and offset
    void SetScale(Vector3 scale);
    Vector3 GetScale() const { return m_Place.scale; }
    void SetAvatarOffset(Vector3 offset);
    void SetFlyHeight(float height);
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
    void SetBonePosition(BoneEnum bone, Vector3 position);
    void Hang(Ref<Transform> node, BoneEnum bone);
    void Unhang(Ref<Transform> node, BoneEnum bone);

    // ---- Animation. The last request for the body before there is a model is played when that comes. ----

    bool PlayAnimationWeak(const AnimationParam& request) { return PlayBody(request, false); }
    bool PlayAnimationForce(const AnimationParam& request) { return PlayBody(request, true); }
    void PlayUpperAnimationForce(const AnimationParam& request);
    void PlayFaceAnimation(const AnimationParam& request);
    void StopAnimation();
    void ClearUpperAnimation();
    void PauseAnimation();
    void ContinueAnimation();
    void SetActionBackwards(int track, bool isBackwards);
    float getAnimationLength(const std::string& name) const;  ///< 0: unknown
    std::string getCurrentAnimationName() const;

    CallbackChain<const std::string&> EventOnSkelEventEnter;

    // ---- Looks ----

    void setSortOrder(int order);
    void SetRendererAlpha(float alpha);
    void setColor(Color tint);
    void resetColor();
    void setAddColor(Color color);
    void resetAddColor();
    void playColorBlink(Color color, float seconds);  ///< like the next, not while one is under way
    void playWhiteBlink();
    void setBlendTexture(float amount, Ptr<Texture> texture);
    void ChangeAllDirSkin(int sex, AvatarPart part, int skinId);  ///< 0 takes the part off

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    friend class ActorFacade;
    friend class Mount;

    struct Place {
        std::uint64_t ownerId = 0;
        FacingDir facing = FacingDir::Right;
        Vector3 position, scale{1, 1, 1};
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
    void SizeShadow();
    bool PlayBody(const AnimationParam& request, bool isForced);
    AvatarObject& Avatar() const;

    Ref<Transform> m_ModelNode;
    Place m_Place;
    std::map<BoneEnum, Ref<Transform>> m_Bones;
    CallbackChain<> m_Leaving;  // for the pool: a mount takes back what it has put into it

    ActorType m_ActorType{};
    Ptr<AvatarSkinData> m_Skin;
    Ptr<GameObjectRequest> m_LoadRequest;
    Completion m_OnComplete;
    std::optional<AnimationParam> m_WaitingAnimation;

    Ptr<AvatarObject> m_Avatar;
    Ref<MultipleAnimation> m_MultipleAnimation;
    PoolLease m_Shadow;
};

}  // namespace halcyon
