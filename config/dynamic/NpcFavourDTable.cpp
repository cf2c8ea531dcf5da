/*
 * Keeps the player's NPC favours in a row whose list arrives packed in a single cell. The table
 * makes the row with newDVO, and setProValue then takes the cells one column at a time.
 */
#include "config/dynamic/NpcFavourDTable.h"

#include "api/client/client_message.pb.h"
#include "api/client/data.pb.h"
#include "api/client/table.pb.h"
#include "engine/object/ClassBuilder.h"
#include "protocol/Protocol.h"

namespace halcyon {

void NpcFavourDVO::setProValue(int column, const api::client::CellValue& value) {
    if (column == api::client::PLAYER_NPC_FAVOUR_UID) m_Id = value.long_val();
    if (column != api::client::PLAYER_NPC_FAVOUR_PACK) return;
    const auto pack = Protocol::Parse<api::data::NpcFavourPack>(value.bytes_val());
    // Each pack replaces the list: after three favours, a pack with two leaves two, and an empty
    // one leaves none.
    m_NpcFavour.clear();
    for (const api::data::NpcFavour& favour : pack.npcfavour())
        m_NpcFavour.push_back({favour.npcid(), favour.level(), favour.exp()});
}

NpcFavourDTable::NpcFavourDTable() : XDynamicTable(api::client::PLAYER_NPC_FAVOUR, "PlayerNpcFavour") {}

HALCYON_DESCRIBE(NpcFavour) {
    type.Property("NpcId", &NpcFavour::NpcId)
        .Property("Level", &NpcFavour::Level)
        .Property("Exp", &NpcFavour::Exp);
}
HALCYON_DESCRIBE(NpcFavourDVO) {
    type.Method("getNpcFavour", &NpcFavourDVO::getNpcFavour);
}
// Without this mark InitAllDTable passes the class over, and GetTable does not find the table.
HALCYON_DESCRIBE(NpcFavourDTable) {
    type.Implements<RegistDTableAttribute>();
}

}  // namespace halcyon
