/*
 * Makes tables available to a test without files on disk. Texts go through TableWriter, its index
 * and data go into a bundle in memory, and the bundle stays loaded until the destructor unloads
 * it.
 */
#pragma once

#include <map>

#include "config/table/TableWriter.h"
#include "engine/asset/Bundle.h"
#include "engine/asset/BundleFile.h"
#include "engine/asset/BundleWriter.h"
#include "engine/core/Error.h"
#include "engine/core/Text.h"

namespace halcyon::test {

/// Files of tables, which exist as long as this does.
class OpenTables {
public:
    /// The texts of tables by name. One without tabs has a blank between two cells.
    explicit OpenTables(const std::map<std::string, std::string>& tables) {
        BundleWriter writer;
        for (const auto& [name, text] : tables) {
            // A single tab anywhere turns the replacement off, and blanks then belong to the
            // cells.
            const TableWriter files(text.find('\t') == text.npos ? Text::Replace(text, " ", "\t") : text);
            if (!files.problems.empty()) throw Error(name + ": " + files.problems.front());
            Add(writer, name, files);
        }
        Open(writer);
    }
    OpenTables(const std::string& name, const std::string& text)
        : OpenTables(std::map{std::pair(name, text)}) {}
    // Takes files as they are, even damaged ones, and does not look at their problems.
    OpenTables(const std::string& name, const TableWriter& files) {
        BundleWriter writer;
        Add(writer, name, files);
        Open(writer);
    }
    ~OpenTables() { m_Bundle->Unload(); }
    // A copy would unload the same bundle a second time.
    OpenTables(const OpenTables&) = delete;

private:
    static void Add(BundleWriter& writer, const std::string& name, const TableWriter& files) {
        writer.Add({"Config/" + name + "Bidx.bytes", ".bytes", files.index, {}});
        if (!files.data.empty()) writer.Add({"Config/" + name + ".bytes", ".bytes", files.data, {}});
    }
    void Open(const BundleWriter& writer) {
        m_Bundle = Make<Bundle>(BundleFile::FromBytes(writer.Write(), {}), "tables");
    }
    Ptr<Bundle> m_Bundle;
};

}  // namespace halcyon::test
