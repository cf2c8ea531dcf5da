/*
 * Creates, copies, counts and searches scene objects for scripts, and converts vectors to flat
 * number lists and back. Functions that copy take an Original, so a template, an object or a
 * component will do. Missing required arguments are raised as an ArgumentError before anything is
 * created.
 */
#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/RectTransform.h"
#include "framework/transform/CheckCopies.h"
#include "framework/transform/Original.h"
#include "framework/transform/XTransformUtil.h"

namespace halcyon {

/// Makes and finds scene objects for scripts.
struct ComponentUtil {
    HALCYON_PLAIN(ComponentUtil)
};

namespace {

Ref<Transform> FindRecursively(Ref<Transform> transform, const std::string& name) {
    if (!transform) throw Error("\"transform\" is missing", {}, "ArgumentError");
    return transform->FindDeep(name);
}

/// Surplus children go at once, the last one first. New ones are copies of the template or the first child.
void SetChildCount(Ref<Transform> transform, Original childPrefab, int wanted) {
    // A negative number counts as 0, which also keeps the index for RemoveChildrenFrom valid.
    wanted = std::max(wanted, 0);
    XTransformUtil::RemoveChildrenFrom(transform, wanted);
    // Counted after the removal, since hooks of the destroyed children may have changed the
    // number.
    const int count = transform->GetChildCount();
    if (wanted <= count) return;
    // With two children, five wanted and no template, child 0 is copied three times.
    if (!childPrefab && count > 0) childPrefab = transform->GetChild(0);
    if (!childPrefab)
        throw Error("\"childPrefab\" is missing, and there is no child to copy", {}, "ArgumentError");
    // Checked before the first copy, so a refused request leaves no half-filled parent.
    CheckCopies(childPrefab, transform, wanted - count);
    for (int i = count; i < wanted; ++i)
        childPrefab->Copy(transform);
}

Ref<Transform> CreatePrefab(Original prefab, const std::string& name, Ref<Transform> parent,
                            Vector3 position) {
    if (!prefab) throw Error("\"prefab\" is missing", {}, "ArgumentError");
    Ref<SceneObject> copy = prefab->Copy(parent);
    copy->SetName(name);
    // The copy joins its parent's layer; without a parent it keeps its own.
    if (parent) copy->SetLayer(parent->GetObject()->GetLayer());
    // Position, rotation and scale are set after the copying, so those of the source do not show
    // through.
    copy->GetTransform()->SetLocalPosition(position);
    copy->GetTransform()->SetLocalRotation({});
    copy->GetTransform()->SetLocalScale({1, 1, 1});
    return copy->GetTransform();
}

Ref<Component> CreateNamedBehaviour(const Type* type, const std::string& name, Ref<Transform> parent) {
    Ref<SceneObject> object = SceneObject::New(name, RectTransform::StaticType());  // it may be of the UI
    object->GetTransform()->SetParent(parent, false);
    const Ref<Component> behaviour = object->AddComponent(type);
    // If the component could not be added, the new object is removed again, and the caller gets
    // null instead of an empty object left in the scene.
    if (!behaviour) object->DestroyNow();
    return behaviour;
}
Ref<Component> CreateBehaviour(const Type* type, Ref<Transform> parent) {
    // Has to come first, as the object's name is read from the type.
    if (!type) throw Error("\"type\" is missing", {}, "ArgumentError");
    return CreateNamedBehaviour(type, type->GetName(), parent);
}

// Gives at most one component per direct child, in child order. `activeOnly` asks for the child's
// own flag, so children that are switched on count even below an inactive parent.
std::vector<Ref<Component>> GetComponentsInImmediateChildren(ObjectOrComponent parent, const Type* type,
                                                             bool activeOnly) {
    std::vector<Ref<Component>> found;
    for (Transform* child : parent->GetTransform()->Children())
        if (!activeOnly || child->Owner()->IsActiveSelf())
            if (Ref<Component> component = child->GetObject()->GetComponent(type)) found.push_back(component);
    return found;
}

std::vector<float> Vector3ToArray(const std::vector<Vector3>& vectors) {
    std::vector<float> numbers;
    for (Vector3 vector : vectors)
        numbers.insert(numbers.end(), {vector.x, vector.y, vector.z});
    return numbers;
}
std::optional<std::vector<Vector3>> ArrayToVector3(const std::vector<float>& numbers) {
    // Six numbers make two vectors; seven, or none at all, give no list instead of a shortened or
    // empty one.
    if (numbers.empty() || numbers.size() % 3 != 0) return std::nullopt;
    std::vector<Vector3> vectors;
    for (std::size_t i = 0; i < numbers.size(); i += 3)
        vectors.emplace_back(numbers[i], numbers[i + 1], numbers[i + 2]);
    return vectors;
}

}  // namespace

HALCYON_DESCRIBE(ComponentUtil) {
    type.Method("FindRecursively", &FindRecursively)
        .Method("SetChildCount", &SetChildCount)
        .Method("CreatePrefab", &CreatePrefab, Vector3())
        .Method("CreateBehaviour", &CreateBehaviour)
        .Method("CreateBehaviour", &CreateNamedBehaviour)
        .Method("GetComponentsInImmediateChildren", &GetComponentsInImmediateChildren, false)
        .Method("Vector3ToArray", &Vector3ToArray)
        .Method("ArrayToVector3", &ArrayToVector3)
        .Method("Vibrate", [] {});
}

}  // namespace halcyon
