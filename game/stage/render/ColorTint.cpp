/*
 * Holds four volume values, each with an override, and keeps the three numeric ones in range.
 * Limit does the clamping, called from OnFieldsLoaded and from Set, which is the way in for writes
 * by property name. Assigning to a public field directly goes through neither.
 */
#include <algorithm>

#include "engine/core/Math.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Volume.h"

namespace halcyon {

/// Settings of a volume that content and scripts keep for themselves; no pass reads them.
class ColorTint final : public VolumeSettings {
    HALCYON_CLASS(ColorTint, VolumeSettings)
public:
    Overridable<Color> colorChange{{1, 1, 1, 1}, true};
    Overridable<int> BlurTimes{1};       ///< 0…10
    Overridable<float> BlurRange{1};     ///< 0…10
    Overridable<int> RTDownSampling{1};  ///< 1…4

protected:
    void OnFieldsLoaded() override { Limit(); }

private:
    void Limit();
    template <auto kField>
    static void Expose(ClassBuilder<ColorTint>& type, const char* name);
    template <auto kField, class T>
    T Get() const;
    template <auto kField, class T>
    void Set(T value);
};

// Touches only the values: 12 blur times become 10, a down-sampling of 0 becomes 1.
void ColorTint::Limit() {
    BlurTimes.value = std::clamp(BlurTimes.value, 0, 10);
    BlurRange.value = std::clamp(BlurRange.value, 0.0f, 10.0f);
    RTDownSampling.value = std::clamp(RTDownSampling.value, 1, 4);
}

template <auto kField, class T>
T ColorTint::Get() const {
    return (this->*kField).value;
}

// Clamps after storing, so the numbers are checked whichever field was written.
template <auto kField, class T>
void ColorTint::Set(T value) {
    (this->*kField).Override(value);
    Limit();
}

template <auto kField>
void ColorTint::Expose(ClassBuilder<ColorTint>& type, const char* name) {
    using T = decltype((std::declval<ColorTint>().*kField).value);
    // The field pointer is a template argument, so each field gets accessors of its own, which can
    // be passed as ordinary member function pointers.
    type.Stored(name, kField).Property(name, &ColorTint::Get<kField, T>, &ColorTint::Set<kField, T>);
}

HALCYON_DESCRIBE(ColorTint) {
    Expose<&ColorTint::colorChange>(type, "colorChange");
    Expose<&ColorTint::BlurTimes>(type, "BlurTimes");
    Expose<&ColorTint::BlurRange>(type, "BlurRange");
    Expose<&ColorTint::RTDownSampling>(type, "RTDownSampling");
}

}  // namespace halcyon
