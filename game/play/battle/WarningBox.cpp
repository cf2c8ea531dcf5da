/*
 * Shows marks on the ground for a set time. WarningBoxFacade::Create reads the add-show row, has
 * WarningBox::New start the asynchronous load, sets the lifetime and keeps the mark in g_Warnings.
 * The facade's Tick counts the marks down and then drops the released ones from the list. A mark
 * can be released before its object arrives, so OnLoadComplete checks for that and hands a late
 * object back to the pool.
 */
#include "game/play/battle/WarningBox.h"

#include <utility>
#include <vector>

#include "config/ConfigFacade.h"
#include "config/catalogue/BattleTables.h"
#include "engine/animation/Animator.h"
#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "framework/modules/Need.h"
#include "game/play/battle/SkillEffects.h"
#include "game/play/battle/bullets/BulletType.h"
#include "game/play/fx/SceneRoot.h"

namespace halcyon {
namespace {

auto& g_Warnings = *new std::vector<Ptr<WarningBox>>;

constexpr struct {
    int addType;
    std::size_t parameter;  // that holds the milliseconds
} kDurations[] = {
    {BulletType::CircleWarning, 2},
    {BulletType::RectangleWarning, 3},
    {BulletType::FanWarning, 2},
    {BulletType::RandomCircleWarning, 2},
};

float GetSeconds(const SkillAddShowCVO& row) {
    // A CircleWarning row whose AddParameter[2] is 1500 gives 1.5 seconds. Another type, or a row
    // with too few parameters, gets 1 second.
    for (const auto& [addType, parameter] : kDurations)
        if (addType == row.AddType && parameter < row.AddParameter.size())
            return float(row.AddParameter[parameter]) / 1000;
    return 1;
}

/// About the vertical, also where the direction is straight back.
Quaternion TurnForwardOnto(Vector3 direction) {
    // Between exactly opposite directions the shortest turn has no single axis, so a half turn
    // about the vertical is fixed here.
    if (direction.x == 0 && direction.y == 0 && direction.z < 0) return Quaternion::Euler({0, 180, 0});
    return Quaternion::FromTo({0, 0, 1}, direction);
}

}  // namespace

Ptr<WarningBox> WarningBox::New(const std::string& resourcePath, Vector3 position, Quaternion rotation,
                                Vector3 scale, float actionRate) {
    const Ptr<WarningBox> warning = new WarningBox;
    warning->m_ResourcePath = resourcePath;
    warning->m_Position = position;
    warning->m_Rotation = rotation;
    warning->m_Scale = scale;
    warning->m_ActionRate = actionRate;
    // Last, since OnLoadComplete reads the fields set above.
    warning->Load();
    return warning;
}

void WarningBox::Load() {
    if (m_Display) return XLogger::LogError("Effect Have Been Downloaded");
    PoolManager::LoadGameObjectAsync(m_ResourcePath, {this, &WarningBox::OnLoadComplete});
}

void WarningBox::OnLoadComplete(Ref<SceneObject> object) {
    if (!object || object == m_Display.Get()) return;
    // Released while loading, or already holding another object: the newcomer goes straight back,
    // as nothing here would return it later.
    if (m_IsReleased || m_Display) return PoolManager::DestroyObject(object);
    m_Display = PoolLease(object);
    const Ref<Transform> place = object->GetTransform();
    place->SetParent(GetSceneRoot(SceneRoot::Effect), false);
    place->SetPosition(m_Position);
    place->SetRotation(m_Rotation);
    place->SetLocalScale(m_Scale);
    if (const Ref<Animator> animator = object->GetComponentInChildren<Animator>())
        animator->SetSpeed(m_ActionRate);
}

void WarningBox::SetTotalTime(float seconds) {
    m_LifeLeftTime = seconds;
    m_AutoDestroy = seconds > 0;
}

void WarningBox::Tick() {
    if (!m_AutoDestroy || m_IsReleased) return;
    // Time runs from SetTotalTime on, whether or not the object has loaded.
    m_LifeLeftTime -= float(Clock::Step());
    if (m_LifeLeftTime < 0) Release();
}

void WarningBox::Release() {
    m_IsReleased = true;
    m_Display.GiveBack();
}

Ptr<WarningBox> WarningBoxFacade::Create(int addShowId, Vector3 position, Vector3 direction, Vector3 scale) {
    const SkillAddShowCVO& row = Need(GetTable<SkillAddShowCTable>().getByID(addShowId), "the warning's row");
    const float seconds = GetSeconds(row);
    // 2 seconds play the one-second animation at speed 0.5. A time of 0 keeps speed 1 and avoids
    // the division, and the mark then stays until it is released or cleared.
    const Ptr<WarningBox> warning =
        WarningBox::New(SkillEffectPath(row.EffectName), position, TurnForwardOnto(direction), scale,
                        seconds > 0 ? 1 / seconds : 1);
    warning->SetTotalTime(seconds);
    g_Warnings.push_back(warning);
    return warning;
}

void WarningBoxFacade::Tick() {
    // The index and the copied Ptr hold up if a tick adds a mark and the vector moves its storage.
    for (std::size_t i = 0; i < g_Warnings.size(); ++i)
        Ptr<WarningBox>(g_Warnings[i])->Tick();
    std::erase_if(g_Warnings, [](const Ptr<WarningBox>& warning) { return warning->IsReleased(); });
}

void WarningBoxFacade::Clear() {
    for (const Ptr<WarningBox>& warning : std::exchange(g_Warnings, {}))
        warning->Release();
}

HALCYON_DESCRIBE(WarningBox) {
    type.Factory(&New)
        .Property("IsReleased", &WarningBox::IsReleased)
        .Method("Load", &WarningBox::Load)
        .Method("OnLoadComplete", &WarningBox::OnLoadComplete)
        .Method("SetTotalTime", &WarningBox::SetTotalTime)
        .Method("Tick", &WarningBox::Tick)
        .Method("Release", &WarningBox::Release);
}

HALCYON_DESCRIBE(WarningBoxFacade) {
    type.Method("Create", &Create).Method("Tick", &Tick).Method("Clear", &Clear);
}

}  // namespace halcyon
