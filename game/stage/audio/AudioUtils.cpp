/*
 * Builds the asset path of a sound, "step" giving "Audio/step.mp3", and interns it so that the
 * returned reference outlives the call.
 */
#include "game/stage/audio/AudioUtils.h"

#include "engine/core/Intern.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

const std::string& AudioUtils::GetSoundPath(const std::string& name) {
    return Intern({"Audio/", name, ".mp3"});
}

HALCYON_DESCRIBE(AudioUtils) {
    type.Method("GetMusicPath", &AudioUtils::GetMusicPath).Method("GetSoundPath", &AudioUtils::GetSoundPath);
}

}  // namespace halcyon
