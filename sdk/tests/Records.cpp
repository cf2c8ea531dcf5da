/*
 * Tests the way of analytics events and log lines from the call that makes them to the practice
 * server. Records are queued, stamped and joined into batches, and uploads that fail are repeated
 * a limited number of times. Most tests make records from C++ or a script and then poll the
 * server's list of what arrived, since the upload ends some time after the call.
 */
#include "engine/core/Encoding.h"
#include "engine/core/Text.h"
#include "sdk/PelicanSDK.h"
#include "sdk/records/PelicanAnalytics.h"
#include "sdk/records/PelicanLog.h"
#include "sdk/tests/ServiceTest.h"

namespace halcyon::pelican {
namespace {

class RecordsTest : public ServiceTest {
protected:
    RecordsTest() {
        // The base constructor has just switched the log off, so this has to run after it. Both
        // parts count as initialized here without their usual start.
        PelicanLog::isInited = PelicanAnalytics::isInited = LogConfig::IsEnable = AnalyticsConfig::IsEnable =
            true;
    }
    ~RecordsTest() override { PelicanAnalytics::GetAllData(); }
};

TEST(DBModelUtil, Checksum) {
    EXPECT_EQ(DBModelUtil::Checksum(""), 371857150);
    EXPECT_EQ(DBModelUtil::Checksum("abc"), 1099313834);
}

TEST_F(RecordsTest, ABatchStampsItsRecordsAndSkipsWhatIsNone) {
    const auto stored = [](const std::string& content) { return Make<DBItem>(0, content, 0); };
    const auto own = Make<DBItem>(Json::Parse(R"({"a":1})"));
    EXPECT_EQ(own->GetJsonContent(), ToBase64(R"({"a":1})"));
    // Whether the item is new, already carries a flush time or comes back from its stored Base64
    // form, the stamp sets the one _flush_time, replacing the 0.
    for (const auto& item :
         {own, Make<DBItem>(Json::Parse(R"({"a":1,"_flush_time":0})")), stored(*own->GetJsonContent())})
        EXPECT_EQ(item->Stamp(7), R"({"a":1,"_flush_time":7})");
    // Of four items two are left: "?" does not decode to a record and "[]" is no object, while own
    // is given twice and counts twice. Without a usable item the result is an empty text, not an
    // empty list.
    EXPECT_EQ(Json::Parse(DBModelUtil::ConvertToJsonStringOfDBItemList(
                              {stored("?"), own, stored(ToBase64("[]")), own}))
                  .Elements()
                  .size(),
              2u);
    EXPECT_EQ(DBModelUtil::ConvertToJsonStringOfDBItemList({stored("?"), stored("")}), "");
}

TEST_F(RecordsTest, AFullQueueDropsEventsButNotForcedOnes) {
    // The queue holds 500 events, so number 501 is dropped, but the forced end event still goes in
    // behind them: 501 arrive in all. Tracked events keep the $os given by the script; the end
    // event gets the SDK's own.
    scripts.Run(
        "for i = 1, 501 do PelicanAnalytics.Track('事件😀', {['$os'] = i}) end PelicanAnalytics.AppEndTrack()",
        "full");
    std::vector<Json> events;
    // WaitFor asks once more after success, and taking the list empties it, so events that were
    // found must not be fetched again.
    WaitFor([&] { return !events.empty() || !(events = Take("events")).empty(); });
    ASSERT_EQ(events.size(), 501u);
    EXPECT_EQ(events[499]["properties"]["$os"], 500);
    EXPECT_EQ(events[500]["properties"]["$os"], "Android");
    EXPECT_EQ(events[500]["properties"]["onlineTime"], 0) << "there was no start";

    PelicanLog::Flush();
    std::vector<Json> logs;
    WaitFor([&] { return !logs.empty() || !(logs = Take("logs")).empty(); });
    EXPECT_EQ(logs.at(0)["message"], "埋点日志数量达到上限:500条");
    EXPECT_EQ(logs.at(0)["LogLevel"], "Error");
}

TEST_F(RecordsTest, AttributesAreSharedWithScripts) {
    // The first event keeps server 7 although the dictionary is replaced right after it. The old
    // table stays usable through shared, but no longer feeds events.
    scripts.Run(R"(
        local shared = AnalyticsConfig.AnalyticsGlobalAttrDict
        shared.server, shared.gone, LogConfig.LogGlobalAttrDict["server"] = 7, true, 8
        shared.gone = nil
        PelicanAnalytics.ForceTrack("first")

        AnalyticsConfig.AnalyticsGlobalAttrDict = {line = 2}
        PelicanAnalytics.ForceTrack("second")
        local names = {}
        for name, value in pairs(AnalyticsConfig.AnalyticsGlobalAttrDict) do names[#names + 1] = name .. value end
        assert(#names == 1 and names[1] == "line2" and shared.server == 7)

        local login = LoginDevRequest()
        login.LoginParams.loginName = "Wren"
        assert(login.Username == "Wren" and login:GetLoginParamsJson() == '{"loginName":"Wren"}')
    )",
                "attributes");
    std::map<std::string, Json> properties;  // by event
    WaitFor([&] {
        // The two events may arrive in different batches, so they are gathered by name over
        // several polls.
        for (const Json& event : Take("events"))
            properties[event["event"].Text()] = event["properties"];
        return properties.size() == 2;
    });
    EXPECT_EQ(properties["first"]["server"], 7);
    EXPECT_EQ(properties["first"]["gone"], nullptr);
    EXPECT_EQ(properties["second"]["line"], 2);
    EXPECT_EQ(LogConfig::LogGlobalAttrDict["server"], 8);
    AnalyticsConfig::AnalyticsGlobalAttrDict = {};
    // The fixture resets only the analytics dictionary for the next test, so the log's has to be
    // emptied here.
    LogConfig::LogGlobalAttrDict = {};
}

TEST_F(RecordsTest, AFailedRecordIsSentFourOrSixTimes) {
    PelicanConfig::Host = "";  // fails inside the call
    Log::SetShown(LogKind::Line, true);
    Log::SetShown(LogKind::Warning, true);
    PelicanAnalytics::Track("event");
    PelicanLog::Info("line");
    // Ten ticks are more than either kind needs, so the counts below show that the repeating ends.
    for (int i = 0; i < 10; ++i)
        PelicanSDK::OnTick();
    const std::string lines = log.Take();
    // A text with four matches splits into five pieces, hence the minus one.
    const auto count = [&](std::string_view part) { return Text::Split(lines, part).size() - 1; };
    EXPECT_EQ(count("开始上传埋点:1条"), 4u);
    EXPECT_EQ(count("开始上传日志:1条"), 6u);
}

}  // namespace

}  // namespace halcyon::pelican
