/*
 * Adds a small tab-separated table to a bundle and compares the two assets that come of it with
 * what TableWriter makes of the same text.
 */
#include <gtest/gtest.h>

#include "config/table/TableWriter.h"
#include "engine/platform/Files.h"
#include "engine/platform/tests/TemporaryFolder.h"
#include "tools/pack/Pieces.h"
#include "tools/pack/PlannedBundle.h"

namespace halcyon {
namespace {

/// The text of a table becomes the two files that the client reads.
TEST(TableTest, PacksTables) {
    const TemporaryFolder folder;
    const std::string file = folder.path + "/names.tsv", text = "key\tname\nint\tstring\n5\tPuddle\n";
    Files::Write(file, text);
    PlannedBundle bundle;
    Problems problems;
    bundle.Add({"Config/names.tsv", file}, Pieces(), problems);
    // Asserted, since the lines below index the list. The index comes first, with Bidx put after
    // the table's name.
    ASSERT_EQ(bundle.assets.size(), 2u);
    EXPECT_EQ(bundle.assets[0].name, "Config/namesBidx.bytes");
    EXPECT_EQ(bundle.assets[0].bytes, TableWriter(text).index);
    EXPECT_EQ(bundle.assets[1].name, "Config/names.bytes");
    EXPECT_EQ(bundle.assets[1].bytes, TableWriter(text).data);
}

}  // namespace
}  // namespace halcyon
