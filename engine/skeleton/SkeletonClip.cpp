/*
 * Reads key lists from their written form and checks a loaded clip. The checks establish what Keys
 * relies on when it is sampled: its binary search needs times in ascending order. Any broken rule
 * throws an Error.
 */
#include "engine/skeleton/SkeletonClip.h"

#include <cmath>

#include "engine/object/ClassBuilder.h"

namespace halcyon {

// The match is exact, case included: "Linear" is known, "linear" throws.
static Ease EaseNamed(std::string_view name) {
    constexpr std::pair<std::string_view, Ease> kEases[] = {
        {"Linear", Ease::Linear},       {"QuadIn", Ease::QuadIn},   {"QuadOut", Ease::QuadOut},
        {"QuadInOut", Ease::QuadInOut}, {"BackOut", Ease::BackOut}, {"BounceOut", Ease::BounceOut}};
    for (const auto& [known, ease] : kEases)
        if (known == name) return ease;
    throw Error("there is no ease " + std::string(name));
}

/// [[time, value], [time, value, "BackOut"], ...]
template <class T>
struct FieldIo<Keys<T>> : PlainFieldIo<Keys<T>> {
    static void Read(Keys<T>& field, const DataNode& data, FieldReader& reader) {
        if (data.GetKind() != DataNode::Kind::List) throw Error("a list of keys expected");
        // Keys are gathered aside and moved in at the end, so a malformed one leaves the field as
        // it was.
        Keys<T> read;
        data.ForEach([&](std::string_view, const DataNode& item) {
            if (item.GetKind() != DataNode::Kind::List || item.GetCount() < 2 || item.GetCount() > 3)
                throw Error("a key is [time, value] or [time, value, ease]");
            // Starts with the default ease, QuadInOut, which stays when the third part is left
            // out. [0.5, 10, "Linear"] gives time 0.5, value 10 and a linear way to the next key.
            auto& key = read.keys.emplace_back();
            int place = 0;
            item.ForEach([&](std::string_view, const DataNode& part) {
                if (place == 0) FieldIo<float>::Read(key.time, part, reader);
                if (place == 1) FieldIo<T>::Read(key.value, part, reader);
                if (place == 2) key.ease = EaseNamed(part.ToText());
                ++place;
            });
        });
        field = std::move(read);
    }
};

void SkeletonClip::OnFieldsLoaded() {
    // Written as a negated comparison so that NaN fails too. A length of 0 is allowed.
    if (!(m_Length >= 0 && std::isfinite(m_Length))) throw Error("the length is no time");
    const auto check = [this](const std::string& owner, const auto& keys) {
        // Starting at 0 rejects a negative first time.
        float last = 0;
        for (const auto& key : keys.keys) {
            // Equal times pass and make a jump: with keys at 0, 1 and 1, the value nears that of
            // the second just before 1 and is that of the third from 1 on. Keys::At never divides
            // by zero there, because the next key it blends towards always lies later than the
            // time asked for.
            if (!(key.time >= last)) throw Error("the keys of " + owner + " are out of order");
            // A key exactly at the end is still valid.
            if (key.time > m_Length) throw Error("a key of " + owner + " lies behind the end");
            last = key.time;
        }
    };
    for (const BoneKeys& keys : m_Bones) {
        check(keys.bone, keys.position);
        check(keys.bone, keys.rotation);
        check(keys.bone, keys.scale);
    }
    for (const SlotKeys& keys : m_Slots) {
        check(keys.slot, keys.attachment);
        check(keys.slot, keys.color);
    }
    check("the aim", m_AimWeight);
    check("the events", m_Events);
}

HALCYON_DESCRIBE_AS(SkeletonClip::BoneKeys, "SkeletonBoneKeys") {
    type.Stored("bone", &BoneKeys::bone)
        .Stored("position", &BoneKeys::position)
        .Stored("rotation", &BoneKeys::rotation)
        .Stored("scale", &BoneKeys::scale);
}
HALCYON_DESCRIBE_AS(SkeletonClip::SlotKeys, "SkeletonSlotKeys") {
    type.Stored("slot", &SlotKeys::slot)
        .Stored("attachment", &SlotKeys::attachment)
        .Stored("color", &SlotKeys::color);
}
// The key lists go through the FieldIo above, so their form is checked while they are read and
// their times only afterwards, in OnFieldsLoaded.
HALCYON_DESCRIBE(SkeletonClip) {
    type.Stored("length", &SkeletonClip::m_Length)
        .Stored("bones", &SkeletonClip::m_Bones)
        .Stored("slots", &SkeletonClip::m_Slots)
        .Stored("aim", &SkeletonClip::m_AimWeight)
        .Stored("events", &SkeletonClip::m_Events)
        .Property("length", &SkeletonClip::GetLength);
}

}  // namespace halcyon
