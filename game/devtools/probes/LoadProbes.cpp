// To put a load on the engine, and to see how it bears it.

#include <algorithm>

#include "engine/controls/Button.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/gui/Gui.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "framework/text/StrExt.h"

namespace halcyon {

/// The mean frame rate of the last interval, times the time scale: 0 in a pause.
class FPSShow final : public Component {
    HALCYON_CLASS(FPSShow, Component)
public:
    float updateInterval = 0.5f;

protected:
    // A full interval has to run out before the first text, so the label is empty until then.
    void OnFirstFrame() override { m_TimeLeft = updateInterval; }
    void OnFrame() override {
        const double step = Clock::UnscaledStep();
        // A step of 0 would divide by zero below. Such a frame counts neither in the sum nor in
        // the number of frames.
        if (step <= 0) return;
        m_RateSum += float(Clock::TimeScale() / step);
        ++m_Frames;
        // The interval runs on unscaled time, so the text is renewed in a pause too. An interval
        // of 0 or less renews it at each counted frame.
        m_TimeLeft -= float(step);
        if (m_TimeLeft > 0) return;
        // This is the mean of the rates of single frames, not frames over time: at scale 1, steps
        // of 0.01 and 0.03 give (100 + 33.33) / 2 = 66.67, while 2 / 0.04 would be 50. m_Frames is
        // at least 1 here.
        m_Text = StrExt::Format("{0:F2} FPS", m_RateSum / float(m_Frames));
        m_RateSum = 0;
        m_Frames = 0;
        m_TimeLeft = updateInterval;
    }
    void OnGui() override {
        GuiStyle::Shared() = {.fontSize = 60, .color = {1, 0, 0, 1}};
        Gui::Label({40, 0, 100, 100}, m_Text, GuiStyle::Shared());
    }

private:
    float m_RateSum = 0, m_TimeLeft = 0;
    int m_Frames = 0;
    std::string m_Text;
};

HALCYON_DESCRIBE(FPSShow) {
    type.Setting("updateInterval", &FPSShow::updateInterval).ReadOnly("strFPSValue", &FPSShow::m_Text);
}

/// Its button scatters copies of the active targets.
class Tester final : public Component {
    HALCYON_CLASS(Tester, Component)
protected:
    void OnCreated() override {
        if (m_Button) m_Button->Clicked.Add({this, &Tester::Scatter});
    }

private:
    static float AnyCoordinate() { return float(Random::Shared().Int(-10, 10)); }

    void Scatter() {
        // A click makes a new pool and leaves the earlier ones in place.
        const Ref<Transform> pool = SceneObject::New("Pool")->GetTransform();
        for (const Ref<SceneObject>& target : std::vector(m_Targets))  // a copy's hooks may change the list
            for (int i = 0; i < m_Count && target && target->IsActiveSelf(); ++i) {
                const Ref<SceneObject> copy = target->Copy(pool);
                if (!copy) continue;
                // Numbers start again at 0 for each target, so names repeat within a pool that
                // holds copies of several targets.
                copy->SetName(std::to_string(i));
                const float x = AnyCoordinate();
                copy->GetTransform()->SetLocalPosition({x, 0, AnyCoordinate()});
            }
    }

    std::vector<Ref<SceneObject>> m_Targets;
    int m_Count = 0;
    Ref<Button> m_Button;
};

HALCYON_DESCRIBE(Tester) {
    type.Setting("m_Targets", &Tester::m_Targets)
        .Setting("m_InitCount", &Tester::m_Count)
        .Setting("m_InitBtn", &Tester::m_Button);
}

/// Spins, and drifts toward a point of the diagonal that changes every second.
class RandomMove final : public Component {
    HALCYON_CLASS(RandomMove, Component)
public:
    // One factor scales the whole vector, so x and z stay equal: 0.3 gives (3, 0, 3).
    void RandomPos() { m_Target = Vector3(10, 0, 10) * Random::Shared().Float(0, 1); }

protected:
    void OnFirstFrame() override { CallRepeating(2, 1, {this, &RandomMove::RandomPos}); }
    void OnFrame() override {
        const Ref<Transform> place = GetTransform();
        // Each frame covers a share of the way that is left: a step of 0.1 covers a tenth. The
        // clamp lets a frame longer than a second end on the target and not beyond it.
        place->Translate((m_Target - place->GetPosition()) * std::clamp(float(Clock::Step()), 0.f, 1.f),
                         true);
        place->Rotate({0, 10, 0});
    }

private:
    Vector3 m_Target;
};

HALCYON_DESCRIBE(RandomMove) {
    type.Setting("m_targetPos", &RandomMove::m_Target).Method("RandomPos", &RandomMove::RandomPos);
}

}  // namespace halcyon
