/*
 * Builds text quad by quad and lets callers colour its vertices. Hidden quads keep four vertices
 * too, so quad n starts at vertex 4 * n, and GetCharacterInfo relies on that. m_VertexColors holds
 * a copy of the built colours or, after PushVertexColors, the colours that later builds put back
 * into the mesh. Callers fetch them, write at the indices of a character and push.
 */
#include "engine/ui/MeshText.h"

#include <algorithm>

#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

void MeshText::SetMaxVisibleCharacters(int count) {
    if (count == m_MaxVisibleCharacters) return;
    m_MaxVisibleCharacters = count;
    MarkVerticesDirty();
}

void MeshText::ForceMeshUpdate() {
    // Cleared before the build, or BuildMesh would put the pushed colours back in place of the
    // text's own.
    m_HasPushedColors = false;
    MarkVerticesDirty();
    UpdateMesh();
}

/// All characters have their vertices, so that these can be counted on; hidden ones have no triangles.
void MeshText::BuildMesh(GraphicMesh& mesh) {
    mesh.Clear();
    for (const TextQuad& quad : GetLayout().Quads()) {
        // Characters count from 0, so a limit of 5 shows 0 to 4.
        if (quad.character < m_MaxVisibleCharacters)
            mesh.AddRect(quad.place, quad.texture, quad.color);
        else
            for (int corner = 0; corner < 4; ++corner)
                mesh.AddVertex({}, quad.color, {});
    }
    // Pushed colours outlive a build for a new size or limit. With another number of vertices they
    // no longer match, and the built ones are taken.
    const bool isSameText = m_HasPushedColors && m_VertexColors.size() == mesh.Vertices().size();
    if (isSameText)
        ShowVertexColors();
    else
        TakeVertexColors();
}

void MeshText::ShowVertexColors() {
    // Needs at least as many vertices as colours; BuildMesh compares the two numbers first, and
    // PushVertexColors makes them equal.
    for (std::size_t i = 0; i < m_VertexColors.size(); ++i)
        Mesh().Vertices()[i].color = m_VertexColors[i];
}

void MeshText::TakeVertexColors() {
    m_VertexColors.clear();
    for (const Vertex& vertex : Mesh().Vertices())
        m_VertexColors.push_back(vertex.color);
    m_HasPushedColors = false;
}

MeshText::CharacterInfo MeshText::GetCharacterInfo(int character) const {
    const TextLayout& layout = GetLayout();
    const auto& characters = layout.Characters();
    if (character < 0 || character >= int(characters.size()))
        throw Error(ToString() + " has no character " + std::to_string(character));
    const TextCharacter& found = characters[std::size_t(character)];
    // The quads of a character end where those of the next begin, or at the end of the text. First
    // quads 3 and 5 give vertex 12 and a count of 8; equal ones give a count of 0.
    const int end = character + 1 < int(characters.size()) ? characters[std::size_t(character) + 1].firstQuad
                                                           : int(layout.Quads().size());
    return {.isVisible = found.visible,
            .vertexIndex = found.firstQuad * 4,
            .vertexCount = (end - found.firstQuad) * 4};
}

std::vector<Color32>& MeshText::GetVertexColors() {
    // A pending build comes first, so that the colours match the present vertices.
    UpdateMesh();
    return m_VertexColors;
}

void MeshText::PushVertexColors() {
    UpdateMesh();
    // The caller holds the vector itself and may have changed its length.
    m_VertexColors.resize(Mesh().Vertices().size());
    m_HasPushedColors = true;
    ShowVertexColors();
    // The colours are already in the mesh, so it only has to be drawn again, not built.
    LookChanged();
}

MeshText::Link MeshText::FindLinkAt(Vector2 screenPoint, const Camera* camera) const {
    const std::optional<Vector2> point = GetRectTransform().ScreenToLocalPoint(screenPoint, camera);
    // A point that misses the text's plane or its links ends as an empty Link.
    const TextLink* link = point ? GetLayout().LinkAt(*point) : nullptr;
    return link ? Link{link->id, GetLayout().CharactersAsText(link->first, link->count)} : Link();
}

void MeshText::BecomeNothing() {
    TextGraphic::BecomeNothing();
    m_MaxVisibleCharacters = 0;
}

HALCYON_DESCRIBE_AS(MeshText::CharacterInfo, "TextCharacterInfo") {
    type.Property("isVisible", &CharacterInfo::isVisible)
        .Property("vertexIndex", &CharacterInfo::vertexIndex)
        .Property("vertexCount", &CharacterInfo::vertexCount);
}
HALCYON_DESCRIBE_AS(MeshText::Link, "TextLink") {
    type.Property("id", &Link::id).Property("text", &Link::text);
}

HALCYON_DESCRIBE(MeshText) {
    type.Stored("maxVisibleCharacters", &MeshText::m_MaxVisibleCharacters)
        .Property("characterCount", &MeshText::GetCharacterCount)
        .Property("maxVisibleCharacters", &MeshText::GetMaxVisibleCharacters,
                  &MeshText::SetMaxVisibleCharacters)
        .Method("ForceMeshUpdate", &MeshText::ForceMeshUpdate)
        .Method("GetCharacterInfo", &MeshText::GetCharacterInfo);
}

}  // namespace halcyon
