#pragma once

#include <optional>
#include <unordered_map>

#include "assets/split/HLODTreeNode.h"
#include "assets/split/TrellisSpaceManager.h"
#include "engine/scene/Component.h"

namespace halcyon {

class ObjectTemplate;

/// Stands in the shell of a split level, and shows the parts that are near to the game camera. A part is
/// loaded when it is first needed, and stays as long as the level.
class TrellisHLODController final : public Component {
    HALCYON_CLASS(TrellisHLODController, Component)
public:
    using WhenLoaded = Callback<void(Ptr<ObjectTemplate> partOrNothing)>;
    using LoadPrefabDelegate = Callback<void(const std::string& path, WhenLoaded then)>;

    static Ref<TrellisHLODController> GetInstance() { return s_Instance; }

    /// Nothing happens before both of these. `complete` runs once, as soon as no part is on its way.
    void SetCallBack(LoadPrefabDelegate load, Callback<void()> complete);
    void SetStart() { m_IsStarted = true; }
    void Stop();  ///< takes both back

    int AddPrefabPath(const std::string& path);  ///< its number, old or new
    std::vector<std::string> GetPrefabPath() const { return m_Paths; }
    /// The tree cannot be edited while the game runs.
    std::optional<HLODTreeNodeExtraData> GetOrCreateTreeNodeExtraData(int) const { return std::nullopt; }
    void UpdateCull(const Camera& camera);  ///< only when it has moved

protected:
    void OnCreated() override;
    void OnLateFrame() override;

private:
    void Cull(const HLODTreeNode& node);
    void Load(int part, const HLODTreeNode& node);
    void Place(int part, const Ptr<ObjectTemplate>& source);

    static inline Ref<TrellisHLODController> s_Instance;

    float m_CullDistance = 0;
    HLODTreeNode m_Root;
    std::vector<HLODTreeNodeExtraData> m_ExtraData;
    std::vector<std::string> m_Paths;

    std::unordered_map<int, int> m_PartOfNode;
    std::unordered_map<int, Ref<SceneObject>> m_Parts;  // all that were asked for
    int m_LoadingCount = 0;
    Ref<Transform> m_PartRoot;
    TrellisSpaceManager m_Space;
    std::optional<Vector3> m_CulledAt;
    LoadPrefabDelegate m_Load;
    Callback<void()> m_Complete;
    bool m_IsStarted = false;
};

}  // namespace halcyon
