#pragma once

#include <string>

#include "engine/object/Ptr.h"
#include "engine/object/Ref.h"
#include "game/play/Forward.h"

namespace halcyon {

/// A sound of an entity that somebody stops: a loop, most often. That is heard from when the entity is first
/// in view.
class HeldSound {
public:
    /// Unless it holds one.
    void Play(const GameEntity& entity, const std::string& name, bool isLoop = true);
    void Stop();

    struct Request final : Counted {
        std::string name;
        int id = -1;  // until it is heard
    };

private:
    Ref<AudioComponent> m_Audio;
    Ptr<Request> m_Request;
};

}  // namespace halcyon
