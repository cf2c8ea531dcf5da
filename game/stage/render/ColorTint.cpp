#include "game/stage/render/ColorTint.h"

#include <algorithm>

#include "engine/object/ClassBuilder.h"

namespace halcyon {

void ColorTint::Limit() {
    BlurTimes.value = std::clamp(BlurTimes.value, 0, 10);
    BlurRange.value = std::clamp(BlurRange.value, 0.0f, 10.0f);
    RTDownSampling.value = std::clamp(RTDownSampling.value, 1, 4);
}

template <auto kField, class T>
T ColorTint::Get() const {
    return (this->*kField).value;
}

template <auto kField, class T>
void ColorTint::Set(T value) {
    (this->*kField).Override(value);
    Limit();
}

template <auto kField>
void ColorTint::Expose(ClassBuilder<ColorTint>& type, const char* name) {
    using T = decltype((std::declval<ColorTint>().*kField).value);
    type.Stored(name, kField).Property(name, &ColorTint::Get<kField, T>, &ColorTint::Set<kField, T>);
}

HALCYON_DESCRIBE(ColorTint) {
    Expose<&ColorTint::colorChange>(type, "colorChange");
    Expose<&ColorTint::BlurTimes>(type, "BlurTimes");
    Expose<&ColorTint::BlurRange>(type, "BlurRange");
    Expose<&ColorTint::RTDownSampling>(type, "RTDownSampling");
}

}  // namespace halcyon
