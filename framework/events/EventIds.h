#pragma once

#include "engine/object/Type.h"

// All event ids. Scripts and stored content use the same numbers.
namespace halcyon {
// clang-format off

// ---- Raised on the global bus (GlobalEventListener) -------------------------------------------------------

HALCYON_ID_CLASS(GlobalEventDefine,
    TestEvent = 0, Launch_Progress = 1, On_Application_Quit = 2, On_Application_Pause = 3,
    On_Application_Resume = 4,
    On_Back_Key = 5,  // with the name of the window that it has closed, or nothing
    Enter_Entity = 101, Leave_Entity = 102,

    // Scene
    On_Start_Load_Scene = 201, On_Scene_Load_Complete = 202, On_Entity_Enter_Scene = 203,
    On_Entity_Leave_Scene = 204, On_Entity_Aoi_Grid_Change = 205, On_Entity_Aoi_Grid_Remove = 206,
    On_Master_Enter_Scene = 207, On_Leave_Scene = 208, On_Select_Dynamic_Entity = 209,
    On_Scene_Prepared = 210, On_Select_Building_Entity = 211,

    // Movement, hit points, joystick
    OnEntityMoving = 300, OnMasterHpChange = 301, OnMasterSpChange = 302, On_Master_Die = 304,
    On_Master_Revive = 305, On_Master_Change_Replacement = 306, On_Role_Revive = 307, OnEntityMoveStart = 310,
    OnEntityMoveEnd = 311, OnMasterAutoPathComplete = 312, OnMasterMoving = 315, OnMasterMoveStart = 316,
    OnMasterMoveEnd = 317, OnMasterSyncDisplayPos = 318, OnJoysticMoveStart = 319, OnJoysticMoving = 320,
    OnJoysticMoveEnd = 321,

    On_Skill_State_Enter = 401, On_Skill_State_Exit = 402, On_Revive_Interaction = 501,
    On_AutoPath_Start = 601, On_AutoPath_Moving = 602, On_AutoPath_End = 603,

    On_Master_Get_On_Vehicle = 701, On_Master_Get_Off_Vehicle = 702, On_Trigger_Npc_Behavior = 703,
    On_ErrorCode = 710, On_BossEnter = 720, On_BossLeave = 721, On_CommonStateNpcEnter = 722,
    On_CommonStateNpcLeave = 723, On_Instance_WatchMode_Enter = 730, On_Instance_WatchMode_Exit = 731,
    On_Enter_Building = 801, On_Enter_ScenePosArea = 802)

HALCYON_ID_CLASS(SelectorEventDefine, On_Select_Entity = 5001)

HALCYON_ID_CLASS(SDKEventDefine,
    On_SDK_Login_Success = 9001, On_SDK_Login_Fail = 9002, On_SDK_Logout = 9003, On_SDK_Pay = 9004,
    On_SDK_AntiAddiction_LoginOut = 9005, On_SDK_Server_List = 9006, On_SDK_Verify_Identity = 9007,
    On_SDK_Login_Notice = 9008, On_SDK_Activity_Notice = 9009, On_SDK_Version_Detail = 9010,
    On_SDK_Get_Products = 9011)

HALCYON_ID_CLASS(SPlaySLoadEventDefine, SPlaySDownloadComplete = 10001, SPlaySDownloadStatusChange = 10002)

// ---- Raised by the module of that name --------------------------------------------------------------------

HALCYON_ID_CLASS(BattleEventDefine,
    On_Cast_Skill = 1001, On_Charge_Point_Update = 1002, On_CD_Update = 1003, On_Master_Replace_Skill = 1004,
    On_Skill_Switch_Change = 1005)

HALCYON_ID_CLASS(BuffEventDefine, On_Master_Buff_Change = 2003)

HALCYON_ID_CLASS(InteractiveEventDefine,
    On_Entity_Interactive = 3002, On_Interrupt_Interact = 3003, On_Interact_Complete = 3004,
    On_Interact_Start = 3005)

HALCYON_ID_CLASS(SceneEventDefine, On_Transport_Notify = 4001)

HALCYON_ID_CLASS(HomeBuildEventDefine,
    On_Edit_Terrain = 6001, On_Enter_Building_Mode = 6002, On_Leave_Building_Mode = 6003,
    On_Select_Building = 6004, On_Save_Edit_Success = 6005, On_Home_Init_Complete = 6006,
    On_Near_Border_Change = 6007, On_PutDown_Building_Op = 6008, On_Store_Building_Op = 6009)

HALCYON_ID_CLASS(YardEventDefine, On_Building_Click = 6010)

HALCYON_ID_CLASS(PlotEventDefine, Open_Function = 7001)

HALCYON_ID_CLASS(AutoPathEventDefine, On_Auto_Path_Search = 8001, On_Auto_Path_Finished = 8002)

// clang-format on
}  // namespace halcyon
