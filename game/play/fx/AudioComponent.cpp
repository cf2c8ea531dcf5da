/*
 * Plays an entity's sounds through one borrowed SoundController, taken at the first named sound
 * and given back at release. PlaySound moves the controller to the entity, wakes the component and
 * passes the sound on. OnTick then keeps the controller at the entity and retries the loops that
 * were refused, until nothing waits and nothing plays, when it rests.
 */
#include "game/play/fx/AudioComponent.h"

#include <utility>

#include "config/table/ConfigUtil.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "game/stage/audio/AudioFacade.h"
#include "game/stage/audio/SoundController.h"

namespace halcyon {

int AudioComponent::PlaySound(const std::string& soundName, bool loop) {
    if (TableUtil::isEmptyString(soundName)) return -1;
    // After release none is borrowed, since OnRelease, which gives it back, has had its turn.
    if (!m_Controller && !IsRelease()) {
        m_Controller = AudioFacade::CreateSoundController();
        if (!m_Controller) return -1;
        m_Controller->Set3DEffectEnabled(true);
        m_Controller->SetMaxPlayerCount(RoleMaxPlayerCount);
    }
    if (!m_Controller) return -1;
    PlaceController();  // first: it refuses what is out of view
    Wake();
    return m_Controller->PlaySound(soundName, loop);
}

Ptr<HeldSound::Request> AudioComponent::HoldSound(const std::string& soundName, bool loop) {
    const int id = PlaySound(soundName, loop);
    const bool waits = id == -1 && loop && !TableUtil::isEmptyString(soundName) && !IsRelease();
    if (id == -1 && !waits) return nullptr;
    const Ptr<HeldSound::Request> request = Make<HeldSound::Request>();
    request->name = soundName;
    request->id = id;
    // The list has a mere Ref. Once the HeldSound lets go of its Ptr, the entry reads as null and
    // the next tick drops it.
    if (waits) m_Waiting.push_back(request.Get());
    // PlaySound may have returned before its own Wake, and a waiting loop needs the ticks.
    Wake();
    return request;
}

void AudioComponent::StopSound(int uniqueId) {
    if (m_Controller) m_Controller->StopSound(uniqueId);
}

void AudioComponent::StopAllSound() {
    // Otherwise the next tick would start the waiting loops after all.
    m_Waiting.clear();
    if (m_Controller) m_Controller->StopAllSound();
}

void AudioComponent::SetSoundMute(bool isMute) {
    if (m_Controller) m_Controller->SetMuteAllSound(isMute);
}

void AudioComponent::OnTick(float) {
    // The new id is written into the shared request, so that HeldSound::Stop finds the sound;
    // while it is -1 the entry stays for the next tick.
    std::erase_if(m_Waiting, [this](const Ref<HeldSound::Request>& loop) {
        return !loop || (loop.Get()->id = PlaySound(loop.Get()->name, true)) != -1;
    });
    if (m_Waiting.empty() && (!m_Controller || m_Controller->IsAllComplete())) return Rest();
    if (m_Controller) PlaceController();
}

void AudioComponent::PlaceController() {
    m_Controller->OwnTransform().SetPosition(GetEntity().GetDisplayPosition());
}

void AudioComponent::OnRelease() {
    if (m_Controller) AudioFacade::RestoreSoundController(std::exchange(m_Controller, nullptr));
}

HALCYON_DESCRIBE(AudioComponent) {
    type.Constructor<GameEntity&>()
        .Constant("RoleMaxPlayerCount", RoleMaxPlayerCount)
        .Method("PlaySound", &AudioComponent::PlaySound, false)
        .Method("StopSound", &AudioComponent::StopSound)
        .Method("StopAllSound", &AudioComponent::StopAllSound)
        .Method("SetSoundMute", &AudioComponent::SetSoundMute);
}

}  // namespace halcyon
