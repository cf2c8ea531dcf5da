#pragma once

#include "engine/core/OrderedMap.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/Transform.h"
#include "framework/containers/ObjectPool.h"

namespace halcyon {

/// Copies of one template that come and go often. Idle ones stay active, since switching costs more: they
/// shrink to nothing, far away below the pool's parent.
class SimplePool final : public Counted {
    HALCYON_CLASS(SimplePool, Counted)
public:
    SimplePool(std::string prefabPath, Ref<Transform> parent)
        : m_PrefabPath(std::move(prefabPath)), m_Parent(parent) {}
    ~SimplePool() override { Clear(); }

    /// The one released last, else a new one; nothing without the template. The caller places it.
    Ref<SceneObject> GetGameObject();
    void Release(Ref<SceneObject> object);
    void Clear();  ///< destroys the idle ones

private:
    const std::string m_PrefabPath;
    const Ref<Transform> m_Parent;
    Ptr<ObjectTemplate> m_Template;
    std::vector<Ref<SceneObject>> m_Idle;
};

/// An object on loan that knows where it belongs.
class SimplePooledObject final : public Counted {
    HALCYON_CLASS(SimplePooledObject, Counted)
public:
    Ref<SceneObject> GetGameObject() const { return m_GameObject; }
    void Set(Ptr<SimplePool> pool, Ref<SceneObject> object);
    void Release();

private:
    Ptr<SimplePool> m_Pool;
    Ref<SceneObject> m_GameObject;
};

/// A SimplePool for each template.
class SimplePools final : public Counted {
    HALCYON_CLASS(SimplePools, Counted)
public:
    explicit SimplePools(Ref<Transform> parent) : m_Parent(parent) {}

    Ptr<SimplePooledObject> GetPooledObject(const std::string& prefabPath);  ///< nothing without the template
    void ReleasePooledObject(const Ptr<SimplePooledObject>& object);
    void Clear();  ///< what is on loan stays there

private:
    const Ref<Transform> m_Parent;
    OrderedMap<std::string, Ptr<SimplePool>> m_Pools;
    std::vector<Ptr<SimplePooledObject>> m_Handles;  // to be used again
};

}  // namespace halcyon
