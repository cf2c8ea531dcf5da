/*
 * Compares what the client shows with what a Crowd has told it. CheckCrowd() looks up each
 * member's entity by id, counts what is shown, moving or seen by a camera, and then holds the
 * counts against the shares that Crowd::Add() deals out. The first count that is out of its range
 * ends the check with an Error. Titles and damage numbers belong to no entity here; they are
 * counted as texts in the HUD's containers.
 */
#include "app/bench/CrowdCheck.h"

#include <algorithm>

#include "app/bench/Crowd.h"
#include "engine/core/Error.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/skeleton/SkeletonRenderer.h"
#include "engine/ui/TextGraphic.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/stage/avatar/baked/GPUAnimation.h"
#include "ui/hud/UIRoot.h"

namespace halcyon {
namespace {

constexpr int kMostOthers = 20;  // who have titles in the meadow anyway

// Both ends of the range are allowed. The message names only the lower one, even where more would
// do.
void Expect(const std::string& what, int found, int least, int most) {
    if (found < least || found > most)
        throw Error("The crowd has " + std::to_string(found) + " " + what + ", not " + std::to_string(least));
}

/// Whether a camera has seen a renderer on an object with that component.
template <class Part>
bool IsSeen(const GameEntity& entity) {
    // An entity without an actor counts as not seen, which is what a crowd out of view needs.
    const Ref<Transform> actor = entity.Get<DisplayComponent>()->GetActorRoot();
    return actor && std::ranges::any_of(actor->GetObject()->GetComponentsInChildren<Part>(),
                                        [](const Ref<Part>& part) {
                                            return part->template GetComponent<Renderer>()->WasSeen();
                                        });
}

int CountTexts(const Ref<Transform>& container, std::string_view name) {
    // Empty texts and those 1000 or more from the origin are left out, so labels that are kept but
    // not in use don't count.
    return int(std::ranges::count_if(
        container->GetObject()->GetComponentsInChildren<TextGraphic>(), [&](const Ref<TextGraphic>& text) {
            return text->GetObject()->GetName() == name && !text->GetText().empty() &&
                   text->GetTransform()->GetPosition().Length() < 1000;  // not parked
        }));
}

}  // namespace

void CheckCrowd(const Crowd& crowd, Sight sight) {
    const int size = int(crowd.GetMembers().size());
    int heroes = 0, monsters = 0, walkers = 0, auras = 0, shown = 0;
    for (const Crowd::Member& member : crowd.GetMembers()) {
        // The entity has to exist in every Sight, even where no figure of it is shown.
        const GameEntity& entity = Need(Entities().GetEntity(member.id), "one of the crowd");
        const AvatarSkinData* dress = entity.GatAvatarSkinData();
        // Skin data is asked for too, so a skeleton without a dress does not pass for a hero.
        heroes += dress && IsSeen<SkeletonRenderer>(entity);
        monsters += IsSeen<GPUAnimation>(entity);
        auras += IsSeen<ParticleSystem>(entity);
        walkers += entity.Get<MoveComponent>()->IsMoving();
        shown += entity.Get<DisplayComponent>()->IsShow();
    }
    const auto expect = [](const char* what, int found, int wanted) { Expect(what, found, wanted, wanted); };
    const int seen = sight == Sight::OnScreen ? size : 0;
    expect("figures near the player", shown, sight == Sight::OutOfView ? 0 : size);
    // Walkers are expected in every Sight, seen or not. The shares come out exactly only for a
    // size that is a multiple of ten: 1000 members give 400 walkers and, on the screen, 100 auras.
    expect("walkers", walkers, size * 4 / 10);
    const int dressed = int(std::ranges::count(crowd.GetMembers(), true, &Crowd::Member::isHero));
    expect("heroes on the screen", heroes, seen > 0 ? dressed : 0);
    expect("baked monsters on the screen", monsters, seen > 0 ? size - dressed : 0);
    expect("auras on the screen", auras, seen / 10);
    if (sight == Sight::BesideScreen) return;

    const Ref<UIRoot> hud = UIRoot::GetInstance();
    // Up to 20 titles more than the crowd's are accepted; out of view that means 0 to 20.
    Expect("titles", CountTexts(hud->m_TextContainer, "Name"), seen, seen + kMostOthers);
    // Each lasts about a second.
    const float hits = sight == Sight::OnScreen ? crowd.GetHitsPerSecond() : 0;
    // 100 members take 5 hits a second, so 3 to 7 numbers may be up. Out of view both ends are 0,
    // and a single one is an Error.
    Expect("numbers", CountTexts(hud->m_FloatDigitContainer, "Damage"), int(hits * 0.7f), int(hits * 1.5f));
}

}  // namespace halcyon
