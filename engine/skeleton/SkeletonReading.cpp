// What a skeleton asset does once, when it has been read: every name is checked and becomes a number.
#include <algorithm>
#include <set>

#include "engine/core/Error.h"
#include "engine/skeleton/SkeletonAsset.h"

namespace halcyon {
namespace {

template <class T>
void NeedDistinctNames(const std::vector<T>& list, const std::string& what) {
    std::set<std::string_view> names;
    for (const T& item : list) {
        if (item.name.empty()) throw Error("one of the " + what + " has no name");
        if (!names.insert(item.name).second) throw Error("there are two " + what + " " + item.name);
    }
}

/// Says where it went wrong.
template <class Work>
void Within(const std::string& place, const Work& work) {
    try {
        work();
    } catch (const Error& error) {
        throw Error(place + ": " + error.Message());
    }
}

}  // namespace

// The order matters. Bones get their final numbers first, since the later steps store or compare
// these. Slots need their bone before the skins are read, because a weighted shape starts from the
// place of its slot. Attachment names can be checked only when all skins are there.
void SkeletonAsset::OnFieldsLoaded() {
    NeedDistinctNames(m_Bones, "bones");
    NeedDistinctNames(m_Slots, "slots");
    NeedDistinctNames(m_WrittenSkins, "skins");
    OrderBones();
    ReadAim();
    for (Slot& slot : m_Slots)
        Within("slot " + slot.name, [&] { slot.bone = NeedBone(slot.boneName); });
    ReadSkins();
    for (const Slot& slot : m_Slots)
        NeedAttachment(FindSlot(slot.name), slot.attachment);
    for (const Ptr<SkeletonClip>& clip : m_Animations)
        if (clip) Within("animation " + clip->GetName(), [&] { CheckAnimation(*clip); });
}

int SkeletonAsset::NeedBone(const std::string& name) const {
    const int bone = FindBone(name);
    if (bone < 0) throw Error("there is no bone " + name);
    return bone;
}

int SkeletonAsset::NeedSlot(const std::string& name) const {
    const int slot = FindSlot(name);
    if (slot < 0) throw Error("there is no slot " + name);
    return slot;
}

// One skin that has it is enough, whichever that is. An empty name asks for no attachment and
// passes.
void SkeletonAsset::NeedAttachment(int slot, const std::string& name) const {
    const auto hasIt = [&](const Ptr<Skin>& skin) { return skin->Find(slot, name) != nullptr; };
    if (!name.empty() && std::ranges::none_of(m_Skins, hasIt))
        throw Error("no skin has an attachment " + name + " for the slot " + m_Slots[std::size_t(slot)].name);
}

// ---- Bones ----

void SkeletonAsset::OrderBones() {
    // Checked while all bones are still in the list: in the loop below, a parent that is not found
    // then only means one not placed yet.
    for (const Bone& bone : m_Bones)
        if (!bone.parentName.empty()) Within("bone " + bone.name, [&] { NeedBone(bone.parentName); });

    std::vector<Bone> waiting = std::exchange(m_Bones, {});
    // Each pass places the bones whose parent has been placed, so that a parent's number is lower
    // than its children's. For C under B under A, written in that order, the passes place A, then
    // B, then C, as 0, 1 and 2.
    while (!waiting.empty()) {
        std::vector<Bone> later;
        for (Bone& bone : waiting) {
            bone.parent = FindBone(bone.parentName);
            (bone.parent >= 0 || bone.parentName.empty() ? m_Bones : later).push_back(std::move(bone));
        }
        // A pass that places nothing would repeat for ever.
        if (later.size() == waiting.size())
            throw Error("the parents of the bone " + later.front().name + " form a circle");
        waiting = std::move(later);
    }
}

void SkeletonAsset::ReadAim() {
    if (m_AimingBoneName.empty()) return;
    m_AimingBone = NeedBone(m_AimingBoneName);
    m_AimTarget = NeedBone("aim");
    // Climbs from the target to its root; this ends because OrderBones has ruled out circles. It
    // also refuses aim as the aiming bone itself.
    for (int bone = m_AimTarget; bone >= 0; bone = m_Bones[std::size_t(bone)].parent)
        if (bone == m_AimingBone) throw Error("the bone aim turns with the bone that aims at it");
}

Affine SkeletonAsset::SetupPlace(int bone) const {
    Affine place;
    // Goes up from the bone and puts each parent on the left: for 2 under 1 under 0 that is Of(0)
    // * Of(1) * Of(2).
    for (; bone >= 0; bone = m_Bones[std::size_t(bone)].parent)
        place = Affine::Of(m_Bones[std::size_t(bone)]) * place;
    return place;
}

// ---- Skins ----

void SkeletonAsset::ReadSkins() {
    // Empty entries go first, as the code below uses each atlas without a check.
    std::erase(m_Atlases, nullptr);
    const Ptr<SkeletonAtlas> look = m_Atlases.empty() ? Make<SkeletonAtlas>() : m_Atlases.front();
    for (WrittenSkin& written : std::exchange(m_WrittenSkins, {})) {
        Skin& skin = *m_Skins.emplace_back(Make<Skin>(written.name));
        for (WrittenAttachment& attachment : written.attachments) {
            if (attachment.name.empty()) attachment.name = attachment.slot;
            Within("attachment " + attachment.name, [&] {
                const int slot = NeedSlot(attachment.slot);
                if (skin.Find(slot, attachment.name))
                    throw Error("the skin " + written.name + " has it twice");
                skin.Set(slot, attachment.name, ReadAttachment(attachment, *look));
            });
        }
        skin.m_IsShared = true;
    }
    m_DefaultSkin = FindSkin("default");
}

Ptr<Attachment> SkeletonAsset::ReadAttachment(const WrittenAttachment& written, SkeletonAtlas& look) const {
    Ptr<AttachmentImage> image = look.ImageOf(written.sprite);
    if (!written.region.empty()) {
        // An image from the sprite goes before the region, and among the atlases the first that
        // has the region wins.
        for (const Ptr<SkeletonAtlas>& atlas : m_Atlases)
            if (!image) image = atlas->FindRegion(written.region);
        if (!image) throw Error("no atlas has a region " + written.region);
    }

    Ptr<Attachment> attachment = Make<Attachment>(written.name);
    attachment->m_Place = written;
    if (written.isPoint) {
        attachment->m_Kind = AttachmentKind::Point;
    } else if (!written.points.empty()) {
        attachment->m_Kind = AttachmentKind::Mesh;
        attachment->m_Shape = std::make_shared<const AttachmentShape>(ReadShape(written));
    }
    attachment->SetImage(image);
    if (image && written.size != Vector2{}) attachment->Fit(written.size, image->GetSprite()->GetPivot());
    attachment->m_IsShared = true;
    return attachment;
}

AttachmentShape SkeletonAsset::ReadShape(const WrittenAttachment& written) const {
    const std::size_t count = written.points.size();
    // The test for empty has to come before the maximum, which is undefined for an empty range.
    if (written.triangles.empty() || written.triangles.size() % 3 != 0 ||
        std::ranges::max(written.triangles) >= count)
        throw Error("each triangle is three numbers of points");
    if (!written.weights.empty() && written.weights.size() != count)
        throw Error("each point has its weights, or none has");

    AttachmentShape shape{written.points, written.triangles, {}};
    const Affine slotPlace = SetupPlace(m_Slots[std::size_t(NeedSlot(written.slot))].bone);
    for (std::size_t point = 0; point < written.weights.size(); ++point) {
        float sum = 0;
        for (const auto& [name, weight] : written.weights[point].byBone)
            sum += weight;
        // Written this way round, it also refuses a sum that is not a number.
        if (!(sum > 0)) throw Error("a point has no weight");
        for (const auto& [name, weight] : written.weights[point].byBone) {
            const int bone = NeedBone(name);
            // A bone has one pull per shape, with a weight for every point that stays 0 where it
            // does not pull. Its fromSlot leads from the slot's bone to this one in the setup
            // pose, so while the bones stand in that pose, all pulls agree on the place of a
            // point.
            auto pull = std::ranges::find(shape.pulls, bone, &AttachmentShape::Pull::bone);
            if (pull == shape.pulls.end())
                pull = shape.pulls.insert(
                    pull, {bone, SetupPlace(bone).Inverse() * slotPlace, std::vector<float>(count)});
            // The shares of a point add up to 1: weights 2 and 6 become 0.25 and 0.75.
            pull->weights[point] += weight / sum;
        }
    }
    return shape;
}

void SkeletonAsset::CheckAnimation(const SkeletonClip& clip) const {
    // The number is dropped; only the error for an unknown name counts.
    for (const SkeletonClip::BoneKeys& keys : clip.GetBones())
        NeedBone(keys.bone);
    for (const SkeletonClip::SlotKeys& keys : clip.GetSlots()) {
        const int slot = NeedSlot(keys.slot);
        for (const auto& key : keys.attachment.keys)
            NeedAttachment(slot, key.value);
    }
    if (clip.GetAimWeight() && m_AimingBone < 0) throw Error("there is no bone that aims");
}

}  // namespace halcyon
