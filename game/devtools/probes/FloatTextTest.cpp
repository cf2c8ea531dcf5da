#include "engine/core/Random.h"
#include "engine/input/Input.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "framework/modules/Need.h"
#include "framework/transform/GameView.h"
#include "game/play/battle/digits/FloatDigitManager.h"

namespace halcyon {

/// The key C scatters damage numbers over the screen.
class FloatTextTest final : public Component {
    HALCYON_CLASS(FloatTextTest, Component)
public:
    Ref<SceneObject> Temp;  ///< scenes may name one; it is not read
    int count = 10;

protected:
    void OnFrame() override {
        if (!Input::DidKeyGoDown("C")) return;
        const Camera& camera = Need(GameView::GetWorldCamera().Get(), "the main camera");
        Random& random = Random::Shared();
        for (int id = 0; id < count; ++id) {
            const int damage = random.Int(1, 100000);
            const float x = random.Float(0, float(Screen::Width()));
            const float y = random.Float(0, float(Screen::Height()));
            const auto kind = FloatDigitType(random.Int(0, 4));
            FloatDigitManager::GetInstance()->ShowDamage(damage, camera.ScreenToWorldPoint({x, y, 10}), kind,
                                                         std::uint64_t(id), nullptr, nullptr, 0, 0);
        }
    }
};

HALCYON_DESCRIBE(FloatTextTest) {
    type.Setting("Temp", &FloatTextTest::Temp).Setting("count", &FloatTextTest::count);
}

}  // namespace halcyon
