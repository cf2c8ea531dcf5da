#pragma once

#include <string>

#include "game/play/entity/GameEntity.h"

namespace halcyon {

/// Plays an animation of an entity once, then goes on: exactly once, whatever becomes of the animation.
///
/// - refused: at once
/// - completed, replaced by another, or gone with its model: then
/// - on a model that reports no ends, or that stands still because nobody sees it: after the clip's length
///
/// The entity is held meanwhile, so this may outlast its release.
class PlayOnce {
public:
    /// One that is still under way is cancelled. An empty cell of a table counts as refused.
    void Play(GameEntity& entity, const std::string& animation, const Callback<void()>& then) {
        if (!TryPlay(entity, animation, then)) then();
    }
    /// The same, but a refusal is only answered.
    bool TryPlay(GameEntity& entity, const std::string& animation, const Callback<void()>& then);
    bool IsPlaying() const { return bool(m_Wait); }
    void Finish();  ///< goes on now
    void Cancel();  ///< never goes on

private:
    class Wait;
    Ref<Counted> m_Wait;  // the frame's list holds it
};

/// How most callers want an animation: from its start unless it plays already, over and over. An empty cell
/// of a table, and an entity without a display, are passed over.
void PlayLoop(GameEntity& entity, const std::string& animation);

}  // namespace halcyon
