#pragma once

#include <atomic>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Error.h"
#include "engine/core/SharedBytes.h"
#include "engine/object/DataNode.h"

namespace halcyon {

class MappedFile;

/// Bytes that are not as they were written.
class DamagedBytes : public Error {
public:
    using Error::Error;
};

/// The file of a bundle, as BundleWriter makes it: an index and the bytes of each asset, encrypted or plain.
/// Opening it reads the index only; an asset is decrypted and checked when it is read, on any thread.
class BundleFile {
public:
    struct Entry {
        std::string_view name;   ///< below the root
        std::string_view kind;   ///< see AssetKind
        std::uint64_t nameHash;  ///< see HashName
        std::uint64_t position, size;
        std::uint32_t checksum;
        DataNode references;  ///< names of the assets that this one needs
    };

    // Both throw an Error for whatever is no sound bundle, or is encrypted with another key. With a key, a
    // plain one is another's.
    static std::shared_ptr<const BundleFile> Open(const std::string& path, std::uint64_t offset,
                                                  std::string key);
    static std::shared_ptr<const BundleFile> FromBytes(std::string bytes, std::string key);

    /// The folder that all names begin with, with a "/" at its end; may be empty.
    std::string_view GetRoot() const { return m_Root; }
    const std::vector<Entry>& GetEntries() const { return m_Entries; }
    /// May throw DamagedBytes.
    std::string Read(const Entry& entry) const;
    /// The same without a copy, unless they are encrypted.
    SharedBytes Share(const Entry& entry) const;
    /// After reading: only the pages that are used from now on take memory.
    void LetGo() const;

    /// The same for names that differ in letter case only.
    static std::uint64_t HashName(std::string_view name);

private:
    BundleFile(std::shared_ptr<const void> owner, std::string_view bytes, std::string key,
               const MappedFile* file);
    std::string Decrypt(std::uint64_t position, std::uint64_t size) const;

    std::shared_ptr<const void> m_Owner;  // of the bytes
    const MappedFile* m_File;             // if they lie in one
    mutable std::atomic<bool> m_WasRead = true;
    std::string_view m_Body;
    std::string m_Key, m_Nonce;  // no key: plain
    std::string m_Index;
    std::string_view m_Root;
    std::vector<Entry> m_Entries;
};

}  // namespace halcyon
