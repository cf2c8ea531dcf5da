#pragma once

#include <vector>

#include "engine/asset/Embedded.h"
#include "engine/scene/Component.h"

namespace halcyon {

/// A setting that counts only while it is overridden. Content overrides it by naming it.
template <class T>
struct Overridable {
    T value{};
    bool isOverridden = false;

    void Override(T newValue) { value = newValue, isOverridden = true; }
};

template <class T>
struct FieldIo<Overridable<T>> : PlainFieldIo<Overridable<T>> {
    static void Read(Overridable<T>& field, const DataNode& data, FieldReader& reader) {
        FieldIo<T>::Read(field.value, data, reader);
        field.isOverridden = true;
    }
};

/// The base of the blocks of settings that a volume holds.
class VolumeSettings : public DataAsset {
    HALCYON_CLASS(VolumeSettings, DataAsset)
};

class MotionBlur : public VolumeSettings {
    HALCYON_CLASS(MotionBlur, VolumeSettings)
public:
    Overridable<float> intensity;  ///< 0…1: the share of a frame's movement that is smeared
};

/// The post-processing settings of the camera on the same object, one block of each class.
class Volume : public Component {
    HALCYON_CLASS(Volume, Component)
public:
    template <class T>
    Ptr<T> Find() const {
        for (const Embedded<VolumeSettings>& block : m_Settings)
            if (const Ptr<T> found = block.object.As<T>()) return found;
        return nullptr;
    }
    template <class T>
    Ptr<T> GetOrAdd() {
        if (!Find<T>()) m_Settings.push_back({Make<T>()});
        return Find<T>();
    }

private:
    std::vector<Embedded<VolumeSettings>> m_Settings;
};

}  // namespace halcyon
