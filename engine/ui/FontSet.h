#pragma once

#include "engine/asset/Asset.h"
#include "engine/text/FontStack.h"
#include "engine/ui/SpriteGlyphs.h"

namespace halcyon {

/// The bytes of one font file.
class FontFile : public Asset {
    HALCYON_CLASS(FontFile, Asset)
public:
    FontFile() = default;
    explicit FontFile(std::shared_ptr<const Font> font) : m_Font(std::move(font)) {}

    const std::shared_ptr<const Font>& GetFont() const { return m_Font; }

private:
    void FreeResources() override { m_Font.reset(); }
    std::shared_ptr<const Font> m_Font;
};

/// What texts are written in: font files in fallback order, and the language that picks the Han forms.
class FontSet : public Asset {
    HALCYON_CLASS(FontSet, Asset)
public:
    FontSet() = default;
    explicit FontSet(std::vector<Ptr<FontFile>> files, std::string language = "en");

    /// For texts that name no font.
    static const Ptr<FontSet>& GetDefault();
    static void SetDefault(Ptr<FontSet> fonts);

    const std::string& GetLanguage() const { return m_Language; }
    void SetLanguage(std::string language);

    /// Null unless it is a font of sprites, which has no files.
    const SpriteGlyphs* GetSprites() const { return m_Sprites.picture ? &m_Sprites : nullptr; }
    /// Null without a file that has a font.
    const FontStack* GetStack() const;
    /// Another one after each change, and for each set: texts of an older version are laid out anew.
    unsigned GetVersion() const { return m_Version; }
    /// That of the latest change to any set.
    static unsigned GetLatestVersion() { return s_LatestVersion; }

private:
    static unsigned NewVersion() { return ++s_LatestVersion; }
    static inline unsigned s_LatestVersion = 0;

    std::vector<Ptr<FontFile>> m_Files;
    SpriteGlyphs m_Sprites;
    std::string m_Language = "en";
    mutable std::unique_ptr<FontStack> m_Stack;
    unsigned m_Version = NewVersion();
};

}  // namespace halcyon
