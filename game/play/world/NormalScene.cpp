#include "game/play/world/NormalScene.h"

#include <algorithm>
#include <utility>

#include "config/ConfigFacade.h"
#include "config/catalogue/SceneTables.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/modules/ModuleManager.h"
#include "framework/time/TimeFacade.h"
#include "game/play/battle/BattleEffect.h"
#include "game/play/battle/BattleModule.h"
#include "game/play/battle/WarningBox.h"
#include "game/play/battle/bullets/BulletManager.h"
#include "game/play/battle/digits/FloatDigitManager.h"
#include "game/play/entity/EntityAPI.h"
#include "game/play/entity/EntityModule.h"
#include "game/play/entity/SceneDynamicObjectType.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/kinds/DynamicEntity.h"
#include "game/play/world/AutoPathModule.h"
#include "game/play/world/Errand.h"
#include "game/play/world/GridContainer.h"
#include "game/play/world/IHome.h"
#include "game/play/world/IPlotPlayer.h"
#include "game/play/world/InteractiveModule.h"
#include "game/play/world/SceneDropModule.h"
#include "game/play/world/SceneModule.h"
#include "game/play/world/SelectorModule.h"
#include "game/play/world/WorldManager.h"

namespace halcyon {
namespace {

using Event = GlobalEventDefine;

/// What is bound to a scene, in the order in which it goes. A step that fails does not keep the others.
constexpr void (*kLeavingSteps[])() = {
    [] { GlobalEventListener::DispatchEvent(Event::On_Leave_Scene); },
    &EffectResFacade::Clear,
    [] {
        if (IPlotPlayer* plots = IPlotPlayer::Find()) plots->StopPlot(false);
    },
    [] { NeedModule<InteractiveModule>().Clear(); },
    [] { NeedModule<SelectorModule>().SetSelectedEntity(nullptr); },
    [] { NeedModule<SelectorModule>().SetIndicatorTarget(nullptr); },
    [] { NeedModule<SceneDropModule>().Clear(); },
    [] { NeedModule<SceneModule>().OnLeaveScene(); },
    [] {
        if (IHome* home = IHome::GetInHomeScene()) home->Clear();
    },
    &WarningBoxFacade::Clear,
    &BulletManager::Clear,
    [] { FloatDigitManager::GetInstance()->Clear(); },
    &BattleEffect::Clear,
    [] { NeedModule<BattleModule>().ClearCastQueue(); },
    [] { Entities().GetGridContainer()->Clear(); },
    [] { Entities().RemoveAllActor(); },
};

/// What belongs to the own role, outlasts the scenes, and must not pass to the next role.
constexpr void (*kLogoutSteps[])() = {
    [] { NeedModule<BattleModule>().ForgetRole(); },
    [] { NeedModule<AutoPathModule>().StopFollow(); },
    [] { Errand::Present().End(WalkEnd::Stopped); },
    [] { EntityAPI::ForbidOperation(false); },
};

bool IsShownByServer(int objectType) {
    using Kind = SceneDynamicObjectType;
    constexpr int kTypes[] = {Kind::Collection,      Kind::TowerBuilding, Kind::Railway,
                              Kind::InstanceSign,    Kind::InstanceAltar, Kind::InstanceBox,
                              Kind::InstanceSundries};
    return std::ranges::count(kTypes, objectType) > 0;
}

Ptr<GameBaseModule> FindHome() {
    return IHome::Get() ? &IHome::Get()->AsModule() : nullptr;
}

}  // namespace

NormalScene::NormalScene() {
    Listen(Event::On_Scene_Load_Complete, {this, &NormalScene::OnSceneLoaded});
}

void NormalScene::Destroy() {
    StopWaiting();
    EndCalls();
}

// ---- Coming and going -------------------------------------------------------------------------------------

void NormalScene::Enter(int sceneId) {
    Super::Enter(sceneId);
    FloatDigitManager::GetInstance();  // it loads what it needs
    if (const SceneCVO* row = GetTable<SceneCTable>().getByID(sceneId))
        for (const int group : row->DynamicObjectGroup)
            AddNpcByGroupId(group, false);
    NeedModule<SceneModule>().CheckWallRemove();

    const Ptr<GameBaseModule> home = WorldManager::GetInstance()->IsInHomeScene() ? FindHome() : nullptr;
    if (home)
        Listen(home->GetEvents(), HomeBuildEventDefine::On_Home_Init_Complete,
               {this, &NormalScene::OnHomeInit});
    else
        m_IsSceneInit = true;
    Listen(Event::On_Master_Enter_Scene, {this, &NormalScene::OnMasterEnterScene});
}

void NormalScene::Leave() {
    if (std::exchange(m_IsLeaving, true)) return;  // asked for by one who hears of it
    Super::Leave();
    StopWaiting();
    m_IsMasterEnter = m_IsSceneInit = false;
    m_TmpNpcs.clear();
    EndWhatIsBound();
    m_IsLeaving = false;
}

void NormalScene::EndWhatIsBound() {
    for (const auto step : kLeavingSteps)
        XLogger::Guard(step);
}

void NormalScene::ForgetRole() {
    for (const auto step : kLogoutSteps)
        XLogger::Guard(step);
}

void NormalScene::OnMasterEnterScene(const Value&) {
    StopListening(Event::On_Master_Enter_Scene);
    Fulfil(m_IsMasterEnter);
}

void NormalScene::OnHomeInit(const Value&) {
    StopListening(FindHome()->GetEvents(), HomeBuildEventDefine::On_Home_Init_Complete);
    Fulfil(m_IsSceneInit);
}

void NormalScene::Fulfil(bool& condition) {
    condition = true;
    if (!IsReady()) return;
    TimeFacade::CallNextFrame({this, [this, visit = m_Visit] {
                                   if (visit == m_Visit)
                                       GlobalEventListener::DispatchEvent(Event::On_Scene_Prepared);
                               }});
}

void NormalScene::StopWaiting() {
    ++m_Visit;
    StopListening(Event::On_Master_Enter_Scene);
    if (const Ptr<GameBaseModule> home = FindHome())
        StopListening(home->GetEvents(), HomeBuildEventDefine::On_Home_Init_Complete);
}

// ---- The objects of the tables ----------------------------------------------------------------------------

void NormalScene::AddNpcByStaticId(int staticId, bool isTemporary) {
    if (const auto* row = GetTable<SceneDynamicObjectCTable>().getByID(staticId))
        CreateNpc(*row, isTemporary);
}

void NormalScene::AddNpcByGroupId(int groupId, bool isTemporary) {
    for (const SceneDynamicObjectCVO* row : GetTable<SceneDynamicObjectCTable>().getListByIndex(groupId))
        if (!IsShownByServer(row->Type)) CreateNpc(*row, isTemporary);
}

void NormalScene::CreateNpc(const SceneDynamicObjectCVO& row, bool isTemporary) {
    if (Entities().ContainsEntity(EntityId(row.Key)))  // before a model and a title are made for nothing
        return XLogger::LogError("There is an entity " + std::to_string(row.Key) + " already");
    Ptr<DynamicEntity> npc;
    XLogger::Guard([&] {
        npc = MakeEntity<DynamicEntity>(EntityId(row.Key));
        npc->initWithConfig(row.Key);
        Entities().AddEntity(*npc);
        if (isTemporary) m_TmpNpcs.push_back(npc->GetId());
        npc = nullptr;
    });
    if (npc) npc->Release();  // it has failed, but already stands in the grid with model and title
}

void NormalScene::RemoveTmpNpc() {
    for (const EntityId id : std::exchange(m_TmpNpcs, {}))
        Entities().RemoveEntity(id);
}

void NormalScene::RemoveTmpNpc(int staticId) {
    if (std::erase(m_TmpNpcs, EntityId(staticId)) > 0) Entities().RemoveEntity(EntityId(staticId));
}

HALCYON_DESCRIBE(BaseScene) {
    type.Method("getRoleRoot", &BaseScene::getRoleRoot)
        .Method("getEffectRoot", &BaseScene::getEffectRoot)
        .Method("getBuildingRoot", &BaseScene::getBuildingRoot)
        .Method("getNpcRoot", &BaseScene::getNpcRoot)
        .Method("getMonsterRoot", &BaseScene::getMonsterRoot)
        .Method("Enter", &BaseScene::Enter)
        .Method("Leave", &BaseScene::Leave)
        .Method("Destroy", &BaseScene::Destroy)
        .Method("IsEnterScene", &BaseScene::IsEnterScene)
        .Method("IsReady", &BaseScene::IsReady);
}

HALCYON_DESCRIBE(NormalScene) {
    type.Constructor<>()
        .Method("AddNpcByStaticId", &NormalScene::AddNpcByStaticId, false)
        .Method("AddNpcByGroupId", &NormalScene::AddNpcByGroupId, false)
        .Method("RemoveTmpNpc", Overload<>(&NormalScene::RemoveTmpNpc))
        .Method("RemoveTmpNpc", Overload<int>(&NormalScene::RemoveTmpNpc));
}

}  // namespace halcyon
