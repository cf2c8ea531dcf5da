#include <algorithm>

#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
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

Ref<Transform> XGOPool::GetObject() {
    std::erase(m_Idle, nullptr);  // destroyed by other hands
    if (m_Idle.empty()) {
        m_InUse.push_back(m_Template->Copy()->GetTransform());
    } else {
        m_InUse.push_back(m_Idle.back());
        m_Idle.pop_back();
    }
    return m_InUse.back();
}

void XGOPool::ReleaseObject(Ref<Transform> used) {
    const auto found = std::ranges::find(m_InUse, used);
    if (!used || found == m_InUse.end())
        return XLogger::LogError("ReleaseGO Failed:" + used->GetObject()->GetName());
    m_InUse.erase(found);
    if (!m_Root) {
        m_Root = SceneObject::New(m_Template->GetName() + "_Root");
        m_Root->GetTransform()->SetParent(GetRoot()->GetTransform(), false);
    }
    used->SetParent(m_Root->GetTransform(), false);
    m_Idle.push_back(used);
}

Ref<SceneObject> XGOPool::GetRoot() {
    static Ref<SceneObject> root;
    if (!root) {
        root = SceneObject::New("GOPoolRoot");
        root->SurviveSceneLoads();
        root->GetTransform()->SetPosition({10000, 0, 0});
        root->SetActive(false);
    }
    return root;
}

HALCYON_DESCRIBE(XGOPool) {
    type.Constructor<Original>()
        .Method("GetObject", &XGOPool::GetObject)
        .Method("ReleaseObject", &XGOPool::ReleaseObject)
        .Property("GOPoolRoot", &XGOPool::GetRoot);
}

}  // namespace halcyon
