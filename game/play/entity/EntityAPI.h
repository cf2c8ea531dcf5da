#pragma once

#include <string>

#include "game/play/entity/AutoPathComponent.h"

namespace halcyon {

/// The entities as scripts and the rest of the game drive them. "Master" is the own player.
///
/// Without the entity, or the component, an operation does nothing and a question has a plain answer. Those
/// marked (!) cannot: they raise an Error that names them.
class EntityAPI {
    HALCYON_PLAIN(EntityAPI)

    static GameEntity* GetMaster();
    static GameEntity* GetEntity(EntityId id);
    static GameEntity* GetNpcByStaticId(int id);  ///< the entity of that id, else the object of that row
    static bool IsMaster(GameEntity* entity);
    static bool IsMaster(EntityId id);

    // The own player's movement
    static void MasterStartMove(Vector3 moveDirection, bool isJoyStickControl);  ///< (!)
    static bool MasterMove(Vector3 moveDirection, bool isJoyStickControl);       ///< (!) false if it may not
    static void MasterStopMove(bool isJoyStickControl);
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

    // Paths. With `callInterrupt` one that is running reports AutoPathResult::Interrupted.
    static void AutoPathToTarget(GameEntity* entity, Vector3 target, AutoPathCallback callback,
                                 bool callInterrupt);
    static void MasterAutoPathToTarget(Vector3 target, AutoPathCallback callback, bool callInterrupt);
    static void StopAutoMove(GameEntity* entity, bool callInterrupt);
    static void StopAutoPath(bool callInterrupt);  ///< (!) the own player's, across scenes too

    // The world
    static bool ShowDeathIconUI();  ///< not in towers and dungeons
    static void SetCapturePetState(bool enable);
    static bool IsCapturePetState();

    /// Players may switch off the effects of other players; an unknown owner counts as one.
    static bool IsShowEffectBySetting(GameEntity* owner);
    static bool IsInteractState();  ///< (!) of the own player

    // AWAIT(display): PlayAnimationWeak, PlayEffect, ChangeFaceToEntity: add them here, bodies in
    // EntityAPI.cpp AWAIT(objects): GetRideVehicleComponent, PlayEmotion, ShowHeadUI, HideHeadUI,
    // ShowSpecialEffect, HideSocialEffect, ShowBubble, HideBubble, IsBubbleOutput, EndBubbleOutput,
    // SetNpcState, GetNpcState, GetPlotState, ChangeFavourLevel, GetFavourLevel, IsCanNpcCollect
    // AWAIT(travel): AutoMove (both), PlayTakeHotBalloon

    /// The component under that key of a registered entity, or nothing.
    template <class Component>
    static Component* FindComponent(EntityId id, std::string_view key) {
        GameEntity* entity = GetEntity(id);
        return entity ? entity->GetComponent<Component>(key) : nullptr;
    }

private:
    static PlayerRoleEntity& NeedMaster(const char* operation);
};

}  // namespace halcyon
