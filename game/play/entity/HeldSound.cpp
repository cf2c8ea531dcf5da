/*
 * Starts a sound through the entity's AudioComponent and keeps its id, so that Stop ends just that
 * one; -1 means that none is held.
 */
#include "game/play/entity/HeldSound.h"

#include "game/play/fx/AudioComponent.h"

namespace halcyon {

void HeldSound::Play(const GameEntity& entity, const std::string& name, bool isLoop) {
    if (m_Id != -1) return;
    m_Audio = entity.Get<AudioComponent>();
    if (m_Audio) m_Id = m_Audio.Get()->PlaySound(name, isLoop);
}

void HeldSound::Stop() {
    const int id = std::exchange(m_Id, -1);
    if (m_Audio && id != -1) m_Audio.Get()->StopSound(id);
}

}  // namespace halcyon
