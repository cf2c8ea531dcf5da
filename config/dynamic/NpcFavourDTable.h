#pragma once

#include "config/dynamic/XDynamicTable.h"

namespace halcyon {

/// How much an NPC likes the player.
struct NpcFavour {
    HALCYON_PLAIN(NpcFavour)
    int NpcId = 0;
    int Level = 0;
    int Exp = 0;
};

class NpcFavourDVO final : public IDVO {
    HALCYON_CLASS(NpcFavourDVO, IDVO)
public:
    std::int64_t getId() const override { return m_Id; }
    void setId(std::int64_t id) override { m_Id = id; }
    void setProValue(int column, const api::client::CellValue& value) override;

    /// Empty until the server has sent it.
    const std::vector<NpcFavour>& getNpcFavour() const { return m_NpcFavour; }

private:
    std::int64_t m_Id = 0;
    std::vector<NpcFavour> m_NpcFavour;
};

/// The player's favour with NPCs: one row.
class NpcFavourDTable final : public XDynamicTable {
    HALCYON_CLASS(NpcFavourDTable, XDynamicTable)
public:
    NpcFavourDTable();
    Ptr<IDVO> newDVO() override { return Make<NpcFavourDVO>(); }
};

}  // namespace halcyon
