/*
 * Keeps attachments in one list sorted by slot, so that a slot's entries are found by binary
 * search and only those are compared by name. `Set` is the gate for changes: `Remove`, `Add` and
 * `AddCopies` go through it, so its shared check covers them too. `Repack` builds a new skin and
 * leaves this one as it was.
 */
#include "engine/skeleton/Skin.h"

#include <algorithm>

#include "engine/object/ClassBuilder.h"
#include "engine/skeleton/ImagePage.h"
#include "engine/skeleton/SkeletonShaders.h"

namespace halcyon {

Attachment* Skin::Find(int slot, std::string_view name) const {
    for (const Entry& entry : std::ranges::equal_range(m_Entries, slot, {}, &Entry::slot))
        if (entry.name == name) return entry.attachment.Get();
    return nullptr;
}

// The end of the slot's range is also where a new entry belongs, behind its slot mates, which
// keeps the list sorted for the binary search. Removing what is not there does nothing, and no
// null attachment is stored.
void Skin::Set(int slot, std::string name, Ptr<Attachment> attachment) {
    if (m_IsShared) throw Error("the skin " + m_Name + " is shared by all skeletons of its asset");
    const auto ofSlot = std::ranges::equal_range(m_Entries, slot, {}, &Entry::slot);
    const auto place = std::ranges::find(ofSlot, name, &Entry::name);
    if (place == ofSlot.end()) {
        if (attachment) m_Entries.insert(place, {slot, std::move(name), std::move(attachment)});
    } else if (attachment) {
        place->attachment = std::move(attachment);
    } else {
        m_Entries.erase(place);
    }
}

void Skin::Add(const Skin& other) {
    for (const Entry& entry : other.m_Entries)
        Set(entry.slot, entry.name, entry.attachment);
}

void Skin::AddCopies(const Skin& other) {
    for (const Entry& entry : other.m_Entries)
        Set(entry.slot, entry.name, entry.attachment->Copy());
}

Ptr<Skin> Skin::Repack(std::string name, const Ptr<Material>& look, int largestSide, int gap) const {
    std::vector<const Attachment*> attachments;
    for (const Entry& entry : m_Entries)
        attachments.push_back(entry.attachment.Get());
    const ImagePage page(attachments, largestSide, gap);
    const Ptr<Material> material = SkeletonShaders::MaterialFor(page.GetTexture(), look);

    Ptr<Skin> packed = Make<Skin>(std::move(name));
    for (const Entry& entry : m_Entries) {
        const Ptr<Sprite> sprite = page.FindSprite(*entry.attachment);
        const Ptr<AttachmentImage> image = sprite ? Make<AttachmentImage>(sprite, material) : nullptr;
        // Goes round `Set`, as the entries already come in sorted order without duplicates. An
        // attachment for which the page has no sprite is moved to a null image but keeps its
        // entry.
        packed->m_Entries.push_back({entry.slot, entry.name, entry.attachment->CopyMovedTo(image)});
    }
    return packed;
}

HALCYON_DESCRIBE(Skin) {
    type.Constructor<std::string>()
        .Property("name", &Skin::GetName)
        .Method("Find", &Skin::Find)
        .Method("Set", &Skin::Set)
        .Method("Remove", &Skin::Remove)
        .Method("Add", &Skin::Add)
        .Method("AddCopies", &Skin::AddCopies)
        .Extension("Repack", [](const Skin& skin, std::string name) { return skin.Repack(std::move(name)); });
}

}  // namespace halcyon
