/*
 * Keeps the tree of transforms and turns local placement into world placement and back. Position,
 * rotation and scale are stored relative to the parent; the world setters convert their value to
 * local terms and go on to the local setters, while a move to another parent goes through
 * PlaceInWorld. A write that changes something ends in PlacementChanged, which marks the matrix
 * here and below as stale; it is composed again when GetLocalToWorld is next asked. Each matrix
 * builds on the parent's, so a read also refreshes the chain above. ObjectTree carries out a
 * change of parent, but the order among siblings is changed here.
 */
#include "engine/scene/Transform.h"

#include <algorithm>
#include <utility>

#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/ObjectTree.h"
#include "engine/scene/World.h"

namespace halcyon {

// ---- Hierarchy ----

void Transform::SetParent(Ref<Transform> newParent, bool keepWorldPlacement) {
    Transform* parent = newParent.Get();
    // The parent it already has, null for a root included, is answered ahead of the checks, so a
    // repeated call moves nothing and throws nothing. The same goes for a transform without an
    // owner and for an object that is being destroyed.
    if (parent == m_Parent || !m_Owner || m_Owner->m_Dying) return;
    m_Owner->RefuseIfPrototype();
    SceneObject::CheckParent(newParent);
    // IsChildOf is true for the transform itself, so this refuses itself as well as anything below
    // it. Either would close a ring, and the walks up m_Parent would not end. It stands before the
    // first change, so a refusal leaves the tree as it was.
    if (parent && parent->IsChildOf(this)) throw Error(m_Owner->GetName() + " cannot lie below itself");

    // World values are computed through the present parent, so they must be read before Move
    // replaces it.
    Vector3 position = GetPosition(), scale = GetWorldScale();
    Quaternion rotation = GetRotation();
    ObjectTree::Move(*m_Owner, parent);
    if (keepWorldPlacement) PlaceInWorld(position, rotation, scale);
    // Last, so that whatever follows from the move finds the placement settled.
    ObjectTree::AfterMove(*m_Owner);
}

// Expects m_Parent to be the new parent already. The fields are written directly and not through
// the three setters, which gives one notice for the whole placement.
void Transform::PlaceInWorld(Vector3 position, Quaternion rotation, Vector3 scale) {
    if (m_Parent) {
        position = m_Parent->InverseTransformPoint(position);
        // World rotation is parent * local, so the parent's inverse has to stand on the left.
        rotation = m_Parent->GetRotation().Inverse() * rotation;
        Vector3 above = m_Parent->GetWorldScale();
        // A world scale of 6 below a parent scale of 2 becomes 3. A zero above cannot be divided
        // out: that axis gets 0 and not infinity or NaN, which would spread into the matrices
        // below.
        auto divide = [](float a, float b) { return b == 0 ? 0 : a / b; };
        scale = {divide(scale.x, above.x), divide(scale.y, above.y), divide(scale.z, above.z)};
    }
    m_Rotation = rotation;
    m_Scale = scale;
    m_Position = position;
    OnPositionWritten();
    PlacementChanged();
}

Ref<Transform> Transform::GetChild(int index) const {
    // Without an owner the answer is null whatever the index; the Error is for a live transform.
    if (!m_Owner) return nullptr;
    if (index < 0 || index >= GetChildCount())
        throw Error(m_Owner->GetName() + " has no child " + std::to_string(index));
    return m_Children[index];
}

int Transform::GetSiblingIndex() const {
    const auto& siblings = m_Parent ? m_Parent->m_Children : ObjectTree::RootsOf(*this);
    return int(std::ranges::find(siblings, this) - siblings.begin());
}

void Transform::SetSiblingIndex(int index) {
    if (!m_Owner) return;
    auto& siblings = m_Parent ? m_Parent->m_Children : ObjectTree::RootsOf(*this);
    auto from = std::ranges::find(siblings, this);
    // Leaving here also keeps the clamp valid: a list in which it was found has at least one
    // entry, so the upper bound is not below 0.
    if (from == siblings.end()) return;  // a root outside every scene
    auto to = siblings.begin() + std::clamp(index, 0, int(siblings.size()) - 1);
    if (from == to) return;
    // A rotation shifts those in between by one place and keeps their order. In A B C D, moving A
    // to index 2 gives B C A D, and moving D to index 1 gives A D B C.
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
    OnOrderChanged();
}

// Only UI draws in the order of the hierarchy, and it may lie below.
void Transform::OnOrderChanged() {
    for (Transform* child : m_Children)
        child->OnOrderChanged();
}

bool Transform::IsChildOf(Ref<Transform> other) const {
    // Starts at itself and ends at the root. A null `other` matches nothing, as t is not null
    // inside the loop.
    for (const Transform* t = this; t; t = t->m_Parent)
        if (t == other.Get()) return true;
    return false;
}

Ref<Transform> Transform::GetRoot() const {
    Transform* root = const_cast<Transform*>(this);
    while (root->m_Parent)
        root = root->m_Parent;
    return root;
}

Ref<Transform> Transform::Find(std::string_view path) const {
    // For "Bar/Fill" the name is "Bar", and size + 1 skips the slash, which leaves "Fill" for the
    // child. Without a slash the name is the whole path.
    std::string_view name = path.substr(0, path.find('/'));
    for (Transform* child : m_Children) {
        if (child->m_Owner->GetName() != name) continue;
        if (name.size() == path.size()) return child;
        // Siblings may share a name: if the rest of the path is not found below this one, the loop
        // goes on to the next.
        if (Ref<Transform> found = child->Find(path.substr(name.size() + 1))) return found;
    }
    return nullptr;
}

Ref<Transform> Transform::FindDeep(std::string_view name) const {
    if (!m_Owner) return nullptr;
    if (m_Owner->GetName() == name) return const_cast<Transform*>(this);
    for (Transform* child : m_Children)
        if (Ref<Transform> found = child->FindDeep(name)) return found;
    return nullptr;
}

// ---- Placement ----

void Transform::MakeStale() {
    const auto mark = [](const auto& markBelow, Transform& transform) {
        // What lies below a stale transform is stale too, so the walk can stop at one that is
        // already marked. Many writes between two reads walk the subtree once.
        if (std::exchange(transform.m_IsStale, true)) return;
        for (Transform* child : transform.m_Children)
            markBelow(markBelow, *child);
    };
    mark(mark, *this);
    // Outside the walk: it happens even if the mark was already set, and for this transform alone,
    // since those below keep their place in their parent.
    World::WakeResting(*this);
}

void Transform::UpdateMatrix() const {
    static std::uint32_t latest = 0;
    m_LocalToWorld = Matrix4::Compose(m_Position, m_Rotation, m_Scale);
    // GetLocalToWorld brings the parent up to date first, and so on up to the root. Clearing the
    // flag here therefore keeps the rule that nothing fresh lies below something stale, on which
    // MakeStale relies.
    if (m_Parent) m_LocalToWorld = m_Parent->GetLocalToWorld() * m_LocalToWorld;
    // One counter serves all transforms, so a number does not come up again before 32 bits wrap
    // round.
    m_Version = ++latest;
    m_IsStale = false;
}

Vector3 Transform::GetPosition() const {
    return m_Parent ? m_Parent->TransformPoint(m_Position) : m_Position;
}
void Transform::SetPosition(Vector3 position) {
    SetLocalPosition(m_Parent ? m_Parent->InverseTransformPoint(position) : position);
}
// Multiplied up the chain and not taken from the matrix, where rotation is mixed with scale.
Quaternion Transform::GetRotation() const {
    return m_Parent ? m_Parent->GetRotation() * m_Rotation : m_Rotation;
}
void Transform::SetRotation(Quaternion rotation) {
    SetLocalRotation(m_Parent ? m_Parent->GetRotation().Inverse() * rotation : rotation);
}
Vector3 Transform::GetWorldScale() const {
    return m_Parent ? m_Parent->GetWorldScale() * m_Scale : m_Scale;
}

void Transform::SetLocalPosition(Vector3 position) {
    if (position == m_Position || !m_Owner) return;
    m_Position = position;
    // For a written position alone; rotation and scale go straight to PlacementChanged.
    OnPositionWritten();
    PlacementChanged();
}
void Transform::SetLocalRotation(Quaternion rotation) {
    if (rotation == m_Rotation || !m_Owner) return;
    m_Rotation = rotation;
    PlacementChanged();
}
void Transform::SetLocalScale(Vector3 scale) {
    if (scale == m_Scale || !m_Owner) return;
    m_Scale = scale;
    PlacementChanged();
}

void Transform::SetForward(Vector3 direction) {
    SetRotation(Quaternion::Look(direction));
}
// The result depends on the direction alone: the turn starts from the unrotated x axis, so an
// earlier twist about it is lost.
void Transform::SetRight(Vector3 direction) {
    SetRotation(Quaternion::FromTo({1, 0, 0}, direction));
}
void Transform::SetUp(Vector3 direction) {
    SetRotation(Quaternion::FromTo({0, 1, 0}, direction));
}
// By default the offset is turned with the transform but not scaled: after half a turn about y,
// {0, 0, 1} moves it by {0, 0, -1} in the world.
void Transform::Translate(Vector3 offset, bool inWorldAxes) {
    SetPosition(GetPosition() + (inWorldAxes ? offset : GetRotation() * offset));
}
void Transform::Rotate(Vector3 degrees, bool inWorldAxes) {
    Quaternion turn = Quaternion::Euler(degrees);
    // The right factor of a product acts first, so a turn on the left is about world axes and one
    // on the right about its own.
    SetRotation(inWorldAxes ? turn * GetRotation() : GetRotation() * turn);
}
void Transform::LookAt(Vector3 worldPosition) {
    SetForward(worldPosition - GetPosition());
}

HALCYON_DESCRIBE(Transform) {
    // Stored "position" and "rotation" are the local fields, while the properties of the same
    // names are world values. Data written by hand must therefore be relative to the parent.
    type.Stored("position", &Transform::m_Position)
        .Stored("rotation", &Transform::m_Rotation)
        .Stored("scale", &Transform::m_Scale)
        .Property("parent", &Transform::GetParent)
        .Property("childCount", &Transform::GetChildCount)
        .Property("position", &Transform::GetPosition, &Transform::SetPosition)
        .Property("rotation", &Transform::GetRotation, &Transform::SetRotation)
        .Property("eulerAngles", &Transform::GetEulerAngles, &Transform::SetEulerAngles)
        .Property("localPosition", &Transform::GetLocalPosition, &Transform::SetLocalPosition)
        .Property("localRotation", &Transform::GetLocalRotation, &Transform::SetLocalRotation)
        .Property("localEulerAngles", &Transform::GetLocalEulerAngles, &Transform::SetLocalEulerAngles)
        .Property("localScale", &Transform::GetLocalScale, &Transform::SetLocalScale)
        .Property("forward", &Transform::GetForward, &Transform::SetForward)
        .Property("right", &Transform::GetRight, &Transform::SetRight)
        .Property("up", &Transform::GetUp, &Transform::SetUp)
        .Method("SetParent", &Transform::SetParent, true)
        .Method("GetChild", &Transform::GetChild)
        .Method("GetSiblingIndex", &Transform::GetSiblingIndex)
        .Method("SetSiblingIndex", &Transform::SetSiblingIndex)
        .Method("SetAsFirstSibling", &Transform::SetAsFirstSibling)
        .Method("SetAsLastSibling", &Transform::SetAsLastSibling)
        .Method("IsChildOf", &Transform::IsChildOf)
        .Method("Find", &Transform::Find)
        .Method("Translate", &Transform::Translate, false)
        .Method("Rotate", &Transform::Rotate, false)
        .Method("LookAt", &Transform::LookAt)
        .Method("TransformPoint", &Transform::TransformPoint)
        .Method("InverseTransformPoint", &Transform::InverseTransformPoint);
}

}  // namespace halcyon
