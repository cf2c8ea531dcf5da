#include "game/stage/avatar/Actor.h"

#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "framework/math/CoordinateUtil.h"
#include "framework/transform/GameView.h"
#include "game/stage/avatar/AvatarObject.h"
#include "game/stage/avatar/AvatarUtil.h"
#include "game/stage/avatar/EntityIdentifier.h"
#include "game/stage/avatar/MultipleAnimation.h"

namespace halcyon {

static constexpr const char* kModelNodeName = "AvatarObject";

static Ref<Transform> NewNode(std::string name, Ref<Transform> parent) {
    const Ref<Transform> node = SceneObject::New(std::move(name))->GetTransform();
    node->SetParent(parent, false);
    return node;
}

// ---- Life; the loading of models is in ActorLoading.cpp ----

Actor::Actor() = default;
Actor::~Actor() = default;

void Actor::OnCreated() {
    m_ModelNode = GetTransform()->Find(kModelNodeName);
    if (!m_ModelNode) m_ModelNode = NewNode(kModelNodeName, GetTransform());
}

void Actor::OnDestroyed() {
    StopLoading();
    // They may hold those who hold it.
    m_Avatar = nullptr;
    m_OnComplete = nullptr;
    m_WaitingAnimation.reset();
}

void Actor::Destroy() {
    Reset();
    PoolManager::DestroyObject(GetObject());
}

void Actor::Reset() {
    std::exchange(m_Leaving, {})();
    ReleaseOldAvatar();
    for (const auto& [bone, node] : std::exchange(m_Bones, {}))
        if (node) node->GetObject()->Destroy();
    m_Skin = nullptr;
    m_OnComplete = nullptr;
    m_WaitingAnimation.reset();
    EventOnSkelEventEnter.Clear();
    m_Place = {};
    SetOwner(0);
    if (!m_ModelNode) return;
    m_ModelNode->SetLocalPosition({});
    m_ModelNode->SetLocalRotation(m_Place.rotation);
    m_ModelNode->SetLocalScale(m_Place.scale);
}

/// Without a model it is one that does nothing.
AvatarObject& Actor::Avatar() const {
    static const Ptr<AvatarObject>& none = *new Ptr<AvatarObject>(Make<AvatarObject>());
    return m_Avatar ? *m_Avatar : *none;
}

Ref<SceneObject> Actor::GetModel() const {
    return Avatar().getAvatarObject();
}

Ref<Transform> Actor::FindChild(std::string_view path) const {
    return Avatar().FindChild(path);
}

// ---- Placement ----

void Actor::ApplyPlace() {
    GetTransform()->SetPosition(m_Place.position);
    GetTransform()->SetLocalRotation({});
    GetObject()->SetActive(m_Place.isShown);
    m_ModelNode->SetLocalRotation(m_Place.rotation);
    m_ModelNode->SetLocalScale(m_Place.scale);
}

void Actor::SetOwner(std::uint64_t entityId) {
    m_Place.ownerId = entityId;
    if (const Ref<EntityIdentifier> identifier = GetComponent<EntityIdentifier>())
        identifier->EntityId = entityId;
}

void Actor::SetParent(Ref<Transform> parent) {
    if (GetTransform()->GetParent() != parent) GetTransform()->SetParent(parent);
}

void Actor::SetPosition(Vector3 position) {
    if (Near(position, m_Place.position)) return;
    m_Place.position = position;
    GetTransform()->SetPosition(position);
}

void Actor::SetRotation(Quaternion rotation) {
    if (Near(rotation, m_Place.rotation)) return;
    m_Place.rotation = rotation;
    if (m_ModelNode) m_ModelNode->SetLocalRotation(rotation);
}

void Actor::SetScale(Vector3 scale) {
    if (Near(scale, m_Place.scale)) return;
    m_Place.scale = scale;
    if (m_ModelNode) m_ModelNode->SetLocalScale(scale);
    SizeShadow();
}

void Actor::SetAvatarOffset(Vector3 offset) {
    if (m_ModelNode) m_ModelNode->SetLocalPosition(offset);
}

void Actor::SetFlyHeight(float height) {
    m_Place.flyHeight = height;
    Avatar().SetPosition({0, height, 0});
}

void Actor::SetVolumeRadius(float radius) {
    m_Place.volumeRadius = radius;
    SizeShadow();
}

void Actor::AddShadow() {
    if (!m_Shadow) {
        m_Shadow = PoolLease(PoolManager::LoadGameObject("Roles/prefab/shadow.prefab"));
        if (m_Shadow) Hang(m_Shadow.Get()->GetTransform(), BoneEnum::Foot_Shadow);
    }
    SizeShadow();
}

void Actor::SizeShadow() {
    if (m_Shadow) m_Shadow.Get()->GetTransform()->SetLocalScale(m_Place.scale * m_Place.volumeRadius);
}

void Actor::SetShown(bool shown) {
    if (std::exchange(m_Place.isShown, shown) != shown) GetObject()->SetActive(shown);
}

void Actor::FaceTo(FacingDir dir) {
    if (std::exchange(m_Place.facing, dir) != dir) Avatar().ChangeDir(dir);
}

FacingDir Actor::Direction2FacingDir(Vector3 worldDirection) const {
    const Ref<Camera> camera = GameView::GetWorldCamera();
    const Vector3 seen =
        camera ? CoordinateUtil::DirectionFromWorldToCameraY(camera, worldDirection) : worldDirection;
    return AvatarUtil::Direction2FacingDir1({seen.x, seen.z});
}

// ---- Bones ----

Ref<Transform> Actor::GetBoneTf(BoneEnum bone) {
    if (const auto known = m_Bones.find(bone); known != m_Bones.end()) return known->second;
    if (!BoneNameUtil::IsBone(bone)) {  // tables name bones by number
        XLogger::LogError("there is no bone " + std::to_string(int(bone)));
        return GetTransform();
    }
    const Ref<Transform> node = m_Bones[bone] = NewNode(BoneNameUtil::getBoneName(bone), GetTransform());
    Avatar().AttachBone(bone, node);
    return node;
}

Vector3 Actor::GetBonePosition(BoneEnum bone) {
    const Ref<Transform> node = bone == BoneEnum::Root ? nullptr : GetBoneTf(bone);
    return node && node != GetTransform() ? node->GetLocalPosition() : Vector3();
}

void Actor::SetBonePosition(BoneEnum bone, Vector3 position) {
    Avatar().SetBonePosition(bone, position);
}

void Actor::Hang(Ref<Transform> node, BoneEnum bone) {
    if (!node) return XLogger::LogError("Hang Error: Transform is null");
    if (bone != BoneEnum::Root) return node->SetParent(GetBoneTf(bone), false);
    node->SetParent(GetTransform());
    node->SetLocalPosition({});
}

void Actor::Unhang(Ref<Transform> node, BoneEnum) {
    if (node) node->SetParent(nullptr);
}

// ---- Animation ----

bool Actor::PlayBody(const AnimationParam& request, bool isForced) {
    if (request.aniName.empty()) return false;
    if (m_MultipleAnimation)
        return isForced ? m_MultipleAnimation->PlayAnimationForce(request.aniName, request.isLoop,
                                                                  request.callback)
                        : m_MultipleAnimation->PlayAnimationWeak(request.aniName, request.isLoop,
                                                                 request.callback);
    if (m_Avatar)
        return isForced ? m_Avatar->PlayAnimationForce(request) : m_Avatar->PlayAnimationWeak(request);
    m_WaitingAnimation = request;
    return false;
}

void Actor::PlayUpperAnimationForce(const AnimationParam& request) {
    Avatar().PlayUpperAnimationForce(request);
}
void Actor::PlayFaceAnimation(const AnimationParam& request) {
    Avatar().PlayFaceAnimation(request);
}
void Actor::StopAnimation() {
    Avatar().StopAnimation();
}
void Actor::ClearUpperAnimation() {
    Avatar().ClearUpperAnimation();
}
void Actor::PauseAnimation() {
    Avatar().PauseAnimation();
}
void Actor::ContinueAnimation() {
    Avatar().ContinueAnimation();
}
void Actor::SetActionBackwards(int track, bool isBackwards) {
    Avatar().SetActionBackwards(track, isBackwards);
}
float Actor::getAnimationLength(const std::string& name) const {
    return Avatar().getAnimationLength(name);
}
std::string Actor::getCurrentAnimationName() const {
    return Avatar().getCurrentAnimationName();
}

// ---- Looks ----

void Actor::setSortOrder(int order) {
    Avatar().setSortOrder(order);
}
void Actor::SetRendererAlpha(float alpha) {
    Avatar().SetRendererAlpha(alpha);
}
void Actor::setColor(Color tint) {
    Avatar().setColor(tint);
}
void Actor::resetColor() {
    Avatar().resetColor();
}
void Actor::setAddColor(Color color) {
    Avatar().setAddColor(color);
}
void Actor::resetAddColor() {
    Avatar().resetAddColor();
}
void Actor::playColorBlink(Color color, float seconds) {
    Avatar().playColorBlink(color, seconds);
}
void Actor::playWhiteBlink() {
    Avatar().playWhiteBlink();
}
void Actor::setBlendTexture(float amount, Ptr<Texture> texture) {
    Avatar().setBlendTexture(amount, std::move(texture));
}
void Actor::ChangeAllDirSkin(int sex, AvatarPart part, int skinId) {
    Avatar().ChangeAllDirSkin(sex, part, skinId);
}

HALCYON_DESCRIBE(Actor) {
    using Self = Actor;
    DescribePlay<Self, &Self::PlayAnimationWeak>(type, "PlayAnimationWeak");
    DescribePlay<Self, &Self::PlayAnimationForce>(type, "PlayAnimationForce");
    DescribePlay<Self, &Self::PlayUpperAnimationForce>(type, "PlayUpperAnimationForce");
    DescribePlay<Self, &Self::PlayFaceAnimation>(type, "PlayFaceAnimation");
    type.Method("Load", &Self::Load, nullptr, nullptr, false)
        .Method("LoadBuilding", &Self::LoadBuilding, nullptr, false)
        .Method("LoadYardBuilding", &Self::LoadYardBuilding, nullptr, false)
        .Method("LoadOther", &Self::LoadOther, nullptr, false)
        .Method("FaceTo", Overload<FacingDir>(&Self::FaceTo))
        .Method("FaceTo", Overload<Vector3>(&Self::FaceTo))
        .Property("OwnerId", &Self::OwnerId)
        .Property("actorType", &Self::actorType)
        .Property("EventOnSkelEventEnter", &Self::EventOnSkelEventEnter)
        .Extension(
            "GetComponentOnModel",
            +[](Self& actor, const Type* wanted) { return actor.Avatar().GetComponentOnModel(wanted); })
        .Extension(
            "GetComponentsOnModel",
            +[](Self& actor, const Type* wanted) { return actor.Avatar().GetComponentsOnModel(wanted); })
        .Method("Destroy", &Self::Destroy)
        .Method("LoadComplete", &Self::LoadComplete)
        .Method("IsShow", &Self::IsShow)
        .Method("getAvatarObject", &Self::getAvatarObject)
        .Method("getAvatarSkinData", &Self::getAvatarSkinData)
        .Method("getAvatarTf", &Self::getAvatarTf)
        .Method("FindChild", &Self::FindChild)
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
        .Method("SetBonePosition", &Self::SetBonePosition)
        .Method("Hang", &Self::Hang)
        .Method("Unhang", &Self::Unhang)
        .Method("StopAnimation", &Self::StopAnimation)
        .Method("ClearUpperAnimation", &Self::ClearUpperAnimation)
        .Method("PauseAnimation", &Self::PauseAnimation)
        .Method("ContinueAnimation", &Self::ContinueAnimation)
        .Method("SetActionBackwards", &Self::SetActionBackwards)
        .Method("getAnimationLength", &Self::getAnimationLength)
        .Method("getCurrentAnimationName", &Self::getCurrentAnimationName)
        .Method("setSortOrder", &Self::setSortOrder)
        .Method("SetRendererAlpha", &Self::SetRendererAlpha)
        .Method("setColor", &Self::setColor)
        .Method("resetColor", &Self::resetColor)
        .Method("setAddColor", &Self::setAddColor)
        .Method("resetAddColor", &Self::resetAddColor)
        .Method("playColorBlink", &Self::playColorBlink)
        .Method("playWhiteBlink", &Self::playWhiteBlink)
        .Method("setBlendTexture", &Self::setBlendTexture)
        .Method("ChangeAllDirSkin", &Self::ChangeAllDirSkin);
    // Scripts call these, and nothing is to come of it.
    for (const char* name :
         {"openDebug", "playGhostMotion", "stopGhostMotion", "changeRenderQueue", "revertRenderQueue"})
        type.Extension(
            name, +[](Self&) {});
}

}  // namespace halcyon
