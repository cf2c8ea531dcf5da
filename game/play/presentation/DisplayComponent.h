#pragma once

#include <string>

#include "game/play/entity/BaseParts.h"
#include "game/play/entity/Observers.h"
#include "game/stage/avatar/ActorLease.h"

namespace halcyon {

class HitEffect;
class Mount;
class RotateAnimation;

/// All that is seen of an entity: it owns the actor, and decides whether that is drawn. The model is loaded
/// when the entity is first shown; each kind says which.
///
/// Without an actor, and so after the release, it takes every call harmlessly. A display has an end of its
/// own: it may go before its entity does, or linger after it for a last show.
class DisplayComponent : public FigurePart, public IMoveObserver, public IBuffStatusObserver {
    HALCYON_PART(DisplayComponent, AbstractEntityComponent)
public:
    using Completion = Callback<void()>;

    ~DisplayComponent() override;
    bool IsRelease() const { return m_HasEnded; }  ///< the display's own end

    // ---- Whether it is drawn: only when all agree. Each vote is announced, even if nothing changes. ----

    virtual bool IsShow() const;
    virtual bool IsShowTitle() const { return IsShow(); }
    void SetIsInAOI(bool isNear) { Vote(m_IsInAOI, isNear); }
    void SetIsInSameShot(bool isSame) { Vote(m_IsInSameShot, isSame); }
    void SetVisibleByPlot(bool visible) { Vote(m_IsVisibleByPlot, visible); }
    void SetVisibleByFunction(bool visible) { Vote(m_IsVisibleByFunction, visible); }
    void SetVisibleBySetting(bool visible) { Vote(m_IsVisibleBySetting, visible); }
    virtual void UpdateVisible();
    void UpdateTitleVisible();

    // ---- How it is drawn ----

    /// Its rank among the entities. The orders between two ranks are for vehicles and effects.
    void setSortingOrder(int rank) {
        if (rank != m_Rank) ChangeRank(rank);
    }
    int GetSortingOrder() const { return m_Rank * kOrdersPerRank; }
    CallbackChain<int> EventOnSortingOrderChange;

    void UpdateLooks();  ///< all that buffs do to them, but for the size
    void playWhiteBlink();
    void setBlendTexture(float amount, Ptr<Texture> texture);
    void OnHit();
    virtual void Die() {}

    // ---- Place and size ----

    Vector3 GetPosition() const;        ///< of its entity
    Vector3 GetFigurePosition() const;  ///< a seat is elsewhere
    // Where any entity is seen, and a bone of it. Not all have a display.
    static Vector3 Locate(const GameEntity& entity);
    static Vector3 Locate(const GameEntity& entity, BoneEnum bone);
    void SetAvatarOffset(Vector3 offset);
    float GetBuffScale() const;
    float GetActorScale() const { return GetBuffScale() * m_ActorScale; }
    virtual float GetVolumeRadius() const { return 1; }
    float GetVolumeScaledRadius() const { return GetBuffScale() * GetVolumeRadius(); }
    float GetFightOffset() const override { return GetVolumeScaledRadius(); }
    void UpdateSize();  ///< whatever a script has made of it
    void updateVolumeAttackRange();
    bool IsCameraFollow = false;  ///< the camera jumps when it does

    // ---- Facing. A direction in the world makes it face right or left, as the camera sees it. ----

    virtual void TryChangeFaceTo(Vector3 direction);  ///< unless something else decides where it looks
    virtual void ChangeFaceTo(Vector3 direction);
    void ChangeFaceTo(FacingDir dir);
    FacingDir GetFacingDir() const { return m_DisplayDirection; }
    bool IsFacingLeft() const { return m_DisplayDirection > FacingDir::Down; }
    void SetActionBackwards(bool isBackwards);

    virtual void AimAt(Vector2 direction, bool worldSpace) { m_IsAiming = true; }
    virtual void StopAim() { m_IsAiming = false; }
    bool IsAiming() const { return m_IsAiming; }
    void SetAimBoneAt(Vector3 position);

    // ---- The model and its bones ----

    Ref<Actor> GetActor() const { return m_Actor.Get(); }
    Ref<Transform> GetActorRoot() const;
    AvatarSkinData* GetAvatarSkinData() const override;
    Ref<Transform> FindChild(std::string_view path) const;  ///< in the model

    /// The node goes with it from now on, seen or not; after the end it is only moved to the entity.
    /// `onLoaded` is for kinds that wait for their model.
    virtual void Hang(Ref<Transform> node, BoneEnum bone, Completion onLoaded = {});
    void HangFightPoint(Ref<Transform> node);
    void Unhang(Ref<Transform> node, BoneEnum bone);
    virtual Vector3 GetBonePosition(BoneEnum bone, bool local);  ///< local: from the entity's position
    /// Its local position is that of the bone, as long as it exists: for those who ask in every frame. Kinds
    /// that find their bones in another way have none.
    virtual Ref<Transform> GetBoneNode(BoneEnum bone) const;

    // ---- Animation; see Actor. A play for the body ends the wait for the return to idle. ----

