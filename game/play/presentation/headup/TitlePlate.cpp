#include "game/play/presentation/headup/TitlePlate.h"

#include "engine/ui/TextGraphic.h"
#include "framework/text/StrExt.h"
#include "ui/hud/SimplePoolManager.h"

namespace halcyon {

bool TitlePlate::Take(std::string_view pictures, std::string_view texts) {
    constexpr std::string_view kPath = "UI/Prefab/worldUI/{0}.prefab";
    m_Pictures = SimplePoolManager::GetTitlePooledObject(StrExt::Format(kPath, pictures));
    m_Texts = SimplePoolManager::GetTitleNamePooledObject(StrExt::Format(kPath, texts));
    if (!m_Pictures || !m_Texts) {
        GiveBack();
        return false;
    }
    m_PictureRoot = m_Pictures->GetGameObject()->GetTransform();
    m_TextRoot = m_Texts->GetGameObject()->GetTransform();
    return true;
}

void TitlePlate::GiveBack() {
    if (m_Pictures) SimplePoolManager::ReleaseTitlePooldObject(std::exchange(m_Pictures, nullptr));
    if (m_Texts) SimplePoolManager::ReleaseTitleNamePooldObject(std::exchange(m_Texts, nullptr));
    m_PictureRoot = m_TextRoot = nullptr;
}

Ref<TextGraphic> TitlePlate::FindText(std::string_view path) const {
    return m_TextRoot->Find(path)->GetComponent<TextGraphic>();
}

void TitlePlate::ShowPicture(std::string_view path, bool isShown) const {
    FindPicture(path)->GetObject()->SetActive(isShown);
}

void TitlePlate::ShowText(std::string_view path, bool isShown) const {
    m_TextRoot->Find(path)->GetObject()->SetActive(isShown);
}

void TitlePlate::SetText(std::string_view path, const std::string& text) const {
    if (const Ref<TextGraphic> label = FindText(path)) label->SetText(text);
}

}  // namespace halcyon
