#pragma once

#include <string>

#include "game/play/entity/AbstractEntityComponent.h"

namespace halcyon {

class SoundController;

/// The sounds of an entity, heard from where it stands. It borrows a controller for its first one; at its
/// release loops stop, and the others play to their end.
class AudioComponent final : public AbstractEntityComponent {
    HALCYON_PART(AudioComponent, AbstractEntityComponent)
public:
    static constexpr int RoleMaxPlayerCount = 10;
    using Super::Super;

    /// Answers what to stop it by (see HeldSound), or -1: nothing plays, as for an empty cell of a table.
    int PlaySound(const std::string& soundName, bool loop = false);
    void StopSound(int uniqueId);
    void StopAllSound();
    void SetSoundMute(bool isMute);

private:
    void OnTick(float) override;
    void OnRelease() override;
    void PlaceController();

    Ref<SoundController> m_Controller;
};

}  // namespace halcyon
