#pragma once

#include <array>
#include <string_view>

#include "assets/facade/SimplePools.h"

namespace halcyon {

class TextGraphic;

/// The two objects of a title, on loan from the HUD's pools. They hang in different containers, so that the
/// pictures of all titles are one draw, and their texts another.
class TitlePlate {
public:
    /// The names of two templates in UI/Prefab/worldUI/. Without either it takes nothing.
    bool Take(std::string_view pictures, std::string_view texts);
    void GiveBack();
    explicit operator bool() const { return bool(m_Pictures); }

    std::array<Ref<Transform>, 2> GetRoots() const { return {m_PictureRoot, m_TextRoot}; }
    Rect GetBounds() const;  ///< of what is seen, from its place

    // Children by their paths. What a template lacks is nothing, and is passed over.
    Ref<Transform> FindPicture(std::string_view path) const { return m_PictureRoot->Find(path); }
    Ref<TextGraphic> FindText(std::string_view path) const;
    void ShowPicture(std::string_view path, bool isShown) const;
    void ShowText(std::string_view path, bool isShown) const;
    void SetText(std::string_view path, const std::string& text) const;

private:
    Ptr<SimplePooledObject> m_Pictures, m_Texts;
    Ref<Transform> m_PictureRoot, m_TextRoot;
};

}  // namespace halcyon
