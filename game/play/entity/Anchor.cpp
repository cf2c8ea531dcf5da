/*
 * Lends out anchors and takes them back for reuse. A lease takes one when it is made and returns
 * it when destroyed; hiding applies to all of them, lent or free.
 */
#include "game/play/entity/Anchor.h"

#include <deque>
#include <vector>

namespace halcyon {

namespace {

/// Never destroyed: the last entities may go after the program's end.
struct Anchors {
    // A deque, because growing at the end leaves references to its elements valid, and leases hold
    // such references.
    std::deque<Anchor> all;
    Anchor fresh;
    std::vector<Anchor*> free;
};
Anchors& GetAnchors() {
    static Anchors& anchors = *new Anchors;
    return anchors;
}

Anchor& Take() {
    Anchors& anchors = GetAnchors();
    if (anchors.free.empty()) return anchors.all.emplace_back(anchors.fresh);
    Anchor& anchor = *anchors.free.back();
    anchors.free.pop_back();
    // Wipes what the last lease left, but keeps the hiding now in force.
    return anchor = anchors.fresh;
}

}  // namespace

void Anchor::HideAll(Reason reason, bool isHidden) {
    // The pattern is hidden too, so that anchors taken later start out hidden for the same
    // reasons.
    GetAnchors().fresh.Hide(reason, isHidden);
    for (Anchor& anchor : GetAnchors().all)
        anchor.Hide(reason, isHidden);
}

AnchorLease::AnchorLease() : m_Anchor(Take()) {}
AnchorLease::~AnchorLease() {
    GetAnchors().free.push_back(&m_Anchor);
}

}  // namespace halcyon
