/*
 * Borrows the two halves of a title from their pools, gives access to their children by path, and
 * measures what they show. Take comes first and GiveBack last; in between the roots are set, and
 * the methods that look for children rely on them. A plate holds both halves or neither, which is
 * why its bool can ask for the pictures alone.
 */
#include "game/play/presentation/headup/TitlePlate.h"

#include <algorithm>

#include "engine/ui/RectTransform.h"
#include "engine/ui/TextGraphic.h"
#include "framework/text/StrExt.h"
#include "ui/hud/SimplePoolManager.h"

namespace halcyon {

bool TitlePlate::Take(std::string_view pictures, std::string_view texts) {
    constexpr std::string_view kPath = "UI/Prefab/worldUI/{0}.prefab";
    m_Pictures = SimplePoolManager::GetTitlePooledObject(StrExt::Format(kPath, pictures));
    m_Texts = SimplePoolManager::GetTitleNamePooledObject(StrExt::Format(kPath, texts));
    if (!m_Pictures || !m_Texts) {
        // One half may have arrived, and it has to return to its pool. GiveBack skips the half
        // that is null, so calling it twice does no harm either.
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

Rect TitlePlate::GetBounds() const {
    // The limits start inside out, so the first corner replaces them all. If no graphic is found
    // they stay so, and width and height come out as -2e9.
    Vector2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (const Ref<Transform>& root : GetRoots()) {
        if (!root) continue;  // its template is missing
        // Each half is measured from its own root, and the results are joined as if both roots
        // stood in the same place.
        const Matrix4 toRoot = root->GetWorldToLocal();
        root->Walk([&](Transform& node) {
            if (!node.Owner()->IsActiveSelf()) return false;
            const Ref<Graphic> graphic = node.Owner()->GetComponent<Graphic>();
            if (!graphic) return true;
            Rect rect = graphic->GetRectTransform().GetRect();
            // Names stand in the middle of rectangles that have room for long ones.
            if (ComponentAs<TextGraphic>(graphic.Get())) {
                // A name 60 wide in a rectangle of 200 around 0 counts from -30 to 30. The smaller
                // value wins, so a longer text counts no wider than its rectangle.
                const float width = std::min(graphic->GetPreferredWidth(), rect.width);
                rect = {rect.Center().x - width / 2, rect.y, width, rect.height};
            }
            // Two opposite corners are enough as long as no graphic is turned against its root.
            for (const Vector2 corner : {rect.Min(), rect.Max()}) {
                const Vector3 point = toRoot.Point(node.TransformPoint(corner));
                low = {std::min(low.x, point.x), std::min(low.y, point.y)};
                high = {std::max(high.x, point.x), std::max(high.y, point.y)};
            }
            return true;
        });
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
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
