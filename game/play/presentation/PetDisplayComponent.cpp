/*
 * Shows a pet from its row in the pet table and takes its fight offset from the fight object table
 * under the same id. OnAdd notes the time and lets fight pets follow the setting for other
 * players' pets. InitDisplay then sets rows, size and visibility before it loads the model. The
 * call effect marks a fight pet's arrival and end, and a recall.
 */
#include "game/play/presentation/PetDisplayComponent.h"

#include "config/ConfigFacade.h"
#include "config/avatar/AvatarSkinData.h"
#include "config/catalogue/BattleTables.h"
#include "config/catalogue/CharacterTables.h"
#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/fx/SceneRoot.h"
#include "game/play/kinds/FightPetEntity.h"
#include "game/play/world/EntityModule.h"
#include "game/stage/settings/SettingFacade.h"

namespace halcyon {

static constexpr double kCallSeconds = 2;  // one whose model comes later has only come into view

Ref<Transform> PetDisplayComponent::getRoot() const {
    return GetSceneRoot(SceneRoot::Npc);
}

void PetDisplayComponent::OnAdd() {
    Super::OnAdd();
    m_AddTime = Clock::RealTime();
    if (IsFightPet())
        SettingFacade::Watch<&SettingModule::OtherPlayerPetState>(
            {this, &PetDisplayComponent::OnSettingChange});
}

bool PetDisplayComponent::IsFightPet() const {
    return GetEntity().As<FightPetEntity>();
}

void PetDisplayComponent::OnEnd() {
    // A pet that is hidden, for instance after RecallPet, leaves without the effect.
    if (IsFightPet() && IsShow()) ShowCall();
}

void PetDisplayComponent::OnSettingChange(bool showsOthers) {
    // A pet whose master passes IsMaster stays visible whatever the setting says.
    SetVisibleBySetting(showsOthers || Entities().IsMaster(GetEntity().GetMasterId()));
}

void PetDisplayComponent::InitDisplay(int petId) {
    if (IsRelease()) return;
    m_Pet = GetTable<PetCTable>().getByID(petId);
    m_Fighter = GetTable<FightObjectCTable>().getByID(petId);
    // Without a row the scale stays as it was; UpdateSize has to come after the new value.
    if (m_Pet) m_ActorScale = m_Pet->zoomRatio;
    UpdateSize();
    // The watch set up in OnAdd reports changes, so the present value is fetched here, before
    // IsShow decides about the load.
    if (IsFightPet()) OnSettingChange(SettingFacade::Get<&SettingModule::OtherPlayerPetState>());
    if (IsShow() && !m_IsAvatarLoad) LoadAvatarObject();
}

void PetDisplayComponent::LoadAvatarObject() {
    if (!m_Pet) return;
    LoadModel(ActorType::Pet, m_Pet->key, true);
}

void PetDisplayComponent::OnLoadComplete() {
    m_Actor->AddShadow();
    // Added at 10.0 and loaded at 11.5, the pet gets its effect; loaded at 12.0 it does not, as
    // the limit itself is excluded.
    if (IsFightPet() && Clock::RealTime() - m_AddTime < kCallSeconds) ShowCall();
}

void PetDisplayComponent::RecallPet() {
    if (IsRelease()) return;
    // The effect is started before the pet is hidden. The entity itself is not ended here.
    ShowCall();
    SetVisibleByFunction(false);
}

void PetDisplayComponent::ShowCall() {
    PlayEffect("Effect/CommonEffect/VFXPet_CallPet.prefab", false);
}

float PetDisplayComponent::GetVolumeRadius() const {
    return m_Pet ? m_Pet->volumeRadius : Super::GetVolumeRadius();
}

float PetDisplayComponent::GetFightOffset() const {
    // The offset follows the drawn size: a CastCenterPos of 0.8 at a scale of 1.5 gives 1.2.
    return m_Fighter ? m_Fighter->CastCenterPos * GetActorScale() : Super::GetFightOffset();
}

HALCYON_DESCRIBE(PetDisplayComponent) {
    type.Constructor<GameEntity&>()
        .Method("InitDisplay", &PetDisplayComponent::InitDisplay)
        .Method("RecallPet", &PetDisplayComponent::RecallPet);
}

}  // namespace halcyon
