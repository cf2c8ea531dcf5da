/*
 * Writes names, levels and death marks on the plates of players, monsters and pets. Fill writes
 * the texts after the base class has done its part, and UpdateInfo writes them again later; a call
 * that comes before there is a plate loses nothing, as Fill catches up. Players and pets also
 * follow the setting for other players' titles, while a monster's title is left to WantWhileHurt.
 */
#include "game/play/presentation/headup/FighterTitles.h"

#include "engine/object/ClassBuilder.h"
#include "engine/text/Markup.h"
#include "framework/text/StrExt.h"
#include "game/play/kinds/PlayerRoleEntity.h"
#include "game/play/parts/HPComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/stage/settings/SettingFacade.h"
#include "ui/util/GameUtilMembers.h"

namespace halcyon {

namespace {

std::string LevelAndName(const GameEntity& entity) {
    const std::string name = entity.GetName();
    // Without a name there is no text at all, rather than a level standing alone.
    if (name.empty()) return {};
    return StrExt::Format("<color=#ffc054><size=24>{0}</size></color> {1}", LvToString(entity.GetBaseLevel()),
                          name);
}

}  // namespace

// ---- Players ----------------------------------------------------------------------------------------------

void ActorTitleComponent::OnAdd() {
    Want(true);
    // The own player's title does not follow the setting, so it is neither read nor watched for
    // him.
    if (GetEntity().As<PlayerRoleEntity>()) return;
    SetVisibleBySetting(SettingFacade::Get<&SettingModule::OtherPlayerTitleState>());
    SettingFacade::Watch<&SettingModule::OtherPlayerTitleState>(
        {this, &ActorTitleComponent::SetVisibleBySetting});
}

void ActorTitleComponent::Fill() {
    Super::Fill();
    UpdateInfo();
    ShowDeath();
}

void ActorTitleComponent::UpdateInfo() {
    if (!m_Plate) return;
    // Escaped, a name with markup in it appears as typed. It goes into two texts, of which
    // ShowDeath shows one at a time.
    const std::string name = EscapeMarkup(GetEntity().GetName());
    m_Plate.SetText("Name", name);
    m_Plate.SetText("NameDeadState", name);
}

void ActorTitleComponent::OnHPChange() {
    UpdateHp();
    if (m_Plate) ShowDeath();
}

void ActorTitleComponent::ShowDeath() const {
    const bool isDead = GetEntity().Get<HPComponent>()->IsDead();
    m_Plate.ShowPicture("Bg/DeadMask", isDead);
    m_Plate.ShowText("NameDeadState", isDead);
    m_Plate.ShowText("Name", !isDead);
}

// ---- Monsters ---------------------------------------------------------------------------------------------

void MonsterTitleComponent::Fill() {
    Super::Fill();
    UpdateInfo();
}

void MonsterTitleComponent::UpdateInfo() {
    if (m_Plate) m_Plate.SetText("Name", LevelAndName(GetEntity()));
}

// ---- Pets -------------------------------------------------------------------------------------------------

void PetTitleComponent::OnAdd() {
    Want(true);
    OnSettingChange(SettingFacade::Get<&SettingModule::OtherPlayerTitleState>());
    SettingFacade::Watch<&SettingModule::OtherPlayerTitleState>({this, &PetTitleComponent::OnSettingChange});
}

void PetTitleComponent::Fill() {
    Super::Fill();
    WriteName();
}

void PetTitleComponent::UpdateInfo() {
    if (!IsEnabled()) return;
    WriteName();
    // Whose pet it is decides whether the setting can hide it, so that is worked out anew along
    // with the name.
    OnSettingChange(SettingFacade::Get<&SettingModule::OtherPlayerTitleState>());
}

void PetTitleComponent::OnSettingChange(bool showsOthers) {
    SetVisibleBySetting(showsOthers || Entities().IsMaster(GetEntity().GetMasterId()));
}

void PetTitleComponent::WriteName() const {
    if (!m_Plate) return;
    std::string text = LevelAndName(GetEntity());
    // The brackets round the master's name are escaped with it, or they could be read as a tag.
    // Without a pet name the master's line is left out too.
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
