#include "engine/audio/Speaker.h"

#include <SDL.h>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/platform/QuietTerminal.h"

namespace halcyon {
namespace {

constexpr double kCheckInterval = 1;

Speaker::Fill s_Fill = nullptr;
SDL_AudioDeviceID s_Device = 0;
double s_NextCheck = 0;
bool s_IsMissed = false;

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
        s_Device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
        if (s_Device == 0) SDL_QuitSubSystem(SDL_INIT_AUDIO);  // another server may be there next time
    }
}

}  // namespace

bool Speaker::Keep(Fill fill, int rate) {
    if (Clock::RealTime() < s_NextCheck) return s_Device != 0;
    s_NextCheck = Clock::RealTime() + kCheckInterval;
    if (s_Device != 0 && SDL_GetAudioDeviceStatus(s_Device) == SDL_AUDIO_STOPPED) Close();
    if (s_Device != 0) return true;

    s_Fill = fill;
    Open(rate);
    const bool isMissing = s_Device == 0;
    if (isMissing && !s_IsMissed) Log::Line("No sound device opens; the game is silent until there is one.");
    s_IsMissed = isMissing;
    if (!isMissing) SDL_PauseAudioDevice(s_Device, 0);
    return !isMissing;
}

void Speaker::Close() {
    if (s_Device == 0) return;
    SDL_CloseAudioDevice(std::exchange(s_Device, 0));
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

}  // namespace halcyon
