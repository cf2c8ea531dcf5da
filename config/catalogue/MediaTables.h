#pragma once

#include "config/catalogue/Naming.h"
#include "config/table/NamedCTable.h"
#include "engine/object/Callback.h"

// Sounds, emotions, texts, and where assets lie. A sound "-1" is silence.
namespace halcyon {

struct UiAudioCVO final : CVO {
    HALCYON_ROW(UiAudioCVO)
    COLUMN(std::string, UiInterface);  ///< a window
    COLUMN(std::string, UiButton);
    COLUMN_NAMING(std::string, AudioName, Naming::Sound);
};

/// The music that plays while a window is open.
struct UiMusicCVO final : CVO {
    HALCYON_ROW(UiMusicCVO)
    COLUMN(std::string, UiInterface);
    COLUMN_NAMING(std::string, MusicName, "Music/{0}.mp3");
};

struct AudioPathCVO final : CVO {
    HALCYON_ROW(AudioPathCVO)
    COLUMN_NAMING(std::string, AudioName, Naming::Sound);
};

HALCYON_ENUM(EEmoteUseType, Social = 1, Idle, Hurt)

struct EmoteCVO final : CVO {
    HALCYON_ROW(EmoteCVO)
    COLUMN(int, key);
    COLUMN(int, emoteId);
    COLUMN(ListInt, emoteUseType);
    /// Two numbers for each use. Idle: ms between blinks and of a blink. Hurt: ms, and how often in 0.001 %.
    COLUMN(ListString, emoteUseParameter);

    int getIndex() const override { return key; }
    int GetParamIndex(EEmoteUseType use) const;  ///< the position of a use, or -1
};

/// The face that shows an emotion, for one shape of the eyes.
struct EmoteResCVO final : CVO {
    HALCYON_ROW(EmoteResCVO)
    COLUMN(int, key);
    COLUMN(int, emoteId);
    COLUMN(bool, isEyesEmoteUniversal);
    COLUMN_NAMING(int, eyesId, Naming::Skin);       ///< the skin of the eyes before
    COLUMN_NAMING(int, eyesEmoteId, Naming::Skin);  ///< and meanwhile
    COLUMN_TITLED(std::string, isMouthEmoteUniversal, "isMouseEmoteUniversal");
    COLUMN_TITLED(int, mouthId, "mouseId");
    COLUMN_TITLED(int, mouthEmoteId, "mouseEmoteId");  ///< 0 or less leaves the mouth as it is

    int getIndex() const override { return emoteId; }
};

struct LangCVO final : CVO {
    HALCYON_ROW(LangCVO)
    COLUMN(std::string, key);
    COLUMN(std::string, value);
};

/// Assets that the code knows by a name.
struct SourceListCVO final : CVO {
    HALCYON_ROW(SourceListCVO)
    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN_NAMING(std::string, SourceName, "=sourceList:{0}");
    COLUMN_NAMING(std::string, SourcePath, "{0}");
};

/// The template and the script of a window.
struct UiSourceListCVO final : CVO {
    HALCYON_ROW(UiSourceListCVO)
    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN_NAMING(std::string, UiName, "=uiSourceList:{0}");
    COLUMN_NAMING(std::string, PrefabPath, "UI/Prefab/{0}");
    COLUMN(std::string, LuaPath);
};

/// The key is the skin of an avatar part.
struct SkinSourceListCVO final : CVO {
    HALCYON_ROW(SkinSourceListCVO)
    COLUMN(int, Id);
    COLUMN(int, Key);
    COLUMN_NAMING(std::string, PartResPath, "{0}.asset");
};

using SourceListCTable = NamedCTable<SourceListCVO, &SourceListCVO::SourceName>;
using UiSourceListCTable = NamedCTable<UiSourceListCVO, &UiSourceListCVO::UiName>;
using SkinSourceListCTable = ClientCTable<SkinSourceListCVO>;

class UiAudioCTable final : public ClientCTable<UiAudioCVO> {
    HALCYON_CLASS(UiAudioCTable, CTable)
public:
    /// Null when the window or its button has no sound of its own.
    const std::string* GetAudioName(std::string_view window, std::string_view button);

private:
    void OnInitTable() override;
    OrderedMap<std::string, OrderedMap<std::string, std::string>> m_Sounds;  // by window and button
};

class UiMusicCTable final : public ClientCTable<UiMusicCVO> {
    HALCYON_CLASS(UiMusicCTable, CTable)
public:
    const std::string* GetMusicName(std::string_view window);  ///< or null

private:
    void OnInitTable() override;
    OrderedMap<std::string, std::string> m_Music;
};

class AudioPathCTable final : public ClientCTable<AudioPathCVO> {
    HALCYON_CLASS(AudioPathCTable, CTable)
public:
    const std::string* GetAudioName(int sound);  ///< or null
};

class EmoteCTable final : public ClientCTable<EmoteCVO> {
    HALCYON_CLASS(EmoteCTable, CTable)
public:
    /// An emotion that a character may show when it is hurt.
    struct HurtEmotionInfo {
        int EmoteId = 0;
        float PersistTime = 0;     ///< seconds
        float TriggerPercent = 0;  ///< of 1
    };

    std::vector<const EmoteCVO*> GetEmoteListByType(EEmoteUseType use);
    /// Gives one row after the other, then null. A row is read when its turn comes.
    Callback<const EmoteCVO*()> GetEmoteEnumeratorByType(EEmoteUseType use);
    const CellList<HurtEmotionInfo>& GetHurtEmotionInfoList();

private:
    std::optional<CellList<HurtEmotionInfo>> m_Hurt;
};
HALCYON_DESCRIBED(EmoteCTable::HurtEmotionInfo)

class EmoteResCTable final : public ClientCTable<EmoteResCVO> {
    HALCYON_CLASS(EmoteResCTable, CTable)
public:
    /// The only face of an emotion, or the one for these eyes, or null.
    const EmoteResCVO* getEmoteResCvo(int emoteId, int eyesId);
};

/// The texts of one language.
class LangsCTable final : public StringClientCTable<LangCVO> {
    HALCYON_CLASS(LangsCTable, CTable)
public:
    std::string tableName() const override { return "langs_" + m_LanguageSuffix; }
    /// Before the first look-up.
    void setLanguageSuffix(std::string suffix) { m_LanguageSuffix = std::move(suffix); }

private:
    std::string m_LanguageSuffix = "cn";
};

}  // namespace halcyon
