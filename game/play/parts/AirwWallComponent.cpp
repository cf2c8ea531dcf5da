/*
 * Shows a wall opening and closing with a motion that leads from one idle loop to the other.
 * SetData binds the row, signs up with the scene module and takes the first state from there. Open
 * and Close change the state at once, while the loop follows when the motion has ended. An open
 * wall whose row lets it disappear gets no loop but a flag that asks for its removal.
 */
#include "game/play/parts/AirwWallComponent.h"

#include "config/ConfigFacade.h"
#include "config/catalogue/SceneTables.h"
#include "config/table/ConfigUtil.h"
#include "engine/object/ClassBuilder.h"
#include "framework/modules/ModuleManager.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/fx/XEffect.h"
#include "game/play/presentation/ObjectDisplayComponent.h"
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
    const auto scene = Module<SceneModule>();
    if (scene) scene->AddAirWall(*this);
    // Without a scene module the wall starts closed.
    SetOpen(scene && scene->IsWallOpen(GetWallTag()));
    UpdateLook();
}

void AirwWallComponent::SetOpen(bool isOpen) {
    m_IsOpen = isOpen;
    // The rest animation changes along with the state, before any motion, so that UpdateLook gets
    // a fitting idle name from the display.
    if (auto* display = GetEntity().Get<ObjectDisplayComponent>()) display->SetRest(GetIdleName());
}

int AirwWallComponent::GetWallTag() const {
    return m_AirWallCVO ? m_AirWallCVO->airWallTag : -1;
}

void AirwWallComponent::UpdateLook() {
    m_NeedRemove = m_AirWallCVO && m_IsOpen && m_AirWallCVO->disappearOnOpen;
    const DisplayComponent* display = GetEntity().Get<DisplayComponent>();
    if (display && m_AirWallCVO && !m_NeedRemove) PlayLoop(GetEntity(), display->GetIdleName());
}

void AirwWallComponent::Open() {
    // A closing still under way would otherwise call UpdateLook at its end, with the wall already
    // counted as open, and could ask for removal in the middle of the opening.
    m_Motion.Cancel();
    SetOpen(true);
    if (!m_AirWallCVO || IsRelease()) return;
    GameEntity& entity = GetEntity();
    if (!TableUtil::isEmptyString(m_AirWallCVO->airWallDisappearEffect))
        EffectResFacade::CreateAutoDestroyEffect(m_AirWallCVO->airWallDisappearEffect)
            ->SetPosition(entity.GetDisplayPosition());
    const DisplayComponent* display = entity.Get<DisplayComponent>();
    // A wall that is hidden, or cannot play the motion, goes straight to its final look.
    if (display && display->IsShow() &&
        m_Motion.TryPlay(entity, kOpening, {this, &AirwWallComponent::OnOpened}))
        return;
    UpdateLook();  // the caller is still walking the walls, and looks for those to remove afterwards
}

void AirwWallComponent::OnOpened() {
    UpdateLook();
    // The motion ends after the caller's walk over the walls, so the scene module has to be asked
    // to look again.
    if (const auto scene = Module<SceneModule>()) scene->CheckWallRemove();
}

void AirwWallComponent::Close() {
    SetOpen(false);
    // Taken back at once, so that a wall which closes again before its removal no longer asks for
    // it.
    m_NeedRemove = false;
    if (m_AirWallCVO && !IsRelease())
        m_Motion.Play(GetEntity(), kClosing, {this, &AirwWallComponent::UpdateLook});
}

void AirwWallComponent::OnRelease() {
    m_Motion.Cancel();
    // Only a wall with a row was ever signed up, so only such a wall signs off.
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
