#pragma once

#include <vector>

#include "engine/scene/ObjectTemplate.h"

namespace halcyon {

class Canvas;

/// Leaves a spark where the first finger touches the screen. Its objects are used again.
class XTouchEffect final : public Component {
    HALCYON_CLASS(XTouchEffect, Component)
public:
    static constexpr float Effect_LiveTime = 1;

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    struct Spark {
        Ref<SceneObject> object;
        float timeLeft;  // below 0 it is idle
    };

    void Age();
    void ShowAt(Vector2 screenPoint);
    Spark* TakeSpark();

    Ref<Canvas> m_TouchCanvas;    // unless set, that of the object "TouchEffectCanvas"
    float m_IntervalTime = 0.2f;  // the least unscaled time between two
    double m_LastTime = 0;
    Ptr<ObjectTemplate> m_Template;
    std::vector<Spark> m_Sparks;
};

}  // namespace halcyon