    bool PlayAnimationWeak(const AnimationParam& request) { return PlayBody(request, false); }
    bool PlayAnimationForce(const AnimationParam& request) { return PlayBody(request, true); }
    void PlayUpperAnimation(const AnimationParam& request);
    void PlayFaceAnimation(const AnimationParam& request);
    void ClearSpecialAnimation();  ///< that of the upper body, and the spin
    std::string GetCurrentAnimName() const;
    float GetAnimationSeconds(const std::string& name) const;       ///< half a second where that is not known
    const Ptr<RotateAnimation>& GetSpin() const { return m_Spin; }  ///< each model has its own
    CallbackChain<const std::string&> EventOnSkelEventEnter;

    /// What its body does over and over, by all that is known of it: it runs, does what its state asks for,
    /// or idles as its kind does. Nothing for the dead, and while nothing may cut short what it does.
    std::string GetLoopName() const;
    void PlayLoop();  ///< that, unless it does so already
    virtual std::string GetIdleName() const;
    virtual std::string GetRunName() const;
    virtual bool CanPlay(const std::string& animation) const;  ///< not an empty cell of a table
    virtual int GetDisplayJobId() const;
    virtual int GetDisplayJobBranch() const { return GetDisplayJobId() / 10 * 10; }
    void gotoIdleAfterAnim(const std::string& name);
    void gotoIdleAfter(float seconds);
    void stopGotoIdleTimer() { m_GoingToIdle.Cancel(); }

    void OnStartMove() override;
    void OnEndMove() override;
    virtual void resumeCurrentAnimation() { PlayLoop(); }  ///< the dead lie

    // ---- Riding ----

    void MountOn(int mountId);
    void MountOff();
    bool IsMounting() const;
    void PlayMountAnimation(const std::string& name, bool isLoop, float actionRate = 1);

protected:
    explicit DisplayComponent(GameEntity& entity);

    // ---- What kinds fill in ----

    void OnAdd() override { LoadActor(); }
    virtual Ref<Transform> getRoot() const;
    /// When it is shown without a model. A kind calls LoadModel here, or leaves it for a later show.
    virtual void LoadAvatarObject() { m_IsAvatarLoad = true; }
    virtual bool IsLyingDead() const;  ///< and plays nothing over and over
    /// The kind's own steps when a model has come, or has failed to. It is placed, and the hub is told after.
    virtual void OnLoadComplete() {}
    virtual void Show();
    virtual void Hide();
    virtual void UpdatePosition(Vector3 position);
    virtual bool PlayBody(const AnimationParam& request, bool isForced);
    virtual void OnEnd() {}  ///< once; it is still shown, and has its actor

    // ---- What kinds use ----

    bool LoadActor();  ///< unless it has one; false when there is none to be had
    /// Readies the actor for a load, whose completion must be `WhenLoaded()`. Nothing after the end.
    Ref<Actor> BeginLoad();
    Completion WhenLoaded() { return {this, &DisplayComponent::CompleteLoad}; }
    void LoadModel(ActorType type, int staticId, bool async, Ptr<AvatarSkinData> skin = nullptr);
    void Reload();  ///< at once, or when it is next shown; until then it has no model

    void End();                    ///< now, whatever becomes of the entity
    void Linger();                 ///< the release of the entity no longer ends it, but that of the scene
    void EndAfter(float seconds);  ///< and lingers until then
    bool IsLingering() const final { return bool(m_HeldEntity); }

    // Of a table's cell; both end by themselves.
    void PlaySound(const std::string& name) const;
    void PlayEffect(const std::string& path, bool follow = true);
    void OnSyncDisplayPos() override;

    ActorLease m_Actor;
    const Ptr<Mount> m_Mount;
    float m_ActorScale = 1;  // by its kind
    bool m_IsInAOI = false, m_IsVisibleByPlot = true, m_IsVisibleBySetting = true;
    bool m_IsAvatarLoad = false;  // a model has been asked for
    bool m_IsSyncDisplay = true;  // the actor goes with the entity
    bool m_IsAiming = false;

private:
    static constexpr int kOrdersPerRank = 5, kHighestRank = 100'000'000;

    void OnRelease() override;
    void CompleteLoad();
    void OnLeaveScene(const Value&) { End(); }
    void Vote(bool& vote, bool value);
    void ChangeRank(int rank);
    void StopSpin();
    void RelaySkelEvent(const std::string& name) { EventOnSkelEventEnter(name); }

    void OnMoving() override;
    void OnChangeDisplayDir() override;
    void OnEntityFreezeChange() override { UpdateLooks(); }
    void OnEntityHitFlyChange() override;
    void OnEntityVolumeChange() override { UpdateSize(); }
    void OnEntityStealthChange() override;
    void OnEntityDarkChange() override;

    int m_Rank = 0;
    bool m_IsInSameShot = true, m_IsVisibleByFunction = true;
    bool m_HasEnded = false, m_IsAnimationBackwards = false;
    FacingDir m_DisplayDirection = FacingDir::Right;
    TimedCall m_GoingToIdle;
    Ptr<GameEntity> m_HeldEntity;
    Ptr<RotateAnimation> m_Spin;
    // From their first use on
    Ptr<HitEffect> m_HitEffect;
    Ref<Transform> m_FightPoint;
    Ptr<Counted> m_Darkness;  // while it spreads any
};

}  // namespace halcyon
