/*
 * Fills and searches the tables of sounds, music, emotions and faces, and describes them to
 * scripts. Sounds and music of windows are found through maps that OnInitTable builds from the
 * rows, so those look-ups call Init before they search. Emotions are picked by the position of a
 * use in emoteUseType, and the same position selects the numbers in emoteUseParameter. Rows and
 * names returned by pointer stay the table's own, while the vector of rows belongs to the caller.
 */
#include "config/catalogue/MediaTables.h"

#include <algorithm>

#include "config/ConfigFacade.h"
#include "config/table/ScriptRows.h"
#include "engine/core/Error.h"
#include "engine/core/Text.h"

namespace halcyon {

// Goes over the rows once, so that a look-up need not search them. Where two rows share a window
// and a button, the later one wins.
void UiAudioCTable::OnInitTable() {
    for (int i = 0; i < count(); ++i)
        if (const UiAudioCVO* row = getItemAt(i)) m_Sounds[row->UiInterface][row->UiButton] = row->AudioName;
}
const std::string* UiAudioCTable::GetAudioName(std::string_view window, std::string_view button) {
    // m_Sounds is filled by OnInitTable, so the table has to be initialised before the map is
    // searched.
    Init();
    const auto* sounds = m_Sounds.Find(window);
    return sounds ? sounds->Find(button) : nullptr;
}

void UiMusicCTable::OnInitTable() {
    for (int i = 0; i < count(); ++i)
        if (const UiMusicCVO* row = getItemAt(i)) m_Music[row->UiInterface] = row->MusicName;
}
const std::string* UiMusicCTable::GetMusicName(std::string_view window) {
    Init();
    return m_Music.Find(window);
}

const std::string* AudioPathCTable::GetAudioName(int sound) {
    const AudioPathCVO* row = getByID(sound);
    return row ? &row->AudioName : nullptr;
}

// If a use is listed twice, the first position counts. With emoteUseType 1 and 3, Hurt is 3 and
// gives 1, so its numbers are in emoteUseParameter[1]; Idle is 2 and gives -1.
int EmoteCVO::GetParamIndex(EEmoteUseType use) const {
    const int* found = std::ranges::find(emoteUseType, int(use));
    return found == emoteUseType.end() ? -1 : int(found - emoteUseType.begin());
}

Callback<const EmoteCVO*()> EmoteCTable::GetEmoteEnumeratorByType(EEmoteUseType use) {
    return [table = Ptr(this), use, next = 0]() mutable -> const EmoteCVO* {
        // The position moves on before the row is tested, so the next call resumes behind the row
        // just given. Once it reaches count, further calls give null again.
        while (next < table->count())
            if (const EmoteCVO* row = table->getItemAt(next++); row && row->GetParamIndex(use) >= 0)
                return row;
        return nullptr;
    };
}
std::vector<const EmoteCVO*> EmoteCTable::GetEmoteListByType(EEmoteUseType use) {
    std::vector<const EmoteCVO*> rows;
    const auto next = GetEmoteEnumeratorByType(use);
    while (const EmoteCVO* row = next())
        rows.push_back(row);
    return rows;
}

const CellList<EmoteCTable::HurtEmotionInfo>& EmoteCTable::GetHurtEmotionInfoList() {
    // Built on the first call and kept. If a row throws, m_Hurt is still empty and the next call
    // starts afresh.
    if (!m_Hurt) {
        std::vector<HurtEmotionInfo> list;
        for (const EmoteCVO* row : GetEmoteListByType(EEmoteUseType::Hurt)) {
            const auto numbers =
                Text::Split(row->emoteUseParameter[row->GetParamIndex(EEmoteUseType::Hurt)], ",");
            if (numbers.size() < 2)
                throw Error("The emote " + Text::From(row->key) + " needs two numbers to show hurt");
            // The parameter "2000,5000" becomes 2 seconds and 0.05. Numbers after the second are
            // ignored.
            list.push_back({row->emoteId, Text::Parse<float>(numbers[0]) / 1000,
                            Text::Parse<float>(numbers[1]) / 100000});
        }
        m_Hurt.emplace(std::move(list));
    }
    return *m_Hurt;
}

const EmoteResCVO* EmoteResCTable::getEmoteResCvo(int emoteId, int eyesId) {
    const auto faces = getListByIndex(emoteId);
    // A single face serves whatever eyesId is asked for. Among several the first with matching
    // eyes is taken, and an emotion without faces falls through to null.
    if (faces.size() == 1) return faces[0];
    for (const EmoteResCVO* face : faces)
        if (face->eyesId == eyesId) return face;
    return nullptr;
}

HALCYON_DESCRIBE_PLAIN_AS(EmoteCTable::HurtEmotionInfo, "EmoteCTable.HurtEmotionInfo") {
    using Info = EmoteCTable::HurtEmotionInfo;
    type.Property("EmoteId", &Info::EmoteId)
        .Property("PersistTime", &Info::PersistTime)
        .Property("TriggerPercent", &Info::TriggerPercent);
}

HALCYON_TABLE(UiAudioCTable, UiAudioCVO) {}
HALCYON_TABLE(UiMusicCTable, UiMusicCVO) {}
HALCYON_TABLE(AudioPathCTable, AudioPathCVO) {}
HALCYON_TABLE(EmoteCTable, EmoteCVO) {
    type.Method("GetParamIndex", &EmoteCVO::GetParamIndex);
}
HALCYON_TABLE(EmoteResCTable, EmoteResCVO) {}
HALCYON_DESCRIBE_ROW(LangCVO) {}
HALCYON_TABLE(SourceListCTable, SourceListCVO) {}
HALCYON_TABLE(UiSourceListCTable, UiSourceListCVO) {}
HALCYON_TABLE(SkinSourceListCTable, SkinSourceListCVO) {}

HALCYON_DESCRIBE(UiAudioCTable) {
    // Whether it was found, and the sound.
    type.Extension("GetAudioName", [](UiAudioCTable& table, std::string_view window, std::string_view button,
                                      const char** sound) {
        // The characters handed out belong to the table's string, so the caller must not free
        // them.
        const std::string* found = table.GetAudioName(window, button);
        *sound = found ? found->c_str() : nullptr;
        return found != nullptr;
    });
}
HALCYON_DESCRIBE(UiMusicCTable) {
    type.Method("GetMusicName", &UiMusicCTable::GetMusicName);
}
HALCYON_DESCRIBE(AudioPathCTable) {
    type.Method("GetAudioName", &AudioPathCTable::GetAudioName);
}
HALCYON_DESCRIBE(EmoteCTable) {
    type.Extension("GetEmoteListByType",
                   [](EmoteCTable& table, EEmoteUseType use, ItemList* rows) {
                       if (!rows) return;
                       rows->Clear();
                       for (const EmoteCVO* row : table.GetEmoteListByType(use))
                           rows->Add(ToScriptItem(row));
                   })
        .Method("GetEmoteEnumeratorByType", &EmoteCTable::GetEmoteEnumeratorByType)
        .Method("GetHurtEmotionInfoList", &EmoteCTable::GetHurtEmotionInfoList);
}
HALCYON_DESCRIBE(EmoteResCTable) {
    type.Method("getEmoteResCvo", &EmoteResCTable::getEmoteResCvo);
}
HALCYON_DESCRIBE(LangsCTable) {
    type.Constructor<>().Method("setLanguageSuffix", &LangsCTable::setLanguageSuffix);
}

}  // namespace halcyon
