/*
 * Tests the account service's requests against the practice server, from the built URL and
 * signature to the single callback that reports the end. One test runs each request class from a
 * script and compares what the server received with a fixed line; others order the server to spoil
 * its answers and compare the reported outcome. RequestTest::Outcome turns whichever callback
 * comes into a short text, so that results, service codes and transport failures can be compared
 * alike. The last test covers the blanking of secrets in log lines and needs no server.
 */
#include "sdk/requests/Requests.h"

#include <regex>

#include "engine/core/Text.h"
#include "sdk/device/PublicAttrbuteManager.h"
#include "sdk/http/HttpRequest.h"
#include "sdk/tests/ServiceTest.h"

namespace halcyon::pelican {
namespace {

// Gives each call of Outcome a slot of its own in outcomes, which its three callbacks append to.
class RequestTest : public ServiceTest {
protected:
    /// How it ends; its caller lets go of it at once.
    std::string Outcome(Ptr<BaseRequest> request, const MaybeText& file = {}) {
        // An index rather than a reference, because a later emplace_back may move the strings
        // while callbacks of an earlier request still hold their place.
        const std::size_t place = outcomes.size();
        outcomes.emplace_back();
        request->SuccessCallback = [this, place](const MaybeText&, const Json& result) {
            // Appended, not assigned: a request that reported twice would leave "code 17code 17"
            // and fail the comparison.
            outcomes[place] += result.Write();
        };
        request->ErrorCodeCallback = [this, place](int code) {
            outcomes[place] += "code " + Text::From(code);
        };
        request->ExCallback = [this, place](int code, const std::string&) {
            outcomes[place] += "exception " + Text::From(code);
        };
        // Without a file the request is executed as usual; with one its answer is saved there.
        file ? request->DownloadFile(file) : request->Execute();
        // The callbacks hold no reference to the request, so one made just for this call has to
        // keep itself alive until it has reported.
        request = nullptr;
        WaitFor([&] { return !outcomes[place].empty(); });
        MainThread::RunPosted();  // a second report would show
        return outcomes[place];
    }
    std::vector<std::string> outcomes;
};

TEST(HttpRequest, SignsTheSortedQueryUnencoded) {
    // The URL keeps the order in which parameters were added and encodes them, so "a b&c" becomes
    // a%20b%26c. A parameter without a value is left out, and false is written as False.
    const auto request = HttpRequest::Get("https://host/")->Path("/account/area-server/server-list");
    request->Query("token", "a b&c")
        ->Query("auditFlag", false)
        ->Query("none", {})
        ->Query("appid", "trellis")
        ->Query("ts", 1700000000000);
    EXPECT_EQ(request->CreateSign("secret"),
              "ab5acbde28c8c5528eff27d5610f8d82f6d49441e33d45a22045f8971ffcac75");
    // Asked for after the signature, so it also shows that signing leaves the order of the
    // parameters alone.
    EXPECT_EQ(request->CreateUrl(),
              "https://host/account/area-server/"
              "server-list?token=a%20b%26c&auditFlag=False&appid=trellis&ts=1700000000000");
}

TEST_F(RequestTest, EveryClassSendsItsParametersInOrder) {
    // The credentials travel as a text inside the JSON body, so writing them as a Json text adds
    // the quotes and escapes that the server sees.
    const auto login = [](const std::string& credentials) {
        return R"(POST login/v2?SIGNED {"subChannelId":"","loginParams":)" + Json(credentials).Write() +
               ",TRACK}";
    };
    // Each case names the class without its Request ending, the fields to set as Lua assignments,
    // and what the server should receive: method, path below /account/, query and body. SIGNED,
    // TRACK, T and D stand for the parts that differ from run to run. In VerifyIdentity the field
    // Token='own' is still sent as T, since the global token replaces it.
    const struct {
        std::string type, fields, sent;
    } cases[] = {
        {"SystemInfo", "", "GET system/info? "},
        {"VerifyIdentity", "Name='a b', IdNumber='1', Token='own'",
         "GET verify/identity/?name=a%20b&idNumber=1&token=T&SIGNED "},
        {"NoticeLogin", "ChannelId=3", "GET login-notice/3?SIGNED "},
        {"NoticeLoginV2", "ChannelId='3'", "GET login-notice/channel_id/3?token=T&SIGNED "},
        {"EventNotice", "ServerId='0'", "GET pat-face-notice/server_id/0?token=T&SIGNED "},
        {"VersionDetail", "Key='k', Device='d', Version='v', ChannelId='3'",
         "GET version/detail?country=k&deviceType=d&version=v&channelId=3&deviceId=D&token=T&SIGNED "},
        {"VersionConfig", "Key='k', Device='d', Version='v', ChannelId='3'",
         "GET version/detail?country=k&deviceType=d&version=v&deviceId=D&channelId=3&token=T&SIGNED "},
        {"AreaServerList", "", "GET area-server/list?token=T&auditFlag=False&SIGNED "},
        {"NewAreaServerList", "", "GET area-server/server-list?token=T&auditFlag=False&SIGNED "},
        {"AreaServerServers", "ServerId='4'",
         "GET area-server/servers?serverId=4&token=T&isOpen=false&SIGNED "},
        {"KvUser", "Keyword='k', Value='v'", "GET client-kv/user_kv?token=T&keyword=k&SIGNED "},
        {"Translate", "text='a', target='en'",
         R"(POST translate/?SIGNED {"target":"en","text":"a","token":"T","ts":0})"},
        {"BatchTranslate", "texts={'a','b'}, target='en', ts=5",
         R"(POST translate/batch?SIGNED {"target":"en","texts":["a","b"],"token":"T","ts":5})"},
        {"PushToken", "pushToken='p', language='en', adPush=false",
         R"(POST client/account-profile/push-token? {"pushToken":"p","token":"T","language":"en","allPush":true,"adPush":false,"nightPush":true})"},
        {"DownloadFile", "fileId='9'", "GET client/voice/down?fileId=9 "},
        {"Risk163Config", "SdkData='s'", "GET risk/config163?token=T&sdkData=s&os=Android&SIGNED "},
        {"Risk163Check",
         "SdkToken='a', Account='b', RoleId='c', Nickname='d', Phone='e', Email='f', RegisterIp='g', "
         "Identity='h', ActivityId='i', DeviceId='j', SceneData='k', ExtData='l', PayUser=true",
         "POST "
         "risk/"
         "check163?token=T&sdkToken=a&account=b&roleId=c&nickname=d&phone=e&email=f&registerTime=0&"
         "registerIp=g&level=0&identity=h&payUser=True&verified=False&activityId=i&deviceId=j&sceneData=k&"
         "extData=l&os=Android&SIGNED "},
        {"Track", "Porject='a b', Crc=-1, Gzip=1, DataList='+'",
         "POST sensor/?SIGNED project=a+b&crc=-1&gzip=1&data_list=%2B"},
        {"Log", "Porject='p', Crc=2, Gzip=1, DataList='d'",
         "POST log/sdk?SIGNED project=p&file_path=&file_prefix=&crc=2&gzip=1&data_list=d"},
        {"Login", "ChannelId='7'",
         R"(POST login/v2?SIGNED {"channelId":"7","subChannelId":"","loginParams":"{}",TRACK})"},
        {"LoginUid", "Uid='u'", R"(POST login/v2?SIGNED {"channelId":0,"loginParams":"u",TRACK})"},
        {"LoginDev", "Username='n', Password='p'", login(R"({"loginName":"n","password":"p"})")},
        {"LoginTapTap", "Kid='k', MacKey='m'", login(R"({"kid":"k","macKey":"m"})")},
        {"LoginGooglePlay", "AccessCode='a'", login(R"({"accessCode":"a"})")},
        {"LoginMetaQuest", "UserId='u', Nonce='n'", login(R"({"userId":"u","nonce":"n"})")},
        {"LoginPartnerSdk", "Uid='u', Token='t'", login(R"({"uid":"u","token":"t"})")},
        {"LoginBrackenfold", "Uid='u', Token='t'", login(R"({"uid":"u","token":"t"})")},
        {"LoginWicket", "Uid='u', Timestamp='t', Sign='s'",
         login(R"({"uid":"u","timestamp":"t","sign":"s"})")},
        {"LoginOther", "Uid='u', Timestamp='t', Sign='s'",
         login(R"({"uid":"u","timestamp":"t","sign":"s"})")},
    };
    // The first pattern puts "r." before each field name: "Name='a b', IdNumber='1'" becomes
    // "r.Name='a b' r.IdNumber='1'" once the ", " is a space too. Values in the table must
    // therefore contain neither ", " nor a word followed by "=", while {'a','b'} without a space
    // passes unchanged. The last pattern matches only track parameters that hold $os and later
    // $local_device_id, so a body lacking them fails its case.
    const std::regex field(R"((\w+=))"), signature("appid=trellis&ts=\\d+&sign=[0-9a-f]{64}"),
        tracked(R"("trackParams":".*\$os.*\$local_device_id.*")");
    for (const auto& [type, fields, expected] : cases) {
        // The variable code stays nil until one of the callbacks sets it. Only 1002 and 1003 fail
        // here, the refusals of token and signature; other failures are let through, since the
        // case is about what was sent.
        scripts.Run("local r, code = " + type + "Request() " +
                        Text::Replace(std::regex_replace(fields, field, "r.$1"), ", ", " ") + R"(
            r.SuccessCallback = function() code = 0 end
            r.ErrorCodeCallback = function(given) code = given end
            r.ExCallback = r.ErrorCodeCallback
            r:Execute(true)
            waitFor(function() return code ~= nil end)
            assert(code ~= 1002 and code ~= 1003, 'token or signature refused'))",
                    type);
        // Taking the list in every round empties it, so the first entry belongs to this case.
        const Json sent = Take("requests").at(0);
        // The 9 characters dropped from the path are "/account/".
        std::string text = sent["method"].Text() + " " + sent["path"].Text().substr(9) + "?" +
                           sent["query"].Text() + " " + sent["body"].Text();
        text = std::regex_replace(std::regex_replace(text, signature, "SIGNED"), tracked, "TRACK");
        EXPECT_EQ(Text::Replace(Text::Replace(text, *HttpGlobalConfig::Token, "T"),
                                PublicAttrbuteManager::DeviceId(), "D"),
                  expected);
    }
}

TEST_F(RequestTest, ReportsEachOutcomeOnce) {
    // Each pair holds the details of an order for the server and the outcome expected. Count 0
    // leaves the usual answer in place. The second case shows how loosely members are read: the
    // code may be a text, names match in any case, "2" becomes the number 2 and the unknown x is
    // dropped. Code 0 without data still succeeds, with null. A missing code, a body that is not
    // JSON and data of the wrong shape all end as code -1, while transport and status failures end
    // as exceptions. The redirect ends like the 404, with 7.
    const std::pair<std::string, std::string> cases[] = {
        {R"({"count": 0})", R"({"verifyStatus":1})"},
        {R"({"body": "{\"code\":\"0\",\"data\":{\"VERIFYSTATUS\":\"2\",\"x\":1}}"})",
         R"({"verifyStatus":2})"},
        {R"({"body": "{\"code\":0}"})", "null"},
        {R"({"body": "{\"code\":17}"})", "code 17"},
        {R"({"body": "{}"})", "code -1"},
        {R"({"body": "<html>"})", "code -1"},
        {R"({"body": "{\"code\":0,\"data\":[1]}"})", "code -1"},
        {R"({"body": "{\"code\":0,\"data\":{\"verifyStatus\":\"x\"}}"})", "code -1"},
        {R"({"status": 200})", "exception -112"},
        {R"({"status": 204})", "exception 204"},
        {R"({"status": 404})", "exception 7"},
        {R"({"cut": 5})", "exception 8"},
        {R"({"redirect": "http://127.0.0.1:1/"})", "exception 7"},
    };
    for (const auto& [order, outcome] : cases) {
        Spoil("verify/identity/", order);
        EXPECT_EQ(Outcome(Make<VerifyIdentityRequest>()), outcome) << order;
    }
    HttpGlobalConfig::Token = "made up";
    EXPECT_EQ(Outcome(Make<VerifyIdentityRequest>()), "code 1002");
    // The token is still made up, yet the answer changes from 1002 to 1003: the server checks the
    // signature before the token.
    PelicanConfig::Secret = "made up";
    EXPECT_EQ(Outcome(Make<VerifyIdentityRequest>()), "code 1003");

    const ClosedPort closed;
    PelicanConfig::Host = "https://127.0.0.1:" + Text::From(closed.Port());
    EXPECT_EQ(Outcome(Make<SystemInfoRequest>()), "exception 2");
    PelicanConfig::Host = "";
    EXPECT_EQ(Outcome(Make<SystemInfoRequest>()), "exception -113");
    // The host has to point to the server again, or the order to stall would never meet a request.
    PelicanConfig::Host = server.EntryURL();
    // Short, so that the stalled answer ends in exception 14 long before WaitFor gives up.
    HttpGlobalConfig::Timeout = 50;
    Spoil("system/info", R"({"stall": true})");
    EXPECT_EQ(Outcome(Make<SystemInfoRequest>()), "exception 14");
}

TEST_F(RequestTest, TalksToNobodyWithAnotherCertificate) {
    for (const char* of : {"authority", "name"}) {
        // The server now shows a certificate with the wrong authority, then one with the wrong
        // name. Both have to end the connection before a request is sent, which the empty list at
        // the end confirms.
        server.Order("certificate", Json::OfMembers({{"of", of}}));
        EXPECT_EQ(Outcome(Make<SystemInfoRequest>()), "exception 9") << of;
    }
    EXPECT_TRUE(Take("requests").empty());
}

TEST_F(RequestTest, VoiceFilesComeBackAndFailuresLeaveTheOldOne) {
    // The length is given because the text holds a zero byte that would end it early. The line
    // break and dashes look like the start of a multipart boundary and have to come through
    // unchanged. The folder "new" does not exist yet, so the download has to create it.
    const std::string voice("a\r\n--\0b", 7), file = folder.path + "/new/voice";
    const auto upload = Make<UploadFileRequest>();
    upload->filePath = folder.path + "/spoken";
    // The file to upload is not there yet, which is reported as a code and not as an exception.
    // The same request object succeeds once the file is written.
    EXPECT_EQ(Outcome(upload), "code 999");
    Files::Write(*upload->filePath, voice);
    EXPECT_EQ(Outcome(upload), R"({"code":0,"data":"1"})");

    const auto download = Make<DownloadFileRequest>();
    // The id that the upload returned as its data.
    download->fileId = "1";
    EXPECT_EQ(Outcome(download, file), R"({"filePath":")" + file + R"(","fileId":"1"})");
    // An answer cut short and one with a bare status both fail, and the voice file read afterwards
    // still holds the bytes of the first download.
    Spoil("client/voice/down", R"({"cut": 3})");
    EXPECT_EQ(Outcome(download, file), "exception 8");
    Spoil("client/voice/down", R"({"status": 200})");
    EXPECT_EQ(Outcome(download, file), "exception -112");
    EXPECT_EQ(Files::Read(file), voice);
    // By now "new" is a folder, so no file can be written under that name.
    EXPECT_EQ(Outcome(download, folder.path + "/new"), "exception -114");
}

TEST_F(RequestTest, ReadsJsonInsideTexts) {
    // Count 2 makes the same answer serve both requests below.
    Spoil(
        "version/detail",
        R"({"count": 2, "body": "{\"code\":0,\"data\":{\"configuration\":\"{\\\"a\\\":1}\",\"auditFlag\":true}}"})");
    // The config request gives out only the parsed configuration, but takes the audit flag from
    // the same answer.
    EXPECT_EQ(Outcome(Make<VersionConfigRequest>()), R"({"a":1})");
    // The exchange sets the flag back to false, so that the second request has to set it by
    // itself.
    EXPECT_TRUE(std::exchange(HttpGlobalConfig::AuditFlag, false));
    EXPECT_EQ(Outcome(Make<VersionDetailRequest>()), R"({"configuration":{"a":1},"auditFlag":true})");
    EXPECT_TRUE(HttpGlobalConfig::AuditFlag);
    // The configuration is an object here instead of a text holding JSON, which its shape refuses.
    Spoil("version/detail", R"({"body": "{\"code\":0,\"data\":{\"configuration\":{}}}"})");
    EXPECT_EQ(Outcome(Make<VersionDetailRequest>()), "code -1");
}

TEST(SdkLine, BlanksSecrets) {
    // Values are blanked by the whole name of their key, in any case: name goes and nickname
    // stays. A value runs to the next & or space in a query, or to its closing quote in JSON, past
    // escaped quotes and also inside JSON held in a text. Numbers are blanked too, and a value cut
    // off before its closing quote is blanked to the end. The word token by itself, as a value or
    // in plain text, changes nothing.
    const std::pair<const char*, const char*> cases[] = {
        {"/a?name=x%20y&nickname=n&token=s body:", "/a?name=&nickname=n&token= body:"},
        {R"({"Token" : "s\"s\\","a":"token"})", R"({"Token" : "","a":"token"})"},
        {R"({"data":"{\"token\":\"s\\\"s\",\"b\":1}"})", R"({"data":"{\"token\":\"\",\"b\":1}"})"},
        {R"({"phone":123,"token":"cut o)", R"({"phone":,"token":")"},
        {"token /account/x", "token /account/x"},
    };
    for (const auto& [line, blanked] : cases)
        EXPECT_EQ(BlankSecrets(line), blanked);
}

}  // namespace

}  // namespace halcyon::pelican
