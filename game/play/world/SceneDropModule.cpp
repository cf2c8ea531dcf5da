/*
 * Creates drops from server messages or direct calls, shows them one after another and has them
 * picked up. Every new drop enters both the full list and the queue of those not yet shown. One
 * timer empties the queue, another picks up what has waited too long, and movement of the owner
 * can do so earlier. A repeating update drives the drops, releases the expired and is, besides
 * Clear, the only place where they leave the full list.
 */
#include "game/play/world/SceneDropModule.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <utility>

#include "api/client/message_id.pb.h"
#include "api/client/scene_aoi.pb.h"
#include "assets/facade/ResFacade.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/BattleTables.h"
#include "config/catalogue/SettingTables.h"
#include "engine/core/Random.h"
#include "engine/object/ClassBuilder.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/math/MathUtil.h"
#include "framework/time/TimeUtil.h"
#include "game/play/kinds/DynamicEntity.h"
#include "game/play/kinds/RoleEntity.h"
#include "game/play/parts/NpcStateComponent.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/world/EntityModule.h"
#include "scripted/messages/ConvertMessage.h"

namespace halcyon {

namespace {

constexpr float kShowSeconds = 0.01f;
constexpr std::int64_t kLifeMs = 15000;
constexpr float kSpreadBySize = 1.5f;

/// Signed: a server clock that is set back makes no drop ancient.
std::int64_t GetAgeMs(const DropItem& drop) {
    // A drop stamped 5000 and read at 4800 has the age -200, and so is neither overdue nor
    // expired.
    return std::int64_t(TimeUtil::GetServerTms() - drop.time);
}

// An unknown entity, or one without a display component, counts as not shown.
bool IsShown(EntityId id) {
    const GameEntity* entity = Entities().GetEntity(id);
    return entity && entity->Get<DisplayComponent>() && entity->Get<DisplayComponent>()->IsShow();
}

}  // namespace

void SceneDropModule::OnInit() {
    Listen(GlobalEventDefine::OnEntityMoving, {this, &SceneDropModule::OnEntityMoving});
    RegistMessage(api::client::TO_CLIENT_DROP_AOI_SHOW_NOTIFY, &SceneDropModule::OnDropAoiShowNotify);
    const Ptr<DataAsset> asset = ResFacade::LoadDataAssetByPath("DataAsset/SceneDropMoveData.asset");
    // If the asset is missing or of another type, the default move data stays.
    if (const auto data = asset.As<SceneDropMoveData>()) m_MoveData = data;
    CallRepeating(0, 0, {this, &SceneDropModule::TimerUpdate});
}

void SceneDropModule::Clear() {
    m_Showing.Cancel();
    m_PickingUp.Cancel();
    m_Unshown.clear();
    // The list is emptied before the first release, so a call back into the module finds no
    // half-cleared list.
    for (const Ptr<DropItem>& drop : std::exchange(m_Drops, {}))
        drop->Release();
}

// ---- Dropping ---------------------------------------------------------------------------------------------

void SceneDropModule::OnDropAoiShowNotify(const api::scene::DropAoiShowNotify& notify) {
    // A scene object drops when it is through with its change of state.
    const int objectId = notify.scenedynamicobjectid();
    GameEntity* source = objectId > 0 ? Entities().GetNpcByStaticId(objectId) : nullptr;
    auto* state = source && source->As<DynamicEntity>() ? source->Get<NpcStateComponent>() : nullptr;
    // The message is copied because it may be needed after this handler has returned. Without a
    // source that can hold it back, the loot drops at once.
    state ? state->AddDropAction(std::make_shared<const api::scene::DropAoiShowNotify>(notify))
          : CreateDropItemByNotify(notify);
}

void SceneDropModule::CreateDropItemByNotify(const api::scene::DropAoiShowNotify& notify) {
    // The message is flat: its y is the z of the world, and the height starts at 0.
    const Vector3 from{notify.pos_x(), 0, notify.pos_y()};
    const FightObjectCVO* monster =
        notify.monsterid() >= 1 ? GetTable<FightObjectCTable>().getByID(notify.monsterid()) : nullptr;
    // A monster of size 2 spreads its loot over a radius of 3. Without a monster or its row the
    // radius is 1.
    const float radius = monster ? kSpreadBySize * float(monster->Size) : 1;
    for (const auto& owner : notify.data()) {
        if (!IsShown(owner.uid())) continue;
        for (const auto& item : owner.drops()) {
            const Vector2 offset = randomDropPos(radius);
            Add(owner.uid(), item.id(), item.drop_num(), item.quality() ? item.quality() : 1, from,
                from + Vector3(offset.x, 0, offset.y))
                .DropBelongerName = owner.rolename();
        }
    }
    // Comes last because it shows the first drop at once, and by then the owner's name must be
    // set.
    StartTimers();
}

void SceneDropModule::CreateDropItem(EntityId owner, int itemId, int count, int quality, Vector3 from,
                                     Vector3 to) {
    if (!IsShown(owner)) return;
    Add(owner, itemId, count, quality, from, to);
    StartTimers();
}

Vector2 SceneDropModule::randomDropPos(float radius) const {
    // A radius of 0.4 is raised to 1. As the area is a square, a corner lies up to about 1.41
    // away.
    const float reach = std::max(radius, 1.0f);
    const float x = Random::Shared().Float(-reach, reach);
    return {x, Random::Shared().Float(-reach, reach)};
}

DropItem& SceneDropModule::Add(EntityId owner, int itemId, int count, int quality, Vector3 from, Vector3 to) {
    const Ptr<DropItem> drop = Make<DropItem>();
    drop->DropBelongerId = owner;
    drop->ItemId = itemId;
    drop->Count = count;
    drop->Quality = quality;
    drop->Pos = from;
    drop->DropPos = to;
    // Both the wait for the pick-up and the lifetime count from this stamp, not from the moment
    // the drop is shown.
    drop->time = TimeUtil::GetServerTms();
    drop->FirstFlyTime = m_MoveData->Duration;
    m_Drops.push_back(drop);
    m_Unshown.push_back(drop);
    return *drop;
}

void SceneDropModule::StartTimers() {
    if (m_Unshown.empty()) return;
    // A pending call is left alone: it belongs to older drops, which are due first, and it sets
    // the next one itself.
    if (!m_PickingUp.IsPending()) PickUpLater(GetTable<ItemBaseCTable>().GetDropItemFlyWaitTime());
    if (m_Showing.IsPending()) return;
    m_Showing = CallRepeating(kShowSeconds, kShowSeconds, {this, &SceneDropModule::ShowNext});
    // Three drops appear now and on the next two ticks; the third tick finds the queue empty and
    // cancels the timer.
    ShowNext();
}

void SceneDropModule::ShowNext() {
    if (m_Unshown.empty()) return m_Showing.Cancel();
    const Ptr<DropItem> drop = std::move(m_Unshown.front());
    m_Unshown.pop_front();
    drop->Show();
}

// ---- Picking up -------------------------------------------------------------------------------------------

void SceneDropModule::OnEntityMoving(const Value& entity) {
    if (m_Drops.empty()) return;
    const RoleEntity* role = entity.As<RoleEntity>();
    if (!role) return;
    const ItemBaseCTable& rules = GetTable<ItemBaseCTable>();
    const float contact = rules.GetDropItemRange(), away = rules.GetDropItemAutomaticRange();
    for (std::size_t i = 0; i < m_Drops.size(); ++i) {
        const Ptr<DropItem> drop = m_Drops[i];
        // Only the owner's drops count, and only once they are instantiated and no longer jumping.
        if (drop->DropBelongerId != role->GetId() || !drop->IsInstantiation || drop->IsJump()) continue;
        const float distance = MathUtil::SqrDistanceXZ(drop->DropPos, role->GetDisplayPosition());
        // The distance is already squared, so the limits are squared too. With ranges of 1 and 5,
        // a drop is taken up to 1 or from 25 on, and lies still in between.
        if (distance <= contact * contact || distance >= away * away) drop->PickUp();
    }
}

void SceneDropModule::PickUpLater(std::int64_t milliseconds) {
    m_PickingUp = CallLater(float(milliseconds) * 0.001f, {this, &SceneDropModule::PickUpOverdue});
}

void SceneDropModule::PickUpOverdue() {
    const int wait = GetTable<ItemBaseCTable>().GetDropItemFlyWaitTime();
    std::optional<std::int64_t> next;
    // Walks a copy, since a pick-up may change the list. With a wait of 3000 and ages of 3200 and
    // 1000, the first is picked up and the timer is set to 2000. Drops already moving or released
    // ask for no further call.
    for (const Ptr<DropItem>& drop : std::vector(m_Drops)) {
        if (const std::int64_t left = wait - GetAgeMs(*drop); left <= 0)
            drop->PickUp();
        else if (!drop->IsMove && !drop->IsRelease())
            next = std::min(left, next.value_or(left));
    }
    if (next) PickUpLater(*next);
}

void SceneDropModule::TimerUpdate() {
    for (std::size_t i = 0; i < m_Drops.size(); ++i) {
        const Ptr<DropItem> drop = m_Drops[i];
        drop->Update();
        if (GetAgeMs(*drop) >= kLifeMs) drop->Release();
    }
    // Erased only after the loop, so that no index shifts while drops are being updated.
    std::erase_if(m_Drops, [](const Ptr<DropItem>& drop) { return drop->IsRelease(); });
}

HALCYON_DESCRIBE(SceneDropModule) {
    using Self = SceneDropModule;
    type.Constructor<>()
        .Method("CreateDropItemByNotify", &Self::CreateDropItemByNotify)
        .Method("CreateDropItem", &Self::CreateDropItem)
        .Method("Clear", &Self::Clear)
        .Method("EvaluateX", &Self::EvaluateX)
        .Method("EvaluateY", &Self::EvaluateY)
        .Method("randomDropPos", &Self::randomDropPos);
}

}  // namespace halcyon
