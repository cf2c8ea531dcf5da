/*
 * Two widgets fetch a text or a sprite from LangFacade and put it into the component beside them.
 * Both do so on creation and again at each Refresh; nothing here notices a change of language, so
 * somebody must call Refresh after one.
 */
#include "ui/localization/LocalizedWidgets.h"

#include "engine/object/ClassBuilder.h"
#include "engine/ui/Image.h"
#include "engine/ui/TextGraphic.h"
#include "ui/localization/LangFacade.h"

namespace halcyon {

void XStaticText::SetLanguageId(std::string key) {
    m_LanguageId = std::move(key);
    Refresh();
}
std::string XStaticText::GetLanguageText() const {
    return LangFacade::GetLang(m_LanguageId);
}
void XStaticText::Refresh() {
    if (Ref<TextGraphic> text = GetComponent<TextGraphic>()) text->SetText(GetLanguageText());
}

HALCYON_DESCRIBE(XStaticText) {
    // Storage writes the field past the setter, so no refresh follows; OnCreated does it.
    type.Stored("languageId", &XStaticText::m_LanguageId)
        .Property("languageId", &XStaticText::GetLanguageId, &XStaticText::SetLanguageId)
        .Method("getLangauge", &XStaticText::GetLanguageText)
        .Method("Refresh", &XStaticText::Refresh);
}

void XLocalizedImage::Refresh() {
    const Ref<Image> image = m_Path.empty() ? nullptr : GetComponent<Image>();
    if (!image) return;
    image->SetSprite(LangFacade::GetLanSprite(m_Path));
    // Only after the new sprite, whose size may differ between languages.
    image->SetNativeSize();
}

HALCYON_DESCRIBE(XLocalizedImage) {
    type.Stored("m_ImagePath", &XLocalizedImage::m_Path).Method("Refresh", &XLocalizedImage::Refresh);
}

}  // namespace halcyon
