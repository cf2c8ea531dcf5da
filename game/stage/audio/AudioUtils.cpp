#include "game/stage/audio/AudioUtils.h"

#include "engine/core/Intern.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

const std::string& AudioUtils::GetSoundPath(const std::string& name) {
    return Intern({"Audio/", name, ".mp3"});
}

HALCYON_DESCRIBE_PLAIN(MusicPlayType) {
    type.Name("Scene", MusicPlayType::Scene)
        .Name("BossRangeMusic", MusicPlayType::BossRangeMusic)
        .Name("UIWindow", MusicPlayType::UIWindow);
}

HALCYON_DESCRIBE_PLAIN(AudioType) {
    type.Name("Music", AudioType::Music).Name("Sound", AudioType::Sound);
}

HALCYON_DESCRIBE(AudioUtils) {
    type.Method("GetMusicPath", &AudioUtils::GetMusicPath).Method("GetSoundPath", &AudioUtils::GetSoundPath);
}

}  // namespace halcyon
