/*
 * Switches a trap from phase to phase by showing and hiding its children and playing a clip of the
 * matching name. Both kinds of animation, where present, get the same name and loop flag. A phase
 * hides only the looks it names: the start look goes away in HideAll alone and otherwise stays up
 * beside the later ones.
 */
#include "game/play/fx/TrapFx.h"

#include "engine/object/ClassBuilder.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/SceneObject.h"
#include "engine/skeleton/SkeletonRenderer.h"
#include "framework/log/XLogger.h"
#include "game/stage/avatar/baked/GPUAnimation.h"

namespace halcyon {

static void Hide(Ref<SceneObject> look) {
    if (look) look->SetActive(false);
}

// A look that is already active is left as it is, so calling a phase twice starts its clip again
// but not its particles.
static void Show(Ref<SceneObject> look) {
    if (!look || look->IsActiveSelf()) return;
    look->SetActive(true);
    for (const Ref<ParticleSystem>& particles : look->GetComponentsInChildren<ParticleSystem>(true)) {
        particles->Stop();
        particles->Play();
    }
}

void TrapFx::HideAll() {
    for (const Ref<SceneObject>& look : {start, idle, trigger, end})
        Hide(look);
}

void TrapFx::Appear() {
    Show(start);
    Animate(StartAnimationName, false);
}

void TrapFx::Wait() {
    Show(idle);
    Animate(IdleAnimationName, true);
}

void TrapFx::Spring() {
    Hide(idle);
    Show(trigger);
    Animate(TriggerAnimationName, true);
}

void TrapFx::GoOff() {
    Hide(idle);
    Hide(trigger);
    Show(end);
    Animate(EndAnimationName, false);
}

void TrapFx::Animate(const char* name, bool loop) {
    if (skeleton) XLogger::Guard([&] { skeleton->GetTracks()->SetAnimation(0, name, loop); });
    if (gpuAnimation) gpuAnimation->Play(name, loop);
}

HALCYON_DESCRIBE(TrapFx) {
    type.Setting("skeleton", &TrapFx::skeleton)
        .Setting("gpuAnimation", &TrapFx::gpuAnimation)
        .Setting("startDuration", &TrapFx::startDuration)
        .Setting("endDuration", &TrapFx::endDuration)
        .Setting("start", &TrapFx::start)
        .Setting("idle", &TrapFx::idle)
        .Setting("trigger", &TrapFx::trigger)
        .Setting("end", &TrapFx::end);
}

}  // namespace halcyon
