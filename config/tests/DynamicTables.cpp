/*
 * Feeds hand-made server messages to dynamic tables and checks the rows, the events and the log
 * that follow. The fixture sets up the tables of the facade, listens to the one with the number 33
 * and gathers what it hears in one string; a test builds a TableChange with AddRow, applies it and
 * compares that string. The last test uses a small table of its own, because its rows have to
 * supply groups.
 */
#include <gtest/gtest.h>

#include "api/client/client_message.pb.h"
#include "api/client/data.pb.h"
#include "config/dynamic/FacadeDTable.h"
#include "config/dynamic/NpcFavourDTable.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/core/tests/LogRecorder.h"

namespace halcyon::test {
namespace {

using api::client::TableChange;

class DynamicTablesTest : public testing::Test {
protected:
    DynamicTablesTest() {
        FacadeDTable::InitAllDTable();
        m_Table = FacadeDTable::GetTable(33).As<NpcFavourDTable>();
        // Each listener adds its name, the id if it was given a row of favours, and a blank, so
        // adding row 1 reads "Add1 ". The listeners hold this, and the destructor clears the
        // tables before the fixture is gone.
        for (const auto& [name, id] :
             {std::pair{"Change", 1}, {"Add", 2}, {"Remove", 3}, {"Update", 4}, {"Reset", 5}})
            m_Table->AddListener(id, [this, name = std::string(name)](const Value& row) {
                m_Events += name;
                if (auto* favour = row.As<NpcFavourDVO>()) m_Events += Text::From(favour->getId());
                m_Events += " ";
            });
    }
    ~DynamicTablesTest() override { FacadeDTable::ClearXTable(); }

    // Empties the string, so each check sees just the events since the one before.
    std::string TakeEvents() { return std::exchange(m_Events, {}); }

    /// An insertion or update whose pack has one NPC of this level, or a deletion.
    static void AddRow(TableChange& change, std::int64_t id, api::client::TableOp op, int level = 0) {
        auto& row = *change.add_rows();
        row.set_op(op);
        row.add_id_columns(0);
        row.add_id_values()->set_long_val(id);
        // A deletion needs nothing but the id.
        if (op == api::client::DELETE) return;
        api::data::NpcFavourPack pack;
        pack.add_npcfavour()->set_level(level);
        row.add_columns(1);
        row.add_values()->set_bytes_val(pack.SerializeAsString());
        // A column that comes with an empty value; the row has to be accepted all the same.
        row.add_columns(99);
        row.add_values();
    }

