/*
 * Fills a mercenary from two sources: the server summary gives its id, level and master, and the
 * config row gives job, sex, clothes and weapon. The row's look is packed into a player model, so
 * that it can go through the same Appear call that RoleEntity uses for players.
 */
#include "game/play/kinds/MercenaryEntity.h"

#include "api/client/scene_aoi.pb.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/CharacterTables.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/entity/GameEntityType.h"
#include "game/play/kinds/MakeEntity.h"
#include "scripted/messages/ConvertMessage.h"
#include "ui/localization/LangOfCell.h"

namespace halcyon {

const int MercenaryEntity::kEntityType = GameEntityType::MercenaryEntity;

void MercenaryEntity::initWithSummary(const api::scene::AOIMercenarySummary& summary) {
    m_StaticId = summary.static_id();
    m_BaseLevel = summary.level();
    m_MasterId = EntityId(summary.creator_id());
    const MercenaryCVO& row = Need(GetTable<MercenaryCTable>().getByID(m_StaticId), "the mercenary's row");
    jobId = row.job;

    api::data::PlayerModel model;
    for (const int fashion : row.fashionObject)
        model.add_fashion(fashion);
    model.set_weapon(row.weapon);
    // Here -1 stands where RoleEntity passes a replacement id, and true where it passes whether
    // the job is unchanged.
    Appear(-1, model, row.sex, true);
}

// The row is looked up anew on each call, so before a summary has set a valid id the name is
// simply empty.
std::string MercenaryEntity::GetName() const {
    const MercenaryCVO* row = GetTable<MercenaryCTable>().getByID(m_StaticId);
    return row ? LangOfCell(row->mercenaryName) : std::string();
}

HALCYON_DESCRIBE(MercenaryEntity) {
    type.Factory(&MakeEntity<MercenaryEntity>).Method("initWithSummary", &MercenaryEntity::initWithSummary);
}

}  // namespace halcyon
