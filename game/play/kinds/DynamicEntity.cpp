/*
 * Builds scene objects from their table rows, and simpler ones for stories from a look alone. For
 * a scene object, initWithConfig calls setDynamicObjectId, which looks up the row and its look,
 * hands the values to the components and ends in the idle state; only then is the object placed
 * and turned. Setting up can release the entity on the way, so the steps ask IsRelease again
 * before they go on. Objects of the replacement type also listen for changes of the own player's
 * shape and show or hide themselves accordingly.
 */
#include "game/play/kinds/DynamicEntity.h"

#include "config/ConfigFacade.h"
#include "config/catalogue/SceneTables.h"
#include "config/table/ConfigUtil.h"
#include "engine/object/ClassBuilder.h"
#include "framework/events/GlobalEventListener.h"
#include "game/play/entity/GameEntityType.h"
#include "game/play/fx/ActionAudioComponent.h"
#include "game/play/fx/AudioComponent.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/fx/XEffect.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/kinds/SceneDynamicObjectType.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/AirwWallComponent.h"
#include "game/play/parts/AutoPathComponent.h"
#include "game/play/parts/BeingInteractedComponent.h"
#include "game/play/parts/DynamicInteractableComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/parts/NpcStateComponent.h"
#include "game/play/parts/PlotStateComponent.h"
#include "game/play/parts/RangeTriggerComponent.h"
#include "game/play/parts/VehicleComponent.h"
#include "game/play/presentation/ActorDisplayComponent.h"
#include "game/play/presentation/NpcDisplayComponent.h"
#include "game/play/presentation/headup/DialogBubbleComponent.h"
#include "game/play/presentation/headup/HeadUIComponent.h"
#include "game/play/presentation/headup/NpcTitles.h"
#include "game/play/world/EntityModule.h"
#include "game/stage/avatar/AvatarUtil.h"
#include "ui/localization/LangOfCell.h"

