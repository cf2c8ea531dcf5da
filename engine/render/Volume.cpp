/*
 * Tells the object system under which names content fills a volume's blocks and their values.
 */
#include "engine/render/Volume.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(VolumeSettings) {}

HALCYON_DESCRIBE(MotionBlur) {
    type.Stored("intensity", &MotionBlur::intensity);
}

HALCYON_DESCRIBE(Volume) {
    type.Stored("settings", &Volume::m_Settings);
}

}  // namespace halcyon
