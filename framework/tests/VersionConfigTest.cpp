#include <gtest/gtest.h>

#include "engine/core/Error.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/platform/tests/TemporaryFolder.h"
#include "framework/constants/VersionConfig.h"

namespace halcyon {
namespace {

TEST(VersionConfig, TakesWhatTheFileGives) {
    const TemporaryFolder folder;
    const std::string file = folder.path + "/settings.json";
    const auto load = [&](const char* text) {
        Files::Write(file, text);
        VersionConfig::Load(file);
    };
    load(R"({"BundleEncryptKey": "SixteenLettersOK", "ChannelId": 9, "deviceProfile": {}})");
    EXPECT_EQ(VersionConfig::BundleEncryptKey, "SixteenLettersOK");
    EXPECT_EQ(VersionConfig::ChannelId, 9);
    EXPECT_EQ(VersionConfig::clientKey, "cn");
    EXPECT_FALSE(VersionConfig::NeedVersionCheck);
    load(R"({"EntryURL": "https://example.org"})");
    EXPECT_TRUE(VersionConfig::NeedVersionCheck);
    load(R"({"EntryURL": "https://example.org", "NeedVersionCheck": false, "ChannelId": 3})");
    EXPECT_FALSE(VersionConfig::NeedVersionCheck);

    load(R"({"EntryURL": "https://example.org,http://127.0.0.1:8080"})");
    for (const char* open :
         {"http://example.org", "example.org", "https://example.org,HTTP://127.0.0.1@example.org",
          "http://localhost.example.org"})
        EXPECT_THROW(load((R"({"EntryURL": ")" + std::string(open) + R"("})").c_str()), Error) << open;
    load(R"({"EntryURL": ""})");

    load(R"({"Device": {"model": "Slate 2", "reach": "Carrier"}})");
    EXPECT_EQ(Device::GetFacts().model, "Slate 2");
    EXPECT_EQ(Device::GetFacts().reach, NetworkReach::Carrier);
    EXPECT_GT(Device::GetFacts().processorCount, 0);
    EXPECT_THROW(load(R"({"Device": {"modle": ""}})"), Error);
    Device::UseProfile({});

    try {
        load(R"({"PlatformSignKey": ["secret"]})");
        FAIL();
    } catch (const Error& error) {
        EXPECT_EQ(error.Message().find("secret"), std::string::npos);
        EXPECT_NE(error.Message().find("PlatformSignKey"), std::string::npos) << error.Message();
    }
}

}  // namespace
}  // namespace halcyon
