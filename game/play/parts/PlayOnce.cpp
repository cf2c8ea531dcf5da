/*
 * Plays an animation and calls back once at its end, by way of a small object that the display
 * gets as the animation's end callback. That object's entity pointer is the switch: while it is
 * set the callback is due, and finishing or cancelling clears it.
 */
#include "game/play/parts/PlayOnce.h"

#include "game/play/presentation/DisplayComponent.h"

namespace halcyon {

/// The actor holds it until the animation is over.
struct PlayOnce::Wait final : Counted {
    Wait(GameEntity& entity, Callback<void()> then) : entity(&entity), then(std::move(then)) {}
    void GoOn() {
        // The entity is taken out before the call, so a second end finds nothing to do; the local
        // pointer keeps it alive until the callback returns.
        if (const Ptr<GameEntity> keep = std::exchange(entity, nullptr)) std::exchange(then, nullptr)();
    }

    Ptr<GameEntity> entity;  // none once it has gone on, or never will
    Callback<void()> then;
};

bool PlayOnce::TryPlay(GameEntity& entity, const std::string& animation, const Callback<void()>& then) {
    // Comes first, even if the new animation is then refused: the old one ends when it is
    // replaced, and must not call back.
    Cancel();
    DisplayComponent* display = entity.Get<DisplayComponent>();
    if (!display || !display->CanPlay(animation)) return false;
    const Ptr<Wait> wait = Make<Wait>(entity, then);
    if (!display->PlayAnimationWeak({.aniName = animation, .over = {wait.Get(), &Wait::GoOn}})) return false;
    m_Wait = wait.Get();
    return true;
}

bool PlayOnce::IsPlaying() const {
    const Wait* wait = m_Wait.Get();
    return wait && wait->entity;
}

void PlayOnce::Finish() {
    if (Wait* wait = m_Wait.Get()) wait->GoOn();
}

void PlayOnce::Cancel() {
    if (Wait* wait = m_Wait.Get()) wait->entity = nullptr;
}

void PlayLoop(GameEntity& entity, const std::string& animation) {
    if (DisplayComponent* display = entity.Get<DisplayComponent>(); display && display->CanPlay(animation))
        display->PlayAnimationWeak({animation, true});
}

void EndLoop(GameEntity& entity, const std::string& animation) {
    // An animation that has started since is left alone.
    if (DisplayComponent* display = entity.Get<DisplayComponent>();
        display && display->GetCurrentAnimName() == animation)
        display->PlayLoop();
}

}  // namespace halcyon
