/*
 * Holds one sound of an entity through a request shared with its AudioComponent, which fills in
 * the id later if a loop had to wait.
 */
#include "game/play/fx/HeldSound.h"

#include <utility>

#include "game/play/fx/AudioComponent.h"

namespace halcyon {

void HeldSound::Play(const GameEntity& entity, const std::string& name, bool isLoop) {
    if (m_Request) return;
    m_Audio = entity.Get<AudioComponent>();
    if (m_Audio) m_Request = m_Audio.Get()->HoldSound(name, isLoop);
}

void HeldSound::Stop() {
    // Taken out first, so a second Stop does nothing. A loop still waiting is dropped with its
    // request.
    const Ptr<Request> request = std::exchange(m_Request, nullptr);
    if (m_Audio && request) m_Audio.Get()->StopSound(request->id);
}

}  // namespace halcyon
