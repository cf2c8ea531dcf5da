/*
 * Looks up the scene object's row by its static id when the own player enters, then carries out
 * its behaviours in order as speech bubbles or plots, and finally tells the rest of the game by an
 * event.
 */
#include "game/play/parts/DynamicInteractableComponent.h"

#include "config/ConfigFacade.h"
#include "config/catalogue/SceneTables.h"
#include "engine/object/ClassBuilder.h"
#include "framework/events/GlobalEventListener.h"
#include "game/play/presentation/headup/DialogBubbleComponent.h"
#include "game/play/world/IPlotPlayer.h"
#include "scripted/ConditionFacade.h"
#include "ui/localization/LangFacade.h"

namespace halcyon {

namespace {

constexpr int kBubbleBehaviour = 1, kPlotBehaviour = 2;
constexpr float kBubbleSeconds = 3;

}  // namespace

void DynamicInteractableComponent::OnEntityEnter() {
    // While a plot is ending nothing is acted out and no event goes out either.
    if (const IPlotPlayer* plots = IPlotPlayer::Find(); plots && plots->IsEnding()) return;
    GameEntity& entity = GetEntity();
    const SceneDynamicObjectCVO* row = GetTable<SceneDynamicObjectCTable>().getByID(entity.GetStaticID());
    if (!row || row->BehaviorId.empty()) return;
    for (const auto& behaviour : row->BehaviorId) {  // its kind, an id, perhaps a condition
        // {1, 7} shows bubble 7 at once; {2, 5, 9} plays plot 5 only if condition 9 is fulfilled.
        // Entries without an id are passed over.
        if (behaviour.size() < 2 || (behaviour.size() > 2 && !ConditionFacade::isFit(behaviour[2]))) continue;
        if (behaviour[0] == kBubbleBehaviour) Say(behaviour[1]);
        if (behaviour[0] == kPlotBehaviour && IPlotPlayer::Find())
            IPlotPlayer::Find()->PlayPlot(behaviour[1]);
    }
    // Sent once per entry, even if conditions ruled out all behaviours.
    GlobalEventListener::DispatchEvent(GlobalEventDefine::On_Trigger_Npc_Behavior, &entity);
}

void DynamicInteractableComponent::Say(int bubbleId) const {
    const BubbleCVO* row = GetTable<BubbleCTable>().getByID(bubbleId);
    if (auto* bubble = GetEntity().Get<DialogBubbleComponent>(); bubble && row)
        bubble->ShowTextBubble(row->BubbleSource, LangFacade::GetLang(row->Dialogue), kBubbleSeconds, {},
                               false, 0);
}

HALCYON_DESCRIBE(DynamicInteractableComponent) {
    type.Constructor<GameEntity&>();
}

}  // namespace halcyon
