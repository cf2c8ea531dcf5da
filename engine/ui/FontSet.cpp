/*
 * Builds a font stack from a set's files when it is first asked for, and counts versions so that
 * texts and joined triangles notice a change.
 */
#include "engine/ui/FontSet.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

static Ptr<FontSet>& DefaultFonts() {
    // Never destroyed, so it outlives all other statics.
    static auto& fonts = *new Ptr<FontSet>;
    return fonts;
}

const Ptr<FontSet>& FontSet::GetDefault() {
    return DefaultFonts();
}

void FontSet::SetDefault(Ptr<FontSet> fonts) {
    DefaultFonts() = std::move(fonts);
    // Raises only the latest version, which CanvasPieces compares; the set keeps its own.
    NewVersion();
}

FontSet::FontSet(std::vector<Ptr<FontFile>> files, std::string language)
    : m_Files(std::move(files)), m_Language(std::move(language)) {}

void FontSet::SetLanguage(std::string language) {
    if (language == m_Language) return;
    m_Language = std::move(language);
    // The stack was built for the former language.
    m_Stack.reset();
    m_Version = NewVersion();
}

const FontStack* FontSet::GetStack() const {
    // Without a usable font nothing is stored, and the next call tries again.
    if (!m_Stack) {
        std::vector<std::shared_ptr<const Font>> fonts;
        for (const Ptr<FontFile>& file : m_Files)
            if (file && file->GetFont()) fonts.push_back(file->GetFont());
        if (!fonts.empty()) m_Stack = std::make_unique<FontStack>(std::move(fonts), m_Language);
    }
    return m_Stack.get();
}

HALCYON_DESCRIBE(FontFile) {}

HALCYON_DESCRIBE(FontSet) {
    type.Stored("files", &FontSet::m_Files)
        .Stored("sprites", &FontSet::m_Sprites)
        .Stored("language", &FontSet::m_Language)
        .Property("language", &FontSet::GetLanguage, &FontSet::SetLanguage);
}

}  // namespace halcyon
