#include "sample/server/Orders.h"

#include "engine/core/Encoding.h"
#include "engine/core/Error.h"
#include "sample/server/PracticeServer.h"
#include "sample/server/game/Creatures.h"
#include "sample/server/game/Session.h"
#include "sample/server/game/World.h"
#include "sample/server/hostile/Hostile.h"

namespace halcyon::practice {
namespace {

bool Flag(const Json& value, bool byDefault) {
    return value ? value.Bool() : byDefault;
}

/// {"inFrame": true, "refuse": 2, "resume": true}: closes every line, at once or inside its next frame, and
/// turns away the next connections. Who then comes back goes on where he was, or enters his scene anew.
Json Cut(PracticeServer& server, const Json& details) {
    server.game.toRefuse = details["refuse"] ? int(details["refuse"].Integer()) : 0;
    server.game.resumes = Flag(details["resume"], false);
    for (Session* session : server.game.sessions)
        Flag(details["inFrame"], false) ? session->GetLine().CutNextFrame() : session->GetLine().Cut();
    return {};
}

/// Reads on and answers nothing, until {"on": false}.
Json Silence(PracticeServer& server, const Json& details) {
    server.game.isSilent = Flag(details["on"], true);
    return {};
}

/// Whoever comes waits in a queue, until {"on": false}.
Json Queue(PracticeServer& server, const Json& details) {
    server.game.isFull = Flag(details["on"], true);
    return {};
}

/// {"delay": seconds, "write": "bytes" or "together"}; without details all is as usual again.
Json SetPace(PracticeServer& server, const Json& details) {
    const Json& write = details["write"];
    if (write && write != "bytes" && write != "together") throw Error("No way to write: " + write.Write());
    server.game.pace = {.delay = details["delay"] ? details["delay"].Number() : 0,
                        .byteByByte = write == "bytes",
                        .together = write == "together"};
    return {};
}

/// {"id": 10008, "error": 1012}: how the next request of that id ends.
Json Fail(PracticeServer& server, const Json& details) {
    const int error = int(details["error"].Integer());
    server.game.failures[int(details["id"].Integer())] = error;
    return {};
}

/// {"id": 10005, "content": Base64} or {"raw": Base64}, on every line. With "isLast": true the server hangs
/// up behind it.
Json Send(PracticeServer& server, const Json& details) {
    const Json& bytes = details["raw"] ? details["raw"] : details["content"];
    const std::string decoded = bytes ? FromBase64(bytes.Text()) : "";
    for (Session* session : server.game.sessions) {
        if (details["raw"])
            session->GetLine().Write(decoded, server.game.pace);
        else
            session->Send(int(details["id"].Integer()), decoded);
        session->Flush();
        if (Flag(details["isLast"], false)) session->GetLine().CutWhenWritten();
    }
    return {};
}

/// {"seed": 1, "first": 0, "count": 50}: hostile messages by their numbers, in one frame, to whoever has a
/// role. With "tell": true they are printed. Answers their ids.
Json Attack(PracticeServer& server, const Json& details) {
    const auto seed = std::uint32_t(details["seed"].Unsigned());
    const auto first = std::uint32_t(details["first"].Unsigned());
    Json ids = Json::EmptyList();
    for (Session* session : server.game.sessions) {
        for (std::uint32_t i = 0; session->role && i < details["count"].Unsigned(); ++i)
            ids.Add(SendHostile(*session, seed, first + i, Flag(details["tell"], false)));
        session->Flush();
    }
    return ids;
}

/// {"group": 2, "x": -13, "z": 0}: all roles that are logged in enter that scene group there, in full health.
Json Place(PracticeServer& server, const Json& details) {
    const int group = int(details["group"].Integer());
    if (!FindLine(group, 1)) throw Error("There is no scene group " + details["group"].Write());
    for (Session* session : server.game.sessions) {
        if (!session->role) continue;
        session->role->hp = Role::kMaxHp;
        SendToScene(*session, group, {float(details["x"].Number()), float(details["z"].Number())});
        session->Flush();
    }
    return {};
}

/// Beaten monsters are back, and no skill cools.
Json Refresh(PracticeServer& server, const Json&) {
    for (Creature& creature : server.game.creatures)
        if (creature.detail.npc_summary().is_monster()) {
            auto& summary = *creature.detail.mutable_summary();
            summary.set_hp(summary.max_hp());
            summary.set_is_new(false);
            creature.foeId = 0;
            creature.fellAt = 0;
            creature.isGone = false;
        }
    for (auto& [account, roles] : server.game.accounts)
        for (Role& role : roles) {
            role.coolsUntil.clear();
            role.charges = Role::kMaxCharges;
        }
    return {};
}

/// Monsters hunt nobody until they are hit again.
Json MakePeace(PracticeServer& server, const Json&) {
    for (Creature& creature : server.game.creatures)
        creature.foeId = 0;
    return {};
}

/// {"path": "/account/login/v2", "count": 2} and what happens to so many of its requests (one if left out,
/// all below 0): a "status" and a "body" of their own, a "redirect" to that address, "stall": true, or a
/// "cut" after so many bytes of the body.
Json Answer(PracticeServer& server, const Json& details) {
    Mishap mishap{.count = details["count"] ? int(details["count"].Integer()) : 1,
                  .stalls = Flag(details["stall"], false)};
    if (details["status"] || details["body"])
        mishap.reply = {details["status"] ? int(details["status"].Integer()) : 200,
                        details["body"] ? details["body"].Text() : ""};
    if (details["redirect"]) mishap.reply = {307, "", "Location: " + details["redirect"].Text() + "\r\n"};
    if (details["cut"]) mishap.cutAfter = details["cut"].Unsigned();
    server.web.mishaps[details["path"].Text()] = std::move(mishap);
    return {};
}

/// {"shift": milliseconds}: how far the account service's clock is ahead.
Json ShiftClock(PracticeServer& server, const Json& details) {
    server.web.clockShift = details["shift"].Integer();
    return {};
}

/// {"of": "authority" or "name"}: the next web connection is shown a certificate of another one.
Json ShowCertificate(PracticeServer& server, const Json& details) {
    const Json& of = details["of"];
    if (of != "authority" && of != "name") throw Error("No such certificate: " + of.Write());
    server.web.certificate = of == "name" ? Web::Shown::AnotherName : Web::Shown::ForeignAuthority;
    return {};
}

/// What has come since the last asking: "connections" (accepted or not), "authentications", "messages", web
/// "requests", and the uploaded "events" and "logs". An empty list is left out.
Json Received(PracticeServer& server, const Json&) {
    return server.TakeRecords();
}

constexpr struct {
    std::string_view name;
    Json (*obey)(PracticeServer& server, const Json& details);
} kOrders[] = {
    {"cut", Cut},         {"silence", Silence},  {"pace", SetPace},
    {"fail", Fail},       {"send", Send},        {"received", Received},
    {"answer", Answer},   {"clock", ShiftClock}, {"certificate", ShowCertificate},
    {"place", Place},     {"refresh", Refresh},  {"hostile", Attack},
    {"peace", MakePeace}, {"queue", Queue},
};

}  // namespace

Json Obey(PracticeServer& server, std::string_view name, const Json& details) {
    for (const auto& order : kOrders)
        if (order.name == name) return order.obey(server, details);
    throw Error("There is no order " + std::string(name));
}

}  // namespace halcyon::practice
