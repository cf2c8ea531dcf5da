#pragma once

#include <map>

#include "online/GameBaseModule.h"

namespace halcyon {

/// Gives open windows their music (table uiMusic), and their buttons the sounds of clicks (uiAudio).
class UiMusicModule final : public GameBaseModule {
    HALCYON_CLASS(UiMusicModule, GameBaseModule)
public:
    /// The button's own sound, else the one for this kind of click, a UIAudioType.
    void PlayUiAudio(int audioType, const std::string& window, const std::string& button);
    int GetDefaultClickAudio(int audioType) const;  ///< a row of audioPath, or -1

    void PlayUiMusic(const std::string& window);  ///< once, until it is stopped
    void StopUiMusic(const std::string& window);
    void StopAllUiMusic();

protected:
    void OnInit() override;
    void OnDestroy() override { StopAllUiMusic(); }

private:
    void OnWindowOpened(const Value& name);
    void OnWindowClosed(const Value& name);

    std::map<std::string, int> m_PlayIds;  // by window
};

}  // namespace halcyon
