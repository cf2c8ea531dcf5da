/*
 * Checks how client tables find rows by key, position, group and name, and how they and
 * TableWriter answer bad input. A typical test opens a small text with OpenTables, makes the table
 * class that reads it and compares rows, error messages and log lines. Expected log lines have to
 * be taken within the test, since the fixture's destructor wants the log empty.
 */
#include <gtest/gtest.h>
#include <random>

#include "config/ConfigFacade.h"
#include "config/catalogue/HomeTables.h"
#include "config/catalogue/MediaTables.h"
#include "config/catalogue/SceneTables.h"
#include "config/table/KVClientCTable.h"
#include "config/tests/OpenTables.h"
#include "engine/core/Error.h"
#include "engine/core/tests/LogRecorder.h"

namespace halcyon::test {
namespace {

/// What a test leaves unread in the log fails it.
class TablesTest : public testing::Test {
protected:
    ~TablesTest() override { EXPECT_EQ(log.Take(), ""); }
    // Takes the whole log, not just the line it looks for, so a second question about the same
    // lines would be answered with false.
    bool HasLogged(std::string_view text) { return log.Take().find(text) != std::string::npos; }

    LogRecorder log;
};

// Catches only Error; any other exception goes on to the test framework.
template <class F>
std::string ErrorOf(const F& f) {
    try {
        f();
        return "no error";
    } catch (const Error& error) {
        return error.Message();
    }
}

// Key 7 stands in the first and the last row, and 0 is a key like any other.
const std::string kBubbles =
    "id key bubbleSource dialogue\n"
    "int int int string\n"
    "1 7 1 first\n"
    "2 0 2 zero\n"
    "3 7 3 last\n";

TEST_F(TablesTest, RowsByKeyAndPosition) {
    OpenTables files("bubble", kBubbles);
    BubbleCTable bubbles;
    // The last row with a key wins, though both can be reached by position.
    EXPECT_EQ(bubbles.getByID(7)->Dialogue, "last");
    EXPECT_EQ(bubbles.getByID(0)->BubbleSource, 2);
    EXPECT_EQ(bubbles.count(), 3);
    EXPECT_EQ(bubbles.getItemAt(0)->Dialogue, "first");
    EXPECT_EQ(bubbles.getItemAt(2), bubbles.getByID(7));
    // Position -1 gives null, while one past the end is an error.
    EXPECT_EQ(bubbles.getItemAt(-1), nullptr);
    EXPECT_EQ(ErrorOf([&] { bubbles.getItemAt(3); }), "Row 3 of the table bubble, which has 3");

    EXPECT_EQ(bubbles.getByID(8), nullptr);
    EXPECT_TRUE(HasLogged("bubble 找不到CVO by Id:8\r\n"));
    EXPECT_EQ(ErrorOf([&] { bubbles.getListByIndex(1); }), "ICVO getType1 must be override");
}

TEST_F(TablesTest, Groups) {
    OpenTables files("buildingVariant", "key buildingGroup\nint int\n12 4\n5 3\n11 4\n");
    BuildingVariantCTable variants;
    const auto group = variants.getListByIndex(4);
    // Taken after the first lookup, as the file is not read before the table is used.
    log.Take();  // the columns that this file lacks
    ASSERT_EQ(group.size(), 2u);
    // Rows keep the order of the file within a group, 12 before 11, and the default variant is the
    // first of them, not the one with the lowest key.
    EXPECT_EQ(group[1], variants.getByID(11));
    EXPECT_EQ(variants.getDefaultVariant(4)->key, 12);
    EXPECT_EQ(variants.getDefaultVariant(9), nullptr);
    EXPECT_FALSE(variants.getListByIndex(9));
}

TEST_F(TablesTest, RowsByName) {
    OpenTables files(
        "sourceList",
        "id key sourceName sourcePath\nint int string string\n1 1 Coin A\n2 2 Coin B\n3 3 Gem C\n");
    SourceListCTable sources;
    // Among equal names the first row wins, unlike among keys, and the log tells of it.
    EXPECT_EQ(sources.FindByName("Coin")->SourcePath, "A");
    EXPECT_TRUE(HasLogged("The table sourceList has the name Coin twice"));
    EXPECT_EQ(sources.FindByName("Gem")->SourcePath, "C");
    // Capitals matter. A name that is not found leaves no line in the log, or the fixture would
    // fail.
    EXPECT_EQ(sources.FindByName("coin"), nullptr);
}

// Missing files cause neither an error nor a log line, and even position 5 gives null instead of
// the error that a table with rows raises.
TEST_F(TablesTest, WithoutFilesATableIsEmpty) {
    SceneCTable scenes;
    EXPECT_EQ(scenes.count(), 0);
    EXPECT_EQ(scenes.getByID(1), nullptr);
    EXPECT_EQ(scenes.getItemAt(5), nullptr);
    EXPECT_FALSE(scenes.getListByIndex(1));
}

TEST_F(TablesTest, OneBadCellSpoilsOnlyItsRow) {
    OpenTables files("scene", "key dynamicObjectGroup\nint string\n1 3|x\n2 3|4\n");
    SceneCTable scenes;
    const std::string problem =
        "The table scene, line 3, column dynamicObjectGroup: \"x\" is not a whole number in range";
    EXPECT_EQ(ErrorOf([&] { scenes.Init(); }), problem);
    // The error from Init leaves the table usable: the good row is found, and the bad one reports
    // the same problem again.
    EXPECT_EQ(scenes.getByID(2)->Key, 2);
    EXPECT_EQ(ErrorOf([&] { scenes.getByID(1); }), problem);
    log.Take();  // the columns that this file lacks
}

TEST_F(TablesTest, AMissingDataFileIsLogged) {
    TableWriter written("key\nint\n1\n");
    // OpenTables writes no data file if it is empty, so only the index exists.
    written.data.clear();
    OpenTables files("produce", written);
    ProduceCTable products;
    EXPECT_EQ(products.getByID(1), nullptr);
    EXPECT_TRUE(HasLogged("Config/produce.bytes"));
}

TEST_F(TablesTest, AMissingColumnIsLoggedAndReadsAsItsDefault) {
    OpenTables files("earth", "key earthRes\nint string\n1 Grass\n");
    EarthCTable earth;
    const EarthCVO* grass = earth.getByID(1);
    // The count of 2 is that of the columns in the file, key and earthRes.
    EXPECT_TRUE(HasLogged("找不到属性：walkable,index:-1,totalPropCount:2"));
    EXPECT_EQ(grass->earthRes, "Grass");
    EXPECT_FALSE(grass->walkable);
    EXPECT_TRUE(grass->buildEarthType.empty());
}

TEST_F(TablesTest, TextsAreKeysOfLanguages) {
    OpenTables cn("langs_cn", "key value\nstring string\nquit 退出\n");
    // The C++ literal holds a backslash and a t, not a tab, so the blanks still separate the
    // cells; the writer then makes a tab of the two.
    OpenTables en("langs_en", "key value\nstring string\nquit Quit\\tnow\n");
    LangsCTable chinese, english;
    // Comes before the first lookup, so the table reads langs_en rather than langs_cn.
    english.setLanguageSuffix("en");
    EXPECT_EQ(chinese.getByID("quit")->value, "退出");
    EXPECT_EQ(english.getByID("quit")->value, "Quit\tnow");
    EXPECT_EQ(english.getByID("Quit"), nullptr);
    EXPECT_TRUE(HasLogged("langs_en 找不到CVO by Id:Quit"));
}

struct TestSettings final : KVClientCTable {
    TestSettings() : KVClientCTable("settings") {}
    // Read while the object is constructed, so a missing or malformed setting makes the
    // constructor throw.
    const float speed = Get<float>("speed");
};

TEST_F(TablesTest, Settings) {
    {
        // The blank after "empty" begins a second cell without text. The inner scope unloads these
        // files before others of the same name are opened.
        OpenTables files("settings", "key value\nstring string\nspeed 2.5\nempty \n");
        TestSettings settings;
        EXPECT_EQ(settings.speed, 2.5f);
        EXPECT_EQ(settings.getValue("empty"), "");
        EXPECT_EQ(settings.getByID(0), nullptr);
        EXPECT_EQ(ErrorOf([&] { settings.getValue("Speed"); }), "The table settings has no key Speed");
    }
    const std::pair<const char*, const char*> broken[] = {
        {"pace 2", "The table settings has no key speed"},
        {"speed 2\nspeed 3", "The table settings has the key speed twice"},
        {"speed fast", "The table settings, key speed: \"fast\" is not a number in range"},
    };
    for (const auto& [rows, problem] : broken) {
        OpenTables files("settings", std::string("key value\nstring string\n") + rows);
        EXPECT_EQ(ErrorOf([] { TestSettings(); }), problem);
    }
}

TEST_F(TablesTest, TheWriterNamesThePlaceOfEachProblem) {
    const std::pair<const char*, std::vector<std::string>> cases[] = {
        {"key", {"a table begins with a line of titles and one of types"}},
        {"id\tname\nint\tdate\n1\t2",
         {"line 1: there is no column \"key\"", "line 2, column name: there is no type \"date\""}},
        {"key\nint\nx\n1\t2\n3",
         {"line 3, column key: \"x\" is not a whole number in range",
          "line 4: there are 2 cells for 1 columns"}},
        {"key\nstring\na\\b\n\xFF",
         {"line 3, column key: a backslash stands before t, n or another backslash",
          "line 4: the text is not UTF-8"}},
    };
    for (const auto& [text, problems] : cases)
        EXPECT_EQ(TableWriter(text).problems, problems) << text;
}

TEST_F(TablesTest, TheWriterReadsEachRowAsTheClientDoes) {
    const TableWriter table(
        "id\tkey\tsceneID\tcoordinate\nint\tint\tint\tstring\n1\t1\t4\t6.5,0\n2\t2\t4\t6.5|0\n3\t01\t4\t-1|x",
        Tables::FindRowClass("transport"));
    EXPECT_EQ(table.problems,
              (std::vector<std::string>{"line 1: there is no column \"sceneId\"",
                                        "line 3, column coordinate: \"6.5,0\" is not a number in range",
                                        "line 5, column key: line 3 has 1, too",
                                        "line 5, column coordinate: \"x\" is not a number in range"}));
    EXPECT_EQ(TableWriter("key\tvalue\nstring\tint\na\t1", Tables::FindRowClass("fightBase")).problems,
              std::vector<std::string>{"line 2, column value: the type has to be string"});
}

TEST_F(TablesTest, TheFilesHaveTheFormOfTheExport) {
    const TableWriter files("key\tname\nint\tstring\n5\tabc\n");
    // The literal is split before abc, because these letters are hexadecimal digits and would be
    // taken as part of \x03.
    EXPECT_EQ(files.data, std::string("\x0A\x0B\x0A\x02\x08\x05\x0A\x05\x12\x03"
                                      "abc"));
    EXPECT_TRUE(files.index.ends_with(std::string("\x1A\x08\x0A\x02\x08\x05\x10\x02\x18\x0D")));
}

/// Every use of a damaged table is an error or an empty answer, again and again.
TEST_F(TablesTest, DamagedFiles) {
    const TableWriter sound(Text::Replace(kBubbles, " ", "\t"));
    Log::SetShown(LogKind::Error, false);  // there are too many
    // The fixed seed gives the same damage in each run, so a failure can be repeated.
    std::mt19937 random(1);
    // Overwrites one to four bytes and, in one of four cases, cuts the rest off at a random
    // length, which may be 0.
    const auto damage = [&](std::string& bytes) {
        for (int i = int(random() % 4); i >= 0; --i)
            bytes[random() % bytes.size()] = char(random());
        if (random() % 4 == 0) bytes.resize(random() % bytes.size());
    };
    int errors = 0;
    for (int round = 0; round < 500; ++round) {
        TableWriter broken = sound;
        // Odd rounds damage both files, even ones only the data, so that sound indexes meet bad
        // rows, too.
        if (round % 2) damage(broken.index);
        damage(broken.data);
        OpenTables files("bubble", broken);
        BubbleCTable bubbles;
        const auto use = [&] {
            for (int i = 0; i < bubbles.count(); ++i)
                bubbles.getItemAt(i);
            bubbles.getByID(7);
        };
        const std::string first = ErrorOf(use);
        // The second pass has to end as the first did: a failed read must not leave a table that
        // seems fine.
        EXPECT_EQ(ErrorOf(use), first);
        errors += first != "no error";
    }
    Log::SetShown(LogKind::Error, true);
    // Guards the test itself: if damage went unnoticed, the comparison above would hold without
    // showing anything.
    EXPECT_GT(errors, 100);
}

TEST_F(TablesTest, ATableThatCouldNotBeReadIsTriedAgain) {
    BundleWriter writer;
    writer.Add({"Config/bubbleBidx.bytes", ".bytes", TableWriter("key\nint\n7\n").index, {}});
    std::string bytes = writer.Write();
    // Flips one bit of the last byte. The bundle can still be opened, but reading the file from it
    // fails.
    bytes.back() ^= 1;
    const auto damaged = Make<Bundle>(BundleFile::FromBytes(bytes, {}), "damaged");
    BubbleCTable bubbles;
    EXPECT_EQ(ErrorOf([&] { bubbles.count(); }), "Config/bubbleBidx.bytes cannot be read");
    EXPECT_TRUE(HasLogged("damaged"));
    damaged->Unload();
    OpenTables repaired("bubble", kBubbles);
    // The same table object succeeds now, so the failure was not kept as an empty table.
    EXPECT_EQ(bubbles.count(), 3);
}

}  // namespace
}  // namespace halcyon::test
