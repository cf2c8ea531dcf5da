#pragma once

#include "engine/ui/TextGraphic.h"

namespace halcyon {

/// Text whose characters can be reached one by one: shown up to a number, coloured, clicked as links. Tags
/// don't count.
class MeshText : public TextGraphic {
    HALCYON_CLASS(MeshText, TextGraphic)
public:
    int GetCharacterCount() const { return int(GetLayout().Characters().size()); }
    int GetMaxVisibleCharacters() const { return m_MaxVisibleCharacters; }
    void SetMaxVisibleCharacters(int count);

    /// Builds the mesh now, with its own colours.
    void ForceMeshUpdate();

    struct CharacterInfo {
        HALCYON_PLAIN(CharacterInfo)
        bool isVisible = false;  ///< blanks and line breaks are not
        int vertexIndex = 0;     ///< its first one
        int vertexCount = 0;     ///< four, for each part of the letter
    };
    CharacterInfo GetCharacterInfo(int character) const;  ///< outside: an Error

    /// The colours of all vertices, to be written. PushVertexColors shows them until text or colour changes.
    std::vector<Color32>& GetVertexColors();
    void PushVertexColors();

    struct Link {
        HALCYON_PLAIN(Link)
        std::string id, text;
        explicit operator bool() const { return !id.empty(); }
    };
    Link FindLinkAt(Vector2 screenPoint, const Camera* camera) const;  ///< an empty one where there is none

protected:
    void BuildMesh(GraphicMesh& mesh) override;
    void OnTextChanged() override { m_HasPushedColors = false; }
    void BecomeNothing() override;

private:
    void ShowVertexColors();
    void TakeVertexColors();

    std::vector<Color32> m_VertexColors;
    int m_MaxVisibleCharacters = 99999;
    bool m_HasPushedColors = false;
};

}  // namespace halcyon
