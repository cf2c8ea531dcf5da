#pragma once

#include "engine/events/Gestures.h"
#include "framework/modules/TSingleton.h"

namespace halcyon {

/// What fingers do in the world, beside the windows. A tap on somebody selects him, one on a scene object
/// raises On_Select_Dynamic_Entity, one on the bare ground clears the selection.
class GameInputManager final : public TSingleton<GameInputManager> {
    HALCYON_CLASS(GameInputManager, Counted)
public:
    using Listener = Callback<void(Gesture)>;

    /// They hear of a tap after it has had its effect.
    void AddSimpleTapListener(Listener listener) { m_OnSimpleTap.Add(std::move(listener)); }
    void RemoveSimpleTapListener(const Listener& listener) { m_OnSimpleTap.Remove(listener); }
    int CountSimpleTapListeners() const { return m_OnSimpleTap.GetCount(); }

    CallbackChain<Gesture> EventOnSwipe;
    bool ForbidOperation = false;  ///< of skills; taps go on

private:
    void Init() override;
    void OnDestroy() override;
    void OnTap(Gesture tap);
    void OnTouchStart(Gesture touch);
    void OnSwipe(Gesture swipe);
    void OnTouchEnd(Gesture touch);

    CallbackChain<Gesture> m_OnSimpleTap;
};

}  // namespace halcyon
