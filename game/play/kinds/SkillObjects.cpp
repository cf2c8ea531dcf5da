/*
 * Builds the entities that skills leave in a scene out of display, sound and wall components, and
 * fills them from the server's summaries. For a trigger or a bullet the summary gives the caster,
 * on whom it depends whether the settings let the effect be seen, and the id of the row to show. A
 * caster may still be out of view then, so the object listens for entering entities until he is
 * found. A wall takes its measures from its row and is given no caster.
 */
#include "game/play/kinds/SkillObjects.h"

#include "api/client/scene_aoi.pb.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/BattleTables.h"
#include "engine/object/ClassBuilder.h"
#include "framework/events/EventIds.h"
#include "game/play/battle/SkillEffects.h"
#include "game/play/entity/GameEntityType.h"
#include "game/play/fx/AudioComponent.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/parts/ObstacleWallComponent.h"
#include "game/play/presentation/TrapDisplayComponent.h"
#include "game/play/presentation/TriggerDisplayComponent.h"
#include "game/play/world/EntityModule.h"
#include "scripted/messages/ConvertMessage.h"

namespace halcyon {

const int TrapGameEntity::kEntityType = GameEntityType::TrapGameEntity;
const int TriggerGameEntity::kEntityType = GameEntityType::TriggerGameEntity;
const int BulletGameEntity::kEntityType = GameEntityType::BulletGameEntity;
const int ObstacleWallEntity::kEntityType = GameEntityType::ObstacleWallEntity;
const int SceneGameEntity::kEntityType = GameEntityType::SceneGameEntity;

void TrapGameEntity::OnInitComponents() {
    Add<TrapDisplayComponent>();
    Add<AudioComponent>();
}

void SkillObjectEntity::OnInitComponents() {
    Add<TriggerDisplayComponent>();
    Add<AudioComponent>();
}

void SkillObjectEntity::SetCaster(EntityId caster) {
    m_MasterId = caster;
    // Null while the caster is out of view. The visibility set from that null is provisional and
    // is worked out again once he enters.
    GameEntity* entity = Entities().GetEntity(caster);
    Get<DisplayComponent>()->SetVisibleBySetting(ShowsEffectsOf(entity));
    // One who comes into view later may be a monster.
    StopListening(GlobalEventDefine::On_Entity_Enter_Scene);
    // The former listener was dropped just before, so repeated calls leave one at most, and none
    // once the caster is found.
    if (!entity) Listen(GlobalEventDefine::On_Entity_Enter_Scene, {this, &SkillObjectEntity::OnEntityEnter});
}

// Passes over everybody but the caster. For him SetCaster does the whole lookup again, which also
// ends the listening.
void SkillObjectEntity::OnEntityEnter(const Value& entity) {
    if (const auto* caster = entity.As<GameEntity>(); caster && caster->GetId() == m_MasterId)
        SetCaster(m_MasterId);
}

void SkillObjectEntity::SetAddShowId(int addShowId) {
    Get<TriggerDisplayComponent>()->SetAddShowId(addShowId);
}

void TriggerGameEntity::initTriggerSummary(const api::scene::AOITriggerSummary& summary) {
    SetCaster(summary.caster_id());
    SetAddShowId(summary.add_show_id());
}

void BulletGameEntity::initWithSummary(const api::scene::AOIBulletSummary& summary) {
    SetCaster(summary.creator());
    SetAddShowId(summary.add_show_id());
}

void ObstacleWallEntity::OnInitComponents() {
    Add<ObstacleWallComponent>();
    // Still needed for a wall: SetAddShowId reaches for the TriggerDisplayComponent that is added
    // there.
    Super::OnInitComponents();
}

void ObstacleWallEntity::initWithSummary(const api::scene::AOICircleWallSummary& summary) {
    const SkillAddShowCVO* row = GetTable<SkillAddShowCTable>().getByID(summary.add_show_id());
    if (!row) return;
    // The first parameter counts hundredths, so 250 becomes 2.5; the second is passed on as it
    // stands.
    Get<ObstacleWallComponent>()->SetData(float(row->AddParameter[0]) * 0.01f, row->AddParameter[1]);
    SetAddShowId(summary.add_show_id());
}

HALCYON_DESCRIBE(TrapGameEntity) {
    type.Factory(&MakeEntity<TrapGameEntity>);
}

// It has no factory, as it only serves as the base of the trigger, the bullet and the wall.
HALCYON_DESCRIBE(SkillObjectEntity) {}

HALCYON_DESCRIBE(TriggerGameEntity) {
    type.Factory(&MakeEntity<TriggerGameEntity>)
        .Method("initTriggerSummary", &TriggerGameEntity::initTriggerSummary);
}

HALCYON_DESCRIBE(BulletGameEntity) {
    type.Factory(&MakeEntity<BulletGameEntity>).Method("initWithSummary", &BulletGameEntity::initWithSummary);
}

HALCYON_DESCRIBE(ObstacleWallEntity) {
    type.Factory(&MakeEntity<ObstacleWallEntity>)
        .Method("initWithSummary", &ObstacleWallEntity::initWithSummary);
}

HALCYON_DESCRIBE(SceneGameEntity) {
    type.Factory(&MakeEntity<SceneGameEntity>);
}

}  // namespace halcyon
