/*
 * Keeps the player's one order in m_Now and exchanges it whenever an errand begins or ends.
 * Errands and walks draw their numbers from one counter, and a call or walk result with an
 * outdated number is dropped. Each ending passes through Replace, which breaks off the path and
 * then tells the giver.
 */
#include "game/play/world/Errand.h"

#include <utility>

#include "framework/modules/ModuleManager.h"
#include "game/play/parts/MasterMoveComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/InteractiveModule.h"

namespace halcyon {

Errand& Errand::Present() {
    // The handle is never destroyed, so it outlasts the other statics at exit.
    static const Ptr<Errand>& present = *new Ptr(Make<Errand>());
    return *present;
}

int Errand::Begin(WhenEnded ended, WhenEnded walked) {
    const int number = ++m_Count;
    Replace({number, std::move(ended), std::move(walked)}, WalkEnd::Replaced);
    return number;
}

void Errand::End(WalkEnd how) {
    Replace({}, how);
}

void Errand::Replace(Order next, WalkEnd how) {
    // Swapped before any callback runs, so an errand begun inside ended stays in m_Now.
    std::swap(m_Now, next);
    if (next.number == 0) return;
    if (const GameEntity* player = Entities().GetMaster()) player->Get<MoveComponent>()->LeavePath(how);
    next.ended(how);
    // On the way he was offered nothing.
    if (const auto triggers = Module<InteractiveModule>()) triggers->UpdateCurrentTrigger();
}

void Errand::Halt() {
    if (const GameEntity* player = Entities().GetMaster()) player->Get<MasterMoveComponent>()->Stand();
    End(WalkEnd::Stopped);
}

void Errand::WalkTo(int errand, Vector3 place, int traversableTags) {
    if (!IsUnderWay(errand)) return;
    // If Begin gave 1, this walk is 2 and the next 3; the end of walk 2 is then ignored.
    const int walk = m_Now.walk = ++m_Count;
    const GameEntity* player = Entities().GetMaster();
    if (!player) return OnWalkEnded(walk, WalkEnd::Gone);
    player->Get<MoveComponent>()->WalkPath(place, traversableTags,
                                           {this, [this, walk](WalkEnd how) { OnWalkEnded(walk, how); }});
}

void Errand::OnWalkEnded(int walk, WalkEnd how) {
    if (walk != m_Now.walk) return;  // he has turned elsewhere since
    // Copied, because the callback may replace m_Now while it runs.
    const WhenEnded walked = m_Now.walked;
    walked ? walked(how) : End(how);
}

}  // namespace halcyon
