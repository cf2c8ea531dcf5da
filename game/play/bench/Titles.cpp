/*
 * Measures the placing of 200 titles whose figures have all moved. It opens the sample content,
 * builds a HUD whose containers are its own transform, and gives each entity a title by hand. Some
 * frames run unmeasured until the titles are there; then each pass moves all figures and places
 * everything once.
 */
#include "assets/load/XResourceLoader.h"
#include "assets/store/VersionManager.h"
#include "engine/core/Clock.h"
#include "engine/core/bench/Measure.h"
#include "engine/scene/World.h"
#include "engine/ui/RectTransform.h"
#include "framework/modules/ModuleManager.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/presentation/headup/FighterTitles.h"
#include "game/play/tests/SampleContent.h"
#include "game/play/world/EntityModule.h"
#include "ui/hud/UIRoot.h"

namespace halcyon {
namespace {

/// All of them have moved since the last frame.
void TitlesPlace200(benchmark::State& state) {
    ModuleManager::OfGame().Add<EntityModule>();
    test::OpenSampleContent();
    VersionManager::GetInstance()->InitAppBundleMap();
    XResourceLoader::ServeAll();
    const Ref<UIRoot> hud = SceneObject::New("Hud", TypeOf<RectTransform>())->AddComponent<UIRoot>();
    // Both kinds of child land under one transform, so a single count below covers them.
    hud->m_ActorTitleContainer = hud->m_TextContainer = hud->GetTransform();

    std::vector<MoveComponent*> figures;
    for (EntityId id = 2; figures.size() < 200; ++id) {
        const Ptr<GameEntity> entity = MakeEntity<GameEntity>(id);
        const Ptr<ActorTitleComponent> title = Make<ActorTitleComponent>(*entity);
        entity->AddComponent(ComponentDefine::TitleComponent, *title);
        // AddComponent only stores the component and runs none of its hooks, so OnAdd has to be
        // set off here.
        title->Add();
        title->SetVisibleByActor(true);
        title->SetVisibleBySetting(true);
        figures.push_back(entity->Get<MoveComponent>());
        Entities().AddEntity(*entity);
    }
    for (int frame = 0; frame < 20; ++frame) {  // a few come in each
        Clock::Advance(0.02);
        FloatingComponent::PlaceAll();
    }
    // 200 figures with two children each. With fewer, the passes would measure titles that are not
    // there.
    if (hud->GetTransform()->GetChildCount() != 400) state.SkipWithError("The titles do not show");
    float x = 0;
    Measure(state, [&] {
        // Goes 1, 0, 1, so each pass gives every figure a position other than its last.
        x = 1 - x;
        for (MoveComponent* figure : figures)
            figure->UpdatePositionInfo({x, 0, 0});
        FloatingComponent::PlaceAll();
    });

    // The entities are released while their module is still registered, and the graveyard is
    // emptied after the world, before the module goes.
    Entities().RemoveAllActor();
    World::Clear();
    Graveyard::Empty();
    ModuleManager::OfGame().Remove<EntityModule>();
}
BENCHMARK(TitlesPlace200)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace halcyon
