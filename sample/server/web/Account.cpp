/*
 * Answers the calls of the account service, from login and server list to records and voice files.
 * AnswerAccountCall looks the path up in a table, checks signature and token where the entry asks
 * for them, and then runs the entry's function. A login stores its token in the server's Web,
 * where the token check looks for it, so calls that need a token have to follow a login. Most
 * replies are JSON with a code, 0 for success; a refusal differs by that code and not by its HTTP
 * status.
 */
#include "sample/server/web/Account.h"

#include <zlib.h>

#include "engine/core/Clock.h"
#include "engine/core/Digest.h"
#include "engine/core/Encoding.h"
#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "sample/server/PracticeServer.h"

namespace halcyon::practice {
namespace {

enum Refusal { kWrongCredentials = 1001, kWrongToken = 1002, kWrongSignature = 1003, kWrongChecksum = 1004 };

using Fields = std::map<std::string, std::string>;

/// Of a query or a form.
Fields ReadFields(std::string_view text) {
    Fields fields;
    for (const std::string_view pair : Text::Split(text, "&")) {
        const std::size_t equals = pair.find('=');
        // A piece without "=" names no field and is passed over, which covers an empty text too.
        if (equals == pair.npos) continue;
        std::string& value = fields[std::string(pair.substr(0, equals))];
        for (std::size_t i = equals + 1; i < pair.size(); ++i) {
            const bool isEscape = pair[i] == '%';
            // The two characters after a percent sign are read as a hexadecimal byte and then
            // skipped, and a plus is a space: "%41+b" becomes "A b". Names are not decoded, only
            // values.
            value += isEscape ? char(std::strtol(std::string(pair.substr(i + 1, 2)).c_str(), nullptr, 16))
                     : pair[i] == '+' ? ' '
                                      : pair[i];
            if (isEscape) i += 2;
        }
    }
    return fields;
}

// The checks are the server's own: the SDK's code would agree with itself whatever it did.

bool IsSigned(const Web& web, const WebCall& call) {
    // The signature covers the path, a "?", the other parameters with their decoded values and the
    // key. The map sorts by name, so the order in the request does not matter: "/p?b=2&a=1" is
    // signed as "/p?a=1&b=2&" and the key. The "sign" field has to be taken out first, as it
    // cannot be part of the text it signs.
    Fields query = ReadFields(call.query);
    const auto sign = query.extract("sign");
    std::string text = call.path + "?";
    for (const auto& [name, value] : query)
        text += name + "=" + value + "&";
    return sign && query["appid"] == web.appId &&
           sign.mapped() == Digest::Of(DigestKind::Sha256, text + web.signKey);
}

std::string Checksum(std::string_view text) {
    const std::u16string units = Text::ToUtf16(text);
    // Units at even positions go into one hash, those at odd positions into the other. Each step
    // multiplies by 33 and mixes the unit in: for "a", even becomes 5381 * 33 = 177573, then
    // 177604 after the xor with 97, while odd stays 5381. The unsigned type lets overflow wrap
    // around, which the result relies on.
    std::uint32_t even = 5381, odd = 5381;
    for (std::size_t i = 0; i < units.size(); ++i) {
        std::uint32_t& hash = i % 2 ? odd : even;
        hash = ((hash << 5) + hash) ^ units[i];
    }
    // The sum is written as a signed number, so the text may begin with a minus.
    return Text::From(std::int32_t(even + odd * 1566083941u));
}

std::string Gunzip(std::string packed) {
    z_stream stream{.next_in = reinterpret_cast<Bytef*>(packed.data()), .avail_in = uInt(packed.size())};
    std::string text;
    // Adding 16 to the window size makes zlib expect a gzip header and trailer instead of its own
    // format.
    int outcome = inflateInit2(&stream, MAX_WBITS + 16);
    // Each round offers an empty buffer and keeps the part that was filled. Input that is cut
    // short ends the loop as well, since zlib then reports that it can make no progress.
    while (outcome == Z_OK) {
        char piece[16384];
        stream.next_out = reinterpret_cast<Bytef*>(piece);
        stream.avail_out = sizeof piece;
        outcome = inflate(&stream, Z_NO_FLUSH);
        text.append(piece, sizeof piece - stream.avail_out);
    }
    // Comes before the check, so that zlib's memory is released on failure too.
    inflateEnd(&stream);
    if (outcome != Z_STREAM_END) throw Error("The batch does not unpack");
    return text;
}

WebReply Succeed(Json data) {
    return {.body = Json::OfMembers({{"code", 0}, {"data", std::move(data)}}).Write()};
}
// The HTTP status stays 200; a client learns of the refusal from the code in the body.
WebReply Refuse(Refusal code) {
    return {.body = Json::OfMembers({{"code", int(code)}}).Write()};
}

// ---- The paths ----

WebReply TellTime(PracticeServer& server, const WebCall&) {
    return Succeed(Json::OfMembers({{"timeMillis", Clock::UtcMilliseconds() + server.web.clockShift}}));
}

WebReply TellVersion(PracticeServer& server, const WebCall&) {
    return Succeed(Json::OfMembers({{"configuration", server.web.configuration}, {"auditFlag", false}}));
}

WebReply LogIn(PracticeServer& server, const WebCall& call) {
    Web& web = server.web;
    const Json body = Json::Parse(call.body);
    // Channel "3" is the guest, "1" the developer; others are refused just as wrong credentials
    // are.
    const bool isGuest = body["channelId"] == "3";
    if (!isGuest && body["channelId"] != "1") return Refuse(kWrongCredentials);
    // The login parameters are a JSON text inside the JSON body and need a parse of their own.
    const Json given = Json::Parse(body["loginParams"].Text());
    const bool isKnown = isGuest ? given["kid"] == web.kid && given["macKey"] == web.macKey
                                 : given["loginName"] == web.developer && given["password"] == web.password;
    if (!isKnown) return Refuse(kWrongCredentials);
    const std::string account = isGuest ? "guest" : web.developer;
    return Succeed(Json::OfMembers({{"token", web.IssueToken(account)}, {"profileId", account}}));
}

WebReply ListServers(PracticeServer& server, const WebCall&) {
    Json only, area, data;
    only["id"] = Game::kServerId;
    only["gameAreaId"] = 1;
    only["title"] = "Practice";
    only["gatewayUrl"] = server.GatewayUrl();
    area["id"] = 1;
    area["title"] = "This machine";
    area["servers"].Add(only);
    data["areas"].Add(area);
    return Succeed(data);
}

WebReply TellNotice(PracticeServer&, const WebCall&) {
    return Succeed(
        Json::Parse(R"({"labelTypeList": [], "noticeList": [{"id": 1, "longTerm": true, "dataMap": {
        "cn": {"title": "练习服务器", "content": "欢迎！这里的角色只保留到游戏结束。"},
        "tw": {"title": "練習伺服器", "content": "歡迎！這裡的角色只保留到遊戲結束。"},
        "en": {"title": "Practice server", "content": "Welcome! Roles here last until you quit."},
        "kr": {"title": "연습 서버", "content": "환영합니다! 캐릭터는 게임을 끝낼 때까지만 남습니다."},
        "th": {"title": "เซิร์ฟเวอร์ฝึก", "content": "ยินดีต้อนรับ! ตัวละครจะอยู่จนกว่าคุณจะออกจากเกม"},
        "in": {"title": "Server latihan", "content": "Selamat datang! Karakter di sini bertahan sampai kamu keluar."},
        "vn": {"title": "Máy chủ luyện tập", "content": "Chào mừng! Nhân vật ở đây chỉ còn đến khi bạn thoát."}}}]})"));
}

