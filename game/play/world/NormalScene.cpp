/*
 * Takes a scene from the loading of its level to the moment when it is ready, and back out. Load
 * or TakeLevel brings the level, Arrive tells the world, and Enter places the objects of the
 * tables and notes in m_Missing what the scene still waits for. Each thing that comes clears its
 * bit in OnCome, and the last one makes the scene Ready and announces it a frame later. Leave
 * undoes the entering but keeps the level, while Destroy ends the scene for good: in the state
 * Over, late callbacks of a load do nothing.
 */
#include "game/play/world/NormalScene.h"

#include <algorithm>
#include <utility>

#include "assets/facade/ResFacade.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/SceneTables.h"
#include "engine/object/ClassBuilder.h"
#include "framework/events/GlobalEventListener.h"
#include "framework/modules/ModuleManager.h"
#include "framework/time/XTimeManager.h"
#include "framework/util/SystemUtil.h"
#include "game/play/battle/digits/FloatDigitManager.h"
#include "game/play/kinds/DynamicEntity.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/kinds/SceneDynamicObjectType.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/IHome.h"
#include "game/play/world/Leaving.h"
#include "game/play/world/SceneModule.h"
#include "game/play/world/WorldManager.h"

namespace halcyon {
namespace {

using Event = GlobalEventDefine;

// AddNpcByGroupId passes over these types; AddNpcByStaticId does not ask and creates them too.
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

// ---- Coming -----------------------------------------------------------------------------------------------

void NormalScene::Load(const SceneCVO& row, const Callback<void(float)>& progress, Callback<void()> failed) {
    m_OnFailed = std::move(failed);
    // SceneSource 12 gives the level "12", or "12_hlod" if the scene is split. OnShellLoaded
    // compares this name with the active scene, so it has to be the full one.
    m_Level = std::to_string(row.SceneSource);
    if (!row.IsSplit)
        return ResFacade::LoadLevelAsyncMax(m_Level, progress, {this, [this] {
                                                                    // The order matters: OnLevelComplete does nothing
                                                                    // while the scene is still loading, and it is this
                                                                    // call that ends the loading.
                                                                    OnShellLoaded();
                                                                    OnLevelComplete();
                                                                }});
    m_Level += "_hlod";
    ResFacade::LoadSplitSceneAsync(m_Level, progress, {this, &NormalScene::OnShellLoaded},
                                   {this, &NormalScene::OnFirstPartsLoaded});
}

// For a level that is there already: neither a load nor a check of its name.
void NormalScene::TakeLevel() {
    Arrive();
    OnLevelComplete();
}

void NormalScene::OnShellLoaded() {
    if (!IsLoading()) return;
    // A load that has failed ends like any other, but on another level.
    if (Scene::GetActive()->GetName() == m_Level) return Arrive();
    // Set before the callback, so that the OnLevelComplete which follows a failed load returns
    // early.
    m_State = State::Over;
    m_OnFailed();
}

void NormalScene::Arrive() {
    if (m_State == State::Over) return;
    // Set before the world is told. Afterwards it would overwrite the state of an Enter that is
    // called from there.
    m_State = State::Standing;
    WorldManager::GetInstance()->TellArrival();
}

void NormalScene::OnFirstPartsLoaded() {
    if (m_State != State::Over) SystemUtil::ClearMemory();
    OnLevelComplete();
}

void NormalScene::OnLevelComplete() {
    // The level may complete before Enter or after it. Before, OnCome only clears the bit, and the
    // scene becomes ready later through the master.
    if (IsLoading() || m_State == State::Over) return;
    OnCome(kLevel);
    GlobalEventListener::DispatchEvent(Event::On_Scene_Load_Complete);
}

void NormalScene::Enter(int sceneId) {
    m_State = State::Entered;
    FloatDigitManager::GetInstance();  // it loads what it needs
    if (const SceneCVO* row = GetTable<SceneCTable>().getByID(sceneId))
        for (const int group : row->DynamicObjectGroup)
            AddNpcByGroupId(group, false);

    // The home is noted as missing before the master is looked for; otherwise OnCome(kMaster)
    // could make the scene ready without it.
    if (const Ptr<GameBaseModule> home = WorldManager::GetInstance()->IsInHomeScene() ? FindHome() : nullptr)
        Await(kHome, home->GetEvents(), HomeBuildEventDefine::On_Home_Init_Complete);
    // A server that goes on after a break may have shown him already.
    if (Entities().GetMaster()) return OnCome(kMaster);
    Await(kMaster, GlobalEventListener::Events(), Event::On_Master_Enter_Scene);
}

// Waits for one event and stops listening when it comes. The dispatcher is held by reference, so
// it must outlive the wait.
void NormalScene::Await(Missing thing, XEventDispatcher& events, int id) {
    m_Missing |= thing;
    Listen(events, id, {this, [this, thing, id, &events](const Value&) {
                            StopListening(events, id);
                            OnCome(thing);
                        }});
}

void NormalScene::OnCome(Missing thing) {
    // With kLevel and kMaster missing, the master's coming leaves kLevel and nothing happens; the
    // level then leaves kNothing and the scene is Ready. A bit that is clear already does no harm.
    m_Missing &= ~thing;
    if (m_State != State::Entered || m_Missing != kNothing) return;
    m_State = State::Ready;
    // The handle is kept so that Leave can still call the announcement off within that frame.
    m_Announcement = XTimeManager::GetInstance()->CallNextFrame(
        [] { GlobalEventListener::DispatchEvent(Event::On_Scene_Prepared); });
}

// ---- Going ------------------------------------------------------------------------------------------------

void NormalScene::Leave() {
    if (m_State == State::Leaving) return;  // asked for by one who hears of it
    // A level that is still loading must go on as Loading, or OnShellLoaded would ignore its
    // arrival. Otherwise the scene stands and can be entered again.
    const State after = IsLoading() ? State::Loading : State::Standing;
    m_State = State::Leaving;
    // Only the level's bit is kept, since Enter notes the others anew but does not load the level.
    m_Missing &= kLevel;
    StopCalls();
    XTimeManager::GetInstance()->StopTimeCoroutine(m_Announcement);
    m_TmpNpcs.clear();
    EndWhatBelongsToScene();
    // A step may have changed the state, for instance to Over by Destroy, and that must not be
    // undone.
    if (m_State == State::Leaving) m_State = after;
}

void NormalScene::Destroy() {
    m_State = State::Over;
    EndCalls();
}

// ---- The objects of the tables ----------------------------------------------------------------------------

void NormalScene::AddNpcByStaticId(int staticId, bool isTemporary) {
    // An id without a row is passed over silently.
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
    // Lives outside the guard to show how it went: it is emptied as the last act of success, so if
    // it still holds something afterwards, a step has failed.
    Ptr<DynamicEntity> npc;
    XLogger::Guard([&] {
        npc = MakeEntity<DynamicEntity>(EntityId(row.Key));
        npc->initWithConfig(row.Key);
        Entities().AddEntity(*npc);
        // Noted only after AddEntity, so an object that could not be added does not get into the
        // list.
        if (isTemporary) m_TmpNpcs.push_back(npc->GetId());
        npc = nullptr;
    });
    if (npc) npc->Release();  // it has failed, but already stands in the grid with model and title
    NeedModule<SceneModule>().CheckWallRemove();
}

void NormalScene::RemoveTmpNpc() {
    // The list is emptied before the first removal, so a call that comes back in meanwhile cannot
    // disturb the loop.
    for (const EntityId id : std::exchange(m_TmpNpcs, {}))
        Entities().RemoveEntity(id);
}

void NormalScene::RemoveTmpNpc(int staticId) {
    // Only temporary objects go this way; an entity with this id that is not in the list stays.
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

// RemoveTmpNpc is there twice under one name, and Overload picks each by its parameters.
HALCYON_DESCRIBE(NormalScene) {
    type.Constructor<>()
        .Method("AddNpcByStaticId", &NormalScene::AddNpcByStaticId, false)
        .Method("AddNpcByGroupId", &NormalScene::AddNpcByGroupId, false)
        .Method("RemoveTmpNpc", Overload<>(&NormalScene::RemoveTmpNpc))
        .Method("RemoveTmpNpc", Overload<int>(&NormalScene::RemoveTmpNpc));
}

}  // namespace halcyon
