/*
 * Keeps one SDL audio device open, whose thread fetches sound through s_Fill. When s_NextCheck is
 * reached, Keep closes a device that has stopped and tries to open another; between checks it
 * answers from s_Device alone. Close takes down the device and the audio subsystem together.
 */
#include "engine/audio/Speaker.h"

#include <SDL.h>
#include <algorithm>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/platform/QuietTerminal.h"

namespace halcyon {
namespace {

constexpr double kSoon = 1, kLate = 60;  // seconds

Speaker::Fill s_Fill = nullptr;
SDL_AudioDeviceID s_Device = 0;
double s_NextCheck = 0, s_Interval = kSoon;

void FillBytes(void*, Uint8* bytes, int size) {
    s_Fill(reinterpret_cast<float*>(bytes), size / int(2 * sizeof(float)));
}

void Open(int rate) {
    const QuietTerminal quiet;
    SDL_AudioSpec wanted{};
    wanted.freq = rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.callback = &FillBytes;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
        // As no changes are allowed, SDL converts to what the device needs, and FillBytes can
        // count on floats in two channels.
        s_Device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
        if (s_Device == 0) SDL_QuitSubSystem(SDL_INIT_AUDIO);  // another server may be there next time
    }
}

}  // namespace

bool Speaker::Keep(Fill fill, int rate) {
    if (Clock::RealTime() < s_NextCheck) return s_Device != 0;
    if (s_Device != 0 && SDL_GetAudioDeviceStatus(s_Device) == SDL_AUDIO_STOPPED) Close();
    if (s_Device == 0) {
        s_Fill = fill;
        Open(rate);
        // A device opens paused, and calls for sound once it is let go.
        if (s_Device != 0) SDL_PauseAudioDevice(s_Device, 0);
    }
    const bool isMissing = s_Device == 0;
    // The interval is 1 at the first failure alone, so the line is logged once; the waits are then
    // 2, 4, 8 and so on, up to 60 seconds.
    if (isMissing && s_Interval == kSoon)
        Log::Line("No sound device opens; the game is silent until there is one.");
    // To look for one in vain takes milliseconds, and at times a fifth of a second.
    s_Interval = isMissing ? std::min(2 * s_Interval, kLate) : kSoon;
    s_NextCheck = Clock::RealTime() + s_Interval;
    return !isMissing;
}

void Speaker::Close() {
    if (s_Device == 0) return;
    SDL_CloseAudioDevice(std::exchange(s_Device, 0));
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

}  // namespace halcyon
