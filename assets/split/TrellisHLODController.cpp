/*
 * Shows and hides the parts of a split level as the camera moves. Each late frame, once started
 * and given a loader, it walks the tree from the root, loads near parts on first need and switches
 * those that already stand. m_Parts remembers what was asked for, and m_LoadingCount holds the
 * completion callback back until no load is open.
 */
#include "assets/split/TrellisHLODController.h"

#include <algorithm>
#include <utility>

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/Transform.h"
#include "framework/transform/GameView.h"

namespace halcyon {

constexpr float kLeastMove = 0.01f;

void TrellisHLODController::OnCreated() {
    s_Instance = this;
    m_PartRoot = SceneObject::New("TrellisHLODRoot")->GetTransform();
    m_PartRoot->SetParent(GetTransform(), false);
    // The first record for a node wins; a later one with the same id is only logged.
    for (const HLODTreeNodeExtraData& data : m_ExtraData)
        if (!m_PartOfNode.emplace(data.Id, data.PrefabPathId).second)
            Log::Error(Format("重复的TreeNodeId: {0}", data.Id));
}

void TrellisHLODController::SetCallBack(LoadPrefabDelegate load, Callback<void()> complete) {
    m_Load = std::move(load);
    m_Complete = std::move(complete);
}
void TrellisHLODController::Stop() {
    SetCallBack({}, {});
    m_IsStarted = false;
}

void TrellisHLODController::OnLateFrame() {
    if (!m_IsStarted || !m_Load) return;
    if (const Ref<Camera> camera = GameView::GetWorldCamera()) UpdateCull(*camera);
    // Tested after the cull, so that loads begun in this frame count already. The callback is
    // taken out before it runs, which keeps it to a single run.
    if (m_LoadingCount == 0) std::exchange(m_Complete, {})();
}

void TrellisHLODController::UpdateCull(const Camera& camera) {
    const Vector3 eye = camera.GetTransform()->GetPosition();
    if (!m_Load || (m_CulledAt && (eye - *m_CulledAt).SquaredLength() < kLeastMove * kLeastMove)) return;
    // Set only when a cull happens, so small steps add up: after 0.006 nothing is done, after
    // another 0.006 the same way the 0.012 exceeds the limit.
    m_CulledAt = eye;
    m_Space.UpdateCamera(*GetTransform(), camera);
    Cull(m_Root);
}

// Goes down until a node has a record. That node stands for its whole branch, so its children are
// not visited, even if its part is -1.
void TrellisHLODController::Cull(const HLODTreeNode& node) {
    const auto entry = m_PartOfNode.find(node.id);
    if (entry == m_PartOfNode.end()) {
        for (const HLODTreeNode& child : node.children)
            Cull(child);
        return;
    }
    const int part = entry->second;
    if (part == -1) return;
    const bool isNear = !m_Space.IsCull(m_CullDistance, {node.min, node.max});
    if (const auto known = m_Parts.find(part); known == m_Parts.end()) {
        if (isNear && m_Load) Load(part, node);
    } else if (const Ref<SceneObject> object = known->second) {
        object->SetActive(isNear);
    }
}

void TrellisHLODController::Load(int part, const HLODTreeNode& node) {
    // The empty entry marks the part as asked for and keeps later culls from loading it twice. It
    // stays empty after a failure, so the part is not tried again.
    m_Parts[part] = nullptr;
    // The cast turns a negative number into a huge one, so this refuses it too. The count is still
    // untouched here and cannot block completion.
    if (std::size_t(part) >= m_Paths.size()) return Log::Error(Format("The level has no part {0}", part));
    ++m_LoadingCount;
    // The node is held by reference into m_Root, so the tree must not change while a load is open.
    const auto loaded = [this, part, &node](const Ptr<ObjectTemplate>& source) {
        --m_LoadingCount;
        Place(part, source);
        Cull(node);  // the camera may have left meanwhile
    };
    m_Load(std::string(m_Paths[part]), {this, loaded});
}

void TrellisHLODController::Place(int part, const Ptr<ObjectTemplate>& source) {
    if (!source) return Log::Error("A part of the level cannot be loaded: " + m_Paths[part]);
    if (!m_Parts[part]) m_Parts[part] = source->Instantiate(m_PartRoot);
}

int TrellisHLODController::AddPrefabPath(const std::string& path) {
    // For a new path the search ends at the list's size, which is the index it then gets: with two
    // paths stored, a third becomes 2.
    const int number = int(std::ranges::find(m_Paths, path) - m_Paths.begin());
    if (number == int(m_Paths.size())) m_Paths.push_back(path);
    return number;
}

HALCYON_DESCRIBE(TrellisHLODController) {
    type.Setting("cullDistance", &TrellisHLODController::m_CullDistance)
        .Stored("root", &TrellisHLODController::m_Root)
        .Stored("m_TreeNodeExtraData", &TrellisHLODController::m_ExtraData)
        .Stored("m_prefabPathList", &TrellisHLODController::m_Paths)
        .Property("Instance", &TrellisHLODController::GetInstance)
        .Method("SetCallBack", &TrellisHLODController::SetCallBack)
        .Method("SetStart", &TrellisHLODController::SetStart)
        .Method("UpdateCull", &TrellisHLODController::UpdateCull)
        .Method("AddPrefabPath", &TrellisHLODController::AddPrefabPath)
        .Method("GetPrefabPath", &TrellisHLODController::GetPrefabPath)
        .Method("GetOrCreateTreeNodeExtraData", &TrellisHLODController::GetOrCreateTreeNodeExtraData);
}

}  // namespace halcyon
