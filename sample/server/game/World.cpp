/*
 * Moves roles through and between scenes and tells their clients. SendToScene opens a new visit,
 * and until EnterScene confirms it, steps are ignored; EnterScene then describes the scene and
 * shows what is in it. AfterInScene ties delayed work to the number of the visit, so it lapses
 * when the role is sent elsewhere. GoOn takes up a visit left by a broken connection. Steps are
 * reckoned in the client's time, other changes in the server's.
 */
#include "sample/server/game/World.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/Clock.h"
#include "sample/server/game/Creatures.h"
#include "sample/server/game/Fight.h"
#include "sample/server/game/Home.h"
#include "sample/server/game/Objects.h"
#include "sample/server/game/Tables.h"
#include "sample/server/game/Yard.h"

namespace halcyon::practice {
namespace {

using namespace api::client;

constexpr float kRidingSpeed = 7;
constexpr double kArrivesWithin = 4;  // seconds

// Describes the walk at the client's own time and returns its sequence number, so the client can
// tell which step is meant.
void EchoMove(Session& session, std::int64_t time, int sequence) {
    api::scene::AOIMoveNotify notify = session.role->walk.Describe(session.role->uid, time);
    notify.set_movesequence(sequence);
    session.Send(TO_CLIENT_AOI_MOVE_NOTIFY, notify);
}

void Mount(Session& session, int mount) {
    Role& role = *session.role;
    // Choosing the present mount again changes no speed and sends nothing.
    if (std::exchange(role.mountId, mount) == mount) return;
    role.walk.SetSpeed(mount != 0 ? kRidingSpeed : Role::kWalkingSpeed, Clock::UtcMilliseconds());
    // Before the entry nothing is shown; ShowScene then brings the role with its mount.
    if (session.visit.hasEntered) ShowRole(session);
}

void ShowScene(Session& session) {
    ShowRole(session);
    LookAround(session);
    ShowHome(session);
    ShowYard(session);
}

}  // namespace

api::scene::AOICreatureDetail DescribeRole(const Role& role) {
    api::scene::AOICreatureDetail detail;
    detail.set_is_role(true);
    detail.set_force_id(Game::kPlayersForce);
    api::scene::AOICreatureSummary& points = *detail.mutable_summary();
    points.set_hp(role.hp);
    points.set_max_hp(Role::kMaxHp);
    points.set_sp(role.sp);
    points.set_max_sp(Role::kMaxSp);

    api::scene::AOIRoleSummary& summary = *detail.mutable_role_summary();
    summary.set_name(role.name);
    summary.set_level(role.level);
    summary.set_gender(role.gender);
    summary.set_jobid(role.jobId);
    summary.mutable_playermodel()->mutable_fashion()->Add(role.fashion.begin(), role.fashion.end());
    summary.set_mountid(role.mountId);
    summary.set_interactid(role.interaction.id);
    summary.set_interacttargetid(std::int64_t(role.interaction.targetId));
    summary.set_interactbegintime(role.interaction.beginTime);
    return detail;
}

// Sends the whole role each time, not just what changed, and adds the walk that DescribeRole
// leaves out.
void ShowRole(Session& session) {
    const Role& role = *session.role;
    api::scene::AOICreatureDetail detail = DescribeRole(role);
    *detail.mutable_summary()->mutable_aoimovenotify() =
        role.walk.Describe(role.uid, Clock::UtcMilliseconds());
    session.Send(TO_CLIENT_AOI_ENTER_NOTIFY, detail);
}

// ---- From scene to scene ----------------------------------------------------------------------------------

void SendToScene(Session& session, int sceneGroup, Vector2 place) {
    Role& role = *session.role;
    // The line is kept when the role is sent within its own scene group; elsewhere it starts at 1.
    if (role.sceneGroup != sceneGroup) role.line = 1;
    role.sceneGroup = sceneGroup;
    role.walk.JumpTo(place);
    role.interaction = {};
    // The new number makes pending actions of the old visit lapse. The other fields return to
    // their defaults, so the role counts as not yet entered.
    session.visit = {.number = session.visit.number + 1};

    api::scene::ChangeSceneNotify notify;
    notify.set_scenegroupid(sceneGroup);
    session.Send(TO_CLIENT_CHANGE_SCENE_NOTIFY, notify);
}

void GoOn(Session& session) {
    Role& role = *session.role;
    session.visit = role.left.visit;
    // Should the client enter again, it gets the full response and not a bare OK.
    session.visit.isPrepared = false;
    if (session.visit.hasEntered) {
        // The action that would have ended it was waiting in the old session and went with it.
        role.interaction = {};
        EndBlessing(session, role.blessing);
        ForgetCreatures(session);
        return ShowScene(session);
    }
    // Its arrival is still to come, unless it has never heard where to go.
    AfterInScene(session, kArrivesWithin, [&session, &role] {
        // If EnterScene came within those seconds there is nothing to do. Otherwise the role is
        // sent again to the scene and place it already has.
        if (!session.visit.hasEntered)
            SendToScene(session, role.sceneGroup, role.walk.PlaceAt(Clock::UtcMilliseconds()));
    });
}

// Ends any walk, as the jump sets both its start and its target. The visit stays the same, so
// delayed actions still run.
void Teleport(Session& session, Vector2 place) {
    Role& role = *session.role;
    role.walk.JumpTo(place);
    session.Send(TO_CLIENT_AOI_MOVE_NOTIFY, role.walk.Describe(role.uid, Clock::UtcMilliseconds()));
    api::Int64Wrapper id;
    id.set_val(std::int64_t(role.uid));
    session.Send(TO_CLIENT_TELEPORTED_NOTIFY, id);
}

ErrorId EnterScene(Session& session, const EmptyMsg&) {
    session.visit.hasEntered = true;
    // A repeated request within one visit is answered with OK but describes nothing again.
    if (std::exchange(session.visit.isPrepared, true)) return OK;
    const Role& role = *session.role;
    const auto isLine = [&](const Row& row) { return row.Int("sceneID") == role.sceneGroup; };

    api::scene::ScenePrepareResponse response;
    Write(role.walk.PlaceAt(Clock::UtcMilliseconds()), response.mutable_currentpos());
    response.set_scene_static_id(GetSceneId(role.sceneGroup, role.line));
    // Each line of a scene is a row of its own, so three rows with this sceneID make 3.
    response.set_max_line_number(unsigned(std::ranges::count_if(GetRows("scene"), isLine)));
    response.set_force_id(Game::kPlayersForce);
    response.set_flags(role.mapFlags);
    DescribeSkills(role, response);
    session.Send(TO_CLIENT_SCENE_PREPARE_RESPONSE, response);
    // Follows the response, so the client knows the scene before it hears who is in it.
    ShowScene(session);
    return OK;
}

void AfterInScene(Session& session, double seconds, std::function<void()> action) {
    // The number is copied now and compared later: an action planned in visit 4 is dropped once
    // SendToScene has made it 5. The session can be held by reference because the action waits in
    // its own m_Later.
    session.After(seconds, [&session, visit = session.visit.number, action = std::move(action)] {
        if (visit == session.visit.number) action();
    });
}

// ---- In a scene -------------------------------------------------------------------------------------------

// A step that was still on its way when the role was sent elsewhere is passed over.

ErrorId StartMove(Session& session, const api::scene::StartMoveReq& request) {
    const Vector2 target{request.targetpos().x(), request.targetpos().y()};
    // One infinite or undefined coordinate makes the length so too, and would spoil every place
    // reckoned from this walk.
    if (!session.visit.hasEntered || !std::isfinite(target.Length())) return OK;
    Role& role = *session.role;
    // The role dismounts on setting out for the basket, not on arrival. It comes before the echo,
    // which thus carries the walking speed.
    if (IsInBasket(role, target)) Mount(session, 0);
    role.walk.Start(target, request.clienttimestamp());
    EchoMove(session, request.clienttimestamp(), request.movesequence());
    return OK;
}

ErrorId InterruptMove(Session& session, const api::scene::InterruptMoveReq& request) {
    if (!session.visit.hasEntered) return OK;
    // Halts where the role was at the client's time, which may lie a little behind the server's
    // reckoning.
    session.role->walk.Stop(request.clienttimestamp());
    EchoMove(session, request.clienttimestamp(), request.movesequence());
    return OK;
}

ErrorId ChooseMount(Session& session, const api::data::MountRequest& request) {
    // 0 passes both tests, so a role can dismount anywhere.
    if (request.mountid() != 0 && !FindRow("mount", request.mountid())) return MOUNT_NOT_FOUND;
    const Role& role = *session.role;
    // Looks at the end of the walk, so a role on its way into the basket can't mount either.
    if (request.mountid() != 0 && IsInBasket(role, role.walk.GetEnd())) return PLAYER_INTERACTING;
    Mount(session, request.mountid());
    return OK;
}

}  // namespace halcyon::practice