WebReply VerifyIdentity(PracticeServer&, const WebCall&) {
    return Succeed(Json::OfMembers({{"verifyStatus", 1}}));
}

WebReply KeepRecords(PracticeServer& server, const WebCall& call) {
    Fields form = ReadFields(call.body);
    // The batch comes as base64 around gzip, and the checksum is that of the unpacked text. It is
    // compared before anything is recorded, so a damaged batch leaves no records behind.
    const std::string batch = Gunzip(FromBase64(form["data_list"]));
    if (form["crc"] != Checksum(batch)) return Refuse(kWrongChecksum);
    const Json records = Json::Parse(batch);
    // The end of the path chooses the list: "/account/log/sdk" fills "logs", while calls below
    // "sensor/" fill "events".
    for (const Json& record : records.Elements())
        server.Record(call.path.ends_with("/sdk") ? "logs" : "events", record);
    return Succeed(Json::EmptyObject());
}

WebReply KeepVoice(PracticeServer& server, const WebCall& call) {
    // The file lies between the first empty line, which ends the headers of its part, and the last
    // line break before a boundary. With these at 10 and 20 it is the 6 bytes from 14 on. The test
    // for end < head + 4 keeps that unsigned length from wrapping around.
    const std::size_t head = call.body.find("\r\n\r\n"), end = call.body.rfind("\r\n--");
    if (head == std::string::npos || end == std::string::npos || end < head + 4)
        throw Error("There is no file in it");
    const std::string id = Text::From(server.web.voices.size() + 1);
    server.web.voices[id] = call.body.substr(head + 4, end - head - 4);
    return Succeed(id);
}

