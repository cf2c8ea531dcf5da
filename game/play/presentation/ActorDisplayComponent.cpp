/*
 * Builds the look of an actor, either its dressed avatar or the shape it is transformed into, and
 * picks the animations that suit it. setPlayerModel stores the look and its table rows, UpdateJob
 * derives the job to display from them, and updateActor fills the skins and starts the load.
 * OnLoadComplete then puts on the emote and the temporary weapon, which are kept apart from the
 * skins and so outlast a change of model. The display job runs through all of this: it selects
 * clothes and animation names, and at -1 CanPlay also asks the loaded model.
 */
#include "game/play/presentation/ActorDisplayComponent.h"

#include <algorithm>
#include <utility>

#include "api/client/data.pb.h"
#include "config/ConfigFacade.h"
#include "config/avatar/AvatarSkinData.h"
#include "config/catalogue/BattleTables.h"
#include "config/catalogue/CharacterTables.h"
#include "config/catalogue/MediaTables.h"
#include "config/catalogue/SettingTables.h"
#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/MeshRenderer.h"
#include "framework/constants/GmSwitch.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/log/XLogger.h"
#include "framework/math/CoordinateUtil.h"
#include "framework/transform/GameView.h"
#include "game/play/battle/FightUtil.h"
#include "game/play/entity/Subjects.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/kinds/MercenaryEntity.h"
#include "game/play/kinds/PlayerRoleEntity.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/parts/RideComponent.h"
#include "game/play/parts/Seat.h"
#include "game/play/world/EntityModule.h"
#include "game/stage/avatar/AvatarObject.h"
#include "game/stage/avatar/MotionAnim.h"
#include "game/stage/avatar/Mount.h"
#include "game/stage/settings/SettingFacade.h"
#include "scripted/messages/ConvertMessage.h"

