/*
 * Shows a throw at a catchable monster and, over MVP pets, a panel while their window for catching
 * is open. UpdateServerInfo starts a throw: it sets m_WaitSeconds, and a timed call plays the
 * ball's effect. Until OnTick has run that wait down, UpdateVisible leaves the marker alone; after
 * that OnTick brings m_IsShow into line with IsShow. InitWithMonsterStaticID has to come before
 * the first use, because Init finds the pet row through the row stored there and disables the
 * component when there is none.
 */
#include "game/play/battle/CapturePetComponent.h"

#include <algorithm>
#include <utility>

#include "assets/facade/SimplePools.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/BattleTables.h"
#include "config/catalogue/CharacterTables.h"
#include "config/catalogue/SettingTables.h"
#include "config/table/ScriptRows.h"
#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"
#include "framework/events/EventIds.h"
#include "framework/time/TimeUtil.h"
#include "game/play/entity/Anchor.h"
#include "game/play/entity/MonsterType.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/WorldManager.h"
#include "scripted/LuaScriptManager.h"
#include "scripted/windows/XLuaComponent.h"
#include "ui/hud/SimplePoolManager.h"

namespace halcyon {
namespace {

constexpr int kCaptureItemType = 2, kFoodSubType = 8, kBallSubType = 9;
// The flight is shorter than both waits, so the effect starts before the marker may change again.
constexpr float kBallFlightSeconds = 0.26f, kSuccessSeconds = 0.93f, kFailureSeconds = 0.58f;
constexpr float kBallScaleBySize[] = {0.6f, 1, 1.2f};
constexpr float kPanelAboveHead = 0.5f;
constexpr const char* kPanel = "UI/Prefab/worldUI/UI_CaptureBossTime.prefab";
constexpr const char* kCaught = "Effect/CommonEffect/VFX_PetCatch_{0}_Success.prefab";
constexpr const char* kEscaped = "Effect/CommonEffect/VFX_PetCatch_{0}_Failed.prefab";

bool IsCaptureItem(const ItemCVO* item, int subType) {
    return item && item->ItemMainType == kCaptureItemType && item->ItemSubType == subType;
}

}  // namespace

CapturePetComponent::CapturePetComponent(GameEntity& entity) : Super(entity) {}
CapturePetComponent::~CapturePetComponent() = default;

// Does nothing once the pet row is known. The id -1 clears the row, which makes the next Init
// disable the component.
void CapturePetComponent::InitWithMonsterStaticID(int staticId) {
    if (!m_PetRow) m_Row = staticId == -1 ? nullptr : GetTable<FightObjectCTable>().getByID(staticId);
}

bool CapturePetComponent::Init() {
    if (IsRelease()) return false;
    if (m_PetRow) return true;
    m_PetRow = m_Row ? GetTable<PetCTable>().getByID(m_Row->petId) : nullptr;
    if (!m_PetRow) SetEnabled(false);
    return m_PetRow;
}

bool CapturePetComponent::IsMVPPet() const {
    return IsEnabled() && m_Row && m_Row->ObjectType == MonsterType::MvpPet;
}

// Ids below 1 and levels that use up no item give null, which IsCaptureItem takes as no match.
const ItemCVO* CapturePetComponent::GetItemCvoBySkillId(int skillId) const {
    const SkillLvCVO* level = skillId > 0 ? GetTable<SkillLvCTable>().getByID(skillId) : nullptr;
    if (!level || level->CastConsumeItem.empty() || !level->CastConsumeItem[0]) return nullptr;
    return GetTable<ItemCTable>().getByID(level->CastConsumeItem[0]->id);
}

bool CapturePetComponent::IsCaptureBallSkill(int skillId) const {
    return IsCaptureItem(GetItemCvoBySkillId(skillId), kBallSubType);
}

bool CapturePetComponent::IsCaptureFoodSkill(int skillId) const {
    return IsCaptureItem(GetItemCvoBySkillId(skillId), kFoodSubType);
}

// ---- Throws ----

void CapturePetComponent::UpdateServerInfo(bool isCaptured, std::int64_t overTime, int skillId) {
    if (!Init()) return;
    const ItemCVO* item = GetItemCvoBySkillId(skillId);
    const bool isBall = IsCaptureItem(item, kBallSubType);
    m_SelectSkillId = skillId;
    // A catch waits 0.93 s whatever was thrown, a ball that failed 0.58 s, and failed food 0 s, so
    // the latter plays no effect. A skill id below 1 means no wait at all.
    m_WaitSeconds = skillId < 1 ? 0 : isCaptured ? kSuccessSeconds : isBall ? kFailureSeconds : 0;
    m_IsCapture = isCaptured;
    // Both values are set together, because IsLocked needs both to be other than 0.
    if (overTime > 0) {
        m_OverTime = std::uint64_t(overTime);
        m_TotalTime = std::uint64_t(GetTable<PetBaseCTable>().getCatchMvpPetLastMills());
    }
    // With a wait set above, this only notes the new state, and the marker follows when the wait
    // is over. Without one it changes at once.
    SetVisibleByActive(!isCaptured);
    if (m_WaitSeconds <= 0) return;

    Listen(GlobalEventDefine::On_Leave_Scene, {this, &CapturePetComponent::OnLeaveScene});
    if (!item) return;
    // Noted already now, so that the effect has a place even if the monster is gone when the
    // flight ends.
    NotePlace();
    // One less than the quality goes into the path: a catch with quality 3 plays
    // VFX_PetCatch_2_Success.
    const std::string path = Format(isCaptured ? kCaught : kEscaped, item->ItemQuality - 1);
    m_BallFlight.Cancel();
    m_BallFlight = CallLater(kBallFlightSeconds, {this, [this, path] { PlayBall(path); }});
}

// Keeps the last known place when the monster is missing or released. Without a DisplayComponent,
// m_OverHead is simply the monster's position.
void CapturePetComponent::NotePlace() {
    const GameEntity* monster = FindEntity();
    if (!monster || monster->IsRelease()) return;
    m_Position = m_OverHead = monster->GetDisplayPosition();
    if (DisplayComponent* display = monster->Get<DisplayComponent>())
        m_OverHead += display->GetBonePosition(BoneEnum::OverHead_Static, true);
}

// m_PetRow is set here, because the call is started only by UpdateServerInfo, after Init has
// succeeded.
void CapturePetComponent::PlayBall(const std::string& path) {
    NotePlace();
    const GameEntity* player = Entities().GetMaster();
    // A monster at a smaller x than the player gets a negative x scale, which mirrors the effect.
    // Size 2 then gives (-1.2, 1.2, 1.2), and a size of 5 is clamped to the same entry.
    const bool isMirrored = player && m_Position.x < player->GetDisplayPosition().x;
    const float scale = kBallScaleBySize[std::clamp(m_PetRow->size, 0, 2)];
    const Ptr<XEffect> ball = EffectResFacade::CreateAutoDestroyEffect(path);
    ball->SetPosition(m_OverHead);
    ball->SetScale(isMirrored ? -scale : scale, scale, scale);
}

void CapturePetComponent::EndThrow() {
    m_WaitSeconds = 0;
    m_BallFlight.Cancel();
    HideMarker();
    if (IsRelease()) EndCalls();
}

void CapturePetComponent::OnRelease() {
    // The call runs after what is left of the wait: a catch with 0.4 s to go when the monster
    // leaves is ended 0.4 s later. Without a pet row neither throw nor marker can have started, so
    // nothing needs ending.
    if (IsLingering())  // the call keeps it
        CallLater(m_WaitSeconds, [self = Ptr(this)] { self->EndThrow(); });
    else if (m_PetRow)
        EndThrow();
}

// ---- The marker ----

void CapturePetComponent::SetSelected(bool isSelected, int skillId) {
    if (!IsEnabled() || !Init() || (isSelected == m_IsSelected && skillId == m_SelectSkillId)) return;
    m_IsSelected = isSelected;
    m_SelectSkillId = skillId;
    // Selecting shows the marker for a real skill or an open window. Deselecting keeps it only if
    // it was active and the window is still open.
    SetVisibleByActive(isSelected ? skillId > 0 || IsLocked() : m_IsActive && IsLocked());
}

// Leaves m_IsActive alone, so the marker returns by itself when the story flag is lifted.
void CapturePetComponent::SetVisibleByPlot(bool visible) {
    if (const GameEntity* monster = FindEntity()) monster->GetAnchor().Hide(Anchor::Story, !visible);
}

void CapturePetComponent::SetVisibleByActive(bool visible) {
    m_IsActive = visible;
    Wake();
    UpdateVisible();
}

bool CapturePetComponent::IsShow() const {
    const GameEntity* monster = FindEntity();
    return m_IsActive && monster && !(monster->GetAnchor().hidden & (Anchor::Unseen | Anchor::Story));
}

void CapturePetComponent::UpdateVisible() {
    if (m_WaitSeconds > 0 || !m_PetRow || IsRelease()) return;
    IsShow() ? ShowMarker() : HideMarker();
}

void CapturePetComponent::ShowMarker() {
    // Set before the test for an MVP pet, so for other pets it is true without a panel, and OnTick
    // still watches their window.
    m_IsShow = true;
    if (!IsMVPPet()) return;
    if (!m_Panel) m_Panel = SimplePoolManager::GetCapturePetPooledObject(kPanel);
    const Ref<SceneObject> panel = m_Panel ? m_Panel->GetGameObject() : nullptr;
    if (!panel) return;
    // Placed before it is activated, so that a pooled panel does not appear where it was last
    // used.
    PlacePanel();
    panel->SetActive(true);
    const Ref<XLuaComponent> script = panel->GetComponent<XLuaComponent>();
    const Ptr<ScriptTable> data = script ? LuaScriptManager::GetInstance()->NewTable() : nullptr;
    if (!data) return;
    data->Set("overTime", ToValue(m_OverTime));
    data->Set("petId", m_PetRow->key);
    script->SetData(ToValue(data));
}

void CapturePetComponent::HideMarker() {
    m_IsShow = false;
    // With -1 here, SetSelected does not take the next choice of the same skill for a repeat.
    m_SelectSkillId = -1;
    if (const Ptr<SimplePooledObject> panel = std::exchange(m_Panel, nullptr)) {
        // So that its script rests.
        if (const Ref<SceneObject> object = panel->GetGameObject()) object->SetActive(false);
        SimplePoolManager::ReleaseCapturePetPooldObject(panel);
    }
}

void CapturePetComponent::PlacePanel() {
    const Ref<SceneObject> panel = m_Panel ? m_Panel->GetGameObject() : nullptr;
    if (!panel) return;
    NotePlace();
    panel->GetTransform()->SetPosition(m_OverHead + Vector3(0, 0, kPanelAboveHead));
}

void CapturePetComponent::OnTick(float deltaTime) {
    if (m_WaitSeconds > 0) m_WaitSeconds -= deltaTime;
    // During a throw UpdateVisible returns at once, so a difference found here lasts until the
    // wait is over and is settled then.
    if (IsShow() != m_IsShow) UpdateVisible();
    // One that is active but hidden by its anchor keeps ticking, as this is how it notices that
    // the anchor shows again.
    if (!m_IsShow && !m_IsActive && m_WaitSeconds <= 0) Rest();
    if (!m_IsShow) return;
    PlacePanel();
    if (m_OverTime == 0 || m_OverTime < TimeUtil::GetServerTms()) {
        m_OverTime = m_TotalTime = 0;
        SetVisibleByActive(false);
    } else if (m_IsSelected && !WorldManager::GetInstance()->IsCapturePetState) {
        // Leaving the capture state drops the selection, but the marker stays while the window is
        // open.
        SetSelected(false, 0);
    }
}

HALCYON_DESCRIBE(CapturePetComponent) {
    using Self = CapturePetComponent;
    type.Constructor<GameEntity&>()
        .Constant("const_BossTimePrefab", kPanel)
        .Constant("const_Effect_Capture_Success", kCaught)
        .Constant("const_Effect_Capture_Fail", kEscaped)
        .Constant("const_UI_Offset_Hight", kPanelAboveHead)
        .Property("const_CaptureEffectScale",
                  [] { return std::vector(std::begin(kBallScaleBySize), std::end(kBallScaleBySize)); })
        .Method("InitWithMonsterStaticID", &Self::InitWithMonsterStaticID)
        .Method("UpdateServerInfo", &Self::UpdateServerInfo)
        .Method("SetSelected", &Self::SetSelected, 0)
        .Method("SetVisibleByPlot", &Self::SetVisibleByPlot)
        .Method("SetVisibleByActive", &Self::SetVisibleByActive)
        .Method("IsShow", &Self::IsShow)
        .Method("IsCapture", &Self::IsCapture)
        .Method("IsLocked", &Self::IsLocked)
        .Method("IsMVPPet", &Self::IsMVPPet)
        .Method("GetItemCvoBySkillId", &Self::GetItemCvoBySkillId)
        .Method("IsCaptureBallSkill", &Self::IsCaptureBallSkill)
        .Method("IsCaptureFoodSkill", &Self::IsCaptureFoodSkill);
}

}  // namespace halcyon
