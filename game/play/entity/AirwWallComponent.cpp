/*
 * Runs an air wall from its table row: it opens and closes with a motion, shows an idle loop
 * between, and tells when it wants to be removed. SetData comes first, as without a row the wall
 * has no tag and plays nothing. The scene module keeps the list of walls and knows which tags are
 * open; the wall enters itself there and leaves on release. Both motions end in UpdateLook, which
 * decides between idle loop and removal.
 */
#include "game/play/entity/AirwWallComponent.h"

#include "config/ConfigFacade.h"
#include "config/catalogue/SceneTables.h"
#include "config/table/ConfigUtil.h"
#include "engine/object/ClassBuilder.h"
#include "framework/modules/ModuleManager.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/fx/XEffect.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/world/SceneModule.h"

namespace halcyon {

namespace {

// Models name these by the state that they start from.
constexpr const char* kOpening = "Anim_closeCast";
constexpr const char* kClosing = "Anim_openCast";

}  // namespace

void AirwWallComponent::SetData(int wallId) {
    const AirWallCVO* row = GetTable<AirWallCTable>().getByID(wallId);
    if (!row || IsRelease()) return;
    m_AirWallCVO = row;
    if (const auto scene = Module<SceneModule>()) {
        scene->AddAirWall(*this);
        // A wall that arrives late takes over the state that the scene already has for its tag.
        m_IsOpen = scene->IsWallOpen(GetWallTag());
    }
    UpdateLook();
}

int AirwWallComponent::GetWallTag() const {
    return m_AirWallCVO ? m_AirWallCVO->airWallTag : -1;
}

void AirwWallComponent::UpdateLook() {
    // Only an open wall whose row says so asks for removal, and it then gets no idle loop. In all
    // other cases an earlier wish is taken back.
    m_NeedRemove = m_AirWallCVO && m_IsOpen && m_AirWallCVO->disappearOnOpen;
    if (m_AirWallCVO && !m_NeedRemove) PlayLoop(GetEntity(), GetIdleName());
}

void AirwWallComponent::Open() {
    // Kept even without a row, though SetData overwrites it when there is a scene.
    m_IsOpen = true;
    m_Motion.Cancel();
    if (!m_AirWallCVO || IsRelease()) return;
    GameEntity& entity = GetEntity();
    if (!TableUtil::isEmptyString(m_AirWallCVO->airWallDisappearEffect))
        EffectResFacade::CreateAutoDestroyEffect(m_AirWallCVO->airWallDisappearEffect)
            ->SetPosition(entity.GetDisplayPosition());
    // With a motion under way the look waits for OnOpened. A wall without a visible display, or
    // one whose motion does not start, takes its final look at once.
    const DisplayComponent* display = entity.Get<DisplayComponent>();
    if (display && display->IsShow() &&
        m_Motion.TryPlay(entity, kOpening, {this, &AirwWallComponent::OnOpened}))
        return;
    UpdateLook();  // the caller is still walking the walls, and looks for those to remove afterwards
}

void AirwWallComponent::OnOpened() {
    UpdateLook();
    // When the motion ends, nobody is walking the walls any more to look for removals, so the wall
    // asks for it.
    if (const auto scene = Module<SceneModule>()) scene->CheckWallRemove();
}

void AirwWallComponent::Close() {
    // A wish to be removed from an earlier opening ends here, before the closing motion starts.
    m_IsOpen = m_NeedRemove = false;
    if (m_AirWallCVO && !IsRelease())
        m_Motion.Play(GetEntity(), kClosing, {this, &AirwWallComponent::UpdateLook});
}

void AirwWallComponent::OnRelease() {
    m_Motion.Cancel();
    // Without a row the wall never entered the scene's list.
    if (const auto scene = m_AirWallCVO ? Module<SceneModule>() : nullptr) scene->RemoveAirWall(*this);
}

HALCYON_DESCRIBE(AirwWallComponent) {
    using Self = AirwWallComponent;
    type.Constructor<GameEntity&>()
        .Property("WallTag", &Self::GetWallTag)
        .Property("IsOpen", &Self::IsOpen)
        .Property("NeedRemove", &Self::NeedRemove)
        .Method("SetData", &Self::SetData)
        .Method("Open", &Self::Open)
        .Method("Close", &Self::Close)
        .Method("GetIdleName", &Self::GetIdleName);
}

}  // namespace halcyon
