#include "app/Splash.h"

#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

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