namespace halcyon {

const int DynamicEntity::kEntityType = GameEntityType::DynamicEntity;
const int PlotDynamicEntity::kEntityType = GameEntityType::PlotDynamicEntity;

namespace {

constexpr float kWalkingSpeed = 2;
constexpr int kHidesFromReplacement = 3;  // a kind of behaviour

// Without a look the name is empty.
std::string NameOf(const DynamicObjectShowCVO* look) {
    return look ? LangOfCell(look->ObjectName) : std::string();
}

// The table gives two numbers for the ground, so {3, 7} becomes x 3 and z 7 with a height of 0.
Vector3 PlaceOf(const SceneDynamicObjectCVO& row) {
    return {row.Coordinate[0], 0, row.Coordinate[1]};
}

void InitFootsteps(GameEntity& entity, const DynamicObjectShowCVO* look) {
    // The component is optional here, and the look may be null.
    if (auto* sounds = entity.Get<NpcActionAudioComponent>()) sounds->InitWithDynamicObjectConfig(look);
}

}  // namespace

void DynamicEntity::OnInitComponents() {
    Add<NpcDisplayComponent>();
    Add<ActorStateComponent>();
    Add<RangeTriggerComponent>();
    Add<DynamicInteractableComponent>();
    Add<DialogBubbleComponent>();
    Add<AutoPathComponent>();
    Add<HeadUIComponent>();
    Add<NpcTitleComponent>();
    Add<PlotStateComponent>();
    Add<VehicleComponent>();
    Add<AirwWallComponent>();
    Add<SpecialEffectComponent>();
    Add<AudioComponent>();
    Add<NpcActionAudioComponent>();
    Add<NpcStateComponent>();
    Add<BeingInteractedComponent>();
}

void DynamicEntity::setDynamicObjectId(int id) {
    if (IsRelease()) return;
    // For the row that it had
    StopListening(GlobalEventDefine::On_Master_Change_Replacement);
    StopListening(GlobalEventDefine::On_Master_Enter_Scene);
    m_StaticId = id;
    m_CVO = GetTable<SceneDynamicObjectCTable>().getByID(id);
    const SceneDynamicObjectCVO& row = Need(m_CVO, "the scene object's row");
    m_DynamicObjectShowCVO = GetTable<DynamicObjectShowCTable>().getByID(row.ShowId);
    // The effect takes its place from the row, since the entity itself is placed only later, in
    // initWithConfig.
    if (m_DynamicObjectShowCVO && !TableUtil::isEmptyString(m_DynamicObjectShowCVO->ObjectBirthEffect))
        EffectResFacade::CreateAutoDestroyEffect(m_DynamicObjectShowCVO->ObjectBirthEffect)
            ->SetPosition(PlaceOf(row));
    initComponentConfig(row);
    if (row.Type != SceneDynamicObjectType::Replacement || IsRelease()) return;
    Listen(GlobalEventDefine::On_Master_Change_Replacement, {this, &DynamicEntity::OnReplacementChange});
    Listen(GlobalEventDefine::On_Master_Enter_Scene, {this, &DynamicEntity::OnReplacementChange});
    // The events tell of later changes only, so the present shape of the player is applied once by
    // hand.
    OnReplacementChange({});
}

void DynamicEntity::initComponentConfig(const SceneDynamicObjectCVO& row) {
    const bool isWall = row.Type == SceneDynamicObjectType::AirWall;
    // The name of the rest animation is set ahead of the look, so it is known by the time the
    // display starts on the model. Walls take it from another component than the rest.
    Get<NpcDisplayComponent>()->SetRest(isWall ? Get<AirwWallComponent>()->GetIdleName()
                                               : Get<NpcStateComponent>()->GetLoopName());
    Get<NpcDisplayComponent>()->SetNpcShowId(row.ShowId);
    if (IsRelease()) return;  // by one who heard of its model
    if (const auto vehicle = FindAnswer(Answer::Vehicle);
        vehicle && row.Type == SceneDynamicObjectType::StaticVehicle)
        Get<VehicleComponent>()->SetData(*vehicle);
    InitRangeTrigger(row);
    Get<NpcTitleComponent>()->UpdateObjectShowId(row.ShowId);

    // The state has to be set first: ShowRowLook does nothing unless the current state is the
    // row's default.
    Get<PlotStateComponent>()->SetState(row.DefaultState);
    ShowRowLook();

    if (row.Type == SceneDynamicObjectType::Trigger) Get<HeadUIComponent>()->SetEnabled(false);
    if (const auto wall = FindAnswer(Answer::AirWall); wall && isWall)
        Get<AirwWallComponent>()->SetData(*wall);
    InitFootsteps(*this, m_DynamicObjectShowCVO);
    ChangeState(EntityStateName::IdleState);
}

void DynamicEntity::ShowRowLook() {
    PlotStateComponent* look = Get<PlotStateComponent>();
    // Once the object is in another state, the look of the row no longer applies and must not
    // cover that state's own.
    if (!look || !m_CVO || look->GetState() != m_CVO->DefaultState) return;
    look->PlayEffect(m_CVO->StateEffect, false);
    // A rest animation of the display takes precedence over the one in the row.
    if (!Get<NpcDisplayComponent>()->HasRest()) look->PlayAnimation(m_CVO->StateAct, true, 0, 0);
}

void DynamicEntity::InitRangeTrigger(const SceneDynamicObjectCVO& row) {
    Get<RangeTriggerComponent>()->SetRange(row.BehaviorRadius, row.AnswerRadius);
    // Both kinds of portal are kept from responding on entry; all other types may.
    const bool isPortal =
        row.Type == SceneDynamicObjectType::Portal || row.Type == SceneDynamicObjectType::EndlessTowerPortal;
    Get<RangeTriggerComponent>()->SetCanResponseOnEnter(!isPortal);
}

// Gives the value of the first answer with this function and skips empty slots. The count is used
// as an argument here, not as an amount: an air wall answer with a count of 12 hands 12 to the
// wall component. The row must have been found before, as it is read without a check.
std::optional<int> DynamicEntity::FindAnswer(Answer function) const {
    for (const std::optional<IdCount>& answer : m_CVO->AnswerFunction)
        if (answer && answer->id == int(function)) return answer->count;
    return std::nullopt;
}

void DynamicEntity::initWithConfig(int id) {
    setDynamicObjectId(id);
    // Whoever heard of the new model may have released the entity, and then its components are not
    // to be used.
    if (IsRelease()) return;
    const auto facing = FacingDir(m_CVO->Direction);
    // The same facing goes to both parts: as a world direction to the movement, and as it stands
    // to the display.
    Get<MoveComponent>()->InitMoveData(PlaceOf(*m_CVO), AvatarUtil::FacingDir2WorldDir(facing),
                                       kWalkingSpeed);
    Get<DisplayComponent>()->ChangeFaceTo(facing);
}

/// Without a display it asks the own player's: he may also come anew, and in his own shape.
void DynamicEntity::OnReplacementChange(const Value& display) {
    const auto* player = display.As<ActorDisplayComponent>();
    if (!player) player = FindComponent<ActorDisplayComponent>(Entities().GetMaster());
    if (!player || !m_CVO) return;
    // Empty means that no behaviour speaks of replacements, and then the visibility is left alone.
    // Otherwise one match is enough to hide: with {3, 10} and {3, 20} a player in shape 20 hides
    // the object, and one in shape 5 shows it.
    std::optional<bool> isHidden;
    for (const auto& behaviour : m_CVO->BehaviorId)
        if (behaviour.size() >= 2 && behaviour[0] == kHidesFromReplacement)
            isHidden = isHidden.value_or(false) || behaviour[1] == player->GetReplacementId();
    if (isHidden) Get<DisplayComponent>()->SetVisibleByFunction(!*isHidden);
}

// Before a row is set, the id and the type are 0.
int DynamicEntity::GetShowId() const {
    return m_CVO ? m_CVO->ShowId : 0;
}
int DynamicEntity::GetNpcType() const {
    return m_CVO ? m_CVO->Type : 0;
}
std::string DynamicEntity::GetName() const {
    return NameOf(m_DynamicObjectShowCVO);
}

// ---- In a story -------------------------------------------------------------------------------------------

void PlotDynamicEntity::OnInitComponents() {
    Add<PlotDisplayComponent>();
    Add<ActorStateComponent>();
    Add<DialogBubbleComponent>();
    Add<AutoPathComponent>();
    Add<HeadUIComponent>();
    Add<PlotStateComponent>();
    Add<AudioComponent>();
    Add<NpcActionAudioComponent>();
}

// A story object has no scene row, so its look is all it is made from; place, range and answers
// are not set here. A look that is not in the table leaves the name empty, while the display still
// gets the id.
void PlotDynamicEntity::setObjectShowId(int showId) {
    m_ShowId = showId;
    m_DynamicObjectShowCVO = GetTable<DynamicObjectShowCTable>().getByID(showId);
    Get<PlotDisplayComponent>()->SetNpcShowId(showId);
    InitFootsteps(*this, m_DynamicObjectShowCVO);
    ChangeState(EntityStateName::IdleState);
}

std::string PlotDynamicEntity::GetName() const {
    return NameOf(m_DynamicObjectShowCVO);
}

HALCYON_DESCRIBE(DynamicEntity) {
    type.Factory(&MakeEntity<DynamicEntity>)
        .Property("ShowId", &DynamicEntity::GetShowId)
        .Property("NpcType", &DynamicEntity::GetNpcType)
        .Property("PlotStateComponent", &DynamicEntity::Get<PlotStateComponent>)
        .Method("setDynamicObjectId", &DynamicEntity::setDynamicObjectId)
        .Method("OnReplacementChange", &DynamicEntity::OnReplacementChange)
        .Method("initWithConfig", &DynamicEntity::initWithConfig);
}

// Both classes offer PlotStateComponent under the same name, so a story can address either kind
// alike.
HALCYON_DESCRIBE(PlotDynamicEntity) {
    type.Factory(&MakeEntity<PlotDynamicEntity>)
        .Property("ShowId", &PlotDynamicEntity::GetShowId)
        .Property("PlotStateComponent", &PlotDynamicEntity::Get<PlotStateComponent>)
        .Method("setObjectShowId", &PlotDynamicEntity::setObjectShowId);
}

}  // namespace halcyon
