#pragma once

#include "engine/core/Math.h"
#include "engine/object/Type.h"
#include "game/play/parts/WalkEnd.h"

namespace halcyon {

/// What the own player has set out for: a place, somebody, another scene, a blow. He has one errand at most,
/// whoever gave it to him. A new one ends the old one, and so does whoever stops him on the way.
///
/// It may outlive his body, of which he gets a new one in each scene.
class Errand final : public Counted {
public:
    static Errand& Present();

    /// Answers its number. `walked` hears how each of its walks has ended; without, it ends with its walk.
    int Begin(WhenEnded ended, WhenEnded walked = {});
    void WalkTo(int errand, Vector3 place, int traversableTags = -1);  ///< nothing when it is over
    void End(WalkEnd how);  ///< he still walks to the point that he was heading for
    void Halt();            ///< he stands, and it ends

    int GetNumber() const { return m_Now.number; }  ///< 0 for none
    bool IsUnderWay() const { return m_Now.number; }
    bool IsUnderWay(int errand) const { return errand && errand == m_Now.number; }

private:
    struct Order {
        int number = 0;  // 0 for none
        WhenEnded ended, walked;
        int walk = 0;
    };
    void Replace(Order next, WalkEnd how);
    void OnWalkEnded(int walk, WalkEnd how);

    Order m_Now;
    int m_Count = 0;
};

}  // namespace halcyon
