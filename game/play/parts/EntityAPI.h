#pragma once

#include <string>

#include "game/play/entity/GameEntity.h"
#include "game/play/entity/WalkEnd.h"

namespace halcyon {

/// The entities as scripts and the rest of the game drive them. "Master" is the own player.
///
/// Without the entity, or the component, an operation does nothing and a question has a plain answer. Those
/// marked (!) cannot: they raise an Error that names them.
class EntityAPI {
    HALCYON_PLAIN(EntityAPI)

    static GameEntity* GetMaster();
    static PlayerRoleEntity* FindOwnPlayer();  ///< the master, if it is of its usual kind
    static GameEntity* GetEntity(EntityId id);
    static GameEntity* GetNpcByStaticId(int id);  ///< the entity of that id, else the object of that row
    static bool IsMaster(GameEntity* entity);
    static bool IsMaster(EntityId id);

    // The own player's movement
    static void MasterStartMove(Vector3 moveDirection, bool isJoyStickControl);  ///< (!)
    static bool MasterMove(Vector3 moveDirection, bool isJoyStickControl);       ///< (!) false if it may not
    static void MasterStopMove(bool isJoyStickControl);  ///< a request, which spares a protected pursuit
    static void HoldMaster();                            ///< for what forbids him to move
    static void MasterForbidMove();
    static void MasterResumeMove();
    static void ForbidOperation(bool value);              ///< touches and movement
    static bool IsJoyStickControl();                      ///< (!)
    static void SetJoyStickControlAllowed(bool allowed);  ///< (!)
    static bool GetJoyStickControlAllowed();              ///< (!)

    // Anybody's
    static bool CanMove(GameEntity* entity);                           ///< (!)
    static bool StartMove(GameEntity* entity, Vector3 moveDirection);  ///< (!)
    static void StopMove(GameEntity* entity);                          ///< (!)
    static void MoveToPosition(EntityId id, Vector3 target);           ///< (!) in a straight line

    // Paths, as in AutoPathComponent.h
    static void AutoPathToTarget(GameEntity* entity, Vector3 target, AutoPathCallback callback,
                                 bool callInterrupt);
    static void MasterAutoPathToTarget(Vector3 target, AutoPathCallback callback, bool callInterrupt);
    static void StopAutoMove(GameEntity* entity, bool callInterrupt);
    static void StopAutoPath(bool callInterrupt);  ///< (!) the own player's, across scenes too

    // The own player's journeys; see AutoPathModule and TakeHotBalloon. An auto move ends the following of a
    // leader.
    static void AutoMove(Vector3 position, int lineId, AutoPathCallback callback);
    static void AutoMove(int sceneGroupId, Vector3 position, int lineId, AutoPathCallback callback);
    static void PlayTakeHotBalloon(EntityId balloonId, Callback<void()> callback);  ///< at once without one

    // The world
    static bool ShowDeathIconUI();  ///< not in towers and dungeons
    static void SetCapturePetState(bool enable);
    static bool IsCapturePetState();

    /// Players may switch off the effects of other players; an unknown owner counts as one.
    static bool IsShowEffectBySetting(GameEntity* owner);
    static bool IsInteractState();  ///< (!) of the own player
    static void CloseUpRevert();    ///< the camera returns

    // Looks
    static void PlayAnimationWeak(GameEntity* entity, const std::string& name, bool isLoop,
                                  float mixDuration = 0, float startPosition = 0,
                                  Callback<void()> callback = {});
    static Ptr<XEffect> PlayEffect(GameEntity* entity, const std::string& path, bool autoDestroy);  ///< on it
    static void ChangeFaceToEntity(GameEntity* entity, EntityId toEntityId);

    // The buildings of the home
    static void AutoMoveToBuilding(int sceneGroupId, int buildingId, AutoPathCallback callback);
    static void ChangeFaceToBuilding(GameEntity* entity, EntityId buildingUid);
    static void CloseUpToBuilding(EntityId buildingUid);

    static VehicleComponent* GetRideVehicleComponent();  ///< (!) of what the own player sits in

    // Faces, and what floats over heads. The types are those of HeadUIComponent.h.
    static void PlayEmotion(EntityId id, int emoteId, float delayTime, float lastTime);
    static void ShowHeadUI(GameEntity* entity, int type, const std::string& path);
    static void HideHeadUI(GameEntity* entity, int type);
    static void ShowSpecialEffect(GameEntity* entity, int type, const std::string& path);
    static void HideSocialEffect(GameEntity* entity, int type);
    static void ShowBubble(EntityId id, int textBoxType, const std::string& content, float duration,
                           const std::string& title, bool showNext, int flowSpeed);
    static void HideBubble(EntityId id);
    static bool IsBubbleOutput(EntityId id);
    static void EndBubbleOutput(EntityId id);

    // Scene objects. Two of the questions are (!) only for an entity that is there, but of another kind.
    static void SetNpcState(int staticId, int state);
    static int GetNpcState(int staticId);  ///< (!) -1 without the object
    static int GetPlotState(EntityId id);  ///< -1 without one
    static void ChangeFavourLevel(EntityId id, int level);
    static int GetFavourLevel(EntityId id);  ///< (!) 0 without the object
    static bool IsCanNpcCollect(EntityId id);

    /// That component of an entity, if there is either.
    template <class Component>
    static Component* FindComponent(const GameEntity* entity) {
        return entity ? entity->Get<Component>() : nullptr;
    }
    template <class Component>
    static Component* FindComponent(EntityId id) {
        return FindComponent<Component>(GetEntity(id));
    }

private:
    static PlayerRoleEntity& NeedMaster(const char* operation);
};

}  // namespace halcyon
