#pragma once

#include <optional>
#include <vector>

#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/parts/WalkEnd.h"

namespace halcyon {

/// Sends its entity along a path: the walk itself is that of the MoveComponent, and for the own player an
/// errand as well (world/Errand.h).
class AutoPathComponent final : public AbstractEntityComponent {
    HALCYON_PART(AutoPathComponent, AbstractEntityComponent)
public:
    using Super::Super;

    /// In place of the present walk. Tags below 1 stand for those that the map allows.
    void WalkTo(Vector3 target, WhenEnded ended, int traversableTags = -1);

    // The same for scripts. With `callInterrupt` the walk that this ends reports AutoPathCode.Interrupt, else
    // nothing. One that is there already hears of it at once, all others at the end of a frame.
    void AutoPath(Vector3 target, int traversableTags, AutoPathCallback onComplete, bool callInterrupt);
    void StopAutoPath(bool callInterrupt);

    bool IsAutoPath() const;
    bool CanInterrupt() const;  ///< not in the first moments of a pursuit
    std::optional<std::vector<Vector3>> GetPath() const;

private:
    void End(WalkEnd how);  ///< it still walks to the point that it was heading for
};

}  // namespace halcyon
