#pragma once

#include <string>
#include <vector>

#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/fx/HeldSound.h"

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
    /// For HeldSound. A loop that is refused waits until it can be heard; nothing for any other.
    Ptr<HeldSound::Request> HoldSound(const std::string& soundName, bool loop);
    void StopAllSound();
    void SetSoundMute(bool isMute);

private:
    void OnTick(float) override;
    void OnRelease() override;
    void PlaceController();

    Ref<SoundController> m_Controller;
    std::vector<Ref<HeldSound::Request>> m_Waiting;
};

}  // namespace halcyon
