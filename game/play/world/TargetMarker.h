#pragma once

#include "engine/scene/SceneObject.h"
#include "game/play/Forward.h"
#include "game/stage/avatar/BoneEnum.h"

namespace halcyon {

/// A sign that hangs on one entity at a time. Its object is made when it is first shown, and anew when it has
/// gone with a level; without its template nothing shows.
class TargetMarker {
public:
    TargetMarker(const char* path, BoneEnum bone) : m_Path(path), m_Bone(bone) {}

    void ShowOn(const GameEntity& entity);
    void Hide();  ///< before the entity's model goes back to its pool

private:
    const char* m_Path;
    BoneEnum m_Bone;
    Ref<SceneObject> m_Object;
};

}  // namespace halcyon
