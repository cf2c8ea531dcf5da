/*
 * Opens BattleModule to scripts. Cooldowns and charge points may come as a script table or as the
 * repeated field of a message; the matching Copy overload brings either form into a
 * ScenePrepareResponse, which goes to TakeSkillState. The description at the end binds these
 * helpers next to the module's own methods, and where several forms share one script name, their
 * parameters differ.
 */
#include <variant>
#include <vector>

#include "api/client/scene.pb.h"
#include "api/client/scene_aoi.pb.h"
#include "api/client/scene_battle.pb.h"
#include "engine/object/ClassBuilder.h"
#include "framework/modules/Need.h"
#include "game/play/battle/BattleModule.h"
#include "scripted/messages/ConvertMessage.h"

namespace halcyon {

namespace {

using namespace api::scene;

// Scripts hand in a table of messages or of their bytes, or the repeated field of a message.
using Table = std::vector<Value>;
template <class Item>
using Items = google::protobuf::RepeatedPtrField<Item>;

// Null and a message of another type both come out of the cast as null, so Need handles them alike
// and gets the name of the expected type along with them.
template <class Item>
const Item& NeedItem(const google::protobuf::Message* message) {
    return Need(dynamic_cast<const Item*>(message), Item::descriptor()->name());
}

// Each entry is judged by itself, so one table may mix messages and bytes. A message has its type
// checked and is copied; anything else is read as text that holds the bytes and parsed. Entries
// are appended in the order of the table, and an empty table leaves the field empty.
template <class Item>
void Copy(const Table& table, Items<Item>& items) {
    for (const Value& entry : table) {
        const ScriptMessage* given = entry.As<ScriptMessage>();
        *items.Add() = given ? NeedItem<Item>(&given->GetMessage()) : Protocol::Parse<Item>(entry.ToText());
    }
}

template <class Item>
void Copy(const ScriptMessageList& field, Items<Item>& items) {
    for (std::size_t i = 0; i < field.GetList().Size(); ++i) {
        const Protocol::MessageValue entry = field.GetList()[i];
        // An entry that holds a plain value instead of a message becomes null here, so NeedItem
        // treats it like a message of the wrong type.
        const auto* given = std::get_if<const google::protobuf::Message*>(&entry);
        *items.Add() = NeedItem<Item>(given ? *given : nullptr);
    }
}

// The response is only a carrier: skill_cd is filled and the other fields stay unset, so
// TakeSkillState must not read a missing field as an order to clear something. The type of the
// list selects the Copy overload.
template <class List>
void SetCooldowns(BattleModule& battle, const List& cooldowns) {
    ScenePrepareResponse state;
    Copy(cooldowns, *state.mutable_skill_cd());
    battle.TakeSkillState(state);
}

// Fills skill_charge_point alone, so cooldowns and charge points can be handed over independently
// of each other.
template <class List>
void SetCharges(BattleModule& battle, const List& charges) {
    ScenePrepareResponse state;
    Copy(charges, *state.mutable_skill_charge_point());
    battle.TakeSkillState(state);
}

// Takes the values of a single skill directly, with no message in between. As a free function it
// can be bound beside the two list forms.
void SetCharge(BattleModule& battle, int skillId, int point, std::uint64_t lastRecoverTime) {
    battle.setChargePointData(skillId, point, lastRecoverTime);
}

}  // namespace

HALCYON_DESCRIBE(BattleModule) {
    using Self = BattleModule;
    // RequestCastSkill has two forms, so Overload names the parameters of the one that is meant.
    // The form with only a skill id takes its aim from the indicator and may queue the skill; the
    // one with four arguments sends the point and target it is given.
    type.Constructor<>()
        .Method("RequestCastSkill", Overload<int>(&Self::RequestCastSkill))
        .Method("RequestCastSkill", Overload<int, Vector3, EntityId, int>(&Self::RequestCastSkill))
        .Method("MoveToCastSkill", &Self::MoveToCastSkill)
        .Method("AddCastQueueSkill", &Self::AddCastQueueSkill)
        .Method("TryCastQueueSkill", &Self::TryCastQueueSkill)
        .Method("RequestCapturePetSkill", &Self::RequestCapturePetSkill)
        .Method("CancelCapturePetSkill", &Self::CancelCapturePetSkill)
        .Method("StopFillCast", &Self::StopFillCast)
        .Method("StopCastSkill", &Self::StopCastSkill)
        .Method("IsCastingSkill", &Self::IsCastingSkill)
        .Method("IsPreCastSkill", &Self::IsPreCastSkill)
        .Method("CanBeInterrupt", &Self::CanBeInterrupt)
        .Method("IsNormalSkillAndInCd", &Self::IsNormalSkillAndInCd)
        .Method("IsForbidCastSkill", &Self::IsForbidCastSkill)
        .Method("IsForbidCastSkillBySkillCastType", &Self::IsForbidCastSkillBySkillCastType)
        .Method("needShowSkillFailTip", &Self::needShowSkillFailTip);
    // Extensions are free functions that take the module as their first parameter.
    type.Extension("setSkillCdData", &SetCooldowns<Table>)
        .Extension("setSkillCdData", &SetCooldowns<ScriptMessageList>)
        .Extension("setChargePointData", &SetCharges<Table>)
        .Extension("setChargePointData", &SetCharges<ScriptMessageList>)
        .Extension("setChargePointData", &SetCharge)
        .Method("addSkillGroupCdTime", &Self::addSkillGroupCdTime)
        .Method("addSkillCdTime", &Self::addSkillCdTime)
        .Method("GetSkillCdDataByGroup", &Self::GetSkillCdDataByGroup)
        .Method("GetSkillCdData", &Self::GetSkillCdData)
        .Method("getSkillCdTime", &Self::getSkillCdTime)
        .Method("isSkillInCd", &Self::isSkillInCd)
        .Method("setGlobalCD", &Self::setGlobalCD)
        .Method("GetGlobalCDEndTime", &Self::GetGlobalCDEndTime)
        .Method("updateChargePointData", &Self::updateChargePointData)
        .Method("getChargePointData", &Self::getChargePointData);
    // The property has only a getter; SetAutoFight is the way to change the value.
    type.Property("m_IsAutoFight", &Self::IsAutoFight)
        .Method("SetAutoFight", &Self::SetAutoFight)
        .Method("IsAutoFight", &Self::IsAutoFight)
        .Method("SetAttribute", &Self::SetAttribute)
        .Method("GetAttribute", &Self::GetAttribute)
        .Method("ReplaceSkillElementHandle", &Self::ReplaceSkillElementHandle)
        .Method("getReplaceSkill", &Self::getReplaceSkill)
        .Method("GetSkillSwitchState", &Self::GetSkillSwitchState)
        .Method("setIndicatorCancel", &Self::setIndicatorCancel)
        .Method("IsIndicatorCancel", &Self::IsIndicatorCancel);
    // OnSkillReplaceNotify is a second name for ReplaceSkillElementHandle, bound above, so a
    // change to that method affects both. OnSkillCastResponse is also the callback that
    // RequestCastSkill hands over with its message.
    type.Method("OnSkillReplaceNotify", &Self::ReplaceSkillElementHandle)
        .Method("OnCastSkillNotify", &Self::OnCastSkillNotify)
        .Method("OnCastSkillFailedResponse", &Self::OnCastSkillFailedResponse)
        .Method("OnSkillAddShowNotify", &Self::OnSkillAddShowNotify)
        .Method("OnSkillElementNotify", &Self::OnSkillElementNotify)
        .Method("OnCreateBulletNotify", &Self::OnCreateBulletNotify)
        .Method("OnEndBulletNotify", &Self::OnEndBulletNotify)
        .Method("OnTrapStatusChangeNotify", &Self::OnTrapStatusChangeNotify)
        .Method("OnPosChangeNotify", &Self::OnPosChangeNotify)
        .Method("OnSkillInteruptNotify", &Self::OnSkillInteruptNotify)
        .Method("OnSkillStageCompleteNotify", &Self::OnSkillStageCompleteNotify)
        .Method("OnBattleAttrNotify", &Self::OnBattleAttrNotify)
        .Method("OnReboundLineNotify", &Self::OnReboundLineNotify)
        .Method("OnCastSwitchSkillNotify", &Self::OnCastSwitchSkillNotify)
        .Method("OnSkillCastResponse", &Self::OnSkillCastResponse);
}

}  // namespace halcyon
