#pragma once

#include <string>

#include "engine/object/Type.h"

namespace halcyon {

/// Music of a higher type takes over.
HALCYON_ENUM(MusicPlayType, Scene = 1, BossRangeMusic = 2, UIWindow = 2)

HALCYON_ENUM(AudioType, Music = 1, Sound)  ///< for scripts

/// What is answered in place of a play id when nothing plays.
constexpr int kNoPlayId = -1;

/// Tables and scripts know clips by short names.
class AudioUtils {
    HALCYON_PLAIN(AudioUtils)

    static std::string GetMusicPath(const std::string& name) { return "Music/" + name + ".mp3"; }
    static const std::string& GetSoundPath(const std::string& name);
    /// Volumes run from 0 to 100, those of sources from 0 to 1.
    static float ToSourceVolume(int volume) { return float(volume) * 0.01f; }
};

}  // namespace halcyon
