#pragma once

#include "engine/core/Math.h"
#include "engine/object/Type.h"

namespace halcyon {

struct TransportCVO;

/// A scene object that takes the player elsewhere. Areas and position are known once the graph of its scene
/// group has been loaded.
class TransportInfo final : public Counted {
    HALCYON_CLASS(TransportInfo, Counted)
public:
    TransportInfo(int sceneGroup, int sceneObject, const TransportCVO& row)
        : sceneGroupId(sceneGroup), sceneObjectId(sceneObject), transportCVO(&row) {}

    int sceneGroupId;
    int sceneObjectId;                 ///< the key of its row, and the id of its entity
    const TransportCVO* transportCVO;  ///< where it leads

    void InitArea();
    int GetAreaId() const { return m_Area; }
    int GetTargetAreaId() const { return m_TargetArea; }  ///< -1 where it leads to another scene group
    Vector3 GetPosition() const { return m_Position; }
    std::string ToString() const override;

private:
    int m_Area = -1, m_TargetArea = -1;
    Vector3 m_Position;
};

}  // namespace halcyon
