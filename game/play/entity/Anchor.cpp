#include "game/play/entity/Anchor.h"

#include <deque>
#include <vector>

namespace halcyon {

namespace {

/// Never destroyed: the last entities may go after the program's end.
struct Anchors {
    std::deque<Anchor> all;
    std::vector<Anchor*> free;
};
Anchors& GetAnchors() {
    static Anchors& anchors = *new Anchors;
    return anchors;
}

Anchor& Take() {
    Anchors& anchors = GetAnchors();
    if (anchors.free.empty()) return anchors.all.emplace_back();
    Anchor& anchor = *anchors.free.back();
    anchors.free.pop_back();
    return anchor = {};
}

}  // namespace

AnchorLease::AnchorLease() : m_Anchor(Take()) {}
AnchorLease::~AnchorLease() {
    GetAnchors().free.push_back(&m_Anchor);
}

}  // namespace halcyon
