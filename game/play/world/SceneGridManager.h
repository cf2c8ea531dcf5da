#pragma once

#include "game/play/world/SceneAOIScanner.h"

namespace halcyon {

/// Stands on the root of a level's scenery, and deactivates what is drawn below it and lies far from the
/// view. What is added there later is left alone.
class SceneGridManager final : public Component {
    HALCYON_CLASS(SceneGridManager, Component)
public:
    static Ref<SceneGridManager> GetInstance() { return s_Instance; }  ///< the one created last

    void SetLookPosition(Vector3 position);
    void ResetLookSize();                                 ///< shows all, and scans as for the first time
    void SetLookSize(int, int, int) { ResetLookSize(); }  ///< the sizes of cells and window are fixed
    void Clear() { m_Scanner->Clear(); }

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    void FileObjects();
    void LookAtOwnPlayer();

    static inline Ref<SceneGridManager> s_Instance;

    bool m_IsLookAtCamera = true;  // else at the own player
    Vector3 m_LookPosition;
    std::vector<Ptr<RendererAOIEntity>> m_Objects;
    const Ptr<SceneAOIScanner> m_Scanner = Make<SceneAOIScanner>();
};

}  // namespace halcyon
