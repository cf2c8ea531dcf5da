/*
 * Answers lookups by name and tells the loader which written field fills which member. Written
 * data refers to bones and slots by name, while code that runs them uses their numbers. Bind
 * bridges the two for clips: it looks up each name that a clip keys through FindBone and FindSlot
 * and keeps the result, so that the names are searched once per clip.
 */
#include "engine/skeleton/SkeletonAsset.h"

#include <algorithm>

#include "engine/object/ClassBuilder.h"

namespace halcyon {
namespace {

// Searches from the front, so the first of equal names wins. With the bones "hip", "body" and
// "head", "head" gives 2 and "tail" gives -1.
template <class T>
int NumberOf(const std::vector<T>& list, std::string_view name) {
    const auto found = std::ranges::find(list, name, &T::name);
    return found == list.end() ? -1 : int(found - list.begin());
}

// Empty entries are skipped, and null is returned when nothing bears the name.
template <class T>
Ptr<T> Named(const std::vector<Ptr<T>>& list, std::string_view name) {
    for (const Ptr<T>& item : list)
        if (item && item->GetName() == name) return item;
    return nullptr;
}

}  // namespace

int SkeletonAsset::FindBone(std::string_view name) const {
    return NumberOf(m_Bones, name);
}
int SkeletonAsset::FindSlot(std::string_view name) const {
    return NumberOf(m_Slots, name);
}
Ptr<Skin> SkeletonAsset::FindSkin(std::string_view name) const {
    return Named(m_Skins, name);
}
Ptr<SkeletonClip> SkeletonAsset::FindAnimation(std::string_view name) const {
    return Named(m_Animations, name);
}

// Clips are compared by identity: two with equal content get a binding each. The list must stay a
// std::list or something as stable, because callers keep the returned reference while later calls
// add more bindings.
const SkeletonAsset::Binding& SkeletonAsset::Bind(const Ptr<SkeletonClip>& clip) {
    for (const Binding& binding : m_Bindings)
        if (binding.clip == clip) return binding;
    Binding& binding = m_Bindings.emplace_back();
    binding.clip = clip;
    // A number is pushed even when the name is unknown, so that entry i here belongs to entry i of
    // the clip's own list. Where "body" is bone 3 and "tail" is missing, a clip that keys both
    // gets {3, -1}.
    for (const SkeletonClip::BoneKeys& keys : clip->GetBones())
        binding.bones.push_back(FindBone(keys.bone));
    for (const SkeletonClip::SlotKeys& keys : clip->GetSlots())
        binding.slots.push_back(FindSlot(keys.slot));
    return binding;
}

/// {"body": 3, "head": 1}
template <>
struct FieldIo<SkeletonAsset::Weights> : PlainFieldIo<SkeletonAsset::Weights> {
    // The weights are kept as written and in their order; 3 and 1 are not scaled to a sum of 1
    // here.
    static void Read(SkeletonAsset::Weights& field, const DataNode& data, FieldReader&) {
        data.ForEach([&](std::string_view bone, const DataNode& weight) {
            field.byBone.emplace_back(bone, float(weight.ToNumber()));
        });
    }
};

// Shared by the types that derive from Placement. It returns the builder, so that callers can go
// on chaining.
template <class C>
static ClassBuilder<C>& StorePlacement(ClassBuilder<C>& type) {
    return type.Stored("position", &C::position).Stored("rotation", &C::rotation).Stored("scale", &C::scale);
}

// The parent is stored as a name; its number is no written field and starts at -1.
HALCYON_DESCRIBE_AS(SkeletonAsset::Bone, "SkeletonBone") {
    StorePlacement(type).Stored("name", &Bone::name).Stored("parent", &Bone::parentName);
}
HALCYON_DESCRIBE_AS(SkeletonAsset::Slot, "SkeletonSlot") {
    type.Stored("name", &Slot::name).Stored("bone", &Slot::boneName).Stored("attachment", &Slot::attachment);
}
HALCYON_DESCRIBE_AS(SkeletonAsset::WrittenAttachment, "WrittenAttachment") {
    StorePlacement(type)
        .Stored("slot", &WrittenAttachment::slot)
        .Stored("name", &WrittenAttachment::name)
        .Stored("sprite", &WrittenAttachment::sprite)
        .Stored("region", &WrittenAttachment::region)
        .Stored("point", &WrittenAttachment::isPoint)
        .Stored("size", &WrittenAttachment::size)
        .Stored("points", &WrittenAttachment::points)
        .Stored("triangles", &WrittenAttachment::triangles)
        .Stored("weights", &WrittenAttachment::weights);
}
HALCYON_DESCRIBE_AS(SkeletonAsset::WrittenSkin, "WrittenSkin") {
    type.Stored("name", &WrittenSkin::name).Stored("attachments", &WrittenSkin::attachments);
}
// "skins" fills the written skins, not the list that FindSkin searches, and "aim" holds a bone's
// name, not its number.
HALCYON_DESCRIBE(SkeletonAsset) {
    type.Stored("bones", &SkeletonAsset::m_Bones)
        .Stored("slots", &SkeletonAsset::m_Slots)
        .Stored("skins", &SkeletonAsset::m_WrittenSkins)
        .Stored("atlases", &SkeletonAsset::m_Atlases)
        .Stored("animations", &SkeletonAsset::m_Animations)
        .Stored("aim", &SkeletonAsset::m_AimingBoneName)
        .Method("FindBone", &SkeletonAsset::FindBone)
        .Method("FindSlot", &SkeletonAsset::FindSlot)
        .Method("FindSkin", &SkeletonAsset::FindSkin)
        .Method("FindAnimation", &SkeletonAsset::FindAnimation);
}

}  // namespace halcyon
