#pragma once

#include "engine/asset/Bundle.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneTemplate.h"

namespace halcyon {

/// A scene on its way. Its objects enter the world together in one frame, by itself or when activation is
/// allowed; until then the progress stands at 0.9.
class SceneLoading final : public Operation {
    HALCYON_CLASS(SceneLoading, Operation)
public:
    SceneLoading(std::string name, SceneMode mode, Ptr<AssetLoading> objects);

    void SetActivationAllowed(bool isAllowed) { m_IsActivationAllowed = isAllowed; }
    Ref<Scene> GetScene() const { return m_Scene; }  ///< nothing until it is done
    float GetProgress() const override;

private:
    bool Step(bool now) override;

    const std::string m_Name;
    const SceneMode m_Mode;
    const Ptr<AssetLoading> m_Objects;
    Ref<Scene> m_Scene;
    bool m_IsActivationAllowed = true;
};

}  // namespace halcyon
