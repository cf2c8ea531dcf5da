#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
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

void Splash::OnFirstFrame() {
    m_StartTime = Clock::UnscaledTime();
    m_Launcher = Scene::LoadAsync("Launcher");
    if (!m_Launcher) throw Error("There is no scene Launcher");
    m_Launcher->SetActivationAllowed(false);
}

void Splash::OnFrame() {
    if (m_Launcher && Clock::UnscaledTime() - m_StartTime > m_ShowTime)
        m_Launcher->SetActivationAllowed(true);
}

HALCYON_DESCRIBE(Splash) {
    type.Stored("m_ShowTime", &Splash::m_ShowTime);
}

}  // namespace halcyon
