#pragma once

#include "engine/scene/SceneLoading.h"

namespace halcyon {

/// Stands in the first scene and loads the launcher's behind it.
class Splash final : public Component {
    HALCYON_CLASS(Splash, Component)
protected:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    float m_ShowTime = 1;  // seconds that it is seen for at least
    double m_StartTime = 0;
    Ptr<SceneLoading> m_Launcher;
};

}  // namespace halcyon
