#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/skeleton/Attachment.h"

namespace halcyon {

/// Attachments by slot and name. The skins of a skeleton asset are shared: changing one is an Error.
class Skin : public Counted {
    HALCYON_CLASS(Skin, Counted)
public:
    struct Entry {
        int slot;
        std::string name;
        Ptr<Attachment> attachment;
    };

    explicit Skin(std::string name = {}) : m_Name(std::move(name)) {}

    const std::string& GetName() const { return m_Name; }
    bool IsShared() const { return m_IsShared; }
    const std::vector<Entry>& GetEntries() const { return m_Entries; }  ///< by slot, then as added

    Attachment* Find(int slot, std::string_view name) const;
    void Set(int slot, std::string name, Ptr<Attachment> attachment);  ///< nothing removes it
    void Remove(int slot, std::string name) { Set(slot, std::move(name), nullptr); }

    void Add(const Skin& other);        ///< the same attachments
    void AddCopies(const Skin& other);  ///< copies, whose images can be changed

    /// A skin that looks the same and is one draw: its images lie in one texture, with one copy of `look` (or
    /// of the standard material). Both go with the last attachment that shows them. The textures must have
    /// their readable copies.
    Ptr<Skin> Repack(std::string name, const Ptr<Material>& look = nullptr, int largestSide = 2048,
                     int gap = 2) const;

private:
    friend class SkeletonAsset;

    std::string m_Name;
    std::vector<Entry> m_Entries;
    bool m_IsShared = false;
};

}  // namespace halcyon
