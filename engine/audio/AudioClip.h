#pragma once

#include "engine/asset/Asset.h"
#include "engine/audio/Sound.h"

namespace halcyon {

/// A piece of music or a sound, for an AudioSource to play.
class AudioClip : public Asset {
    HALCYON_CLASS(AudioClip, Asset)
public:
    AudioClip() = default;
    explicit AudioClip(std::shared_ptr<const Sound> sound) : m_Sound(std::move(sound)) {}

    float GetLength() const;  ///< in seconds
    const std::shared_ptr<const Sound>& GetSound() const { return m_Sound; }

private:
    void FreeResources() override { m_Sound = nullptr; }

    std::shared_ptr<const Sound> m_Sound;
};

}  // namespace halcyon
