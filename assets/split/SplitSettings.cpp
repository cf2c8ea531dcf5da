// What a level may carry about the way in which it was split. The game reads none of it.

#include <algorithm>
#include <limits>

#include "engine/object/ClassBuilder.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Transform.h"
#include "framework/math/ScriptBounds.h"

namespace halcyon {

/// Marks the scenery that is to become a tree of parts.
class TrellisHLOD final : public Component {
    HALCYON_CLASS(TrellisHLOD, Component)
public:
    /// Around all that is drawn below it, in its own space, with a square footprint.
    Bounds GetBounds() const {
        const Matrix4 toLocal = GetTransform()->GetWorldToLocal();
        Bounds all;
        for (const Ref<Renderer>& renderer : GetObject()->GetComponentsInChildren<Renderer>()) {
            const Bounds box = renderer->GetBounds().Transformed(toLocal);
            if (!box.IsEmpty()) all.Add(box.min), all.Add(box.max);
        }
        if (all.IsEmpty()) return {{}, {}};
        Vector3 half = all.Extents();
        half.x = half.z = std::max(half.x, half.z);
        return {all.Center() - half, all.Center() + half};
    }

    int m_EdgeBVHSplitCount = 0;
    float m_LooseSize = 0;
    std::vector<Ref<SceneObject>> m_RemoveObjs;
};

HALCYON_DESCRIBE(TrellisHLOD) {
    type.Setting("m_EdgeBVHSplitCount", &TrellisHLOD::m_EdgeBVHSplitCount)
        .Setting("m_LooseSize", &TrellisHLOD::m_LooseSize)
        .Setting("m_RemoveObjs", &TrellisHLOD::m_RemoveObjs)
        .Method("GetBounds", &TrellisHLOD::GetBounds);
}

constexpr int kMost = std::numeric_limits<int>::max(), kLeast = std::numeric_limits<int>::min();

// clang-format off
#define COLLECTION_FIELDS(X) \
    X(std::string, prefixName, "stream") X(std::string, prefixScene, "Scene") X(std::string, path, "") \
    X(std::vector<std::string>, names, ) \
    X(bool, xSplitIs, true) X(bool, ySplitIs, false) X(bool, zSplitIs, true) \
    X(int, xSize, 50) X(int, ySize, 50) X(int, zSize, 50) \
    X(int, xLimitsx, kMost) X(int, yLimitsx, kMost) X(int, zLimitsx, kMost) \
    X(int, xLimitsy, kLeast) X(int, yLimitsy, kLeast) X(int, zLimitsy, kLeast) \
    X(bool, collapsed, true) X(int, layerNumber, 0) X(Color, color, 1, 0, 0, 1)
#define CELL_FIELDS(X) \
    X(int, posX, 0) X(int, posY, 0) X(int, posZ, 0) \
    X(std::string, sceneName, "") X(Ref<SceneObject>, sceneGo, nullptr) X(bool, loaded, false) \
    X(float, posXLimitMove, 0) X(float, posYLimitMove, 0) X(float, posZLimitMove, 0) \
    X(int, xDeloadLimit, 0) X(int, yDeloadLimit, 0) X(int, zDeloadLimit, 0)
// clang-format on
#define DECLARE(Kind, name, ...) Kind name{__VA_ARGS__};
#define DESCRIBE(Kind, name, ...) type.Setting(#name, &Class::name);

/// How a level is cut into cells.
class SceneCollection final : public Component {
    HALCYON_CLASS(SceneCollection, Component)
public:
    COLLECTION_FIELDS(DECLARE)
};
HALCYON_DESCRIBE(SceneCollection) {
    using Class = SceneCollection;
    COLLECTION_FIELDS(DESCRIBE)
}

/// One of these cells.
class SceneSplit final : public Counted {
    HALCYON_CLASS(SceneSplit, Counted)
public:
    CELL_FIELDS(DECLARE)
};
HALCYON_DESCRIBE(SceneSplit) {
    using Class = SceneSplit;
    type.Constructor<>();
    CELL_FIELDS(DESCRIBE)
}

/// Makes a key of a cell's numbers.
class IntArrayComparer final : public Counted {
    HALCYON_CLASS(IntArrayComparer, Counted)
public:
    bool Equals(const std::vector<int>& a, const std::vector<int>& b) const { return a == b; }
    int GetHashCode(const std::vector<int>& numbers) const {
        unsigned hash = 17;
        for (const int number : numbers)
            hash = hash * 23 + unsigned(number);
        return int(hash);
    }
};
HALCYON_DESCRIBE(IntArrayComparer) {
    type.Constructor<>()
        .Method("Equals", &IntArrayComparer::Equals)
        .Method("GetHashCode", &IntArrayComparer::GetHashCode);
}

}  // namespace halcyon
