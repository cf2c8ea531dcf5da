#pragma once

#include <vector>

#include "engine/render/Texture.h"

namespace halcyon {

/// Values by property, as few as were set.
struct MaterialProperties {
    struct Number {
        int id;
        Vector4 value;  ///< a float is its x
    };
    struct Picture {
        int id;
        Ptr<Texture> texture;
    };
    std::vector<Number> numbers;
    std::vector<Picture> pictures;

    bool IsEmpty() const { return numbers.empty() && pictures.empty(); }
    void Clear() { numbers.clear(), pictures.clear(); }
    const Vector4* FindNumber(int id) const;
    Texture* FindTexture(int id) const;
    void Set(int id, Vector4 value);
    void Set(int id, Ptr<Texture> texture);
    void Remove(int id);
};

/// Values that take the place of a material's for one renderer. What was not set reads as zero or nothing.
class PropertyBlock : public Counted {
    HALCYON_CLASS(PropertyBlock, Counted)
public:
    PropertyBlock() = default;

    bool IsEmpty() const { return m_Values.IsEmpty(); }
    void Clear() { m_Values.Clear(); }
    void Remove(int id) { m_Values.Remove(id); }

    Vector4 GetVector(int id) const;
    void SetVector(int id, Vector4 value) { m_Values.Set(id, value); }
    float GetFloat(int id) const { return GetVector(id).x; }
    void SetFloat(int id, float value) { SetVector(id, {value, 0, 0, 0}); }
    Color GetColor(int id) const;
    void SetColor(int id, Color value) { SetVector(id, {value.r, value.g, value.b, value.a}); }
    Ptr<Texture> GetTexture(int id) const { return m_Values.FindTexture(id); }
    void SetTexture(int id, Ptr<Texture> texture) { m_Values.Set(id, std::move(texture)); }

private:
    friend class Renderer;
    MaterialProperties m_Values;
};

}  // namespace halcyon
