/*
 * Shows a short effect at each new touch, from a list of objects that grows only when none is
 * idle. Every frame first ages the sparks and then looks for a touch. ShowAt turns the screen
 * point into one on the canvas, takes a spark and starts its time.
 */
#include <vector>

#include "engine/asset/Assets.h"
#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/ui/Canvas.h"

namespace halcyon {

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

void XTouchEffect::OnCreated() {
    if (m_TouchCanvas) return;
    if (const Ref<SceneObject> object = SceneObject::Find("TouchEffectCanvas"))
        m_TouchCanvas = object->GetComponent<Canvas>();
}

void XTouchEffect::OnFrame() {
    // Done first, so that a spark ending in this frame can be used again at once and a new one
    // does not lose this frame's step.
    Age();
    // After a spark at 5.0 s, a touch at 5.1 s is ignored and one at 5.25 s is shown.
    if (Input::DidPointerGoDown() && Clock::UnscaledTime() - m_LastTime >= m_IntervalTime)
        ShowAt(Input::GetPointerPosition());
}

void XTouchEffect::Age() {
    for (Spark& spark : m_Sparks) {
        if (spark.timeLeft < 0) continue;
        spark.timeLeft -= float(Clock::Step());
        // Exactly 0 still counts as showing. Idle sparks were skipped above, so each is switched
        // off once.
        if (spark.timeLeft < 0 && spark.object) spark.object->SetActive(false);
    }
}

void XTouchEffect::ShowAt(Vector2 screenPoint) {
    const RectTransform* area = m_TouchCanvas ? m_TouchCanvas->GetTransform()->AsRect() : nullptr;
    if (!area) return;
    const std::optional<Vector2> point =
        area->ScreenToLocalPoint(screenPoint, m_TouchCanvas->GetCamera().Get());
    Spark* spark = point ? TakeSpark() : nullptr;
    if (!spark) return;
    spark->timeLeft = Effect_LiveTime;
    spark->object->GetTransform()->SetLocalPosition({*point, 0});
    spark->object->SetActive(true);
    // Set only here, so a touch that shows nothing does not hold up the next one.
    m_LastTime = Clock::UnscaledTime();
}

XTouchEffect::Spark* XTouchEffect::TakeSpark() {
    for (Spark& spark : m_Sparks)
        if (spark.timeLeft < 0 && spark.object) return &spark;
    if (!m_Template) m_Template = Assets::LoadBuiltIn<ObjectTemplate>("TouchEffect/VFX_UI_click");
    // Nothing is remembered about a failed load, so the next touch tries again.
    if (!m_Template) return nullptr;
    m_Sparks.push_back({m_Template->Instantiate(m_TouchCanvas->GetTransform()), 0});
    // The pointer holds only until the list grows again, so ShowAt uses it at once and does not
    // keep it.
    return &m_Sparks.back();
}

HALCYON_DESCRIBE(XTouchEffect) {
    type.Constant("Effect_LiveTime", Effect_LiveTime)
        .Setting("m_TouchCanvas", &XTouchEffect::m_TouchCanvas)
        .Stored("m_IntervalTime", &XTouchEffect::m_IntervalTime);
}

}  // namespace halcyon
