#pragma once

#include "engine/scene/SceneObject.h"

namespace halcyon {

class RectTransform;

/// The place of an object, and its place among others: world values follow from the local ones and the
/// parent's. The order of children is the drawing order of UI. A write that changes nothing costs nothing.
class Transform : public Component {
    HALCYON_CLASS(Transform, Component)
public:
    // Hierarchy
    Ref<Transform> GetParent() const { return m_Parent; }
    /// Keeps the world placement, or the local values. Without a parent, local values are world values. An
    /// Error below itself, below an object that is being destroyed, and into or out of a template.
    void SetParent(Ref<Transform> parent, bool keepWorldPlacement = true);
    int GetChildCount() const { return int(m_Children.size()); }
    Ref<Transform> GetChild(int index) const;  ///< outside: an Error
    int GetSiblingIndex() const;
    void SetSiblingIndex(int index);  ///< clamped
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling() { SetSiblingIndex(1 << 30); }
    bool IsChildOf(Ref<Transform> other) const;  ///< true for itself
    Ref<Transform> GetRoot() const;
    Ref<Transform> Find(std::string_view path) const;      ///< relative, by "/"; inactive children too
    Ref<Transform> FindDeep(std::string_view name) const;  ///< depth first, itself first

    // Placement
    Vector3 GetPosition() const;
    void SetPosition(Vector3 position);
    Quaternion GetRotation() const;
    void SetRotation(Quaternion rotation);
    Vector3 GetEulerAngles() const { return GetRotation().EulerAngles(); }
    void SetEulerAngles(Vector3 degrees) { SetRotation(Quaternion::Euler(degrees)); }
    Vector3 GetLocalPosition() const { return m_Position; }
    void SetLocalPosition(Vector3 position);
    Quaternion GetLocalRotation() const { return m_Rotation; }
    void SetLocalRotation(Quaternion rotation);
    Vector3 GetLocalEulerAngles() const { return m_Rotation.EulerAngles(); }
    void SetLocalEulerAngles(Vector3 degrees) { SetLocalRotation(Quaternion::Euler(degrees)); }
    Vector3 GetLocalScale() const { return m_Scale; }
    void SetLocalScale(Vector3 scale);
    Vector3 GetWorldScale() const;  ///< the product down the tree, signs kept

    Vector3 GetForward() const { return GetRotation() * Vector3(0, 0, 1); }
    Vector3 GetRight() const { return GetRotation() * Vector3(1, 0, 0); }
    Vector3 GetUp() const { return GetRotation() * Vector3(0, 1, 0); }
    void SetForward(Vector3 direction);
    void SetRight(Vector3 direction);
    void SetUp(Vector3 direction);
    void Translate(Vector3 offset, bool inWorldAxes = false);
    void Rotate(Vector3 degrees, bool inWorldAxes = false);
    void LookAt(Vector3 worldPosition);

    const Matrix4& GetLocalToWorld() const {
        if (m_IsStale) UpdateMatrix();
        return m_LocalToWorld;
    }
    Matrix4 GetWorldToLocal() const { return GetLocalToWorld().Inverse(); }
    Vector3 TransformPoint(Vector3 local) const { return GetLocalToWorld().Point(local); }
    Vector3 InverseTransformPoint(Vector3 world) const { return GetWorldToLocal().Point(world); }
    Vector3 TransformDirection(Vector3 local) const { return GetRotation() * local; }
    Vector3 InverseTransformDirection(Vector3 world) const { return GetRotation().Inverse() * world; }

    /// This transform as a UI rectangle, or null: a cheap test.
    RectTransform* AsRect() const { return m_Rect; }
    /// Which world placement this is: what was computed from an earlier one is stale.
    std::uint32_t GetPlacementVersion() const {
        GetLocalToWorld();
        return m_Version;
    }

    // For walks inside the engine, without handles.
    Transform* Parent() const { return m_Parent; }
    const std::vector<Transform*>& Children() const { return m_Children; }
    /// Depth first, parents before children; `visit` answers false to leave out what is below.
    template <class Visit>
    void Walk(const Visit& visit) {
        if (!visit(*this)) return;
        for (std::size_t i = 0; i < m_Children.size(); ++i)
            m_Children[i]->Walk(visit);
    }

protected:
    void BecomeNothing() override { m_Scale = {}; }

    // A UI rectangle keeps its place relative to its anchors; its local position follows from that and the
    // other way round.
    virtual void OnPositionWritten() {}
    virtual void OnSurroundingsChanged() {}  ///< the parent is another one, or its rectangle has changed
    /// Its place in the hierarchy changes: called before and after it moves, and after siblings changed
    /// places. For a UI rectangle also after it has been switched on or off.
    virtual void OnOrderChanged();
    void PlacementChanged() {
        if (m_Rect) OnPartMoved();
        MakeStale();
    }
    virtual void OnPartMoved() {}  ///< of a UI rectangle: its own place, not that of one above it

private:
    friend class ObjectTree;
    friend class RectTransform;
    friend class SceneObject;

    void PlaceInWorld(Vector3 position, Quaternion rotation, Vector3 scale);
    void MakeStale();
    void UpdateMatrix() const;

    // What a move, the mark that it leaves below and the next look at the matrix need lies side by side: of
    // thousands of moving figures none is in the cache.
    Quaternion m_Rotation;
    Vector3 m_Scale{1, 1, 1};
    Vector3 m_Position;
    Transform* m_Parent = nullptr;
    RectTransform* m_Rect = nullptr;
    std::vector<Transform*> m_Children;
    mutable std::uint32_t m_Version = 0;
    mutable bool m_IsStale = true;  // and so is all that lies below
    mutable Matrix4 m_LocalToWorld;
};

}  // namespace halcyon
