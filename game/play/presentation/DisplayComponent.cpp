/*
 * Runs a display from its first actor to its end. A vote leads to UpdateVisible, which shows or
 * hides the actor and tells the observers; the first show asks for the model, and CompleteLoad
 * makes a spin for it, updates visibility again and places it. m_HasEnded closes all this for
 * good: End sets it, and loading and showing check it. Many calls do nothing, or give a neutral
 * value, when there is no actor.
 */
#include "game/play/presentation/DisplayComponent.h"

#include <algorithm>
#include <utility>

#include "config/avatar/AvatarSkinData.h"
#include "config/table/ConfigUtil.h"
#include "engine/render/Texture.h"
#include "engine/skeleton/SkeletonRenderer.h"
#include "framework/events/EventIds.h"
#include "game/play/entity/Ground.h"
#include "game/play/entity/Subjects.h"
#include "game/play/fx/AudioComponent.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/fx/SceneRoot.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/stage/avatar/ActorFacade.h"
#include "game/stage/avatar/AvatarObject.h"
#include "game/stage/avatar/HitEffect.h"
#include "game/stage/avatar/Mount.h"
#include "game/stage/avatar/RotateAnimation.h"

// Life, visibility, looks and bones. Facing, animation and movement are in DisplayMotion.cpp, what buffs do
// in DisplayBuffs.cpp, the names for scripts in DescribeDisplay.cpp.
namespace halcyon {

DisplayComponent::DisplayComponent(GameEntity& entity) : FigurePart(entity), m_Mount(Make<Mount>()) {}
DisplayComponent::~DisplayComponent() = default;

// ---- The actor and its model ----

Ref<Transform> DisplayComponent::getRoot() const {
    return GetSceneRoot(SceneRoot::Role);
}

// A new actor is brought up to date with what was set before it existed: direction, order, size,
// looks and place. Callers rely on m_Actor when this gives true, and a call with an actor in place
// changes nothing.
bool DisplayComponent::LoadActor() {
    if (m_Actor || m_HasEnded) return bool(m_Actor);
    const Ref<Actor> actor = ActorFacade::loadActor();
    if (!actor) return false;
    m_Actor = ActorLease(actor);
    actor->SetOwner(GetEntity().GetId());
    actor->EventOnSkelEventEnter.Add({this, &DisplayComponent::RelaySkelEvent});
    actor->SetParent(getRoot());
    if (!IsShow()) actor->Hide();
    actor->FaceTo(m_DisplayDirection);
    actor->GetLooks().SetOrder(GetSortingOrder());
    if (m_FightPoint) actor->Hang(m_FightPoint, BoneEnum::Root);
    UpdateSize();
    UpdateLooks();
    UpdatePosition(GetPosition());
    return true;
}

Ref<Actor> DisplayComponent::BeginLoad() {
    if (!LoadActor()) return nullptr;
    // Set before the load starts, so that a show in the meantime does not ask for the model a
    // second time.
    m_IsAvatarLoad = true;
    StopSpin();
    return m_Actor.Get();
}

void DisplayComponent::LoadModel(ActorType type, int staticId, bool async, Ptr<AvatarSkinData> skin) {
    if (const Ref<Actor> actor = BeginLoad())
        actor->Load(type, staticId, std::move(skin), WhenLoaded(), async);
}

// A visible figure loads again at once. A hidden one drops its model, and the cleared flag makes
// the next Show load it.
void DisplayComponent::Reload() {
    if (IsShow()) return LoadAvatarObject();
    m_IsAvatarLoad = false;
    if (m_Actor) m_Actor->Unload();
}

void DisplayComponent::CompleteLoad() {
    if (!m_Actor) return;
    StopSpin();
    m_Spin = Make<RotateAnimation>(m_Actor.Get());
    updateVolumeAttackRange();
    UpdateVisible();
    if (!m_Actor) return;  // an observer has ended it
    OnSyncDisplayPos();
    OnLoadComplete();
    GetEntity().getLoadSubject()->dispatchLoadComplete();
}

// ---- The end ----

void DisplayComponent::OnRelease() {
    if (!IsLingering()) return End();
    if (m_Actor) m_Actor->ContinueAnimation();  // nobody is left to end a pause, and its last show must
}

void DisplayComponent::Linger() {
    if (m_HasEnded) return;
    // This pointer keeps the entity alive and is also what IsLingering tests, so OnRelease leaves
    // the display running.
    m_HeldEntity = FindEntity();
    Listen(GlobalEventDefine::On_Leave_Scene, {this, &DisplayComponent::OnLeaveScene});
    // Out of the camera's view a skeleton may stand still, and its last show would never end.
    if (const Ptr<AvatarObject> avatar = m_Actor ? m_Actor->getAvatarObject() : nullptr)
        avatar->setUpdateMode(SkeletonUpdateMode::Full);
}

void DisplayComponent::EndAfter(float seconds) {
    if (m_HasEnded) return;
    // Lingering must begin before the wait, or a release of the entity in between would end the
    // display early.
    Linger();
    CallLater(seconds, {this, &DisplayComponent::End});
}

void DisplayComponent::End() {
    if (m_HasEnded) return;
    // Letting go of the held entity could drop the last reference to this display, so both are
    // kept in locals until the function returns.
    const Ptr<DisplayComponent> self = this;
    const Ptr<GameEntity> entity = std::exchange(m_HeldEntity, nullptr);
    // The kind's last step comes before the flag, while IsShow and the actor still answer as
    // before. From the flag on, a nested End returns at once.
    OnEnd();
    m_HasEnded = true;
    EndCalls();
    m_IsAvatarLoad = false;

    StopSpin();
    m_Spin = nullptr;
    if (m_HitEffect) m_HitEffect->Stop();
    m_Mount->Release();
    EventOnSkelEventEnter.Clear();
    EventOnSortingOrderChange.Clear();
    // m_Actor is emptied before Destroy runs, so whatever that sets off finds a display without an
    // actor.
    if (const Ref<Actor> actor = std::exchange(m_Actor, {}).Get()) actor->Destroy();
    if (m_FightPoint) std::exchange(m_FightPoint, nullptr)->GetObject()->Destroy();
    m_Darkness = nullptr;
    // When the display goes before its entity, observers still have to hear that it is no longer
    // visible; IsShow is false by now.
    if (FindEntity() && !GetEntity().IsRelease()) UpdateVisible();  // nothing is left to name
}

// ---- Visibility ----

bool DisplayComponent::IsShow() const {
    // The order matters: after the end the entity may be gone, and !m_HasEnded stops the test
    // before GetEntity is used.
    return m_IsInAOI && m_IsInSameShot && m_IsVisibleByPlot && m_IsVisibleByFunction &&
           m_IsVisibleBySetting && !m_HasEnded && Entities().needShowStealthEffect(GetEntity());
}

void DisplayComponent::Vote(bool& vote, bool value) {
    vote = value;
    UpdateVisible();
}

void DisplayComponent::UpdateVisible() {
    const GameEntity* entity = FindEntity();
    if (!entity) return;
    IsShow() ? Show() : Hide();
    UpdateTitleVisible();
    // IsShow is asked again because a load started by Show may have changed a vote in between.
    entity->getDisplaySubject()->dispatchVisibleUpdate(IsShow());
}

void DisplayComponent::Show() {
    if (m_HasEnded) return;
    if (!m_IsAvatarLoad) LoadAvatarObject();
    if (m_Actor && IsShow()) m_Actor->Show();  // who hears of the load may hide it again
}

void DisplayComponent::Hide() {
    if (m_Actor) m_Actor->Hide();
}

void DisplayComponent::UpdateTitleVisible() {
    if (const GameEntity* entity = FindEntity()) entity->GetAnchor().Hide(Anchor::Unseen, !IsShowTitle());
}

// ---- Looks ----

void DisplayComponent::ChangeRank(int rank) {
    // The clamp keeps the multiplied order within an int: at most 100,000,000 times 5, which is
    // 500,000,000. Observers receive the order, not the rank.
    m_Rank = std::clamp(rank, -kHighestRank, kHighestRank);
    const int order = GetSortingOrder();
    if (m_Actor) m_Actor->GetLooks().SetOrder(order);
    EventOnSortingOrderChange(order);
}

void DisplayComponent::playWhiteBlink() {
    if (m_Actor) m_Actor->GetLooks().FlashWhite();
}

void DisplayComponent::setBlendTexture(float amount, Ptr<Texture> texture) {
    if (m_Actor) m_Actor->GetLooks().SetPicture(amount, std::move(texture));
}

void DisplayComponent::OnHit() {
    if (!m_Actor) return;
    if (!m_HitEffect) m_HitEffect = Make<HitEffect>();
    m_HitEffect->Start(m_Actor.Get(), GetVolumeScaledRadius());
}

void DisplayComponent::PlaySound(const std::string& name) const {
    if (auto* audio = FindComponent<AudioComponent>(FindEntity())) audio->PlaySound(name);
}

void DisplayComponent::PlayEffect(const std::string& path, bool follow) {
    if (!TableUtil::isEmptyString(path))
        EffectResFacade::CreateAutoDestroyEffect(path)->hangEffect(this, nullptr, follow);
}

// ---- Place and size ----

Vector3 DisplayComponent::GetPosition() const {
    const GameEntity* entity = FindEntity();
    return entity ? entity->GetDisplayPosition() : Vector3();
}

Vector3 DisplayComponent::GetFigurePosition() const {
    // While the actor goes its own way, with m_IsSyncDisplay false, the place is taken from its
    // root and passed through OnGround; otherwise the entity's position will do.
    return m_IsSyncDisplay || !m_Actor ? GetPosition() : OnGround(GetActorRoot()->GetPosition());
}

Vector3 DisplayComponent::Locate(const GameEntity& entity) {
    const DisplayComponent* display = entity.Get<DisplayComponent>();
    return display ? display->GetFigurePosition() : entity.GetDisplayPosition();
}

Vector3 DisplayComponent::Locate(const GameEntity& entity, BoneEnum bone) {
    DisplayComponent* display = entity.Get<DisplayComponent>();
    return Locate(entity) + (display ? display->GetBonePosition(bone, true) : Vector3());
}

void DisplayComponent::SetAvatarOffset(Vector3 offset) {
    if (m_Actor) m_Actor->SetAvatarOffset(offset);
}

void DisplayComponent::updateVolumeAttackRange() {
    // The actor gets the radius without the buff scale, which UpdateSize puts into its own scale;
    // the fight point gets the scaled one. With a buff scale of 2 and a radius of 1 these are 1
    // and 2.
    if (m_Actor) m_Actor->SetVolumeRadius(GetVolumeRadius());
    if (m_FightPoint) m_FightPoint->SetLocalPosition({0, 0, GetFightOffset()});
}

// ---- The model and its bones ----

Ref<Transform> DisplayComponent::GetActorRoot() const {
    return m_Actor ? m_Actor->GetTransform() : nullptr;
}

AvatarSkinData* DisplayComponent::GetAvatarSkinData() const {
    return m_Actor ? m_Actor->getAvatarSkinData().Get() : nullptr;
}

Ref<Transform> DisplayComponent::FindChild(std::string_view path) const {
    return m_Actor ? m_Actor->Avatar().FindChild(path) : nullptr;
}

// Fight_Calculation is not looked up in the model but is a node that this class makes itself. The
// completion is ignored here and is not called.
void DisplayComponent::Hang(Ref<Transform> node, BoneEnum bone, Completion) {
    if (bone == BoneEnum::Fight_Calculation)
        HangFightPoint(node);
    else if (LoadActor())
        m_Actor->Hang(node, bone);
    else if (node)
        node->SetPosition(GetPosition());
}

void DisplayComponent::HangFightPoint(Ref<Transform> node) {
    if (!LoadActor()) return;
    if (!m_FightPoint) {
        m_FightPoint = SceneObject::New("FightPoint")->GetTransform();
        m_Actor->Hang(m_FightPoint, BoneEnum::Root);
        updateVolumeAttackRange();
    }
    if (node) node->SetParent(m_FightPoint, false);
}

void DisplayComponent::Unhang(Ref<Transform> node, BoneEnum bone) {
    if (m_Actor) m_Actor->Unhang(node, bone);
}

// The fight point is worked out from the offset alone, so it needs neither actor nor node. For a
// figure at (5, 0, 2) with an offset of 3 it is (5, 0, 5), or (0, 0, 3) when local.
Vector3 DisplayComponent::GetBonePosition(BoneEnum bone, bool local) {
    Vector3 position = local ? Vector3() : GetFigurePosition();
    if (bone == BoneEnum::Fight_Calculation)
        position.z += GetFightOffset();
    else if (const Ref<Actor> actor = m_Actor.Get())
        position += actor->GetBonePosition(bone);
    return position;
}

Ref<Transform> DisplayComponent::GetBoneNode(BoneEnum bone) const {
    const bool hasNode = bone != BoneEnum::Root && bone != BoneEnum::Fight_Calculation;
    return hasNode && m_Actor ? m_Actor->GetBoneTf(bone) : nullptr;
}

// ---- Riding ----

void DisplayComponent::MountOn(int mountId) {
    // After the end the mount has been released, and the entity that is asked for its movement may
    // be gone.
    if (m_HasEnded) return;
    m_Mount->MountOn(m_Actor.Get(), mountId, GetEntity().Get<MoveComponent>()->IsMoving());
    PlayLoop();  // another one than on its own feet, whatever else it does
}

void DisplayComponent::MountOff() {
    if (m_HasEnded) return;
    m_Mount->MountOff();
    PlayLoop();
}

bool DisplayComponent::IsMounting() const {
    return m_Mount->IsMounting();
}

void DisplayComponent::PlayMountAnimation(const std::string& name, bool isLoop, float actionRate) {
    if (IsMounting()) m_Mount->PlayAnimation(name, isLoop, actionRate);
}

}  // namespace halcyon
