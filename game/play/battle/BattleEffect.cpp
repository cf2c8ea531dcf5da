/*
 * Carries out camera shakes, camera close-ups and screen effects for skills. The static functions
 * keep no state of their own: a shake goes to a component on the camera, the rest to one shared
 * close-up object and one shared UI effect. Because these are shared, Clear and StopDrakMask reach
 * what an earlier call began.
 */
#include "game/play/battle/BattleEffect.h"

#include <string>

#include "assets/facade/ResFacade.h"
#include "config/catalogue/BattleTables.h"
#include "config/table/ScriptRows.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Tweens.h"
#include "framework/log/XLogger.h"
#include "game/play/battle/BattleUIEffect.h"
#include "game/stage/camera/CameraManager.h"
#include "game/stage/camera/CameraShakeManager.h"

namespace halcyon {
namespace {

Ref<Camera> GetCamera() {
    return CameraManager::GetInstance()->GetCamera();
}

/// Made at its first use, and kept for good.
template <class Effect>
Effect& GetShared() {
    // The pointer is allocated and never deleted, so the effect is not destroyed among the other
    // statics when the program ends.
    static const Ptr<Effect>& effect = *new Ptr<Effect>(Make<Effect>());
    return *effect;
}

}  // namespace

void CloseUpEffect::CloseUpCamera(const std::vector<float>& parameters) {
    if (parameters.size() != 4 || !GetCamera()) return;
    // A second close-up is refused while one runs, since both would drive the zoom of the same
    // camera.
    if (m_Running && !m_Running->IsComplete()) return XLogger::LogError("相机正在拉近中");
    const auto zoom = [&](float from, float to, float seconds) {
        // The size is copied into the callback, which runs on later frames when the caller's list
        // may be gone.
        return Tweens::Float(from, to, seconds, {this, [size = parameters[0]](float share) {
                                                     CameraManager::GetInstance()->Zoom(size, share);
                                                 }});
    };
    const Ptr<Sequence> closeUp = Tweens::NewSequence();
    // The share of the zoom goes from 0 to 1, rests, and returns to 0. With {3, 0.2, 1, 0.5} that
    // takes 0.2 + 1 + 0.5 = 1.7 seconds.
    closeUp->Append(zoom(0, 1, parameters[1]))->AppendPause(parameters[2])->Append(zoom(1, 0, parameters[3]));
    m_Running = closeUp.Get();
}

void CloseUpEffect::Finish() {
    if (m_Running) m_Running->Complete();
}

void BattleEffect::ShakeScreen(std::optional<IdCount> shake) {
    if (shake) ShakeScreen(shake->id, shake->count);
}

void BattleEffect::ShakeScreen(int shakeId, int milliseconds) {
    if (shakeId <= 0 || !GetCamera()) return;
    const Ptr<DataAsset> shake =
        ResFacade::LoadDataAssetByPath("DataAsset/CameraShake/" + std::to_string(shakeId) + ".asset");
    // The component is added at the first shake and found again at later ones. It takes seconds,
    // so 500 milliseconds become 0.5.
    GetCamera()->GetOrAddComponent<CameraShakeManager>()->Play(shake.As<CameraShakeConfig>(),
                                                               float(milliseconds) / 1000);
}

void BattleEffect::CloseUpCamera(const std::vector<float>& parameters) {
    GetShared<CloseUpEffect>().CloseUpCamera(parameters);
}

void BattleEffect::PlayUIEffect(const SkillMainShowCVO& row) {
    GetShared<BattleUIEffect>().playBattleUIEffect(row);
}

void BattleEffect::StopDrakMask() {
    GetShared<BattleUIEffect>().stopDrakMask();
}

void BattleEffect::Clear() {
    GetShared<CloseUpEffect>().Finish();
    GetShared<BattleUIEffect>().Stop();
}

HALCYON_DESCRIBE(CloseUpEffect) {
    type.Constructor<>().Method("CloseUpCamera", &CloseUpEffect::CloseUpCamera);
}

HALCYON_DESCRIBE(BattleEffect) {
    // Both forms share one name, so Overload has to pick each by its parameter types.
    type.Method("ShakeScreen", Overload<int, int>(&ShakeScreen))
        .Method("ShakeScreen", Overload<std::optional<IdCount>>(&ShakeScreen))
        .Method("CloseUpCamera", &CloseUpCamera)
        .Method("PlayUIEffect", &PlayUIEffect)
        .Method("StopDrakMask", &StopDrakMask)
        .Method("PlayGhostMotion", &PlayGhostMotion)
        .Method("StopGhostMotion", &StopGhostMotion);
}

}  // namespace halcyon
