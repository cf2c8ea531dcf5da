#pragma once

#include <span>

namespace halcyon {

class AudioSource;

/// Mixes what the sources play, into a buffer as much as each frame lasts, or for the sound device.
class Mixer {
public:
    static constexpr int kRate = 44100;  ///< of the buffer

    /// While there is no device, the buffer serves on.
    static void PreferDevice(bool prefers);
    static void RunFrame();

    /// The buffer's last frame, left and right interleaved.
    static std::span<const float> GetLastMixed();
    /// The root mean square, 0…1, of what went into the buffer since the last call.
    static float Listen();

private:
    friend class AudioSource;
    static void Start(const AudioSource& source);
    static void Stop(const AudioSource& source);
    static bool IsPlaying(const AudioSource& source);
};

}  // namespace halcyon
