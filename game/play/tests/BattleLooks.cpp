#include "game/play/tests/PlayTest.h"

namespace halcyon::test {
namespace {

// Add-shows of the sample: 1 is the homing bolt, 8 the round warning of 1.5 s; 9NN has the type NN.
constexpr const char* kSteps = R"lua(
    spawn(PlayerRoleEntity, 1)
    function own() return entities:GetEntity(1) end
    own().forceId = 1
    own().displayComponent:SetIsInAOI(true)
    function monster(id, x)
        local foe = spawn(MonsterEntity, id, x, 0)
        foe:initMonsterSummary(message("AOINpcSummary", {static_id = 2001}))
        foe.forceId = 2
        foe.displayComponent:SetIsInAOI(true)
        return foe
    end
    function shoot(id, row, caster, target, x, z, buff)
        return BulletFactory.createBullet(id, row, caster, 0, 0, target, x or 0, z or 0, 10, Vector3(2, 1, 4), buff or 0)
    end
    function count(name) return #named(name) end
    function await(name) framesUntil(function() return count(name) > 0 end) return named(name)[1] end
    function buff(id, element, layer)
        return own().buffComponent:addBuff(message("SkillElement", {buff_id = id, element_id = element, layer = layer}))
    end
)lua";

const Snippet kSnippets[] = {
    {"AHomingBulletOutlivesItsTargetAndLandsWhereThatWas", R"lua(
        local foe = monster(2, 6)
        local bolt = shoot(7, 1, 1, 2)
        same(count("SparkBolt"), 1)
        frame(0.02, 15)
        assert(named("SparkBolt")[1].position.z > 1, "it swings aside")
        foe.moveComponent:TransferToPosition(Vector3(8, 0, 0))
        frame()
        entities:RemoveEntity(2)
        frame(0.02, 40)
        assert(bolt.IsReleased and math.abs(named("SparkHit")[1].position.x - 8) < 0.1)
        same(BulletManager.GetCount(), 0)
    )lua",
     kSteps},
    {"AnIdBelongsToItsNewestBullet", R"lua(
        local first = shoot(7, 903, 1, 0, 50)
        shoot(7, 903, 1, 0, 50)
        assert(first.IsReleased and first.BulletId == 0 and count("SparkHit") == 0)
        BulletManager.RemoveBullet(7)
        same(count("SparkHit"), 1)
        local third, nameless = shoot(7, 903, 1, 0, 50), shoot(0, 903, 1, 0, 50)
        frame()
        BulletManager.RemoveBullet(7)
        BulletManager.RemoveBullet(0)
        assert(third.IsReleased and not nameless.IsReleased)

        shoot(8, 1, 99, 0, 50)  -- still loading
        BulletManager.Clear()
        frame(0.02, 5)
        same(count("SparkBolt"), 0)
    )lua",
     kSteps},
    {"AStraightBulletEndsOrStaysBehindItsTarget", R"lua(
        local ends, stays = shoot(1, 903, 1, 0, 3), shoot(2, 902, 1, 0, 3)
        frame(0.02, 40)
        assert(ends.IsReleased and not stays.IsReleased)
        local x = named("SparkBolt")[1].position.x
        assert(x > 3.3 and x < 3.8, x)

        same(shoot(3, 916, 1, 0), nil)
        assert(logged():find("找不到子弹表现类型：16"))
        fails("finite", shoot, 4, 903, 1, 0, math.huge)
        monster(2, 3).displayComponent:SetVisibleByPlot(false)
        same(shoot(5, 903, 2, 0), nil)
    )lua",
     kSteps},
    {"WarningsLastTheirTimeAndStartAnewFromThePool", R"lua(
        for _ = 1, 2 do
            shoot(0, 8, 0, 0)
            local fill = await("Warning"):Find("Fill")
            assert(fill.localScale.x < 0.02)
            frame(0.05, 15)
            assert(math.abs(fill.localScale.x - 0.125) < 0.02, fill.localScale.x)
            frame(0.05, 16)
            same(count("Warning"), 0)
        end
        shoot(0, 918, 0, 0, 5, 0)
        near(await("Warning").forward, 1, 0)
        shoot(0, 919, 0, 0, 0, -5)
        frame(0.1, 3)
        same(count("Warning"), 2)
        frame(0.1, 30)
        near(named("Warning")[1].forward, 0, -1)  -- one without a duration stays
        shoot(0, 8, 0, 0)
        WarningBoxFacade.Clear()
        frame(0.02, 5)
        same(count("Warning"), 0)
    )lua",
     kSteps},
    {"BuffsShowAnAuraOrAnOrbForEachLayer", R"lua(
        buff(1, 201, 1)
        same(count("Burning"), 1)
        own().buffComponent:removeBuff(1)
        assert(count("Burning") == 0 and count("Smoke") == 1)

        for _, step in ipairs({{2, 2}, {9, 4}, {3, 3}}) do
            buff(2, 970, step[1])
            same(count("SparkBolt"), step[2])
        end
        shoot(5, 927, 1, 0, 50, 0, 2)
        BulletManager.Clear()
        same(count("SparkBolt"), 2)  -- the bullet has used one up
        frame(0.02, 3)
        entities:RemoveEntity(1)
        same(count("SparkBolt"), 0)
    )lua",
     kSteps},
    {"TheAimFollowsTheStickAndIsKeptForTheCast", R"lua(
        local aim = own().skillIndicatorComponent
        own():ShowIndicator(501)
        assert(aim:IsAutoTarget() and count("Indicator_Circle") == 1 and count("Indicator_Range") == 1)
        own():SetIndicatorDirectionOrAim(Vector2(0, 3), false)
        local range = aim:GetTargetDir().z
        assert(range >= 6 and range < 8 and not aim:IsAutoTarget(), range)
        frame(0.02, 40)
        near(named("Indicator_Circle")[1].position - own().fightPosition, 0, range)
        own():SetIndicatorDirectionOrAim(Vector2(0, 0), false)
        near(aim:GetTargetDir(), 0, 0)

        buff(1, 920, 1)  -- confused
        own():SetIndicatorDirectionOrAim(Vector2(0.5, 0), true)
        own():HideIndicator()
        near(aim:GetTargetDir(), -range / 2, 0)
        same(count("Indicator_"), 0)

        own():ShowIndicator(701)
        same(math.floor(named("RightEdge")[1].localEulerAngles.y + 0.5), 45)
        own():HideIndicator()
        aim:ShowRange()
        frame(0.2, 24)
        same(count("Indicator_Range"), 1)
        frame(0.2, 2)
        same(count("Indicator_Range"), 0)
    )lua",
     kSteps},
    {"EachKindOfNumberHasItsOwnDigits", R"lua(
        local text = FloatDigitUtil.ConvertToSpriteText
        same(text(1234, FloatDigitType.Damage), "YZ[\\")
        same(text(-24, FloatDigitType.Heal), "<>")
        same(text(0, FloatDigitType.Cumulative), "b")
        same(text(5000000000, FloatDigitType.Critical), "5000000000")
        fails("no digits", text, 1, FloatDigitType.Exp)
    )lua",
     kSteps},
    {"ACloseUpRefusesASecondOneAndReturns", R"lua(
        local camera, closeUp = CameraManager.Instance:GetCamera(), CloseUpEffect()
        local size = camera.orthographicSize
        closeUp:CloseUpCamera({3, 0.2, 0.5, 0.2})
        frame(0.1, 4)
        same(camera.orthographicSize, 3)
        closeUp:CloseUpCamera({2, 0.2, 0.5, 0.2})
        assert(logged():find("相机正在拉近中"))
        frame(0.1, 7)
        same(camera.orthographicSize, size)
    )lua",
     kSteps},
    {"TheNetFallsAlsoWhenTheCaughtMonsterHasLeft", R"lua(
        local function report(id, isCaught, skill)
            receive(41712, "PetCatchNotify", {petUid = id, catchResult = isCaught, skillId = skill})
        end
        monster(2, -3)
        report(2, false, 301)
        frame(0.1, 2)
        same(count("VFX_PetCatch"), 0)
        same(await("VFX_PetCatch_0_Failed").localScale.x, -1)

        monster(3, 3)
        report(3, true, 301)
        entities:RemoveEntity(3)
        same(await("VFX_PetCatch_0_Success").localScale.x, 1)

        frame(0.2, 10)
        report(2, true, 0)
        report(2, true, 101)  -- a skill without an item
        frame(0.1, 5)
        same(count("VFX_PetCatch"), 0)
    )lua",
     kSteps},
};
HALCYON_PLAY_TESTS(BattleLooks, kSnippets);

}  // namespace
}  // namespace halcyon::test
