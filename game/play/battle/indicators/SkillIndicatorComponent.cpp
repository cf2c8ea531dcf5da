/*
 * Runs the player's aim with a skill from opening to hiding. ShowIndicator stores the skill's rows
 * and range, fits the aid and the ring to them and aims at a default target. Later input enters
 * through SetDirectionOrAim, which keeps m_TargetDir as a share of the range. OnTick then moves
 * the aid and, for a locked target aimed by hand, looks for the target under the aim. Many
 * branches depend on m_Row, which changes only in ShowIndicator. Aids and rings are made on first
 * use and reused until OnRelease.
 */
#include "game/play/battle/indicators/SkillIndicatorComponent.h"

#include <cmath>
#include <utility>

#include "config/table/ScriptRows.h"
#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "framework/math/CoordinateUtil.h"
#include "framework/math/MathUtil.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/battle/CapturePetComponent.h"
#include "game/play/battle/FightUtil.h"
#include "game/play/battle/SkillRows.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/stage/avatar/AvatarUtil.h"
#include "game/stage/camera/CameraManager.h"

namespace halcyon {
namespace {

using Selection = SkillSelectionType;

constexpr double kJobRingSeconds = 5;
constexpr Color kValid{1, 1, 1, 1}, kInvalid{0.91f, 0.161f, 0.282f, 1};

Vector2 AtMostOne(Vector2 direction) {
    return direction.SquaredLength() > 1 ? direction.Normalized() : direction;
}

void SetRadius(Ref<Transform> ring, float radius) {
    if (ring) ring->SetLocalScale({radius, radius, radius});
}

void SetShown(Ref<Transform> ring, bool isShown) {
    if (ring) ring->GetObject()->SetActive(isShown);
}

}  // namespace

DisplayComponent& SkillIndicatorComponent::GetDisplay() const {
    return Need(GetEntity().Get<DisplayComponent>(), "the display of one who aims");
}

bool SkillIndicatorComponent::IsOfType(int selectionType) const {
    return m_Row && m_Row->IndicatorType == selectionType;
}

bool SkillIndicatorComponent::IsCatching() const {
    // m_Skill is set together with m_Row, so this may be asked only once there is a row.
    return m_Skill->SkillType == SkillType::Catch_Pets;
}

bool SkillIndicatorComponent::IsShowIndicator() const {
    // An attack skill opens without its aid unless it aims at an area; for a locked target, the
    // first hand aim brings the aid up.
    return m_Row && (!m_Row->IsAttack || IsOfType(Selection::Target_Area));
}

// ---- Opening and closing ----

void SkillIndicatorComponent::ShowIndicator(int skillId) {
    if (IsRelease()) return;
    // Looked up before anything changes, so an Error over a missing row leaves the present aim as
    // it was.
    const SkillRows rows = SkillRows::Of(skillId);
    // Must run while m_Row is still the old one: HideIndicator returns early for Self_Direction,
    // so a new row of that type would leave the old aid standing.
    if (m_IsShow) HideIndicator();
    m_SkillId = skillId;
    m_Skill = &rows.skill;
    m_Row = &rows.indicator;
    if (IsOfType(Selection::Self_Direction)) return;

    m_AttackRange =
        Need(GetEntity().Get<ActorSkillComponent>(), "the skills of one who aims").getAttackRange(*m_Row);
    SetIndicator();
    // Aims before the aid shows, so that it appears in place instead of gliding there.
    SetDefaultDirection();
    if (m_Aid && IsShowIndicator()) m_Aid->Show();
    if (m_Row->IsShowAttackRange) ShowSkillRange();
    m_IsShow = true;
}

void SkillIndicatorComponent::SetIndicator() {
    if (IsRelease() || !m_Row) return;
    Ptr<SkillIndicator>& aid = m_Aids[m_Row->IndicatorType];
    // A type without an aid leaves null here, and so in m_Aid. An aid made earlier is reused and
    // already hangs on its owner.
    if (!aid && (aid = IndicatorFactory::CreateIndicator(m_Row->IndicatorType))) aid->SetOwner(GetEntity());
    m_Aid = aid.Get();
    if (m_Aid) {
        m_Aid->SetRange(m_AttackRange, m_Row->getAreaRange());
        m_Aid->SetIndicatorId(m_Row->Key);
    }
    if (m_AttackRange <= 0) return;
    MakeRing(m_SkillRing);
    SetSkillRangeShare(IndicatorGrowth::GetStartShare(m_Row));
}

void SkillIndicatorComponent::HideIndicator() {
    if (IsOfType(Selection::Self_Direction)) return;
    m_IsShow = false;
    if (m_Aid) m_Aid->Hide();
    HideSkillRange();
    StopFillTimer();
    FightUtil::CancelIndicatorTarget();
}

void SkillIndicatorComponent::OnRelease() {
    StopFillTimer();
    m_IsShow = false;
    // m_Aid only borrows from m_Aids, so it is cleared before the aids go.
    m_Aid = nullptr;
    for (const auto& [type, aid] : std::exchange(m_Aids, {}))
        if (aid) aid->Release();
    for (Ref<Transform>* ring : {&m_SkillRing, &m_JobRing})
        if (const Ref<Transform> node = std::exchange(*ring, nullptr)) node->GetObject()->Destroy();
}

// ---- Aiming ----

void SkillIndicatorComponent::SetDefaultDirection() {
    if (IsRelease() || !m_Row) return;
    GameEntity& player = GetEntity();
    m_AttackTarget = !m_Aid         ? nullptr
                     : IsCatching() ? FightUtil::GetDefaultPetTarget(player, *m_Row)
                                    : FightUtil::GetIndicatorDefaultTarget(player, *m_Row);
    Vector2 aim = MathUtil::To2D(AvatarUtil::FacingDir2WorldDir(GetDisplay().GetFacingDir())).Normalized();
    if (const GameEntity* target = GetAttackTarget()) {
        const Vector2 way = MathUtil::To2D(target->GetDisplayPosition() - player.GetDisplayPosition());
        // With a range of 8, a target 4 away gives an aim of length 0.5, and one 12 away is cut
        // from 1.5 to 1.
        aim = m_AttackRange > 0 ? AtMostOne(way / m_AttackRange) : way.Normalized();
    }
    SetDirectionOrAim(aim, true, true);
}

void SkillIndicatorComponent::SetDirectionOrAim(Vector2 direction, bool worldSpace, bool isDefault) {
    if (IsRelease() || !m_Row || IsOfType(Selection::Self_Direction)) return;
    // A NaN would pass through AtMostOne, where its comparison is false, and spoil the aim that is
    // kept for the cast.
    if (!std::isfinite(direction.SquaredLength())) throw Error("The aim is not finite");
    const GameEntity& player = GetEntity();
    // Default aims pass through here as well, so confusion turns them round too, while
    // m_AttackTarget stays.
    if (const BuffComponent* buffs = player.Get<BuffComponent>(); buffs && buffs->isConfusion())
        direction = -direction;

    // A zero direction means the caster's own spot for an area; the other types need a heading and
    // keep their last one.
    if (Near(direction, Vector2())) {
        if (IsOfType(Selection::Target_Area)) m_TargetDir = {};
    } else if (const Ref<Camera> camera = CameraManager::GetInstance()->GetCamera(); camera && !worldSpace) {
        m_TargetDir = CoordinateUtil::DirectionFromCameraToWorldY(camera, AtMostOne(direction));
    } else {
        // A world direction keeps its length, so the caller has to limit it, as
        // SetDefaultDirection does. Without a camera, stick input lands here too.
        m_TargetDir = {direction.x, 0, direction.y};
    }
    if (m_Aid) m_Aid->SetAim(m_TargetDir, isDefault);

    m_IsAutoTarget = isDefault;
    if (!isDefault) {
        if (m_Aid && IsOfType(Selection::Locked_Target)) m_Aid->Show();
        ShowSkillRange();
    }
    // A cast in progress keeps its facing. AimAt gets the direction in the caller's space, with
    // its flag, but after confusion has turned it.
    if (const ActorSkillComponent* skills = player.Get<ActorSkillComponent>();
        m_Skill->ActionFollowRevolve && skills && !skills->IsCastingSkill())
        GetDisplay().AimAt(direction, worldSpace);
}

Vector3 SkillIndicatorComponent::GetTargetDir() const {
    // SetDirectionOrAim skips Self_Direction, so m_TargetDir may still hold an earlier skill's
    // aim; the owner's forward serves instead.
    if (IsOfType(Selection::Self_Direction)) return GetEntity().GetForward();
    return IsOfType(Selection::Self_Area) ? Vector3() : m_TargetDir * m_AttackRange;
}

void SkillIndicatorComponent::OnTick(float) {
    // The job ring keeps its own time and must be checked before the return below, as it can show
    // while no skill is being aimed.
    if (m_IsRangeShow && Clock::UnscaledTime() - m_ShowRangeTime > kJobRingSeconds) HideRange();
    if (!m_IsShow) return;
    if (m_Aid) m_Aid->Update();
    if (m_IsAutoTarget || !IsOfType(Selection::Locked_Target)) return;
    if (IsCatching())
        AimAtPet(GetTargetDir());
    else
        m_AttackTarget = FightUtil::ShowIndicatorTarget(GetTargetDir(), *m_Row);
}

void SkillIndicatorComponent::AimAtPet(Vector3 point) {
    GameEntity* candidate = FightUtil::ShowPetTarget(point, *m_Row);
    // The pet left behind is deselected before the new candidate is looked at, which becomes the
    // target only if its capture component is enabled.
    if (candidate != GetAttackTarget()) {
        if (auto* left = FindComponent<CapturePetComponent>(GetAttackTarget())) left->SetSelected(false, 0);
        m_AttackTarget = nullptr;
    }
    if (auto* capture = FindComponent<CapturePetComponent>(candidate); capture && capture->IsEnabled()) {
        capture->SetSelected(true, m_SkillId);
        m_AttackTarget = candidate;
    }
}

// ---- The rings ----

void SkillIndicatorComponent::MakeRing(Ref<Transform>& ring) {
    if (ring) return;
    ring = LoadIndicatorObject("Range");
    GetDisplay().HangFightPoint(ring);
}

void SkillIndicatorComponent::ShowSkillRange() {
    // The exchange comes last, so the flag is set only when there is a ring to show. While it is
    // set, further calls return, so the repeated calls from hand aiming do not restart the growth.
    if (m_AttackRange <= 0 || !m_SkillRing || std::exchange(m_IsSkillRangeShow, true)) return;
    SetShown(m_SkillRing, true);
    // An earlier aim may have left the ring red.
    SetEffective(true);
    m_Growth->Start(m_Row, {this, &SkillIndicatorComponent::SetSkillRangeShare});
}

void SkillIndicatorComponent::HideSkillRange() {
    m_IsSkillRangeShow = false;
    SetShown(m_SkillRing, false);
}

void SkillIndicatorComponent::SetSkillRangeShare(float share) {
    SetRadius(m_SkillRing, m_AttackRange * share);
}

void SkillIndicatorComponent::SetEffective(bool isValid) {
    if (IsOfType(Selection::Self_Direction) || m_AttackRange <= 0 || !m_SkillRing) return;
    for (const Ref<Renderer>& renderer : m_SkillRing->GetObject()->GetComponentsInChildren<Renderer>(true))
        if (const Ptr<Material> material = renderer->GetSharedMaterial())
            material->SetColor(Material::PropertyToID("_Color"), isValid ? kValid : kInvalid);
}

void SkillIndicatorComponent::ShowRange() {
    if (IsRelease()) return;
    MakeRing(m_JobRing);
    // Sizes the ring before it shows; with a job id of 0 it keeps the size it has.
    OnDisplayJobUpdate(GetDisplay().GetDisplayJobId());
    SetShown(m_JobRing, m_IsRangeShow = true);
    m_ShowRangeTime = Clock::UnscaledTime();
}

void SkillIndicatorComponent::HideRange() {
    SetShown(m_JobRing, m_IsRangeShow = false);
}

void SkillIndicatorComponent::OnDisplayJobUpdate(int jobId) {
    if (m_JobRing && jobId > 0) SetRadius(m_JobRing, FightUtil::GetJobAttackRange(jobId));
}

HALCYON_DESCRIBE(SkillIndicatorComponent) {
    using Self = SkillIndicatorComponent;
    type.Constructor<GameEntity&>()
        .Property("IndicatorCVO", &Self::IndicatorCVO)
        .Property("isShowing", &Self::isShowing)
        .Method("ShowIndicator", &Self::ShowIndicator)
        .Method("SetDirectionOrAim", &Self::SetDirectionOrAim, false, false)
        .Method("SetEffective", &Self::SetEffective)
        .Method("HideIndicator", &Self::HideIndicator)
        .Method("GetTargetDir", &Self::GetTargetDir)
        .Method("GetAttackTarget", &Self::GetAttackTarget)
        .Method("IsAutoTarget", &Self::IsAutoTarget)
        .Method("IsShowIndicator", &Self::IsShowIndicator)
        .Method("ShowRange", &Self::ShowRange)
        .Method("HideRange", &Self::HideRange)
        .Method("SetIndicator", &Self::SetIndicator)
        .Method("SetDefaultDirection", &Self::SetDefaultDirection)
        .Method("ShowSkillRange", &Self::ShowSkillRange)
        .Method("HideSkillRange", &Self::HideSkillRange)
        .Method("UpdateFill", &Self::UpdateFill, 0)
        .Method("StopFillTimer", &Self::StopFillTimer);
}

}  // namespace halcyon