namespace halcyon {

namespace {

constexpr double kResurrectionSeconds = 2;  // a mercenary whose model comes later just stands there

bool IsHuman(const ReplacementObjectCVO& replacement) {
    return replacement.ReplaceType == int(ReplacementType::Human);
}

}  // namespace

// Both skins live as long as the component and are refilled, not replaced. A pointer from
// getSkinData therefore sees its content change with the next updateActor.
ActorDisplayComponent::ActorDisplayComponent(GameEntity& entity)
    : Super(entity), m_Skin(Make<AvatarSkinData>()), m_ReplacementSkin(Make<AvatarSkinData>()) {}
ActorDisplayComponent::~ActorDisplayComponent() = default;

// ---- Life ----

bool ActorDisplayComponent::IsOwnPlayer() const {
    return GetEntity().As<PlayerRoleEntity>();
}

void ActorDisplayComponent::OnAdd() {
    Super::OnAdd();
    m_AddTime = Clock::RealTime();
    // The setting is about the models of others, so the own player neither reads nor watches it.
    if (IsOwnPlayer()) return;
    OnSettingChange(SettingFacade::Get<&SettingModule::OtherPlayerModelShowState>());
    SettingFacade::Watch<&SettingModule::OtherPlayerModelShowState>(
        {this, &ActorDisplayComponent::OnSettingChange});
}

void ActorDisplayComponent::OnEnd() {
    if (m_ServerMarker) m_ServerMarker->GetObject()->Destroy();
}

void ActorDisplayComponent::OnTick(float) {
    if (!GmSwitch::IsOn(GmSwitch::showServerPos)) {
        // The member is emptied as well, so that a new marker is made when the switch is turned on
        // again.
        if (m_ServerMarker) std::exchange(m_ServerMarker, nullptr)->GetObject()->Destroy();
        return;
    }
    if (!m_ServerMarker) {
        m_ServerMarker = SceneObject::New("ServerPosition")->GetTransform();
        m_ServerMarker->GetObject()->AddComponent<MeshRenderer>()->SetMesh(Mesh::Cube());
    }
    m_ServerMarker->SetPosition(GetEntity().Get<MoveComponent>()->GetServerPosition() +
                                Vector3(0, GetPosition().y, 0));
}

// ---- The look ----

void ActorDisplayComponent::setPlayerModel(int replacementId, const api::data::PlayerModel& model, int sex,
                                           bool isSameJob) {
    Look look{{model.fashion().begin(), model.fashion().end()}, model.weapon(), sex};
    const bool isReplacedAnew = replacementId != m_ReplacementId;
    // Before the first call m_Look is empty and equals no look, so the first one gets through. A
    // changed job also gets through with the same clothes, because default clothes and weapon
    // depend on it.
    if (IsRelease() || (isSameJob && !isReplacedAnew && m_Look == look)) return;
    m_Look = std::move(look);
    m_ReplacementId = replacementId;
    // IsReplacement reads the id stored just above, so the order of these two lines matters.
    m_Replacement = IsReplacement() ? GetTable<ReplacementObjectCTable>().getByID(replacementId) : nullptr;
    m_MonsterShape = m_Replacement && !IsHuman(*m_Replacement)
                         ? GetTable<FightObjectCTable>().getByID(m_Replacement->FightObjectId)
                         : nullptr;
    // updateActor dresses by m_DisplayJobId, so the job has to be settled before the reload.
    UpdateJob();
    Reload();
    // Sent last, so that listeners find the new replacement and job in place.
    if (isReplacedAnew && IsOwnPlayer())
        GlobalEventListener::DispatchEvent(GlobalEventDefine::On_Master_Change_Replacement, this);
}

// A replacement decides before the weapon, and the weapon before the entity's own job. That last
// one also serves when the weapon or its kind has no row.
int ActorDisplayComponent::FindDisplayJob() const {
    if (m_Replacement) return IsHuman(*m_Replacement) ? m_Replacement->JobId : -1;
    const EquipmentCVO* weapon =
        m_Look && m_Look->weapon > 0 ? GetTable<EquipmentCTable>().getByID(m_Look->weapon) : nullptr;
    const EquipmentTypeCVO* kind =
        weapon ? GetTable<EquipmentTypeCTable>().getByID(weapon->equipmentType) : nullptr;
    if (!kind) return GetEntity().jobId;
    // Apart from the beginner's, the job of a kind is one below the job to display: 20 gives 21.
    return kind->job == MotionAnim::kBeginnerJob ? kind->job : kind->job + 1;
}

void ActorDisplayComponent::UpdateJob() {
    if (IsRelease()) return;
    const int job = FindDisplayJob();
    // The member already holds the new job when the listeners are told, and an unchanged job tells
    // nobody.
    if (std::exchange(m_DisplayJobId, job) != job)
        GetEntity().getDisplaySubject()->dispatchDisplayJobUpdate(job);
}

void ActorDisplayComponent::updateActor() {
    if (!m_Look || IsRelease()) return;
    // A display job of -1 or 0 has no row, and the dressing below has to do without one.
    const JobCVO* job = m_DisplayJobId >= 1 ? GetTable<JobCTable>().getByID(m_DisplayJobId) : nullptr;
    const ReplacementObjectCVO* replacement = m_Replacement;
    const bool isHuman = !replacement || IsHuman(*replacement);
    Dress(job);
    // Comes after Dress, because it starts from a copy of m_Skin.
    if (replacement && isHuman) DressAsReplacement(job);

    if (const Ref<Actor> actor = BeginLoad()) actor->Unload();
    resumeCurrentAnimation();  // the new model begins with that
    if (isHuman)
        LoadModel(ActorType::Player, 0, !IsOwnPlayer(), getSkinData());
    else
        LoadModel(ActorType::Monster, replacement->FightObjectId, !IsOwnPlayer());
    if (replacement) ShowReplacing(*replacement);
}

void ActorDisplayComponent::Dress(const JobCVO* job) {
    m_Skin->Clear();
    m_Skin->sex = m_Look->sex;
    m_Skin->jobId = m_DisplayJobId;
    // Missing clothes are logged, but the weapon is still put on and the load goes on.
    if (m_Look->fashion.empty()) XLogger::LogError("玩家模型数据不存在！playerModel数据为空");
    const bool isArmed = m_Look->weapon > 0;
    if (isArmed) {
        const EquipmentCVO* weapon = GetTable<EquipmentCTable>().getByID(m_Look->weapon);
        // A weapon without a row gives part 0, not the default weapon of the job.
        m_Skin->SetPartId(AvatarPart::Weapon, weapon ? weapon->Resources : 0);
    } else if (job) {
        m_Skin->SetPartId(AvatarPart::Weapon, job->DefaultWeaponSkin);
    }
    FashionObjectCTable::UpdateAvatarSkinDataByFashionObjIds(m_Look->fashion, isArmed, m_Skin.Get());
}

/// It keeps its own face.
void ActorDisplayComponent::DressAsReplacement(const JobCVO* job) {
    m_ReplacementSkin->Clear();
    m_Skin->CopyTo(*m_ReplacementSkin);
    m_ReplacementSkin->jobId = m_Replacement->JobId;
    // Without a row for the job, the copy of its own look stays, with just the job id changed.
    if (!job) return;
    for (const int id :
         m_Look->sex == int(RoleSexDefine::boy) ? job->DefaultClothBoy : job->DefaultClothGirl) {
        const FashionObjectCVO* piece = GetTable<FashionObjectCTable>().getByID(id);
        if (piece && piece->FashionMainType != int(FashionMainType::Face))
            FashionObjectCTable::UpdateAvatarSkinDataByFashionObjId(id, false, m_ReplacementSkin.Get());
    }
    // Set after the clothes, so that it replaces the weapon copied from its own look.
    m_ReplacementSkin->SetPartId(AvatarPart::Weapon, job->DefaultWeaponSkin);
}

// Runs with each updateActor while it is replaced, so a change of clothes in that time also plays
// it. A hidden actor gets no effect, but the sound is played all the same.
void ActorDisplayComponent::ShowReplacing(const ReplacementObjectCVO& replacement) {
    if (const std::string& path = replacement.SelfAction; IsShow() && !TableUtil::isEmptyString(path))
        (IsOwnPlayer() ? EffectResFacade::CreateEffectSync(path, true)
                       : EffectResFacade::CreateAutoDestroyEffect(path))
            ->hangEffect(this);
    PlaySound(replacement.SelfAudio);
}

void ActorDisplayComponent::OnLoadComplete() {
    m_Actor->AddShadow();
    WearForNow();
    // While it sits, SitDown has cleared this flag, and a model that arrives then is not put under
    // the root.
    if (m_IsSyncDisplay) m_Actor->SetParent(getRoot());
    if (GetDisplayJobId() < 0) PlayLoop();  // only now is it known what this shape can do
    GameEntity& entity = GetEntity();
    // The first load after birth uses up the flag, whether or not the effect follows. If a
    // mercenary's model comes 3 seconds after OnAdd, nothing plays, and a later model does not
    // make up for it.
    if (!entity.IsBorn || std::exchange(m_IsBirthPlayed, true)) return;
    if (entity.As<MercenaryEntity>() && Clock::RealTime() - m_AddTime < kResurrectionSeconds)
        PlayEffect("Effect/CommonEffect/VFX_Resurrection.prefab", false);
}

void ActorDisplayComponent::resumeCurrentAnimation() {
    if (IsRelease()) return;
    // One who is dead stays down when the model changes, instead of getting up into a loop.
    if (IsDead(GetEntity()))
        PlayAnimationWeak({MotionAnim::getDead(GetDisplayJobBranch())});
    else
        PlayLoop();
}

AvatarSkinData* ActorDisplayComponent::getSkinData() const {
    return (m_Replacement ? m_ReplacementSkin : m_Skin).Get();
}

int ActorDisplayComponent::GetWeaponSkinId() const {
    return getSkinData()->GetPartId(AvatarPart::Weapon);
}

// While it changes place on the vehicle the name is empty, which means no idle at all. Otherwise
// the loop of the ride comes first, if this shape can play it, and then the idle for job, weapon
// and mount.
std::string ActorDisplayComponent::GetIdleName() const {
    const auto* ride = FindComponent<RideComponent>(FindEntity());
    if (ride && ride->IsChangingPlace()) return {};
    if (ride && CanPlay(ride->GetLoopName())) return ride->GetLoopName();
    return MotionAnim::getIdle(GetDisplayJobBranch(), GetWeaponSkinId(), IsMounting());
}

std::string ActorDisplayComponent::GetRunName() const {
    // The server may send it on while it still sits.
    if (const auto* ride = FindComponent<RideComponent>(FindEntity()); ride && ride->IsRide())
        return GetIdleName();
    return MotionAnim::getRun(GetDisplayJobBranch(), GetWeaponSkinId(), IsMounting());
}

/// The shape of a monster lacks most of what a human can do.
bool ActorDisplayComponent::CanPlay(const std::string& animation) const {
    // A display job of 0 or more is not checked against the model. In the shape of a monster the
    // model must be loaded and the animation longer than 0 seconds, so until the load is complete
    // the answer is no.
    return Super::CanPlay(animation) &&
           (GetDisplayJobId() >= 0 || (m_Actor && m_Actor->FindAnimationSeconds(animation) > 0));
}

float ActorDisplayComponent::GetVolumeRadius() const {
    // A human replacement has no monster shape and keeps the radius of a role.
    return m_MonsterShape ? m_MonsterShape->VolumeRadius : GetTable<FightBaseCTable>().roleVolumeRadius;
}

float ActorDisplayComponent::GetFightOffset() const {
    // Grows with the scale from buffs: a CastCenterPos of 1.2 at a scale of 1.5 gives 1.8.
    return m_MonsterShape ? m_MonsterShape->CastCenterPos * GetBuffScale() : Super::GetFightOffset();
}

// ---- For a while ----

void ActorDisplayComponent::playFaceEmotion(int emoteId) {
    // Stored first, so that an emote that starts before the model is there is put on by
    // OnLoadComplete.
    m_FaceEmote = emoteId;
    WearForNow();
}

void ActorDisplayComponent::stopFaceEmotion() {
    playFaceEmotion(0);
}

void ActorDisplayComponent::ChangeTemporaryWeapon(int weaponSkinId) {
    m_TemporaryWeapon = weaponSkinId;
    WearForNow();
}

void ActorDisplayComponent::ChangeBackWeapon() {
    // Emptied rather than set to 0, because 0 would count as a temporary weapon and be worn.
    m_TemporaryWeapon.reset();
    WearForNow();
}

/// Over its skin, which says what it wears otherwise.
void ActorDisplayComponent::WearForNow() {
    const AvatarSkinData* skin = GetAvatarSkinData();
    if (!skin) return;
    const auto wear = [&](AvatarPart part, int id) {
        m_Actor->Avatar().ChangeAllDirSkin(skin->sex, part, id);
    };
    const int eyes = skin->GetPartId(AvatarPart::Eye), mouth = skin->GetPartId(AvatarPart::Mouth);
    // The row depends on the eyes as well as the emote, so the lookup uses the skin's own eyes and
    // not those worn at the moment.
    const EmoteResCVO* face = GetTable<EmoteResCTable>().getEmoteResCvo(m_FaceEmote, eyes);
    wear(AvatarPart::Eye, face ? face->eyesEmoteId : eyes);
    // An emote without a mouth of its own, 0 or less, keeps the mouth of the skin.
    wear(AvatarPart::Mouth, face && face->mouthEmoteId > 0 ? face->mouthEmoteId : mouth);
    wear(AvatarPart::Weapon, m_TemporaryWeapon.value_or(skin->GetPartId(AvatarPart::Weapon)));
}

void ActorDisplayComponent::SitDown(Seat* seat) {
    if (!m_Actor || !seat || !seat->GetTransform()) return;
    // Cleared before the move, and it stays so until StandUp.
    m_IsSyncDisplay = false;
    PlaceActor(seat->GetTransform(), seat->GetTransform()->GetPosition());
}

void ActorDisplayComponent::StandUp() {
    if (!m_Actor) return;
    m_IsSyncDisplay = true;
    PlaceActor(getRoot(), GetPosition());
}

/// Upright and at its own size, however the vehicle has been turned or mirrored.
void ActorDisplayComponent::PlaceActor(Ref<Transform> parent, Vector3 position) {
    const Ref<Transform> root = GetActorRoot();
    // Without a parent, the local values set next are those of the world. Under a turned or
    // mirrored vehicle they would be relative to it.
    root->SetParent(nullptr);
    root->SetLocalRotation({});
    root->SetLocalScale({1, 1, 1});
    root->SetLocalPosition(position);
    m_Actor->SetParent(parent);
}

// ---- Aiming and dying ----

void ActorDisplayComponent::AimAt(Vector2 direction, bool worldSpace) {
    // A direction of zero changes nothing and does not end the aiming; that takes StopAim.
    if (IsRelease() || Near(direction, {})) return;
    Vector3 aim{direction.x, 0, direction.y};
    if (!worldSpace) {
        if (const Ref<Camera> camera = GameView::GetWorldCamera())
            aim = CoordinateUtil::DirectionFromCameraToWorldY(camera, direction);
        // Keeps the length of the stick but caps it at 1: (0.3, 0.4) stays at 0.5, while (3, 4)
        // comes down from 5 to 1. A direction in world space skips this and keeps its length.
        aim = aim.Normalized() * std::min(direction.Length(), 1.0f);
    }
    CheckRunBackwards(aim);
    ChangeFaceTo(aim);
    PlayUpperAnimation({MotionAnim::getAim(GetDisplayJobBranch())});
    m_IsAiming = true;
    SetAimBoneAt(aim);
}

void ActorDisplayComponent::StopAim() {
    // Without a preceding AimAt this does nothing, so it does not clear an upper animation that
    // something else has started. The flag is cleared even when there is no model.
    if (!std::exchange(m_IsAiming, false) || !m_Actor) return;
    m_Actor->ClearUpperAnimation();
    resumeCurrentAnimation();
}

void ActorDisplayComponent::TryChangeFaceTo(Vector3 direction) {
    // While it aims, the aim decides where it faces. A direction of movement then only settles
    // whether the run goes backwards, as when it aims left and walks right.
    m_IsAiming ? CheckRunBackwards(direction) : Super::TryChangeFaceTo(direction);
}

void ActorDisplayComponent::CheckRunBackwards(Vector3 direction) {
    if (ActorStateComponent* states = IsRelease() ? nullptr : GetEntity().Get<ActorStateComponent>())
        states->SetRunBackwords(direction.x, direction.z);
}

void ActorDisplayComponent::Die() {
    if (IsRelease()) return;
    // It gets off first, since the animation of dying is chosen by job alone and takes no account
    // of a mount.
    if (IsMounting()) m_Mount->MountOff();
    // This is the act of dying; resumeCurrentAnimation takes getDead instead for one who is dead
    // already.
    PlayAnimationWeak({MotionAnim::getDie(GetDisplayJobBranch())});
    // It can die before any look has been set, and then the sound is that of sex 0.
    if (IsOwnPlayer()) PlaySound(GetTable<RoleBaseCTable>().GetDeathAudio(m_Look ? m_Look->sex : 0));
}

HALCYON_DESCRIBE(ActorDisplayComponent) {
    using Self = ActorDisplayComponent;
    type.Constructor<GameEntity&>()
        .Method("setPlayerModel", &Self::setPlayerModel)
        .Method("UpdateJob", &Self::UpdateJob)
        .Method("updateActor", &Self::updateActor)
        .Method("resumeCurrentAnimation", &Self::resumeCurrentAnimation)
        .Method("OnSettingChange", &Self::OnSettingChange)
        .Method("getSkinData", &Self::getSkinData)
        .Method("IsReplacement", &Self::IsReplacement)
        .Method("GetReplacementId", &Self::GetReplacementId)
        .Method("GetWeaponSkinId", &Self::GetWeaponSkinId)
        .Method("playFaceEmotion", &Self::playFaceEmotion)
        .Method("stopFaceEmotion", &Self::stopFaceEmotion)
        .Method("ChangeTemporaryWeapon", &Self::ChangeTemporaryWeapon)
        .Method("ChangeBackWeapon", &Self::ChangeBackWeapon)
        .Method("SitDown", &Self::SitDown)
        .Method("StandUp", &Self::StandUp);
}

}  // namespace halcyon
