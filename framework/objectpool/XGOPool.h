#pragma once

#include "framework/transform/Original.h"

namespace halcyon {

/// Copies of one template or scene object. Released ones keep their state and hang below a hidden object; a
/// copy that is used again still hangs there, and the caller places it.
class XGOPool final : public Counted {
    HALCYON_CLASS(XGOPool, Counted)
public:
    explicit XGOPool(Original original) : m_Template(std::move(original)) {}

    Ref<Transform> GetObject();
    void ReleaseObject(Ref<Transform> used);

    /// Where all pools of this kind keep their released objects.
    static Ref<SceneObject> GetRoot();

private:
    const Original m_Template;
    std::vector<Ref<Transform>> m_Idle, m_InUse;
    Ref<SceneObject> m_Root;  // of this pool
};

}  // namespace halcyon