    Ptr<NpcFavourDTable> m_Table;
    std::string m_Events;
};

TEST_F(DynamicTablesTest, FollowTheServer) {
    EXPECT_EQ(FacadeDTable::GetTableCount(), 1);
    EXPECT_EQ(m_Table->getTableName(), "PlayerNpcFavour");
    EXPECT_EQ(m_Table->getListByIndex(1), nullptr);

    TableChange change;
    for (std::int64_t id : {1, 2, 3})
        AddRow(change, id, api::client::INSERT_OR_UPDATE, 5);
    m_Table->Apply(change);
    // Change comes once for each message, after the events of its rows.
    EXPECT_EQ(TakeEvents(), "Add1 Add2 Add3 Change ");
    const Ptr<IDVO> third = m_Table->getById(3);

    change.Clear();
    AddRow(change, 3, api::client::INSERT_OR_UPDATE, 6);
    AddRow(change, 2, api::client::DELETE);
    // Row 7 was never added and row 8 asks for no operation, so neither causes an event.
    AddRow(change, 7, api::client::DELETE);
    AddRow(change, 8, api::client::NONE_TABLE_OP);
    m_Table->Apply(change);
    EXPECT_EQ(TakeEvents(), "Update3 Remove Change ");
    // Rows 1 and 3 are left, so row 3 moves up to position 1. It is still the object fetched
    // before the update, now with level 6: updates change a row in place.
    EXPECT_EQ(m_Table->getItemAt(1), third);
    EXPECT_EQ(m_Table->getById(3), third);
    EXPECT_EQ(third.As<NpcFavourDVO>()->getNpcFavour().at(0).Level, 6);
    EXPECT_THROW(m_Table->getItemAt(2), Error);
    // Asked twice, as a failed attempt at grouping must not leave groups behind that would answer
    // the second call.
    for (int i = 0; i < 2; ++i)
        EXPECT_THROW(m_Table->getListByIndex(1), Error);

    FacadeDTable::ClearRows();
    EXPECT_EQ(TakeEvents(), "Reset ");
    EXPECT_EQ(m_Table->getCount(), 0);
    EXPECT_FALSE(m_Table->getById(3));
    EXPECT_EQ(m_Table->getList2ByIndex(1), nullptr);
}

TEST_F(DynamicTablesTest, IncompleteRows) {
    LogRecorder log;
    TableChange change;
    change.add_rows();
    AddRow(change, 1, api::client::INSERT_OR_UPDATE);
    AddRow(change, 2, api::client::INSERT_OR_UPDATE);
    // Row 0 has no id at all, and this one now has two columns but one value. Both are skipped,
    // while rows 1 and 3 around them are added.
    change.mutable_rows(2)->mutable_values()->RemoveLast();
    AddRow(change, 3, api::client::INSERT_OR_UPDATE);
    m_Table->Apply(change);
    const std::string lines = log.Take();
    for (const char* line :
         {"没有IdColumns，无法添加对象", "an incomplete row for the table PlayerNpcFavour"})
        EXPECT_NE(lines.find(line), std::string::npos) << lines;
    EXPECT_EQ(TakeEvents(), "Add1 Add3 Change ");
    // Now the id column of the same row lacks its value.
    change.mutable_rows(2)->clear_id_values();
    m_Table->Apply(change);
    EXPECT_NE(log.Take().find("an incomplete row"), std::string::npos);
}

TEST_F(DynamicTablesTest, AFailingListenerKeepsNothingElseFromBeingHeard) {
    LogRecorder log;
    int heard = 0;
    // Stands between the fixture's listener and the one that counts, so the error must stop
    // neither the later listener nor the second row.
    m_Table->AddListener(TableEvent::AddOneChild, [](const Value&) { throw Error("deaf"); });
    m_Table->AddListener(TableEvent::AddOneChild, [&](const Value&) { ++heard; });
    TableChange change;
    AddRow(change, 1, api::client::INSERT_OR_UPDATE);
    AddRow(change, 2, api::client::INSERT_OR_UPDATE);
    m_Table->Apply(change);
    EXPECT_EQ(TakeEvents(), "Add1 Add2 Change ");
    EXPECT_EQ(heard, 2);
    EXPECT_EQ(m_Table->getCount(), 2);
    EXPECT_NE(log.Take().find("deaf"), std::string::npos);
}

/// Rows of a class that supplies groups.
struct Member final : IDVO {
    Member(std::int64_t id, int team) : id(id), team(team) {}
    std::int64_t getId() const override { return id; }
    int getIndex() const override { return team; }
    std::int64_t id;
    int team;
};
struct Members final : XDynamicTable {
    Members() : XDynamicTable(0, "Members") {}
};

TEST_F(DynamicTablesTest, GroupsFollowTheirRows) {
    Members members;
    const auto first = Make<Member>(1, 7);
    members.add(first);
    members.add(Make<Member>(2, 7));
    EXPECT_EQ(members.getListByIndex(7)->size(), 2u);
    // The groups were already built by the calls above, so the table learns of the new team only
    // through updateProperty, which moves the row from group 7 to group 8.
    first->team = 8;
    members.updateProperty(first);
    EXPECT_EQ(members.getListByIndex(7)->size(), 1u);
    members.removeById(2);
    // A group that loses its last row is gone: the answer is null, not an empty list.
    EXPECT_EQ(members.getListByIndex(7), nullptr);
    EXPECT_EQ(members.getListByIndex(8)->front(), first);
}

}  // namespace
}  // namespace halcyon::test
