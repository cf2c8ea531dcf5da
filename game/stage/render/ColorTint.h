#pragma once

#include "engine/core/Math.h"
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

}  // namespace halcyon
