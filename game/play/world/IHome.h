#pragma once

#include <optional>

#include "engine/core/Math.h"
#include "game/play/Forward.h"

namespace halcyon {

class GameBaseModule;
struct Gesture;

/// What the world needs of the player's home, which lies above it (game/home/).
class IHome {
public:
    static IHome* Get() { return s_Installed; }  ///< nothing without the module: callers skip their step
    static IHome* GetInHomeScene();              ///< nothing in any other scene

    virtual GameBaseModule& AsModule() = 0;  ///< whose events tell of it
    virtual bool IsEditMode() const = 0;
    virtual void OnTouchStart(Gesture touch) = 0;
    virtual void OnSwipeTerrain(Gesture step) = 0;
    virtual void OnTouchEnd(Gesture touch) = 0;
    virtual void OnClickTerrain(Vector3 point) = 0;
    virtual void Clear() = 0;

    virtual std::optional<Vector3> FindBuildingCenter(EntityId id) const = 0;
    /// Where to walk to for the nearest building of that kind.
    virtual std::optional<Vector3> FindBuildingFront(int buildingId) const = 0;

protected:
    ~IHome() { Uninstall(); }
    void Install() { s_Installed = this; }
    void Uninstall() {
        if (s_Installed == this) s_Installed = nullptr;
    }

private:
    static inline IHome* s_Installed = nullptr;
};

}  // namespace halcyon
