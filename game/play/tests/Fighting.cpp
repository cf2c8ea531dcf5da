/*
 * Hands cooldowns and charge points to the battle module's scripts, both from protobuf fields and
 * from a Lua table.
 */
#include "api/client/scene.pb.h"
#include "game/play/tests/PlayTest.h"
#include "scripted/messages/ScriptMessage.h"

namespace halcyon::test {
namespace {

// Cooldown key 5 is found as 501 and key 6 as 601, while charge point 701 keeps its key. A list of
// another message type must fail with an error that names CDData.
TEST_F(PlayTest, ScriptsLoadCooldownsFromAMessagesFieldOrFromATable) {
    const auto state = std::make_shared<api::scene::ScenePrepareResponse>();
    state->add_skill_cd()->set_key(5);
    state->add_skill_charge_point()->set_key(701);
    Scripts().SetGlobal("prepared", Make<ScriptMessage>(state));
    Run(R"lua(
        local battle = modules:GetModule("BattleModule")
        battle:setSkillCdData(prepared.SkillCd)
        battle:setChargePointData(prepared.SkillChargePoint)
        assert(battle:GetSkillCdData(501) and battle:getChargePointData(701))
        battle:setSkillCdData({prepared.SkillCd[0], message("CDData", {key = 6, totalCdTime = 9})})
        assert(not battle:GetSkillCdData(501) and battle:GetSkillCdData(601).last == 9)
        fails("CDData", battle.setSkillCdData, battle, prepared.SkillChargePoint)
    )lua");
}

}  // namespace
}  // namespace halcyon::test
