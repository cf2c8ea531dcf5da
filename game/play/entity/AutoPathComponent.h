#pragma once

#include <optional>
#include <vector>

#include "game/play/entity/AbstractEntityComponent.h"

namespace halcyon {

/// How a walk has ended.
struct AutoPathResult {
    enum : int { Arrived = 0, NoPath = 1, Interrupted = 2 };
};
using AutoPathCallback = Callback<void(int result)>;

/// Has a path searched and walks it point by point. Every path reports at most once; the callback may start
/// the next one.
class AutoPathComponent final : public AbstractEntityComponent {
    HALCYON_PART(AutoPathComponent, AbstractEntityComponent)
public:
    using Super::Super;

    /// Ends a running path first, as StopAutoPath does. Tags below 1 stand for those that the map allows. One
    /// that is there already hears of it at once, all others at the end of a frame.
    void AutoPath(Vector3 target, int traversableTags, AutoPathCallback onComplete, bool callInterrupt);
    /// The entity still walks to the point that it was heading for.
    void StopAutoPath(bool callInterrupt);

    bool IsAutoPath() const { return m_AutoPath; }
    bool CanInterrupt() const;  ///< not in the first moments of a pursuit
    std::optional<std::vector<Vector3>> GetPath() const;

private:
    void OnAdd() override;
    void OnRelease() override { StopAutoPath(false); }

    void OnSearchComplete();
    bool OnPointReached();
    bool GoOn();
    void Complete();
    [[nodiscard]] AutoPathCallback End();

    bool m_AutoPath = false;
    Ref<PathSeeker> m_Seeker;
    AutoPathCallback m_OnComplete;
    int m_CompleteCoroutine = 0;
};

}  // namespace halcyon
