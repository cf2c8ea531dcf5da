#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/asset/DataAsset.h"
#include "engine/core/Math.h"
#include "engine/object/Type.h"
#include "engine/tween/Ease.h"

namespace halcyon {

/// A value over time. Before the first key and behind the last it stands still.
template <class T>
struct Keys {
    struct Key {
        float time = 0;
        T value{};
        Ease ease = Ease::QuadInOut;  ///< of the way to the next key
    };
    std::vector<Key> keys;

    explicit operator bool() const { return !keys.empty(); }

    /// The last key that has been reached; null before the first.
    const Key* Reached(float time) const {
        const auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
        return next == keys.begin() ? nullptr : &next[-1];
    }
    /// There must be a key.
    T At(float time) const {
        const Key* key = Reached(time);
        if (!key) return keys.front().value;
        if (key == &keys.back()) return key->value;
        const auto t = float(Evaluate(key->ease, (time - key->time) / (key[1].time - key->time)));
        if constexpr (std::is_same_v<T, Color>)
            return Lerp(key->value, key[1].value, t);
        else
            return key->value + (key[1].value - key->value) * t;
    }
};

/// An animation of skeletons (see README.md). It names bones and slots, so several skeletons can share it.
class SkeletonClip : public DataAsset {
    HALCYON_CLASS(SkeletonClip, DataAsset)
public:
    /// Position and rotation are added to the setup pose, the scale multiplies it.
    struct BoneKeys {
        HALCYON_PLAIN(BoneKeys)
        std::string bone;
        Keys<Vector2> position, scale;
        Keys<float> rotation;
    };
    struct SlotKeys {
        HALCYON_PLAIN(SlotKeys)
        std::string slot;
        Keys<std::string> attachment;  ///< an empty name hides the slot
        Keys<Color> color;
    };

    float GetLength() const { return m_Length; }  ///< in seconds
    const std::vector<BoneKeys>& GetBones() const { return m_Bones; }
    const std::vector<SlotKeys>& GetSlots() const { return m_Slots; }
    const Keys<float>& GetAimWeight() const { return m_AimWeight; }
    const Keys<std::string>& GetEvents() const { return m_Events; }

private:
    void OnFieldsLoaded() override;

    float m_Length = 0;
    std::vector<BoneKeys> m_Bones;
    std::vector<SlotKeys> m_Slots;
    Keys<float> m_AimWeight;
    Keys<std::string> m_Events;
};

}  // namespace halcyon