WebReply ReturnVoice(PracticeServer& server, const WebCall& call) {
    const auto found = server.web.voices.find(ReadFields(call.query)["fileId"]);
    return found == server.web.voices.end() ? WebReply{404} : WebReply{200, found->second};
}

/// Tests order what they want to hear.
WebReply Agree(PracticeServer&, const WebCall&) {
    return {.body = R"({"code":0})"};
}

// Single bits, so that an entry can ask for both with "|".
enum Needs { Nothing = 0, Signature = 1, Token = 2 };

/// Below "/account/"; each stands for all that begin like it, and the first that fits counts.
constexpr struct {
    // A longer path has to stand before a shorter one that it begins with: after "area-server/",
    // the entry for "area-server/server-list" would not be reached and Agree would answer instead.
    std::string_view path;
    int needs;
    WebReply (*answer)(PracticeServer& server, const WebCall& call);
} kPaths[] = {
    {"system/info", Nothing, TellTime},
    {"version/detail", Signature, TellVersion},
    {"login/v2", Signature, LogIn},
    {"area-server/server-list", Signature | Token, ListServers},
    {"area-server/", Signature | Token, Agree},
    {"login-notice/channel_id/", Signature, TellNotice},
    {"login-notice/", Signature, Agree},
    {"pat-face-notice/server_id/", Signature | Token, TellNotice},
    {"verify/identity/", Signature | Token, VerifyIdentity},
    {"sensor/", Signature, KeepRecords},
    {"log/sdk", Signature, KeepRecords},
    {"client/voice/upload", Nothing, KeepVoice},
    {"client/voice/down", Nothing, ReturnVoice},
    {"client/account-profile/push-token", Token, Agree},
    {"client-kv/user_kv", Signature | Token, Agree},
    {"translate/", Signature | Token, Agree},
    {"risk/", Signature | Token, Agree},
};

std::string TokenOf(const WebCall& call) {
    // Calls with exactly this content type carry the token in their body, the others in their
    // query. Without one the result is empty, which is no token that a login hands out.
    if (call.Header("Content-Type") != "application/json") return ReadFields(call.query)["token"];
    const Json body = Json::Parse(call.body);
    return body["token"] ? body["token"].Text() : "";
}

}  // namespace

std::optional<std::string> FindAccount(PracticeServer& server, const std::string& token) {
    const auto found = server.web.accounts.find(token);
    return found == server.web.accounts.end() ? std::nullopt : std::optional(found->second);
}

WebReply AnswerAccountCall(PracticeServer& server, const WebCall& call) {
    for (const auto& [path, needs, answer] : kPaths) {
        if (!call.path.starts_with("/account/" + std::string(path))) continue;
        // The signature is checked first, so a call that fails on both counts is told of the
        // signature.
        if ((needs & Signature) && !IsSigned(server.web, call)) return Refuse(kWrongSignature);
        if ((needs & Token) && !FindAccount(server, TokenOf(call))) return Refuse(kWrongToken);
        return answer(server, call);
    }
    return {404};
}

}  // namespace halcyon::practice
