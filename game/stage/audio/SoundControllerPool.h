#pragma once

#include <vector>

#include "game/stage/audio/SoundController.h"

namespace halcyon {

/// Controllers to borrow. One that is used again has the mode and the limit that its last user set.
class SoundControllerPool {
public:
    Ref<Transform> GetRoot();  ///< "SoundCtrlRoot", which survives scene loads

    Ref<SoundController> Borrow();
    /// Its loops stop; it is lent again when its other sounds have ended. One that is not out is left alone.
    void GiveBack(Ref<SoundController> controller);
    void TakeBackFinished();  ///< once a frame

private:
    bool TakeBackIfFinished(const Ref<SoundController>& controller);

    Ref<SceneObject> m_Root;
    std::vector<Ref<SoundController>> m_Idle, m_Finishing;
};

}  // namespace halcyon
