/*
 * Plays music while a window is open and a sound when a button is clicked. OnInit listens to the
 * window manager and puts PlayUiAudio into XUIWindow::PlayClickSound; opening and closing then
 * lead to PlayUiMusic and StopUiMusic with the window's name. m_PlayIds ties a window to the play
 * id it was given, which is what stopping needs.
 */
#include "game/stage/audio/UiMusicModule.h"

#include "config/ConfigFacade.h"
#include "config/catalogue/MediaTables.h"
#include "config/table/ConfigUtil.h"
#include "engine/object/ClassBuilder.h"
#include "game/stage/audio/AudioFacade.h"
#include "ui/window/XUIManager.h"

namespace halcyon {

void UiMusicModule::OnInit() {
    Listen(XUIManager::Events(), XUIManager::WindowOpened, {this, &UiMusicModule::OnWindowOpened});
    Listen(XUIManager::Events(), XUIManager::WindowClosed, {this, &UiMusicModule::OnWindowClosed});
    XUIWindow::PlayClickSound = {this, &UiMusicModule::PlayUiAudio};
}

// ---- Buttons ----

void UiMusicModule::PlayUiAudio(int audioType, const std::string& window, const std::string& button) {
    const std::string* own = GetTable<UiAudioCTable>().GetAudioName(window, button);
    // No entry means the default sound for this kind of click, but an entry with an empty name
    // means silence.
    if (!own)
        AudioFacade::PlaySound(GetDefaultClickAudio(audioType));
    else if (!TableUtil::isEmptyString(*own))
        AudioFacade::PlaySound(*own);
}

int UiMusicModule::GetDefaultClickAudio(int audioType) const {
    switch (UIAudioType(audioType)) {
        case UIAudioType::Click:
            return 710000001;
        case UIAudioType::Toggle:
            return 710000002;
        case UIAudioType::Close:
            return 710000003;
    }
    // The cast does not check the number, so one that is none of the three kinds ends up here.
    return -1;
}

// ---- Windows ----

void UiMusicModule::OnWindowOpened(const Value& name) {
    PlayUiMusic(name.ToText());
}

void UiMusicModule::OnWindowClosed(const Value& name) {
    StopUiMusic(name.ToText());
}

void UiMusicModule::PlayUiMusic(const std::string& window) {
    // A window that has its music already keeps it; a second start would overlay the play id
    // needed to stop the first.
    if (m_PlayIds.contains(window)) return;
    const std::string* music = GetTable<UiMusicCTable>().GetMusicName(window);
    if (!music || TableUtil::isEmptyString(*music)) return;
    const int playId = AudioFacade::PlayMusic(int(MusicPlayType::UIWindow), *music);
    // A start that failed is not noted, so the next call for this window tries again.
    if (playId != kNoPlayId) m_PlayIds.emplace(window, playId);
}

void UiMusicModule::StopUiMusic(const std::string& window) {
    // Taking the entry out also lets the window start its music anew; without an entry nothing
    // happens.
    if (const auto entry = m_PlayIds.extract(window)) AudioFacade::StopMusic(entry.mapped());
}

void UiMusicModule::StopAllUiMusic() {
    for (const auto& [window, playId] : m_PlayIds)
        AudioFacade::StopMusic(playId);
    m_PlayIds.clear();
}

HALCYON_DESCRIBE(UiMusicModule) {
    type.Method("PlayUiAudio", &UiMusicModule::PlayUiAudio)
        .Method("GetDefaultClickAudio", &UiMusicModule::GetDefaultClickAudio)
        .Method("PlayUiMusic", &UiMusicModule::PlayUiMusic)
        .Method("StopUiMusic", &UiMusicModule::StopUiMusic)
        .Method("StopAllUiMusic", &UiMusicModule::StopAllUiMusic);
}

}  // namespace halcyon
