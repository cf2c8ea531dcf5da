#pragma once

#include <string>

#include "game/play/entity/GameEntity.h"

namespace halcyon {

/// Plays an animation of an entity once, then goes on: exactly once, when its time is over or something has
/// taken its place. The entity is held meanwhile, so this may outlast its release.
class PlayOnce {
public:
    /// One that is still under way is cancelled. Without such an animation, and so for an empty cell of a
    /// table, it goes on at once.
    void Play(GameEntity& entity, const std::string& animation, const Callback<void()>& then) {
        if (!TryPlay(entity, animation, then)) then();
    }
    /// The same, but a refusal is only answered.
    bool TryPlay(GameEntity& entity, const std::string& animation, const Callback<void()>& then);
    bool IsPlaying() const;
    void Finish();  ///< goes on now
    void Cancel();  ///< never goes on

private:
    struct Wait;
    Ref<Wait> m_Wait;
};

/// How most callers want an animation: from its start unless it plays already, over and over. What its shape
/// cannot do, an empty cell of a table, and an entity without a display are passed over.
void PlayLoop(GameEntity& entity, const std::string& animation);
/// For a state that is being left: unless something else has taken its place, the display chooses the next.
void EndLoop(GameEntity& entity, const std::string& animation);

}  // namespace halcyon
