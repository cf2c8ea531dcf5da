/*
 * Draws the aiming aids of skills and, for a skill that charges, lets the reach grow over time.
 * The factory picks a kind by selection type, and its constructor loads hidden copies of its
 * templates. The caller then hangs them on an owner, sets ranges and row, aims, shows the aid and
 * calls Update each frame to glide toward the last aim. The row must be set before Show, since the
 * rectangle reads its charge from it there. The kinds differ mainly in what the two ranges scale.
 */
#include "game/play/battle/indicators/SkillIndicator.h"

#include <algorithm>
#include <string>
#include <utility>

#include "assets/facade/ResFacade.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/BattleTables.h"
#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "game/play/battle/SkillDefine.h"
#include "game/play/presentation/DisplayComponent.h"

namespace halcyon {
namespace {

constexpr float kFullPercent = 100'000;
constexpr float kGrowthInterval = 0.05f, kGlideSeconds = 0.05f;
constexpr Vector3 kAboveGround(0, 0.1f, 0);

// Gives every kind the same return type, the base pointer, so that one function pointer type in
// the table fits them all.
template <class Aid>
Ptr<SkillIndicator> MakeAid() {
    return Make<Aid>();
}

constexpr struct {
    int selectionType;
    Ptr<SkillIndicator> (*make)();
} kAids[] = {
    {SkillSelectionType::Locked_Target, MakeAid<TargetSkillIndicator>},
    {SkillSelectionType::Directional, MakeAid<RectSkillIndicator>},
    {SkillSelectionType::Fan, MakeAid<FanSkillIndicator>},
    {SkillSelectionType::Target_Area, MakeAid<AreaSkillIndicator>},
};

}  // namespace

Ref<Transform> LoadIndicatorObject(const char* name) {
    const std::string path = std::string("SkillIndicators/Indicator_") + name + ".prefab";
    SceneObject& object = Need(ResFacade::LoadGameObjectByPath(path).Get(), path);
    object.SetActive(false);
    return object.GetTransform();
}

Ptr<SkillIndicator> IndicatorFactory::CreateIndicator(int selectionType) {
    for (const auto& [type, make] : kAids)
        if (type == selectionType) return make();
    // A selection type outside the table gets no aid, so callers must expect null.
    return nullptr;
}

// ---- IndicatorGrowth ----

float IndicatorGrowth::GetStartShare(const SkillIndicatorCVO* row) {
    if (!row || !row->isCanFill()) return 1;
    // The row holds shares in thousandths of a percent: 40,000 gives 0.4. Without a fill time
    // nothing grows, so the final share holds from the start.
    return float(row->getFillTime() > 0 ? row->getFillMinPercent() : row->getFillMaxPercent()) / kFullPercent;
}

void IndicatorGrowth::Start(const SkillIndicatorCVO* row, Callback<void(float)> onGrown) {
    // Stopping first drops the old timer and callback, so a restart does not leave two running and
    // a skill that does not charge leaves none.
    Stop();
    if (!row || !row->isCanFill() || row->getFillTime() <= 0) return;
    m_Row = row;
    m_OnGrown = std::move(onGrown);
    m_StartTime = Clock::UnscaledTime();
    // The first call comes only after one interval, so the caller has to set the start share
    // itself, as RectSkillIndicator::Show does.
    CallRepeating(kGrowthInterval, kGrowthInterval, {this, &IndicatorGrowth::Update});
}

void IndicatorGrowth::Stop() {
    StopCalls();
    m_Row = nullptr;
    m_OnGrown = nullptr;
}

void IndicatorGrowth::Update() {
    if (!m_Row) return;
    // The callback may drop the last outside reference, so this one keeps the object alive until
    // the method ends.
    const Ptr<IndicatorGrowth> self = this;
    const float elapsed = float((Clock::UnscaledTime() - m_StartTime) * 1000 / m_Row->getFillTime());
    // The way leads toward 1, and the final share only cuts it off. From 0.4 over 2000 ms, one
    // second gives 0.7; with a final share of 0.6 that tells 0.6 and stops. Being unclamped, it
    // can also reach a final share above 1.
    const float share = LerpUnclamped(GetStartShare(m_Row), 1, elapsed);
    const float finalShare = float(m_Row->getFillMaxPercent()) / kFullPercent;
    m_OnGrown(std::min(share, finalShare));
    if (share >= finalShare) Stop();
}

// ---- SkillIndicator ----

SkillIndicator::SkillIndicator(const char* turning, const char* moving)
    : m_TurningName(turning), m_MovingName(moving) {
    Init();
}

void SkillIndicator::Init() {
    if (m_TurningName && !m_Turning) m_Turning = LoadIndicatorObject(m_TurningName);
    if (m_MovingName && !m_Moving) m_Moving = LoadIndicatorObject(m_MovingName);
}

void SkillIndicator::SetOwner(GameEntity& owner) {
    DisplayComponent& display = Need(owner.Get<DisplayComponent>(), "the display of an indicator's owner");
    display.HangFightPoint(m_Turning);
    display.HangFightPoint(m_Moving);
}

void SkillIndicator::SetIndicatorId(int id) {
    m_Row = GetTable<SkillIndicatorCTable>().getByID(id);
}

void SkillIndicator::SetRange(float attackRange, float areaRange) {
    m_AttackRange = attackRange;
    m_AreaRange = areaRange;
}

void SkillIndicator::SetAim(Vector3 direction, bool immediately) {
    // With a range of 8, a direction of (0, 0, 0.5) puts the point at (0, 0.1, 4).
    m_TargetArea = direction * m_AttackRange + kAboveGround;
    m_TargetRotation = Near(direction, {}) ? Quaternion() : Quaternion::Look(direction);
    if (immediately) Approach(1);
}

void SkillIndicator::Update() {
    // The damping starts at 0 on each call and only the velocity carries over, so the result is
    // the share of the remaining way to cover in this step.
    Approach(SmoothDamp(0.0f, 1.0f, m_Velocity, kGlideSeconds, float(Clock::Step())));
}

void SkillIndicator::Approach(float share) {
    if (m_Turning) m_Turning->SetRotation(Slerp(m_Turning->GetRotation(), m_TargetRotation, share));
    if (m_Moving) m_Moving->SetLocalPosition(Lerp(m_Moving->GetLocalPosition(), m_TargetArea, share));
}

void SkillIndicator::Show() {
    SetShown(true);
}

void SkillIndicator::Hide() {
    SetShown(false);
}

void SkillIndicator::SetShown(bool isShown) {
    for (const Ref<Transform>& object : {m_Turning, m_Moving})
        if (object) object->GetObject()->SetActive(isShown);
}

void SkillIndicator::Release() {
    // Hide is virtual, so a rectangle's growth stops here before its object is destroyed.
    Hide();
    // Goes by pointer because the members themselves must be emptied; a second Release then finds
    // nothing to destroy.
    for (Ref<Transform>* object : {&m_Turning, &m_Moving})
        if (const Ref<Transform> node = std::exchange(*object, nullptr)) node->GetObject()->Destroy();
}

void SkillIndicator::Scale(Ref<Transform> object, Vector3 scale) {
    if (object) object->SetLocalScale(scale);
}

// ---- The kinds ----

void TargetSkillIndicator::SetRange(float attackRange, float areaRange) {
    Super::SetRange(attackRange, areaRange);
    Scale(m_Turning, {attackRange, attackRange, attackRange});
}

void AreaSkillIndicator::SetRange(float attackRange, float areaRange) {
    Super::SetRange(attackRange, areaRange);
    Scale(m_Moving, {areaRange, areaRange, areaRange});
}

void RectSkillIndicator::SetRange(float attackRange, float areaRange) {
    Super::SetRange(attackRange, areaRange);
    SetLength(1);
}

void RectSkillIndicator::Show() {
    Super::Show();
    SetLength(IndicatorGrowth::GetStartShare(m_Row));
    m_Growth->Start(m_Row, {this, &RectSkillIndicator::SetLength});
}

void RectSkillIndicator::Hide() {
    Super::Hide();
    m_Growth->Stop();
}

void RectSkillIndicator::SetLength(float share) {
    Scale(m_Turning, {m_AreaRange, 1, m_AttackRange * share});
}

void FanSkillIndicator::SetRange(float attackRange, float areaRange) {
    Super::SetRange(attackRange, areaRange);
    Scale(m_Turning, {attackRange, attackRange, attackRange});
    SetFanIndicator(areaRange);
}

void FanSkillIndicator::SetFanIndicator(float angle) {
    if (!m_Turning) return;
    const auto part = [this](const char* name) -> Transform& {
        return Need(m_Turning->Find(name).Get(), name);
    };
    Renderer& fan = Need(part("Fan").GetComponent<Renderer>().Get(), "the fan's renderer");
    // The material takes the whole angle while each edge turns by half of it: 90 degrees puts the
    // edges at 45 and -45.
    Need(fan.GetSharedMaterial().Get(), "the fan's material")
        .SetFloat(Material::PropertyToID("_Rotation"), angle);
    part("RightEdge").SetLocalEulerAngles({0, angle / 2, 0});
    part("LeftEdge").SetLocalEulerAngles({0, -angle / 2, 0});
}

HALCYON_DESCRIBE(SkillIndicator) {
    using Self = SkillIndicator;
    // SetRange, Show and Hide are bound here once for all kinds, as a pointer to a virtual method
    // calls the object's own override.
    type.Constructor<>()
        .Method("Init", &Self::Init)
        .Method("SetOwner", &Self::SetOwner)
        .Method("SetIndicatorId", &Self::SetIndicatorId)
        .Method("SetRange", &Self::SetRange)
        .Method("SetAim", &Self::SetAim)
        .Method("Update", &Self::Update)
        .Method("Show", &Self::Show)
        .Method("Hide", &Self::Hide)
        .Method("Release", &Self::Release);
}
HALCYON_DESCRIBE(TargetSkillIndicator) {
    type.Constructor<>();
}
HALCYON_DESCRIBE(RectSkillIndicator) {
    type.Constructor<>();
}
HALCYON_DESCRIBE(FanSkillIndicator) {
    type.Constructor<>().Method("SetFanIndicator", &FanSkillIndicator::SetFanIndicator);
}
HALCYON_DESCRIBE(AreaSkillIndicator) {
    type.Constructor<>();
}
HALCYON_DESCRIBE(IndicatorFactory) {
    type.Method("CreateIndicator", &CreateIndicator);
}

}  // namespace halcyon
