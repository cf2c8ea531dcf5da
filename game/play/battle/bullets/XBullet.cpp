/*
 * Runs the life of a bullet's effect, from loading through ticking to one single end. Launch calls
 * loadEffect, which reaches OnLoadComplete either before New returns or later by callback; until
 * then Tick counts the time but leaves OnTick alone. The end may come from a derived OnTick, from
 * the time or from outside, and m_IsReleased lets only the first of them through.
 */
#include "game/play/battle/bullets/XBullet.h"

#include <utility>

#include "config/table/ConfigUtil.h"
#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/battle/SkillEffects.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/fx/SceneRoot.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/world/EntityModule.h"

namespace halcyon {

static constexpr float kLongestFlight = 60;
static constexpr float kLeastOffset = 0.1f;

XBullet::XBullet(Vector3 bornPos, Vector3 bornOffset, float totalTime, std::string effectName,
                 std::string disappearName, EntityId ownerId)
    : m_BornPos(bornPos),
      m_BornOffset(bornOffset),
      m_TotalTime(totalTime),
      m_DisappearName(std::move(disappearName)),
      m_OwnerId(ownerId),
      m_EffectName(std::move(effectName)) {}
XBullet::~XBullet() = default;

Ptr<XBullet> XBullet::New(Vector3 bornPos, Vector3 bornOffset, float totalTime, const std::string& effectName,
                          const std::string& disappearName, EntityId ownerId) {
    return Launch(new XBullet(bornPos, bornOffset, totalTime, effectName, disappearName, ownerId));
}

void XBullet::loadEffect() {
    const std::string path = SkillEffectPath(m_EffectName);
    if (Entities().IsMaster(m_OwnerId)) {
        m_Effect = EffectResFacade::CreateEffectSync(path, false);
        OnLoadComplete();
    } else {
        m_Effect = EffectResFacade::CreateNoneDestroyEffect(path, {this, &XBullet::OnLoadComplete});
    }
}

void XBullet::OnLoadComplete() {
    m_IsLoaded = true;
    // The effect's own length wins over the given one: 2 given and 3 in the effect makes 3.
    // Without a length in the effect, -1 becomes 60, while 0 stays and means no end. The time
    // already passed is kept.
    if (m_Effect->getTotalTime() > 0)
        m_TotalTime = m_Effect->getTotalTime();
    else if (m_TotalTime < 0)
        m_TotalTime = kLongestFlight;
    m_Effect->clearParticleSystem();
    m_Effect->SetParent(GetSceneRoot(SceneRoot::Effect));
    m_Effect->SetPosition(m_BornPos);
    SetScale(m_Scale);
}

// OnTick goes first, so the last frame is still placed. If it completes the bullet itself, the
// second Complete does nothing.
void XBullet::Tick() {
    if (m_IsReleased) return;
    m_PassTime += float(Clock::Step());
    if (m_IsLoaded) OnTick();
    if (m_TotalTime > 0 && m_PassTime >= m_TotalTime) Complete();
}

void XBullet::Complete() {
    if (m_IsReleased) return;
    if (!TableUtil::isEmptyString(m_DisappearName)) {
        const Ptr<XEffect> ending =
            CreateEffectOf(Entities().GetEntity(m_OwnerId), SkillEffectPath(m_DisappearName), true);
        ending->SetParent(GetSceneRoot(SceneRoot::Effect));
        // Read before Release gives the effect up; one that never loaded has only its born point.
        ending->SetPosition(m_IsLoaded ? m_Effect->GetPosition() : m_BornPos);
    }
    Release();
}

void XBullet::Release() {
    if (!std::exchange(m_IsReleased, true)) m_Effect->Release();
}

// Not clamped: 2.1 s of 2 give 1.05. Without an end it stays 0, which also avoids dividing by 0.
float XBullet::GetPercent() const {
    return m_TotalTime > 0 ? m_PassTime / m_TotalTime : 0;
}

void XBullet::SetScale(float scale) {
    m_Scale = scale;
    m_Effect->SetScale(scale, scale, scale);
}

GameEntity* XBullet::FindLiving(const Ref<GameEntity>& entity) {
    GameEntity* found = entity.Get();
    return found && !found->IsRelease() ? found : nullptr;
}

Vector3 XBullet::GetHangPoint(const GameEntity& caster) const {
    return DisplayComponent::Locate(caster, m_Effect->getHangBone());
}

Vector3 XBullet::getBonePos(GameEntity* caster, Vector3 target, Vector3 otherwise) const {
    if (!caster || caster->IsRelease()) return otherwise;
    const Vector3 bone = GetHangPoint(*caster);
    if (m_BornOffset.Length() <= kLeastOffset) return bone;
    // Starting from the x side on which the target lies keeps the turn within 90 degrees, so the
    // offset is not tipped upside down. A target straight along x leaves the offset as given.
    const Vector3 ahead(target.x > bone.x ? 1.0f : -1.0f, 0, 0);
    return bone + Quaternion::FromTo(ahead, target - bone) * m_BornOffset;
}

HALCYON_DESCRIBE(XBullet) {
    type.Factory(&New)
        .Property("BulletId", &XBullet::BulletId)
        .Property("IsReleased", &XBullet::IsReleased)
        .Method("Tick", &XBullet::Tick)
        .Method("Complete", &XBullet::Complete)
        .Method("Release", &XBullet::Release)
        .Method("GetPercent", &XBullet::GetPercent)
        .Method("SetScale", &XBullet::SetScale)
        .Method("getBonePos", &XBullet::getBonePos);
}

}  // namespace halcyon
