#pragma once

#include "engine/core/Math.h"

namespace halcyon {

/// Where a figure stands, and what keeps from view all that floats at it: its title, its icon, its bubble
/// (presentation/headup/FloatingComponent.h). The anchors of all figures lie side by side in memory, for
/// walks over a crowd.
struct Anchor {
    enum Reason : unsigned { Unseen = 1, Story = 2, Riding = 4, Setting = 8 };

    void Hide(Reason reason, bool isHidden) { hidden = isHidden ? hidden | reason : hidden & ~reason; }
    static void HideAll(Reason reason, bool isHidden);  ///< also at those who come later

    Vector3 position;          ///< on the ground
    float height = 0;          ///< above it
    unsigned hidden = Unseen;  ///< all reasons that hold; each thing heeds some of them
};

/// A fresh anchor, which stays in its place until the lease ends.
class AnchorLease {
public:
    AnchorLease();
    ~AnchorLease();
    AnchorLease(const AnchorLease&) = delete;
    AnchorLease& operator=(const AnchorLease&) = delete;

    Anchor& operator*() const { return m_Anchor; }
    Anchor* operator->() const { return &m_Anchor; }

private:
    Anchor& m_Anchor;
};

}  // namespace halcyon
