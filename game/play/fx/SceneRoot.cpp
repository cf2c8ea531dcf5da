/*
 * Keeps one lazily made parent object for each enumerator; names and slots go by its number, so
 * both lists need the same order.
 */
#include "game/play/fx/SceneRoot.h"

#include <iterator>

namespace halcyon {

Ref<Transform> GetSceneRoot(SceneRoot root) {
    static constexpr const char* kNames[] = {"RoleRoot", "EffectRoot", "BuildingRoot", "NpcRoot",
                                             "MonsterRoot"};
    static Ref<Transform> roots[std::size(kNames)];
    Ref<Transform>& node = roots[int(root)];
    if (!node) node = SceneObject::New(kNames[int(root)])->GetTransform();
    return node;
}

}  // namespace halcyon
