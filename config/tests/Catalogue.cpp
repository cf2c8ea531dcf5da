/*
 * Checks that row classes, table classes, scripts and sample files agree. One test invents a file
 * with a single row for each row class and reads every column back through a script; another
 * compares the registry's names with those of the classes; the last loads the samples and wants an
 * empty log. All of them walk the list of known types, so a new row class is covered without being
 * named here.
 */
#include <algorithm>
#include <filesystem>
#include <gtest/gtest.h>

#include "config/ConfigFacade.h"
#include "config/catalogue/SettingTables.h"
#include "config/tests/OpenTables.h"
#include "engine/core/Format.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/platform/Files.h"
#include "lua/ScriptState.h"

namespace halcyon::test {
namespace {

/// A cell for each kind of column; {0} is a number that no other column of the table has.
struct CellSample {
    std::type_index field;
    const char *type, *cell, *inScripts;
};
// Some cells are edge cases: the empty item of a||{0} leaves two blanks in the answer, -1 among
// ids with counts is nil, -1 among pairs is an empty pair, and the fourth number of a Vector3 is
// dropped. If {0} is 12, the cell 12|-2 has to come back as [12 -2].
const CellSample kSamples[] = {
    {typeid(int), "int", "{0}", "{0}"},
    {typeid(float), "float", "{0}.5", "{0}.5"},
    {typeid(bool), "bool", "true", "true"},
    {typeid(std::string), "string", "text{0}", "text{0}"},
    {typeid(ListInt), "string", "{0}|-2", "[{0} -2]"},
    {typeid(ListFloat), "string", "{0}.5|2.5", "[{0}.5 2.5]"},
    {typeid(ListString), "string", "a||{0}", "[a  {0}]"},
    {typeid(std::optional<IdCount>), "string", "3:{0}", "3:{0}"},
    {typeid(ListIdCount), "string", "3:{0}|-1", "[3:{0} nil]"},
    {typeid(MatrixInt), "string", "{0},2|-1", "[[{0} 2] [-1]]"},
    {typeid(PairInt), "string", "{0}:4", "[{0} 4]"},
    {typeid(ListPairInt), "string", "{0}:4|-1", "[[{0} 4] []]"},
    {typeid(Vector3), "string", "{0},2,3,9", "({0}.00, 2.00, 3.00)"},
};

// Calls itself for the items of a list, so a matrix becomes [[12 2] [-1]]. The lists count from 0
// but table.concat starts at 1, hence items[i + 1].
constexpr const char* kDescribe = R"lua(
    function describe(value)
        if type(value) ~= "userdata" then return tostring(value) end
        if value.Count then
            local items = {}
            for i = 0, value.Count - 1 do items[i + 1] = describe(value[i]) end
            return "[" .. table.concat(items, " ") .. "]"
        end
        return value.id and value.id .. ":" .. value.count or tostring(value)
    end)lua";

struct AnyTable final : CTable {
    explicit AnyTable(const Type& rowClass) : CTable(rowClass, TableKey::Integer) {}
};

// Only classes directly below CVO count; one derived from another row class is left out.
std::vector<const Type*> RowClasses() {
    std::vector<const Type*> classes;
    for (const Type* type : Type::All())
        if (type->GetBase() == &CVO::StaticType()) classes.push_back(type);
    return classes;
}

/// Every column of every table reaches the scripts under its name.
TEST(CatalogueTest, Columns) {
    ScriptState scripts;
    scripts.Run(kDescribe, "describe");
    int columnCount = 0;
    for (const Type* rowClass : RowClasses()) {
        std::string titles, types, cells;
        std::vector<std::string> expected;
        const auto columns = CVO::ColumnsOf(*rowClass);
        EXPECT_FALSE(columns.empty()) << rowClass->GetName();
        for (const Column& column : columns) {
            const auto& sample = *std::ranges::find(kSamples, column.type, &CellSample::field);
            // The count runs on across all tables, so a number read from the wrong column or table
            // does not match.
            const std::string number = Text::From(++columnCount);
            titles += column.title + " ";
            types += sample.type + std::string(" ");
            cells += Text::Replace(sample.cell, "{0}", number) + " ";
            expected.push_back(Text::Replace(sample.inScripts, "{0}", number));
        }
        // A table without the column "key" is a problem to TableWriter, so the extra last column
        // takes that title unless the class has it already. It also ends each line with a cell
        // instead of a blank.
        const bool hasKey = std::ranges::count(columns, "key", &Column::title) > 0;
        AnyTable table(*rowClass);
        OpenTables files(table.tableName(),
                         titles + (hasKey ? "more" : "key") + "\n" + types + "int\n" + cells + "1\n");
        scripts.SetGlobal("row", const_cast<CVO*>(table.GetRow(0)));
        for (std::size_t i = 0; i < columns.size(); ++i)
            EXPECT_EQ(
                scripts.Run(std::string("return describe(row.") + columns[i].name + ")", "row").ToString(),
                expected[i])
                << rowClass->GetName() << "." << columns[i].name;
    }
}

TEST(CatalogueTest, TheRegistryHasATableForEachRowClass) {
    std::set<std::string> expected, found;
    // Replaces the last three letters: EarthCVO gives EarthCTable.
    for (const Type* rowClass : RowClasses())
        expected.insert(rowClass->GetName().substr(0, rowClass->GetName().size() - 3) + "CTable");
    for (const char* ownedByOthers : {"LangCTable", "ConditionCTable", "KVBaseCTable"})
        expected.erase(ownedByOthers);
    // Tables of settings are found by their base class and enter under their own names.
    for (const Type* type : Type::All())
        if (type->GetBase() == &KVClientCTable::StaticType()) expected.insert(type->GetName());
    for (const Member& member : Tables::StaticType().GetOwnMembers())
        found.insert(member.name);
    EXPECT_EQ(found, expected);
}

/// The tables that the client comes with have all columns, and every cell can be read.
TEST(CatalogueTest, SampleTables) {
    LogRecorder log;
    std::map<std::string, std::string> texts;
    for (const auto& file : std::filesystem::directory_iterator(HALCYON_SOURCE "/sample/content/Config"))
        texts[file.path().stem()] = Files::Read(file.path());
    // Throws at the first sample in which TableWriter finds a problem, before any table is loaded.
    const OpenTables files(texts);
    for (const Type* rowClass : RowClasses()) {
        AnyTable table(*rowClass);
        EXPECT_TRUE(texts.contains(table.tableName()) || rowClass->GetName() == "LangCVO" ||
                    rowClass->GetName() == "KVBaseCVO")
            << table.tableName() << " has no sample";
        table.loadAll();
    }
    const Ptr<Tables> tables = Make<Tables>();
    tables->loadTable<FightBaseCTable>();
    tables->loadTable<SkillBaseCTable>();
    tables->loadTable<SceneBaseCTable>();
    tables->loadTable<InstanceBaseCTable>();
    tables->loadTable<ItemBaseCTable>();
    tables->loadTable<PetBaseCTable>();
    tables->loadTable<RoleBaseCTable>().getRoleFace();
    tables->loadTable<HomeBaseCTable>();
    EXPECT_EQ(log.Take(), "");
}

}  // namespace
}  // namespace halcyon::test
