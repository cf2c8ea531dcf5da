/*
 * Serves a client from authentication until it enters a scene. Welcome ties the session to its
 * account's roles and sends them, CreateRole and DeleteRole change that list and send it whole
 * again, and LogRoleIn picks one role and sends its data ahead of the scene. The session holds
 * plain pointers into Game::accounts, so Welcome must run before whatever reads session.roles, and
 * LogRoleIn before GiveItem, which needs session.role. Favour and items reach the client as
 * changed table rows, built with AddRow and AddCell.
 */
#include "sample/server/game/Gate.h"

#include <algorithm>
#include <ctime>

#include "api/client/table.pb.h"
#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "sample/server/game/World.h"

namespace halcyon::practice {
namespace {

using namespace api::client;

// A name's length counts in code points, not bytes: twelve letters of two bytes each still pass.
constexpr std::size_t kMostRoles = 3, kLongestName = 12;
constexpr int kFriendlyNpc = 100101;

// Seconds east of UTC at this moment, summer time included: 7200 where clocks are two hours ahead.
int TimeZoneSeconds() {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    return int(localtime_r(&now, &local)->tm_gmtoff);
}

void AddRole(Session& session, Role role) {
    // Counts up before use, so the first role gets 2^53 + 1, the smallest positive whole number
    // that a double cannot hold.
    role.uid = ++session.game.lastUid;
    role.createTime = Clock::UtcMilliseconds();
    session.roles->push_back(std::move(role));
}

// Looks through the roles of all accounts and compares bytes, so names that differ only in case
// are different names.
bool IsTaken(const Game& game, const std::string& name) {
    for (const auto& [account, roles] : game.accounts)
        if (std::ranges::count(roles, name, &Role::name)) return true;
    return false;
}

void SendRoles(Session& session) {
    api::gate::RoleList list;
    for (const Role& role : *session.roles) {
        api::gate::RoleListItem& item = *list.add_role_list();
        item.set_uid(role.uid);
        item.set_name(role.name);
        item.mutable_model()->mutable_fashion()->Add(role.fashion.begin(), role.fashion.end());
        item.set_level(role.level);
        item.set_jobid(role.jobId);
        item.set_gender(role.gender);
        item.set_createtime(role.createTime);
        item.set_lastlogintime(role.lastLoginTime);
    }
    session.Send(TO_CLIENT_ROLE_LIST_NOTIFY, list);
}

// The nth value belongs to the nth column, so the two lists must grow together.
CellValue& AddCell(TableRow& row, int column) {
    row.add_columns(column);
    return *row.add_values();
}

TableRow& AddRow(TableChangeNotify& notify, TableName table, std::int64_t id) {
    TableChange& change = *notify.add_changes();
    change.set_table_id(table);
    TableRow& row = *change.add_rows();
    row.set_op(INSERT_OR_UPDATE);
    row.add_id_columns(0);  // in each of these tables
    row.add_id_values()->set_long_val(id);
    return row;
}

void SendFavour(Session& session) {
    api::data::NpcFavourPack pack;
    api::data::NpcFavour& favour = *pack.add_npcfavour();
    favour.set_npcid(kFriendlyNpc);
    favour.set_level(1);

    TableChangeNotify notify;
    TableRow& row = AddRow(notify, PLAYER_NPC_FAVOUR, std::int64_t(session.role->uid));
    AddCell(row, PLAYER_NPC_FAVOUR_PACK).set_bytes_val(Protocol::Write(pack));
    session.Send(TO_CLIENT_TABLE_CHANGE_NOTIFY, notify);
}

/// All of a kind are one stack, which has the item's key for its id.
void SendStack(Session& session, int item, int amount) {
    TableChangeNotify notify;
    TableRow& row = AddRow(notify, ITEM_PROP, item);
    AddCell(row, ITEM_PROP_STATIC_ID).set_int_val(item);
    AddCell(row, ITEM_PROP_AMOUNT).set_int_val(amount);
    session.Send(TO_CLIENT_TABLE_CHANGE_NOTIFY, notify);
}

}  // namespace

void Welcome(Session& session, const std::string& account) {
    // An account not met before gets an empty list here. Map entries stay where they are, so the
    // pointer still holds when more accounts are added.
    session.roles = &session.game.accounts[account];
    if (session.roles->empty())
        AddRole(session, {.name = "Wren", .gender = 2, .level = 7, .fashion = {1, 3, 5}});

    api::gate::AuthenticationResponse response;
    response.set_ok(true);
    response.set_queued(session.game.isFull);
    response.set_time_zone_offset_seconds(TimeZoneSeconds() * 1000);  // whatever its name says
    session.Send(TO_CLIENT_AUTH_SUCCEED, response);
    // While the game is full, the client hears only that it is queued, and this runs again later.
    // Once there is room, an answer without the queue goes out and the roles follow.
    if (session.game.isFull) return session.After(1, [&session, account] { Welcome(session, account); });
    SendRoles(session);
}

ErrorId Ping(Session& session, const EmptyMsg&) {
    api::gate::PingResponse response;
    response.set_server_time_stamp(Clock::UtcMilliseconds());
    session.Send(TO_CLIENT_PING_RESPONSE, response);
    return OK;
}

ErrorId CreateRole(Session& session, const api::gate::CreateRoleRequest& request) {
    // The first check that fails decides the error. An empty name counts as blank; 12 characters
    // pass, 13 do not.
    if (request.name().find_first_not_of(' ') == std::string::npos ||
        Text::ToUtf32(request.name()).size() > kLongestName)
        return INVALID_ROLE_NAME;
    if (IsTaken(session.game, request.name())) return ROLE_NAME_EXISTS;
    if (session.roles->size() >= kMostRoles) return TOO_MANY_ROLES;
    AddRole(session, {.name = request.name(),
                      .gender = request.gender(),
                      .fashion = {request.fashion().begin(), request.fashion().end()}});
    SendRoles(session);
    return OK;
}

ErrorId DeleteRole(Session& session, const api::gate::RoleLoginRequest& request) {
    const auto plays = [&](const Session* each) { return each->role && each->role->uid == request.uid(); };
    // A role in play must stay, since its session points into the list; that test comes first, so
    // nothing has been erased when it refuses. A uid of another account erases nothing and is
    // refused as well.
    if (std::ranges::any_of(session.game.sessions, plays) ||
        std::erase_if(*session.roles, [&](const Role& role) { return role.uid == request.uid(); }) == 0)
        return PLAYER_NOT_FOUND;
    SendRoles(session);
    return OK;
}

ErrorId LogRoleIn(Session& session, const api::gate::RoleLoginRequest& request) {
    const auto role = std::ranges::find(*session.roles, request.uid(), &Role::uid);
    if (role == session.roles->end()) return PLAYER_NOT_FOUND;
    // Comes before the sending, as SendFavour reads the role from the session. List nodes do not
    // move, so the pointer survives roles being added or deleted beside it.
    session.role = &*role;
    role->lastLoginTime = Clock::UtcMilliseconds();
    SendFavour(session);
    for (const auto& [item, amount] : role->bag)
        SendStack(session, item, amount);
    session.Send(TO_CLIENT_ROLE_INIT_DATA_DONE);
    // Going on needs both the setting and the token of the line that ended last. Otherwise the
    // role enters its scene anew, where its walk has brought it by now.
    if (session.game.resumes && role->left.token == session.token)
        GoOn(session);
    else
        SendToScene(session, role->sceneGroup, role->walk.PlaceAt(role->lastLoginTime));
    return OK;
}

void GiveItem(Session& session, int item, int count) {
    // The stack carries the new total and the tip only the gain: 3 more on top of 2 sends an
    // amount of 5 and a count of 3. An item not held before starts from 0.
    SendStack(session, item, session.role->bag[item] += count);
    api::gate::AddItemTipsNotify notify;
    api::gate::ItemInfo& gain = *notify.add_items();
    gain.set_id(item);
    gain.set_count(count);
    session.Send(TO_CLIENT_ADD_ITEM_TIPS_NOTIFY, notify);
}

}  // namespace halcyon::practice
