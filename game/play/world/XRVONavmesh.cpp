#include "engine/navigation/Navigator.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/world/XRVOSimulator.h"
#include "game/stage/navigation/PathFindingManager.h"

namespace halcyon {

/// Makes walls for the local avoidance of the rims of the graphs that are loaded at its first frame.
class XRVONavmesh final : public Component {
    HALCYON_CLASS(XRVONavmesh, Component)
public:
    float wallHeight = 5;  ///< only stored: the ground is flat

protected:
    void OnFirstFrame() override {
        for (const auto& graph : PathFindingManager::GetInstance()->GetNavigator()->GetMap().GetGraphs())
            for (Avoidance::Wall& contour : graph->TraceContours())
                m_Walls.push_back(XRVOSimulator::GetInstance()->simulator.AddWall(std::move(contour)));
    }
    void OnDestroyed() override { m_Walls.clear(); }

private:
    std::vector<std::shared_ptr<const Avoidance::Wall>> m_Walls;
};

HALCYON_DESCRIBE(XRVONavmesh) {
    type.Setting("wallHeight", &XRVONavmesh::wallHeight);
}

}  // namespace halcyon
