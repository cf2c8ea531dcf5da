/*
 * Shows and hides what a lasting buff looks and sounds like. OnAdd, OnRemove and the owner's
 * change of visibility end in SetInView, which calls Show or Hide when the state really changes.
 * BulletBuffEffect replaces both with a ring of orbs, which a repeating call turns around the
 * owner and OnMofify fits to the buff's layer. ChangeMaterial stands apart and loads a list of
 * materials by name.
 */
#include "game/play/battle/BuffEffect.h"

#include <algorithm>
#include <utility>

#include "assets/facade/ResFacade.h"
#include "config/catalogue/BattleTables.h"
#include "config/table/ConfigUtil.h"
#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Material.h"
#include "game/play/battle/BuffComponent.h"
#include "game/play/battle/SkillEffects.h"
#include "game/play/battle/bullets/BulletFactory.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/fx/XLineEffect.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/world/EntityModule.h"

namespace halcyon {

static constexpr float kAuraMargin = 0.5f, kOrbMargin = 1.5f;  // beyond the owner's radius
static constexpr float kOrbDegreesPerSecond = 50;

BuffEffect::BuffEffect(BuffEntity& buff) : m_Buff(&buff) {}
BuffEffect::~BuffEffect() = default;

// Null too once the buff is released, as that clears its owner and rows; the effect then has
// nothing to show.
GameEntity* BuffEffect::FindOwner() const {
    return m_Buff && m_Buff->GetSkillElementCvo() ? m_Buff->GetOwner() : nullptr;
}

void BuffEffect::OnAdd() {
    const auto* display = FindComponent<DisplayComponent>(FindOwner());
    SetInView(display && display->IsShow());
}

void BuffEffect::SetInView(bool isInView) {
    GameEntity* owner = FindOwner();
    const bool shows = isInView && owner;
    // The state is stored before Show runs: BulletBuffEffect's Show calls OnMofify, which makes no
    // orbs unless IsInView is already true.
    if (std::exchange(m_IsInView, shows) != shows) shows ? Show(*owner) : Hide();
}

void BuffEffect::Show(GameEntity& owner) {
    const SkillElementCVO& row = *m_Buff->GetSkillElementCvo();
    if (!TableUtil::isEmptyString(row.elementContinueEffect)) ShowAura(owner, row);
    if (!TableUtil::isEmptyString(row.elementLineEffect)) ShowLine(owner, row);
    if (BuffComponent* buffs = owner.Get<BuffComponent>();
        buffs && !TableUtil::isEmptyString(row.ElementShader))
        buffs->addBuffTexture(m_Buff.Get(), row.ElementShader);
    m_Sound.Play(owner, row.audioContinuou);
}

void BuffEffect::ShowAura(GameEntity& owner, const SkillElementCVO& row) {
    DisplayComponent* display = owner.Get<DisplayComponent>();
    m_Aura = CreateEffectOf(&owner, ElementEffectPath(row.elementContinueEffect), false);
    // A radius of 1 gives a scale of 1.5 on all three axes.
    if (row.isVolumeAdaptive)
        m_Aura->SetScale(Vector3(1, 1, 1) * (display->GetVolumeScaledRadius() + kAuraMargin));
    m_Aura->hangEffect(display);
}

void BuffEffect::ShowLine(GameEntity& owner, const SkillElementCVO& row) {
    GameEntity* source = Entities().GetEntity(m_Buff->GetBuffSourceId());
    // If the source cannot be found now, there is no line until the effect is next shown.
    if (!source) return;
    m_Line = EffectResFacade::CreateLineEffectAsync(ElementEffectPath(row.elementLineEffect), false);
    m_Line->SetEndPoint(source, &owner, source->GetDisplayPosition(), owner.GetDisplayPosition());
}

// The members are emptied before their effects are released, so a second Hide finds nothing to
// end. The owner is asked of the buff directly, not through FindOwner, so the picture goes even if
// the rows are missing.
void BuffEffect::Hide() {
    if (const Ptr<XEffect> aura = std::exchange(m_Aura, nullptr)) aura->Release();
    if (const Ptr<XLineEffect> line = std::exchange(m_Line, nullptr)) line->Release();
    m_Sound.Stop();
    if (!m_Buff) return;
    if (auto* buffs = FindComponent<BuffComponent>(m_Buff->GetOwner()))
        buffs->removeBuffTexture(m_Buff.Get());
}

// ---- Orbs ----

BulletBuffEffect::BulletBuffEffect(BuffEntity& buff) : Super(buff) {}
BulletBuffEffect::~BulletBuffEffect() = default;

void BulletBuffEffect::Show(GameEntity&) {
    OnMofify();
    CallRepeating(0, 0, {this, &BulletBuffEffect::OnUpdate});
}

void BulletBuffEffect::OnMofify() {
    GameEntity* owner = IsInView() ? FindOwner() : nullptr;
    if (!owner) return;
    const SkillElementCVO& row = *m_Buff->GetSkillElementCvo();
    // Layer 5 with a maxLayer of 3 gives 3 orbs, and a negative layer gives none. The level row is
    // there whenever FindOwner answers, since the buff finds its element row through it.
    const auto count =
        std::size_t(std::max(0, std::min(m_Buff->GetLayer(), m_Buff->GetSkillElementLvCvo()->maxLayer)));
    ReleaseOrbsBeyond(count);
    while (m_Orbs.size() < count)
        m_Orbs.push_back(BulletFactory::CreateElementBullet(*owner, GetOrbOffset(*owner, m_Orbs.size(), 0),
                                                            row.elementContinueEffect,
                                                            row.elementInstantEffect));
}

void BulletBuffEffect::Hide() {
    StopCalls();
    ReleaseOrbsBeyond(0);
}

// The last orb goes first, so the others keep their index and with it their place. A later
// OnMofify fills the gap again.
Ptr<ElementBullet> BulletBuffEffect::TakeOutBullet() {
    if (m_Orbs.empty()) return nullptr;
    const Ptr<ElementBullet> orb = m_Orbs.back();
    m_Orbs.pop_back();
    return orb;
}

void BulletBuffEffect::ReleaseOrbsBeyond(std::size_t count) {
    while (m_Orbs.size() > count)
        TakeOutBullet()->Release();
}

void BulletBuffEffect::OnUpdate() {
    const GameEntity* owner = FindOwner();
    // Hides the orbs, which also stops this repeating call.
    if (!owner) return OnRemove();
    m_Angle = WrapAngle(m_Angle + float(Clock::Step()) * kOrbDegreesPerSecond);
    for (std::size_t i = 0; i < m_Orbs.size(); ++i) {
        // Holding the orb, and reading the size anew each round, allows for a Tick that takes orbs
        // out of the list.
        const Ptr<ElementBullet> orb = m_Orbs[i];
        orb->SetBornOffset(GetOrbOffset(*owner, i, m_Angle));
        orb->Tick();
    }
}

// Places are shared out by maxLayer, not by the present count, so orbs keep their spacing as
// layers come and go: with a maxLayer of 3, index 1 stands at 120 degrees plus the turn. At least
// one place is assumed, which avoids a division by zero. An owner's radius of 1 puts them on a
// circle of 2.5.
Vector3 BulletBuffEffect::GetOrbOffset(const GameEntity& owner, std::size_t index, float turn) const {
    const DisplayComponent* display = owner.Get<DisplayComponent>();
    const float radius = (display ? display->GetVolumeScaledRadius() : 0) + kOrbMargin;
    const SkillElementLvCVO* level = m_Buff->GetSkillElementLvCvo();
    const float places = level ? float(std::max(level->maxLayer, 1)) : 1;
    return Quaternion::AngleAxis(float(index) * 360 / places + turn, {0, 1, 0}) * Vector3(radius, 0, 0);
}

// ---- ChangeMaterial ----

ChangeMaterial::ChangeMaterial() = default;
ChangeMaterial::~ChangeMaterial() = default;

void ChangeMaterial::UpdateMaterial(const std::vector<std::string>& names) {
    materialList.clear();
    for (const std::string& name : names)
        materialList.push_back(ResFacade::LoadMaterialByPath("FX/Buff/" + name + ".mat"));
}

// OnMofify is virtual, so a call through this entry reaches the version of the orbs too.
HALCYON_DESCRIBE(BuffEffect) {
    type.Constructor<BuffEntity&>()
        .Method("OnAdd", &BuffEffect::OnAdd)
        .Method("OnMofify", &BuffEffect::OnMofify)
        .Method("OnRemove", &BuffEffect::OnRemove);
}

HALCYON_DESCRIBE(BulletBuffEffect) {
    type.Constructor<BuffEntity&>().Method("TakeOutBullet", &BulletBuffEffect::TakeOutBullet);
}

HALCYON_DESCRIBE(ChangeMaterial) {
    type.Constructor<>()
        .Property("materialList", &ChangeMaterial::materialList)
        .Property("buffId", &ChangeMaterial::buffId)
        .Method("UpdateMaterial", &ChangeMaterial::UpdateMaterial);
    // Scripts call these, and nothing is to come of it.
    for (const char* name : {"SetInfo", "Reset", "AddObject", "RemoveObj"})
        type.Extension(name, [](ChangeMaterial&) {});
}

}  // namespace halcyon
