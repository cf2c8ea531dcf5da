/*
 * A clip lasts its moments divided by its rate: 16000 at 32000 are 0.5; without a sound, 0.
 */
#include "engine/audio/AudioClip.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

float AudioClip::GetLength() const {
    return m_Sound ? float(m_Sound->length) / float(m_Sound->rate) : 0;
}

HALCYON_DESCRIBE(AudioClip) {
    type.Property("length", &AudioClip::GetLength);
}

}  // namespace halcyon
