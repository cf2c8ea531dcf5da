/*
 * Holds the state of one skeleton: its pose, the attachments in its slots and its skin. A frame
 * begins with BeginPose, which goes back to the setup; ApplyKeys and ApplyAttachments then lay
 * clips over it, and EndPose shows the attachments that were chosen last. Changes to bones raise
 * m_Revision, and GetBonePlaces works out the matrices when they are asked for and the revision
 * has moved. Changes to what the slots show go through LookChanged instead.
 */
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

#include "engine/object/ClassBuilder.h"

namespace halcyon {

// Both poses must belong to the same skeleton, as `other` is read by the counts of this one. At t
// = 0.25 a position of 10 with a target of 20 becomes 12.5; rotations go by AngleDifference, not
// by the plain difference of the numbers.
void Pose::BlendToward(const Pose& other, float t) {
    for (std::size_t i = 0; i < bones.size(); ++i) {
        Placement& bone = bones[i];
        const Placement& target = other.bones[i];
        bone.position += (target.position - bone.position) * t;
        bone.scale += (target.scale - bone.scale) * t;
        if (bone.rotation != target.rotation)
            bone.rotation += AngleDifference(bone.rotation, target.rotation) * t;
    }
    for (std::size_t i = 0; i < colors.size(); ++i)
        if (colors[i] != other.colors[i]) colors[i] = Lerp(colors[i], other.colors[i], t);
    aimWeight = Lerp(aimWeight, other.aimWeight, t);
}

// A null asset is replaced by an empty one, so m_Asset can be used without a test. The counts of
// slots and bones are fixed here.
Skeleton::Skeleton(Ptr<SkeletonAsset> asset) : m_Asset(asset ? asset : Make<SkeletonAsset>()) {
    m_Slots.resize(m_Asset->GetSlots().size());
    m_Places.resize(m_Asset->GetBones().size());
    SetToSetupPose();
}

void Skeleton::SetScale(Vector2 scale) {
    if (scale == m_Scale) return;
    m_Scale = scale;
    ++m_Revision;
}

void Skeleton::SetToSetupPose() {
    // Has to come before BeginPose, which would put these positions back into the pose.
    m_SetPositions.clear();
    for (std::size_t i = 0; i < m_Slots.size(); ++i) {
        const Ptr<Attachment> attachment = FindAttachment(int(i), m_Asset->GetSlots()[i].attachment);
        m_Slots[i] = {.rest = attachment, .shown = attachment};
    }
    LookChanged();
    BeginPose();
}

// ---- Bones ----

Vector2 Skeleton::GetBonePosition(int bone) const {
    // A negative number turns into a huge one in the cast, so one comparison covers both ends of
    // the range.
    return std::size_t(bone) < m_Places.size() ? m_Pose.bones[std::size_t(bone)].position : Vector2{};
}

void Skeleton::SetBonePosition(int bone, Vector2 position) {
    if (std::size_t(bone) >= m_Places.size()) return;
    // Kept beside the pose, so that BeginPose can put it back each time, until a position key for
    // this bone or SetToSetupPose drops it.
    m_SetPositions[std::size_t(bone)] = m_Pose.bones[std::size_t(bone)].position = position;
    ++m_Revision;
}

// The span looks into m_Places, so its contents change with the next placing. All bones are placed
// as posed first, since aiming needs to know where the target is.
std::span<const Affine> Skeleton::GetBonePlaces() const {
    if (std::exchange(m_PlacedRevision, m_Revision) == m_Revision) return m_Places;
    PlaceBones(0, 0);
    if (m_Pose.aimWeight == 0 || m_Asset->GetAimingBone() < 0) return m_Places;

    // Seen from the parent, mirrors and stretches above the bone don't matter.
    const auto bone = std::size_t(m_Asset->GetAimingBone());
    const int parent = m_Asset->GetBones()[bone].parent;
    const Affine around = parent < 0 ? Affine::Scaling(m_Scale) : m_Places[std::size_t(parent)];
    const Vector2 target = around.Inverse().Point(m_Places[std::size_t(m_Asset->GetAimTarget())].origin);
    const Vector2 way = target - m_Pose.bones[bone].position;
    // Without a distance there is no direction to aim in. Otherwise a rotation of 30, a target at
    // 90 and a weight of 0.5 give a turn of 30, so the bone ends at 60. Bones before this one are
    // placed already and stay.
    if (!Near(way, Vector2{}))
        PlaceBones(bone,
                   AngleDifference(m_Pose.bones[bone].rotation, Affine::AngleOf(way)) * m_Pose.aimWeight);
    return m_Places;
}

/// The first one turns by `aimTurn` more than its pose says.
void Skeleton::PlaceBones(std::size_t first, float aimTurn) const {
    const std::vector<SkeletonAsset::Bone>& bones = m_Asset->GetBones();
    const Affine whole = Affine::Scaling(m_Scale);
    // One pass is enough because parents stand before their children in the asset; a parent behind
    // its child would be read before it is placed.
    for (std::size_t i = first; i < bones.size(); ++i) {
        Placement local = m_Pose.bones[i];
        // The exchange gives the turn to the first bone alone; its children get it through the
        // matrix of their parent.
        local.rotation += std::exchange(aimTurn, 0.0f);
        m_Places[i] =
            (bones[i].parent < 0 ? whole : m_Places[std::size_t(bones[i].parent)]) * Affine::Of(local);
    }
}

// ---- Slots and skins ----

Attachment* Skeleton::GetAttachment(int slot) const {
    return std::size_t(slot) < m_Slots.size() ? m_Slots[std::size_t(slot)].shown.Get() : nullptr;
}

void Skeleton::SetAttachment(int slot, Ptr<Attachment> attachment) {
    if (std::size_t(slot) >= m_Slots.size()) return;
    // An empty attachment marks the slot as hidden, so that SetSkin doesn't fill it again.
    m_Slots[std::size_t(slot)] = {attachment, attachment, !attachment};
    LookChanged();
}

Attachment* Skeleton::FindAttachment(int slot, std::string_view name) const {
    // The skeleton's own skin goes first and so covers entries of the default skin with the same
    // slot and name.
    for (const Skin* skin : {m_Skin.Get(), m_Asset->GetDefaultSkin().Get()})
        if (Attachment* found = skin ? skin->Find(slot, name) : nullptr) return found;
    return nullptr;
}

// A skin may hold an attachment under another name than its own, and its counterpart in the next
// skin is found by the name in the skin. Attachments from elsewhere go by their own name.
std::string_view Skeleton::NameInSkin(int slot, const Attachment& attachment) const {
    if (m_Skin)
        for (const Skin::Entry& entry : m_Skin->GetEntries())
            if (entry.slot == slot && entry.attachment == &attachment) return entry.name;
    return attachment.GetName();
}

void Skeleton::SetSkin(Ptr<Skin> skin) {
    if (skin && skin->IsShared()) {
        // The skeleton gets copies of a shared skin's attachments, so that changing them leaves
        // other skeletons alone. `shared` keeps the original alive until the copies are made.
        const Ptr<Skin> shared = std::exchange(skin, Make<Skin>(skin->GetName()));
        skin->AddCopies(*shared);
    }
    // Swaps by name: what the old skin calls "head" gives way to the new skin's "head". Slots for
    // which the new skin has nothing keep what they have, and with a null skin that goes for all
    // of them.
    for (int i = 0; skin && i < GetSlotCount(); ++i) {
        Slot& slot = m_Slots[std::size_t(i)];
        const auto exchange = [&](Ptr<Attachment>& held, std::string_view name) {
            if (Attachment* found = skin->Find(i, name)) held = found;
        };
        // `shown` and `rest` are swapped apart, as a clip may be showing something other than the
        // rest.
        if (slot.shown) exchange(slot.shown, NameInSkin(i, *slot.shown));
        if (slot.rest) {
            exchange(slot.rest, NameInSkin(i, *slot.rest));
        } else if (!slot.isHidden) {
            // A slot that is empty but not hidden may have lacked its setup attachment in the old
            // skin, so the new one is asked for it.
            exchange(slot.rest, m_Asset->GetSlots()[std::size_t(i)].attachment);
            if (!slot.shown) slot.shown = slot.rest;
        }
    }
    // Not before the loop, as NameInSkin looks names up in the old skin.
    m_Skin = std::move(skin);
    LookChanged();
}

void Skeleton::SetSkinNamed(std::string_view name) {
    const Ptr<Skin> skin = m_Asset->FindSkin(name);
    if (!skin) throw Error("there is no skin " + std::string(name));
    SetSkin(skin);
}

// ---- Posing ----

Pose& Skeleton::BeginPose() {
    m_Pose.bones.assign(m_Asset->GetBones().begin(), m_Asset->GetBones().end());
    for (const auto& [bone, position] : m_SetPositions)
        m_Pose.bones[bone].position = position;
    m_Pose.colors.assign(m_Slots.size(), {1, 1, 1, 1});
    m_Pose.aimWeight = 0;
    // Slots without an attachment key in the coming clips thus fall back to their rest.
    for (Slot& slot : m_Slots)
        slot.next = slot.rest.Get();
    ++m_Revision;
    return m_Pose;
}

// Keys for bones are relative to the setup: a rotation of 30 with a key of 15 gives 45, a scale of
// 2 with a key of 0.5 gives 1. Colors and the aim weight replace what was there. A negative number
// in the binding marks a bone or slot to pass over.
void Skeleton::ApplyKeys(const SkeletonAsset::Binding& binding, float time, Pose& pose) {
    const SkeletonClip& clip = *binding.clip;
    const std::vector<SkeletonAsset::Bone>& setup = m_Asset->GetBones();
    for (std::size_t i = 0; i < binding.bones.size(); ++i) {
        if (binding.bones[i] < 0) continue;
        const auto bone = std::size_t(binding.bones[i]);
        const SkeletonClip::BoneKeys& keys = clip.GetBones()[i];
        if (keys.position) {
            // The clip takes over from a position set by hand, which will not come back in the
            // next BeginPose.
            m_SetPositions.erase(bone);
            pose.bones[bone].position = setup[bone].position + keys.position.At(time);
        }
        if (keys.rotation) pose.bones[bone].rotation = setup[bone].rotation + keys.rotation.At(time);
        if (keys.scale) pose.bones[bone].scale = setup[bone].scale * keys.scale.At(time);
    }
    for (std::size_t i = 0; i < binding.slots.size(); ++i)
        if (const Keys<Color>& color = clip.GetSlots()[i].color; color && binding.slots[i] >= 0)
            pose.colors[std::size_t(binding.slots[i])] = color.At(time);
    if (clip.GetAimWeight()) pose.aimWeight = clip.GetAimWeight().At(time);
}

void Skeleton::ApplyAttachments(const SkeletonAsset::Binding& binding, float time) {
    for (std::size_t i = 0; i < binding.slots.size(); ++i) {
        const int number = binding.slots[i];
        const auto* key = binding.clip->GetSlots()[i].attachment.Reached(time);
        if (!key || number < 0) continue;
        // Only notes the choice, so a later clip can still overrule it. A name that is in neither
        // skin empties the slot.
        m_Slots[std::size_t(number)].next = FindAttachment(number, key->value);
    }
}

/// Most keys show what is shown already, and then the mesh keeps its pieces.
void Skeleton::EndPose() {
    // Compares the final choice alone: a slot that one clip changes and the next changes back
    // causes no LookChanged.
    for (Slot& slot : m_Slots)
        if (slot.shown != slot.next) {
            slot.shown = slot.next;
            LookChanged();
        }
}

HALCYON_DESCRIBE(Skeleton) {
    type.Property("asset", &Skeleton::GetAsset)
        .Property("scaleX", &Skeleton::GetScaleX, &Skeleton::SetScaleX)
        .Property("scaleY", &Skeleton::GetScaleY, &Skeleton::SetScaleY)
        .Property("skin", &Skeleton::GetSkin, &Skeleton::SetSkin)
        .Property("slotCount", &Skeleton::GetSlotCount)
        .Method("FindBone", &Skeleton::FindBone)
        .Method("GetBonePosition", &Skeleton::GetBonePosition)
        .Method("SetBonePosition", &Skeleton::SetBonePosition)
        .Method("FindSlot", &Skeleton::FindSlot)
        .Method("GetAttachment", &Skeleton::GetAttachment)
        .Method("SetAttachment", &Skeleton::SetAttachment)
        .Method("FindAttachment", &Skeleton::FindAttachment)
        .Method("SetSkinNamed", &Skeleton::SetSkinNamed)
        .Method("SetToSetupPose", &Skeleton::SetToSetupPose);
}

}  // namespace halcyon
