/*
 * Keeps property values in two small lists, one of vectors and one of textures, which are searched
 * from front to back. The setters leave at most one entry for an id in each list. PropertyBlock
 * stores floats, colours and vectors alike as vectors, so its getters for them read whatever was
 * set last under that id.
 */
#include "engine/render/PropertyBlock.h"

#include <algorithm>

#include "engine/object/ClassBuilder.h"

namespace halcyon {

// The pointer leads into the list, so use it before the next change: adding or removing an entry
// can move the values.
const Vector4* MaterialProperties::FindNumber(int id) const {
    const auto number = std::ranges::find(numbers, id, &Number::id);
    return number != numbers.end() ? &number->value : nullptr;
}

Texture* MaterialProperties::FindTexture(int id) const {
    const auto picture = std::ranges::find(pictures, id, &Picture::id);
    return picture != pictures.end() ? picture->texture.Get() : nullptr;
}

// Replaces the whole vector: a float of 2 set over a colour leaves (2, 0, 0, 0).
void MaterialProperties::Set(int id, Vector4 value) {
    if (const auto number = std::ranges::find(numbers, id, &Number::id); number != numbers.end())
        number->value = value;
    else
        numbers.push_back({id, value});
}

// The old entry goes first, so an empty pointer simply removes the texture.
void MaterialProperties::Set(int id, Ptr<Texture> texture) {
    std::erase_if(pictures, [id](const Picture& picture) { return picture.id == id; });
    if (texture) pictures.push_back({id, std::move(texture)});
}

// An id can be in both lists. The typed empty pointer picks the overload for textures, which
// erases and adds nothing.
void MaterialProperties::Remove(int id) {
    std::erase_if(numbers, [id](const Number& number) { return number.id == id; });
    Set(id, Ptr<Texture>());
}

Vector4 PropertyBlock::GetVector(int id) const {
    const Vector4* value = m_Values.FindNumber(id);
    return value ? *value : Vector4{};
}

Color PropertyBlock::GetColor(int id) const {
    const Vector4 value = GetVector(id);
    return {value.x, value.y, value.z, value.w};
}

HALCYON_DESCRIBE(PropertyBlock) {
    type.Constructor<>()
        .Property("isEmpty", &PropertyBlock::IsEmpty)
        .Method("Clear", &PropertyBlock::Clear)
        .Method("GetFloat", &PropertyBlock::GetFloat)
        .Method("SetFloat", &PropertyBlock::SetFloat)
        .Method("GetColor", &PropertyBlock::GetColor)
        .Method("SetColor", &PropertyBlock::SetColor)
        .Method("GetVector", &PropertyBlock::GetVector)
        .Method("SetVector", &PropertyBlock::SetVector)
        .Method("GetTexture", &PropertyBlock::GetTexture)
        .Method("SetTexture", &PropertyBlock::SetTexture);
}

}  // namespace halcyon
