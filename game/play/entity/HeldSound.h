#pragma once

#include <string>

#include "engine/object/Ref.h"
#include "game/play/Forward.h"

namespace halcyon {

/// A sound of an entity that somebody stops: a loop, most often.
class HeldSound {
public:
    void Play(const GameEntity& entity, const std::string& name,
              bool isLoop = true);  ///< unless it holds one
    void Stop();

private:
    Ref<AudioComponent> m_Audio;
    int m_Id = -1;
};

}  // namespace halcyon
