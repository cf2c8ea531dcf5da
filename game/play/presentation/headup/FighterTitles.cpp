#include "game/play/presentation/headup/FighterTitles.h"

#include "engine/object/ClassBuilder.h"
#include "engine/text/Markup.h"
#include "framework/text/StrExt.h"
#include "game/play/entity/EntityModule.h"
#include "game/play/entity/Ground.h"
#include "game/play/entity/HPComponent.h"
#include "game/play/entity/MoveComponent.h"
#include "game/play/kinds/PlayerRoleEntity.h"
#include "game/stage/avatar/Actor.h"
#include "game/stage/settings/SettingFacade.h"
#include "ui/util/GameUtilMembers.h"

namespace halcyon {

namespace {

constexpr float kMonsterTitleRange = 12;

std::string LevelAndName(const GameEntity& entity) {
    const std::string name = entity.GetName();
    if (name.empty()) return {};
    return StrExt::Format("<color=#ffc054><size=24>{0}</size></color> {1}", LvToString(entity.GetBaseLevel()),
                          name);
}

}  // namespace

// ---- Players ----------------------------------------------------------------------------------------------

void ActorTitleComponent::OnAdd() {
    if (GetEntity().As<PlayerRoleEntity>()) return;
    SetVisibleBySetting(SettingFacade::Get<&SettingModule::OtherPlayerTitleState>());
    SettingFacade::Watch<&SettingModule::OtherPlayerTitleState>(
        {this, &ActorTitleComponent::SetVisibleBySetting});
}

void ActorTitleComponent::OnRelease() {
    Super::OnRelease();
    SettingFacade::Unwatch<&SettingModule::OtherPlayerTitleState>(
        {this, &ActorTitleComponent::SetVisibleBySetting});
}

void ActorTitleComponent::OnInit() {
    Super::OnInit();
    UpdateInfo();
    ShowDeath();
}

void ActorTitleComponent::UpdateInfo() {
    if (!m_Plate) return;
    const std::string name = EscapeMarkup(GetEntity().GetName());
    m_Plate.SetText("Name", name);
    m_Plate.SetText("NameDeadState", name);
}

void ActorTitleComponent::OnHPChange() {
    UpdateHp();
    if (m_Plate) ShowDeath();
}

void ActorTitleComponent::ShowDeath() const {
    const bool isDead = GetEntity().Get<HPComponent>()->GetHp() == 0;
    m_Plate.ShowPicture("Bg/DeadMask", isDead);
    m_Plate.ShowText("NameDeadState", isDead);
    m_Plate.ShowText("Name", !isDead);
}

Vector3 ActorTitleComponent::GetOffset() const {
    const Vector3 feet = GetBoneOffset(BoneEnum::Foot_Shadow);
    const float height = GetEntity().Get<MoveComponent>()->GetFlyHeight();
    return height > 0 ? feet + Actor::GetTilt() * Vector3(0, height, 0) : feet;
}

// ---- Monsters ---------------------------------------------------------------------------------------------

void MonsterTitleComponent::Show() {
    SetContentShown(IsEnabled() && IsHurt() && IsInRange());
}

void MonsterTitleComponent::OnTick(float) {
    if (!IsShow() || !IsHurt()) return;
    SetContentShown(IsInRange());
    UpdatePosition();
}

void MonsterTitleComponent::OnHPChange() {
    if (!IsEnabled()) return;
    if (IsShow()) Show();
    UpdateHp();
}

bool MonsterTitleComponent::IsInRange() const {
    const GameEntity* player = Entities().GetMaster();
    return player && SquaredDistance(player->GetDisplayPosition(), GetEntity().GetDisplayPosition()) <
                         kMonsterTitleRange * kMonsterTitleRange;
}

void MonsterTitleComponent::OnInit() {
    Super::OnInit();
    UpdateInfo();
}

void MonsterTitleComponent::UpdateInfo() {
    if (m_Plate) m_Plate.SetText("Name", LevelAndName(GetEntity()));
}

// ---- Pets -------------------------------------------------------------------------------------------------

void PetTitleComponent::OnAdd() {
    OnSettingChange(SettingFacade::Get<&SettingModule::OtherPlayerTitleState>());
    SettingFacade::Watch<&SettingModule::OtherPlayerTitleState>({this, &PetTitleComponent::OnSettingChange});
}

void PetTitleComponent::OnRelease() {
    Super::OnRelease();
    SettingFacade::Unwatch<&SettingModule::OtherPlayerTitleState>(
        {this, &PetTitleComponent::OnSettingChange});
}

void PetTitleComponent::OnHPChange() {
    if (IsEnabled()) UpdateHp();
}

void PetTitleComponent::OnInit() {
    Super::OnInit();
    WriteName();
}

void PetTitleComponent::UpdateInfo() {
    if (!IsEnabled()) return;
    WriteName();
    m_IsMasterPet = Entities().IsMaster(GetEntity().GetMasterId());
    if (m_IsMasterPet) SetVisibleBySetting(true);
}

void PetTitleComponent::WriteName() const {
    if (!m_Plate) return;
    std::string text = LevelAndName(GetEntity());
    if (!text.empty())
        text += "\n<color=#fff1a3>" + EscapeMarkup("<" + GetEntity().GetMasterName() + ">") + "</color>";
    m_Plate.SetText("Name", text);
}

HALCYON_DESCRIBE(ActorTitleComponent) {
    type.Constructor<GameEntity&>();
}

HALCYON_DESCRIBE(MonsterTitleComponent) {
    type.Constructor<GameEntity&>();
}

HALCYON_DESCRIBE(PetTitleComponent) {
    type.Constructor<GameEntity&>();
}

}  // namespace halcyon
