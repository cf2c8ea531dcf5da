/*
 * Keeps what is asked of one actor and passes it on to the model, vehicle and shadow it has at the
 * time. Placement is stored in m_Place and looks in m_Looks, so both can be applied again to
 * something that comes later. Animations that cannot start now wait in m_WaitingAnimation and
 * m_WaitingUpper until PlayWaiting, which Hold calls once nothing holds the actor any more. The
 * end of a body animation is told by the actor's own countdown, which stands still during a hold.
 */
#include "game/stage/avatar/Actor.h"

#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "engine/skeleton/SkeletonRenderer.h"
#include "framework/log/XLogger.h"
#include "framework/math/CoordinateUtil.h"
#include "framework/time/TimeFacade.h"
#include "framework/transform/GameView.h"
#include "game/stage/avatar/AvatarObject.h"
#include "game/stage/avatar/AvatarUtil.h"
#include "game/stage/avatar/DescribeLooks.h"
#include "game/stage/avatar/EntityIdentifier.h"
#include "game/stage/avatar/Mount.h"
#include "game/stage/avatar/MultipleAnimation.h"

namespace halcyon {

static constexpr const char* kModelNodeName = "AvatarObject";
// Used where no length can be found, so that the end of such an animation is still told.
static constexpr float kUnknownSeconds = 0.5f;

static Ref<Transform> NewNode(std::string name, Ref<Transform> parent) {
    const Ref<Transform> node = SceneObject::New(std::move(name))->GetTransform();
    node->SetParent(parent, false);
    return node;
}

// ---- Life; the loading of models is in ActorLoading.cpp ----

Actor::Actor() : m_Looks(NewLooks()) {}
Actor::~Actor() = default;

// An object that already has the node keeps it, so there are never two of that name from here.
void Actor::OnCreated() {
    m_ModelNode = GetTransform()->Find(kModelNodeName);
    if (!m_ModelNode) m_ModelNode = NewNode(kModelNodeName, GetTransform());
}

void Actor::OnDestroyed() {
    StopLoading();
    // They may hold those who hold it.
    m_Avatar = nullptr;
    m_Vehicle = nullptr;
    m_OnComplete = nullptr;
    m_OnAnimationOver = nullptr;
    m_WaitingAnimation.reset();
    m_UpperLoop.reset();
    m_WaitingUpper.reset();
}

void Actor::Destroy() {
    // Comes first, so that the pool does not receive an object that still has its old model, bones
    // and callbacks.
    Reset();
    PoolManager::DestroyObject(GetObject());
}

void Actor::Reset() {
    // If the pool has taken the actor along, its vehicle no longer knows it.
    if (const Ptr<Mount> vehicle = std::exchange(m_Vehicle, nullptr)) vehicle->Release();
    ReleaseOldAvatar();
    for (const auto& [bone, node] : std::exchange(m_Bones, {}))
        if (node) node->GetObject()->Destroy();
    m_Skin = nullptr;
    m_OnComplete = nullptr;
    m_WaitingAnimation.reset();
    m_UpperLoop.reset();
    m_WaitingUpper.reset();
    m_BodyLoop.clear();
    m_IsPaused = m_IsFrozen = false;
    EventOnSkelEventEnter.Clear();
    // Must come before SetOwner, which writes into it, and before the model node is set below,
    // which takes its default rotation and scale from it.
    m_Place = {};
    m_Looks = NewLooks();
    SetOwner(0);
    if (!m_ModelNode) return;
    m_ModelNode->SetLocalPosition({});
    m_ModelNode->SetLocalRotation(m_Place.rotation);
    m_ModelNode->SetLocalScale(m_Place.scale);
}

/// Without a model it is one that does nothing.
AvatarObject& Actor::Avatar() const {
    // Made once, shared by the actors without a model and never freed, so it is still there for
    // actors that go while the program ends. Thanks to it callers need not check for a model.
    static const Ptr<AvatarObject>& none = *new Ptr<AvatarObject>(Make<AvatarObject>());
    return m_Avatar ? *m_Avatar : *none;
}

Ref<SceneObject> Actor::GetModel() const {
    return Avatar().getAvatarObject();
}

// The callbacks lead to the actor and not to a model, so a change of looks reaches the avatar and
// vehicle it has at that moment.
Ptr<Looks> Actor::NewLooks() {
    return Make<Looks>(Callback<void()>(this, &Actor::Paint), Callback<void()>(this, &Actor::Arrange));
}

void Actor::Paint() {
    Avatar().Paint();
    if (m_Vehicle) m_Vehicle->Paint();
}

void Actor::Arrange() {
    Avatar().Arrange();
    // Without an order of its own the actor leaves the vehicle's as it is.
    if (m_Vehicle && m_Looks->GetOrder()) m_Vehicle->setSortOrder(*m_Looks->GetOrder());
}

// ---- Placement ----

void Actor::ApplyPlace() {
    GetObject()->SetActive(m_Place.isShown);
    m_ModelNode->SetLocalRotation(m_Place.rotation);
    ApplyScale();
}

void Actor::SetOwner(std::uint64_t entityId) {
    m_Place.ownerId = entityId;
    if (const Ref<EntityIdentifier> identifier = GetComponent<EntityIdentifier>())
        identifier->EntityId = entityId;
}

void Actor::SetParent(Ref<Transform> parent) {
    if (GetTransform()->GetParent() != parent) GetTransform()->SetParent(parent);
}

void Actor::SetRotation(Quaternion rotation) {
    // The comparison is with the value last applied, not the one last asked for, so many tiny
    // steps add up and get through in the end.
    if (Near(rotation, m_Place.rotation)) return;
    m_Place.rotation = rotation;
    if (m_ModelNode) m_ModelNode->SetLocalRotation(rotation);
}

void Actor::SetScale(Vector3 scale) {
    if (Near(scale, m_Place.scale)) return;
    m_Place.scale = scale;
    ApplyScale();
}

void Actor::Flinch(Vector2 stretch, float flash) {
    m_Place.stretch = stretch;
    ApplyScale();
    m_Looks->SetFlinch(flash);
}

// The stretch is added to 1 and works on width and height only: a scale of (2, 2, 2) with a
// stretch of (0.1, -0.1) gives (2.2, 1.8, 2). The shadow follows the scale and the radius but not
// the stretch, so it keeps its shape when the actor flinches.
void Actor::ApplyScale() {
    if (m_ModelNode) m_ModelNode->SetLocalScale(m_Place.scale * Vector3(Vector2{1, 1} + m_Place.stretch, 1));
    if (m_Shadow) m_Shadow.Get()->GetTransform()->SetLocalScale(m_Place.scale * m_Place.volumeRadius);
}

void Actor::SetAvatarOffset(Vector3 offset) {
    if (m_ModelNode) m_ModelNode->SetLocalPosition(offset);
}

void Actor::SetFlyHeight(float height) {
    if (std::exchange(m_Place.flyHeight, height) != height) ApplyFlyHeight();
}

// With a vehicle the height goes to it and the avatar's own becomes 0, or the rider would be
// lifted twice. SetVehicle calls this for null too, which gives the height back to the avatar.
void Actor::ApplyFlyHeight() {
    if (m_Vehicle) m_Vehicle->SetFlyHeight(m_Place.flyHeight);
    Avatar().SetPosition({0, m_Vehicle ? 0 : m_Place.flyHeight, 0});
}

void Actor::SetVehicle(Ptr<Mount> vehicle) {
    // Set first, because the calls below read it. A new vehicle then takes over the height, looks,
    // order and hold that the actor already has.
    m_Vehicle = vehicle;
    ApplyFlyHeight();
    if (!vehicle) return;
    Paint();
    Arrange();
    vehicle->Hold(IsHeld());
}

void Actor::SetVolumeRadius(float radius) {
    m_Place.volumeRadius = radius;
    ApplyScale();
}

void Actor::AddShadow() {
    // If the prefab could not be had, the lease stays empty and the next call tries again.
    if (!m_Shadow) {
        m_Shadow = PoolLease(PoolManager::LoadGameObject("Roles/prefab/shadow.prefab"));
        if (m_Shadow) Hang(m_Shadow.Get()->GetTransform(), BoneEnum::Foot_Shadow);
    }
    ApplyScale();
}

void Actor::SetShown(bool shown) {
    if (std::exchange(m_Place.isShown, shown) != shown) GetObject()->SetActive(shown);
}

void Actor::FaceTo(FacingDir dir) {
    if (std::exchange(m_Place.facing, dir) != dir) Avatar().ChangeDir(dir);
}

// The facing is chosen as the camera sees it, so the same world direction can give another facing
// once the camera has turned. Without a camera the world direction itself counts. Height is
// dropped: only x and z matter.
FacingDir Actor::Direction2FacingDir(Vector3 worldDirection) const {
    const Ref<Camera> camera = GameView::GetWorldCamera();
    const Vector3 seen =
        camera ? CoordinateUtil::DirectionFromWorldToCameraY(camera, worldDirection) : worldDirection;
    return AvatarUtil::Direction2FacingDir1({seen.x, seen.z});
}

// ---- Bones ----

/// Nothing for a number that is no bone: tables name them by number.
Ref<Transform> Actor::FindBone(BoneEnum bone) {
    // A bone's node is made when it is first asked for, attached to the avatar, and kept in
    // m_Bones until Reset, so later calls get the same node.
    for (const auto& [known, node] : m_Bones)
        if (known == bone) return node;
    if (!BoneNameUtil::IsBone(bone)) {
        XLogger::LogError("there is no bone " + std::to_string(int(bone)));
        return nullptr;
    }
    const Ref<Transform> node = NewNode(BoneNameUtil::getBoneName(bone), GetTransform());
    m_Bones.emplace_back(bone, node);
    Avatar().AttachBone(bone, node);
    return node;
}

// Falls back to the actor itself, so a wrong number from a table puts things at its root instead
// of giving the caller null.
Ref<Transform> Actor::GetBoneTf(BoneEnum bone) {
    const Ref<Transform> node = FindBone(bone);
    return node ? node : GetTransform();
}

// Relative to the actor, as the nodes are made as its children. The root is the origin and needs
// no node; a number that is no bone gives zero too.
Vector3 Actor::GetBonePosition(BoneEnum bone) {
    const Ref<Transform> node = bone == BoneEnum::Root ? nullptr : FindBone(bone);
    return node ? node->GetLocalPosition() : Vector3();
}

void Actor::Hang(Ref<Transform> node, BoneEnum bone) {
    if (!node) return XLogger::LogError("Hang Error: Transform is null");
    if (bone != BoneEnum::Root) return node->SetParent(GetBoneTf(bone), false);
    // The root is the actor itself, not a node in m_Bones. The position is cleared after the
    // change of parent, so that it counts from the new one.
    node->SetParent(GetTransform());
    node->SetLocalPosition({});
}

void Actor::Unhang(Ref<Transform> node, BoneEnum) {
    if (node) node->SetParent(nullptr);
}

// ---- Animation ----

/// Nothing once the actor's model has gone back to its pool, where others may have taken it.
static Ref<MultipleAnimation> IfStillOf(const Actor& actor, Ref<MultipleAnimation> animation) {
    return actor.GetModel() ? animation : nullptr;
}

bool Actor::PlayBody(const AnimationParam& request, bool isForced) {
    if (request.aniName.empty()) return false;
    const bool plays = !KeepsPose() && Play(request, isForced);
    // A model that is there and not held has the last word: its refusal leaves the running
    // animation, its loop and its callback as they were. Without a model, or during a hold, the
    // request is kept instead and replaces one that waited before; the result is still false.
    if (!plays && m_Avatar && !IsHeld()) return false;
    m_WaitingAnimation = plays ? std::nullopt : std::optional(request);
    // Remembered for ClearUpperAnimation, which may have to start the loop again.
    m_BodyLoop = request.isLoop ? request.aniName : std::string();
    EndAnimation();  // also when this one still waits to take its place
    if (!plays || !request.over) return plays;
    m_OnAnimationOver = request.over;
    m_SecondsLeft = GetAnimationSeconds(request.aniName);
    CountDown();
    return true;
}

bool Actor::Play(const AnimationParam& request, bool isForced) {
    // A MultipleAnimation on the model goes before the avatar and gets the request alone.
    if (const Ref<MultipleAnimation> all = IfStillOf(*this, m_MultipleAnimation)) {
        const bool plays = isForced
                               ? all->PlayAnimationForce(request.aniName, request.isLoop, request.callback)
                               : all->PlayAnimationWeak(request.aniName, request.isLoop, request.callback);
        if (IsHeld()) all->SetPaused(true);  // in the new pose
        return plays;
    }
    return m_Avatar &&
           (isForced ? m_Avatar->PlayAnimationForce(request) : m_Avatar->PlayAnimationWeak(request));
}

// Each request is taken out before it is played, as playing may store a new one. The body comes
// first, because on a model with one layer the upper animation has to replace it. An empty name in
// m_WaitingUpper stands for a clear that was put off.
void Actor::PlayWaiting() {
    if (!m_Avatar) return;
    if (const auto waiting = std::exchange(m_WaitingAnimation, std::nullopt)) Play(*waiting, false);
    if (const auto waiting = std::exchange(m_WaitingUpper, std::nullopt))
        waiting->aniName.empty() ? ClearUpperAnimation() : PlayUpperAnimation(*waiting);
}

void Actor::PlayUpperAnimation(const AnimationParam& request) {
    // Assigned either way, so a request that can go ahead also discards an older one that was
    // waiting.
    m_WaitingUpper = KeepsPose() ? std::optional(request) : std::nullopt;
    if (m_WaitingUpper) return;
    m_UpperLoop = request.isLoop ? std::optional(request) : std::nullopt;
    // Refused during a hold, it waits in the body's place and comes back through Play, not through
    // the upper layer.
    if (!PlayUpper(request) && IsHeld()) m_WaitingAnimation = request;
}

// With baked meshes, an animation for which the avatar has no length is skipped but counts as
// played, so the caller does not keep it waiting.
bool Actor::PlayUpper(const AnimationParam& request) {
    const Ref<MultipleAnimation> all = IfStillOf(*this, m_MultipleAnimation);
    if (!all || all->gpuAnimations.empty()) return Avatar().PlayUpperAnimationForce(request);
    // Baked meshes have only one layer, and all play the same.
    return Avatar().getAnimationLength(request.aniName) <= 0 || Play(request, true);
}

void Actor::ClearUpperAnimation() {
    // Put off like a play, so that a clear asked for in a kept pose also cancels an upper
    // animation waiting there.
    m_WaitingUpper = KeepsPose() ? std::optional(AnimationParam()) : std::nullopt;
    if (m_WaitingUpper) return;
    Avatar().ClearUpperAnimation();
    // Where there is only one layer, it has taken the place of the body's own.
    if (std::exchange(m_UpperLoop, std::nullopt)) PlayBody({m_BodyLoop, true}, false);
}

std::string Actor::GetAnimationName() const {
    const Ref<MultipleAnimation> all = IfStillOf(*this, m_MultipleAnimation);
    return all ? all->GetAnimationName() : Avatar().getCurrentAnimationName();
}

float Actor::GetAnimationSeconds(const std::string& name) const {
    const float seconds = FindAnimationSeconds(name);
    return seconds > 0 ? seconds : kUnknownSeconds;
}

/// 0 where the model does not know it, or not yet: dolls load theirs when they play them.
float Actor::FindAnimationSeconds(const std::string& name) const {
    // The avatar is asked first. Only if it gives no length is the clip looked up in the
    // skeleton's asset, which must have its data by then.
    if (const float seconds = Avatar().getAnimationLength(name); seconds > 0) return seconds;
    const Ref<SceneObject> model = GetModel();
    const Ref<SkeletonRenderer> skeleton =
        model ? model->GetComponentInChildren<SkeletonRenderer>(true) : nullptr;
    const Ptr<SkeletonClip> clip =
        skeleton && skeleton->HasData() ? skeleton->GetAsset()->FindAnimation(name) : nullptr;
    return clip ? clip->GetLength() : 0;
}

// The flag passed in is one of those behind IsHeld, so the time already played must be taken off
// before it changes. Say 2 s begin at 10 and a hold comes at 10.5: 1.5 s are left. Released at 14,
// nothing is taken off for the hold, the count starts afresh and the end is told at 15.5. A second
// reason to hold changes nothing in the time left.
void Actor::Hold(bool& reason, bool holds) {
    if (!IsHeld()) m_SecondsLeft -= float(Clock::Time() - m_CountedFrom);
    reason = holds;
    HoldModel();
    if (m_Vehicle) m_Vehicle->Hold(IsHeld());
    // Only after HoldModel has let the model go on, so that the animation that waited does not
    // start on a paused one.
    if (!IsHeld()) PlayWaiting();
    CountDown();
}

void Actor::HoldModel() {
    IsHeld() ? Avatar().PauseAnimation() : Avatar().ContinueAnimation();
    if (const Ref<MultipleAnimation> all = IfStillOf(*this, m_MultipleAnimation)) all->SetPaused(IsHeld());
}

/// Models tell of an end in many ways: late, for each loop, or not at all while nobody sees them.
void Actor::CountDown() {
    // The old call goes first, so there is never more than one pending. During a hold none is set,
    // and Hold comes back here when it ends.
    m_EndCall.Cancel();
    m_CountedFrom = Clock::Time();
    // The member is emptied before the callback runs, so the callback may start an animation with
    // an end of its own without losing it.
    if (m_OnAnimationOver && !IsHeld())
        m_EndCall = CallLater(m_SecondsLeft, [this] { std::exchange(m_OnAnimationOver, nullptr)(); });
}

/// Told in the next frame: whoever ends it is in the middle of something.
void Actor::EndAnimation() {
    m_EndCall.Cancel();
    // Emptying the member here lets PlayBody store the next callback at once, while the old one is
    // still to be called, and makes sure it is called once.
    if (m_OnAnimationOver) TimeFacade::CallNextFrame(std::exchange(m_OnAnimationOver, nullptr));
}

template <auto Operation>
static constexpr auto kOfAvatar = kPartOf<Actor, Operation>;

// Registers the actor's members under the names by which scripts call them, so these strings must
// stay even if the C++ names change. Some differ already: "PlayUpperAnimationForce" leads to
// PlayUpperAnimation and "getCurrentAnimationName" to GetAnimationName. What goes through
// kOfAvatar is carried out by the avatar.
HALCYON_DESCRIBE(Actor) {
    using Self = Actor;
    DescribePlay<Self, &Self::PlayAnimationWeak>(type, "PlayAnimationWeak");
    DescribePlay<Self, &Self::PlayAnimationForce>(type, "PlayAnimationForce");
    DescribePlay<Self, &Self::PlayUpperAnimation>(type, "PlayUpperAnimationForce");
    DescribePlay<Self, kOfAvatar<&AvatarObject::PlayFaceAnimation>>(type, "PlayFaceAnimation");
    DescribeLooks<Self>(type);
    type.Method("Load", &Self::Load, nullptr, nullptr, false)
        .Method("LoadBuilding", &Self::LoadBuilding, nullptr, false)
        .Method("LoadYardBuilding", &Self::LoadYardBuilding, nullptr, false)
        .Method("LoadOther", &Self::LoadOther, nullptr, false)
        .Method("FaceTo", Overload<FacingDir>(&Self::FaceTo))
        .Method("FaceTo", Overload<Vector3>(&Self::FaceTo))
        .Property("OwnerId", &Self::OwnerId)
        .Property("actorType", &Self::actorType)
        .Property("EventOnSkelEventEnter", &Self::EventOnSkelEventEnter)
        .Extension("GetComponentOnModel", kOfAvatar<&AvatarObject::GetComponentOnModel>)
        .Extension("GetComponentsOnModel", kOfAvatar<&AvatarObject::GetComponentsOnModel>)
        .Extension("FindChild", kOfAvatar<&AvatarObject::FindChild>)
        .Extension("SetBonePosition", kOfAvatar<&AvatarObject::SetBonePosition>)
        .Extension("StopAnimation", kOfAvatar<&AvatarObject::StopAnimation>)
        .Method("ClearUpperAnimation", &Self::ClearUpperAnimation)
        .Extension("SetActionBackwards", kOfAvatar<&AvatarObject::SetActionBackwards>)
        .Extension("getAnimationLength", kOfAvatar<&AvatarObject::getAnimationLength>)
        .Method("getCurrentAnimationName", &Self::GetAnimationName)
        .Extension("ChangeAllDirSkin", kOfAvatar<&AvatarObject::ChangeAllDirSkin>)
        .Method("Destroy", &Self::Destroy)
        .Method("LoadComplete", &Self::LoadComplete)
        .Method("IsShow", &Self::IsShow)
        .Method("getAvatarObject", &Self::getAvatarObject)
        .Method("getAvatarSkinData", &Self::getAvatarSkinData)
        .Method("getAvatarTf", &Self::getAvatarTf)
        .Method("SetOwner", &Self::SetOwner)
        .Method("SetName", &Self::SetName)
        .Method("SetParent", &Self::SetParent)
        .Method("SetPosition", &Self::SetPosition)
        .Method("SetRotation", &Self::SetRotation)
        .Method("SetScale", &Self::SetScale)
        .Method("GetScale", &Self::GetScale)
        .Method("SetAvatarOffset", &Self::SetAvatarOffset)
        .Method("SetFlyHeight", &Self::SetFlyHeight)
        .Method("SetVolumeRadius", &Self::SetVolumeRadius)
        .Method("AddShadow", &Self::AddShadow)
        .Method("Show", &Self::Show)
        .Method("Hide", &Self::Hide)
        .Method("TurnDirection", &Self::TurnDirection)
        .Method("GetFacingDir", &Self::GetFacingDir)
        .Method("Direction2FacingDir", &Self::Direction2FacingDir)
        .Method("GetBoneTf", &Self::GetBoneTf)
        .Method("GetBonePosition", &Self::GetBonePosition)
        .Method("Hang", &Self::Hang)
        .Method("Unhang", &Self::Unhang)
        .Method("PauseAnimation", &Self::PauseAnimation)
        .Method("ContinueAnimation", &Self::ContinueAnimation);
    // Scripts call these, and nothing is to come of it.
    for (const char* name :
         {"openDebug", "playGhostMotion", "stopGhostMotion", "changeRenderQueue", "revertRenderQueue"})
        type.Extension(name, [](Self&) {});
}

}  // namespace halcyon
