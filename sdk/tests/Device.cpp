/*
 * Tests what the SDK takes from the device and process around it: localized error tips, the
 * phone's model name, attributes from native code, a timer thread and a component singleton. The
 * tests run on ServiceTest, and write the language and device files they need into its temporary
 * folder before asking for them.
 */
#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
#include "sdk/base/ComponentSingleton.h"
#include "sdk/base/CustomTimer.h"
#include "sdk/base/Localize.h"
#include "sdk/device/PelicanPlatformCallback.h"
#include "sdk/device/PelicanPlatformInterfaceAndroid.h"
#include "sdk/records/PelicanAnalytics.h"
#include "sdk/tests/ServiceTest.h"

namespace halcyon::pelican {

class OnlyOne final : public ComponentSingleton<OnlyOne> {
    HALCYON_CLASS(OnlyOne, Component)
};
HALCYON_DESCRIBE(OnlyOne) {}

namespace {

using DeviceTest = ServiceTest;

TEST_F(DeviceTest, TipsFallBack) {
    Files::Write(
        folder.path + "/LANGUAGE_EN.json",
        R"({"ErrorTypeException": {"40x": "range", "5": "", "unknown": "u"}, "ErrorTypeError": {"404": "own"}})");
    // No file for vn exists, so the English one answers. Under ErrorTypeException 404 has no entry
    // of its own and falls to 40x, and 7 falls on to unknown; under ErrorTypeError the exact 404
    // is found.
    Localize::SetLanguage("vn");
    EXPECT_EQ(Localize::ErrorTipsFor(Localize::ErrorTypeException, 404), "(404)-range");
    EXPECT_EQ(Localize::ErrorTipsFor(Localize::ErrorTypeException, 7), "(7)-u");
    EXPECT_EQ(Localize::ErrorTipsFor(Localize::ErrorTypeException, 5),
              "ErrorTypeException \"unknown\" value is null");
    EXPECT_EQ(Localize::ErrorTipsFor(Localize::ErrorTypeError, 404), "(404)-own");
    EXPECT_EQ(Localize::ErrorTipsFor(Localize::ErrorTypeError, 1), "ErrorTypeError dict not key unknown");
    EXPECT_TRUE(
        Localize::ErrorTipsFor(Localize::ErrorTypeError1, 1).starts_with("localize json not found dict: "));
}

TEST_F(DeviceTest, APhoneNamesItsModelAsItIsSold) {
    struct Phone : NativeBridge {
        std::string GetPlayerClass() override { return "player"; }
        std::string GetCurrentActivity() override { return "activity"; }
        std::string CallStatic(std::string_view, std::string_view method,
                               std::span<const std::string>) override {
            return method == "GetModel" ? model : std::string(method);
        }
        std::string model;
    } phone;
    // The later line for a wins over Old, and b has no name and keeps its model. So does c,
    // although a line after the empty one names it.
    Files::Write(folder.path + "/supported_devices.txt", "a,Old\nno comma\na,Alpha\nb,\n\nc,Late");
    PelicanPlatformInterfaceAndroid platform(phone);
    EXPECT_EQ(platform.GetCarrier(), "GetCarrier");
    for (const auto& [model, name] : {std::pair("a", "Alpha"), {"b", "b"}, {"c", "c"}}) {
        // The platform object stays the same, so GetModel has to ask the bridge again each time.
        phone.model = model;
        EXPECT_EQ(platform.GetModel(), name);
    }
}

TEST_F(DeviceTest, NativeCodeAddsAttributes) {
    const auto callback = PelicanPlatformCallback::InitCallback();
    callback->OnGetUGInfo(R"({"a": 1, "b": "x"})");
    callback->OnGetUGInfo(R"({"a": 2})");
    EXPECT_THROW(callback->OnGetUGInfo("[]"), Error);
    EXPECT_EQ(AnalyticsConfig::AnalyticsGlobalAttrDict.Write(), R"({"a":2,"b":"x"})");
}

TEST_F(DeviceTest, TheTimerTicksAndStopsInItsSleep) {
    std::atomic<int> ticks = 0;
    CustomTimer fast, slow;
    fast.Interval = 1;
    // Far longer than the test: Stop has to wake this timer, since waiting out the interval would
    // hang the test.
    slow.Interval = 3'600'000;
    fast.Elapsed = [&] { ++ticks; };
    slow.Elapsed = [] { ADD_FAILURE(); };
    fast.Start();
    slow.Start();
    WaitFor([&] { return ticks > 2; });
    Log::SetShown(LogKind::Warning, false);  // the threads' last words
    fast.Stop();
    slow.Stop();
    Log::SetShown(LogKind::Warning, true);
}

TEST_F(DeviceTest, ASingletonComesBackUnlessItOutlastedTheScenes) {
    EXPECT_EQ(OnlyOne::Instance()->GetObject()->GetName(), "[OnlyOne]");
    // An instance cleared with the world is made anew on the next call. Once that one is marked to
    // survive scene loads, clearing the world leaves Instance null.
    World::Clear();
    OnlyOne::Instance()->GetObject()->SurviveSceneLoads();
    World::Clear();
    EXPECT_FALSE(OnlyOne::Instance());
}

}  // namespace

}  // namespace halcyon::pelican
