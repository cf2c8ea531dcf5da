/*
 * Shows scene objects whose look follows a numbered state or a stage of progress. A share of
 * digging progress or hit points becomes a stage in GetStageOf; ChangeStage stores it and
 * ShowStage shows it, as a state number or, for crops, as a separate model. The show id has to
 * come first, because its row holds the number of stages. DelayToRemove moves to stage 0 and polls
 * until that change is over before it ends the display.
 */
#include "game/play/presentation/StateDisplays.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "config/catalogue/SceneTables.h"
#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "framework/log/XLogger.h"
#include "game/play/parts/HPComponent.h"
#include "game/play/parts/NpcStateComponent.h"
#include "game/stage/avatar/Plant.h"

namespace halcyon {

static constexpr float kRemovalCheckSeconds = 0.1f;
static constexpr float kWholeShare = 0.99999f;

// ---- The server's states ----

void CommonStateDisplayComponent::SetObjectShowId(int showId) {
    if (ChangeShowId(showId)) LoadAvatarObject();
}

void CommonStateDisplayComponent::SetObjectState(int state) {
    if (m_States) m_States.Get()->SetState(state);
}

int CommonStateDisplayComponent::GetObjectState() const {
    return m_States ? m_States.Get()->GetState() : -1;
}

// ---- Stages ----

bool StagedDisplayComponent::HasStages() const {
    // GetStageOf reads the row without a test, so its callers ask this first.
    return m_Row && m_Row->StateNum >= 1;
}

int StagedDisplayComponent::GetStageOf(float share, int highest) const {
    const float stage = std::ceil(float(m_Row->StateNum - 1) * share);
    return stage > 0 ? int(std::min(stage, float(highest))) : 0;
}

void StagedDisplayComponent::ChangeStage(int stage) {
    // One that lingers is on its way out, so its stage is neither stored nor shown.
    if (IsLingering() || std::exchange(m_Stage, stage) == stage) return;
    // A hidden object has just stored its stage; OnLoadComplete shows it when a model arrives.
    if (!IsShow()) return Reload();
    ShowStage();
    if (stage == 0) PlayDisappearEffect();
}

void StagedDisplayComponent::ShowStage() {
    if (m_States && m_Stage >= 0) m_States.Get()->SetState(m_Stage);
}

void StagedDisplayComponent::LoadAvatarObject() {
    if (m_Row) LoadShowModel(true);
}

void StagedDisplayComponent::OnLoadComplete() {
    // The qualified call stays with the version that merely sets the state; the one in
    // CollectionDisplayComponent can start another load.
    StagedDisplayComponent::ShowStage();
}

void StagedDisplayComponent::DelayToRemove() {
    if (IsRelease() || IsLingering()) return;
    // Lingering comes first, so that a second call and any later ChangeStage are turned away. For
    // the same reason m_Stage is set directly below.
    Linger();
    CallRepeating(kRemovalCheckSeconds, kRemovalCheckSeconds,
                  {this, &StagedDisplayComponent::EndAfterTransition});
    m_Stage = 0;
    ShowStage();
}

void StagedDisplayComponent::EndAfterTransition() {
    // Without an actor or a state component there is nothing to wait for, and the first check ends
    // it.
    if (m_Actor && m_States && m_States.Get()->IsChangeSatete()) return;
    End();
}

// ---- What is collected ----

bool CollectionDisplayComponent::IsCrop() const {
    return m_Row && !m_Row->DigSourceName.empty();
}

void CollectionDisplayComponent::SetObjectShowId(int showId) {
    // The condition is settled before a reload, and also when the id stays the same.
    CheckCondition();
    if (ChangeShowId(showId)) Reload();
}

void CollectionDisplayComponent::SetCollectionProgress(float share) {
    // The highest stage is StateNum - 1, so with 4 stages a full share gives 3.
    if (HasStages()) ChangeStage(GetStageOf(share, m_Row->StateNum - 1));
}

void CollectionDisplayComponent::LoadAvatarObject() {
    if (!IsCrop()) return Super::LoadAvatarObject();
    if (BeginLoad()) ShowStage();
}

void CollectionDisplayComponent::ShowStage() {
    if (!IsCrop()) return Super::ShowStage();
    // The list of models may be shorter than StateNum suggests; a stage outside it loads nothing.
    if (GetStage() < 0 || GetStage() >= int(m_Row->DigSourceName.size())) return;
    if (const Ref<Actor> actor = BeginLoad())
        actor->LoadOther("Home/Crops/" + m_Row->DigSourceName[GetStage()], WhenLoaded(), true);
}

void CollectionDisplayComponent::OnLoadComplete() {
    // A crop's model is its stage already, so no state has to be set.
    if (!IsCrop()) Super::OnLoadComplete();
}

void CollectionDisplayComponent::DelayToRemove() {
    // A crop has no change of state to wait for: the call is logged as an error and the crop is
    // not ended.
    if (!IsCrop()) return Super::DelayToRemove();
    if (!IsRelease()) XLogger::LogError(Format("{0}:{1}->不能延迟移除", GetEntity().GetId(), m_ShowId));
}

Vector3 CollectionDisplayComponent::GetBonePosition(BoneEnum bone, bool local) {
    // The node's local y is added to z: an entity at (10, 0, 4) with a node at (0.5, 1.2) gives
    // (10.5, 0, 5.2). If the node is missing, the start value is returned.
    Vector3 position = local ? Vector3() : GetPosition();
    if (const Ref<Transform> node =
            BoneNameUtil::IsBone(bone) ? FindChild(BoneNameUtil::getBoneName(bone)) : nullptr)
        position += Vector3(node->GetLocalPosition().x, 0, node->GetLocalPosition().y);
    return position;
}

bool CollectionDisplayComponent::PlayBody(const AnimationParam& request, bool isForced) {
    // A Plant on the model gets the animation as well, but the result is the base class's alone.
    if (const Ref<Plant> plant = m_Actor ? m_Actor->GetComponentOnModel<Plant>() : nullptr)
        plant->PlayAnimation(request.aniName, request.isLoop);
    return Super::PlayBody(request, isForced);
}

std::string CollectionDisplayComponent::GetIdleName() const {
    // A crop, or one without a row, goes straight to the plain idle, past the rules for story and
    // rest.
    return m_Row && !IsCrop() ? Super::GetIdleName() : DisplayComponent::GetIdleName();
}

// ---- What is protected ----

void BuildingNpcDisplayComponent::SetObjectShowId(int showId) {
    if (!ChangeShowId(showId)) return;
    // The stage is worked out from the new row before the reload, so that the model comes up with
    // it.
    OnHPChange();
    Reload();
    UpdateVisible();
}

void BuildingNpcDisplayComponent::OnHPChange() {
    const HPComponent& points = *GetEntity().Get<HPComponent>();
    if (points.GetMaxHp() <= 0 || !HasStages()) return;
    const float share = float(points.GetHp()) / float(points.GetMaxHp());
    // Full hit points have a stage of their own above the others. With a StateNum of 4, 100 of 100
    // gives 4, 99 gives 3, 1 gives 1 and 0 gives 0.
    ChangeStage(share >= kWholeShare ? m_Row->StateNum : GetStageOf(share, m_Row->StateNum));
}

HALCYON_DESCRIBE(CommonStateDisplayComponent) {
    using Self = CommonStateDisplayComponent;
    type.Constructor<GameEntity&>()
        .Method("SetObjectShowId", &Self::SetObjectShowId)
        .Method("SetObjectState", &Self::SetObjectState)
        .Method("GetObjectState", &Self::GetObjectState);
}

HALCYON_DESCRIBE(StagedDisplayComponent) {
    type.Property("m_ProgressState", &StagedDisplayComponent::GetStage)
        .Method("DelayToRemove", &StagedDisplayComponent::DelayToRemove);
}

HALCYON_DESCRIBE(CollectionDisplayComponent) {
    type.Constructor<GameEntity&>()
        .Method("SetObjectShowId", &CollectionDisplayComponent::SetObjectShowId)
        .Method("SetCollectionProgress", &CollectionDisplayComponent::SetCollectionProgress);
}

HALCYON_DESCRIBE(BuildingNpcDisplayComponent) {
    type.Constructor<GameEntity&>().Method("SetObjectShowId", &BuildingNpcDisplayComponent::SetObjectShowId);
}

}  // namespace halcyon
