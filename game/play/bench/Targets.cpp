/*
 * Measures the search for the nearest target in a skill's indicator. The entity module and the
 * battle module are set up first, then a scanner is tied to the grid container, and one attacker
 * and 500 enemies are added. A check before the measuring makes sure that the search has the whole
 * crowd to go through and finds somebody.
 */
#include "config/catalogue/BattleTables.h"
#include "engine/core/bench/Measure.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/BattleModule.h"
#include "game/play/battle/FightUtil.h"
#include "game/play/bench/Registry.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/kinds/MonsterEntity.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/world/GridContainer.h"

namespace halcyon {
namespace {

/// All are enemies in view and in reach. A monster stands in for the own player, whose kind needs content.
void TargetSearch500(benchmark::State& state) {
    const Registry registry;
    ModuleManager::OfGame().Add<BattleModule>();
    const Ptr<AOIScanner> scanner = Make<AOIScanner>();
    scanner->SetGridContainer(Entities().GetGridContainer());
    Entities().GetGridContainer()->SetScanner(scanner);
    for (int i = 0; i <= 500; ++i) {
        const Ptr<GameEntity> entity = MakeEntity<MonsterEntity>(EntityId(i) + 1);
        // The first is the attacker with force 1, the other 500 share force 2.
        entity->forceId = i == 0 ? 1 : 2;
        if (i == 0) scanner->SetGridScanner(entity.Get());
        // 25 to a row, a quarter unit apart. The farthest from the attacker at 0, 0 is i = 499 at
        // x 6, z 4.75, about 7.7 away and so within the range of 10.
        entity->Get<MoveComponent>()->InitMoveData({float(i % 25) / 4, 0, float(i / 25) / 4}, {0, 0, 1}, 4);
        Entities().AddEntity(*entity);
    }
    const Ptr<SkillIndicatorCVO> row = Make<SkillIndicatorCVO>();
    row->TargetType = ListInt({2});
    row->SearchEnemyRange = 10;
    GameEntity& attacker = *Entities().GetMaster();
    int inView = 0;
    Entities().GetGridContainer()->LookAtAll([&](GameEntity&) { ++inView; });
    // 501 counts the attacker too. An empty search would be quick and its time would mean nothing.
    if (inView != 501 || !FightUtil::GetNearestTargetInIndicator(attacker, *row, true))
        state.SkipWithError("They are not all in view");
    Measure(state,
            [&] { benchmark::DoNotOptimize(FightUtil::GetNearestTargetInIndicator(attacker, *row, true)); });
    ModuleManager::OfGame().Remove<BattleModule>();
}
BENCHMARK(TargetSearch500)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace halcyon
