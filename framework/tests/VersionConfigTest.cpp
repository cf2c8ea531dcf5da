/*
 * Writes small settings files into a temporary folder, loads them through VersionConfig and looks
 * at its static values. One test covers what is accepted, one the exact error for each unusable
 * value, and one the log line for an unknown name. Loading can also change the device profile,
 * which the fixture puts back.
 */
#include <gtest/gtest.h>

#include "engine/core/Error.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/platform/tests/TemporaryFolder.h"
#include "framework/constants/VersionConfig.h"

namespace halcyon {
namespace {

class VersionConfigTest : public testing::Test {
protected:
    ~VersionConfigTest() override { Device::UseProfile({}); }
    void Load(const std::string& text) const {
        Files::Write(m_File, text);
        VersionConfig::Load(m_File);
    }

    // Declared before m_File, which is built from its path; members are made in this order.
    const TemporaryFolder m_Folder;
    const std::string m_File = m_Folder.path + "/settings.json";
};

TEST_F(VersionConfigTest, TakesWhatTheFileGives) {
    Load(R"({"BundleEncryptKey": "SixteenLettersOK", "ChannelId": 9, "clientKey": null})");
    EXPECT_EQ(VersionConfig::BundleEncryptKey, "SixteenLettersOK");
    EXPECT_EQ(VersionConfig::ChannelId, 9);
    // A null counts as not given, so the default stays.
    EXPECT_EQ(VersionConfig::clientKey, "cn");
    EXPECT_FALSE(VersionConfig::NeedVersionCheck);
    Load(R"({"EntryURL": "https://example.org, http://127.0.0.1:8080"})");
    // An entry address turns the check on by itself. The list may have a space after the comma,
    // and plain http is accepted for 127.0.0.1.
    EXPECT_TRUE(VersionConfig::NeedVersionCheck);
    Load(R"({"EntryURL": "https://example.org", "NeedVersionCheck": false, "ChannelId": 3})");
    // A value given outright wins over the one that follows from the address.
    EXPECT_FALSE(VersionConfig::NeedVersionCheck);
    // An empty address must load without an error.
    Load(R"({"EntryURL": ""})");

    Load(R"({"Device": {"model": "Slate 2", "reach": "Carrier"}})");
    EXPECT_EQ(Device::GetFacts().model, "Slate 2");
    EXPECT_EQ(Device::GetFacts().reach, NetworkReach::Carrier);
    // Facts that the profile leaves out are still filled in.
    EXPECT_GT(Device::GetFacts().processorCount, 0);
}

TEST_F(VersionConfigTest, NamesWhatItCannotUse) {
    const struct {
        const char* text;
        std::string expected;  // behind the name of the file
    } cases[] = {
        {"[]", "object expected, got list"},
        {R"({"ShowDebug": 1})", "ShowDebug: truth value expected, got whole number"},
        {R"({"PlatformSignKey": ["secret"]})", "PlatformSignKey: text expected, got list"},
        {R"({"ChannelId": 99999999999})", "ChannelId: a number from 0 to 2147483647 is expected"},
        {R"({"DefaultLanguage": 8})", "DefaultLanguage: a number from 1 to 7 is expected"},
        {R"({"CertificateFile": "/none.pem"})", "CertificateFile: there is no file /none.pem"},
        {R"({"BundleEncryptKey": "short"})", "BundleEncryptKey: 16 letters are expected"},
        {R"({"BundleListKey": "SixteenLettersOK"})", "BundleListKey: This is no Ed25519 key"},
        {R"({"AppDownloadURL": "example.org/new"})", "AppDownloadURL: example.org/new is no address"},
        {R"({"EntryURL": "https://a b.org"})", "EntryURL: https://a b.org is no address"},
        {R"({"EntryURL": "https://example.org,HTTP://127.0.0.1@example.org"})",
         "EntryURL: HTTP://127.0.0.1@example.org is no https address"},
        {R"({"EntryURL": "example.org"})", "EntryURL: example.org is no https address"},
        {R"({"EntryURL": "http://localhost.example.org"})",
         "EntryURL: http://localhost.example.org is no https address"},
        {R"({"Device": {"modle": ""}})", "Device: A device profile has no modle"},
        {R"({"Device": {"memoryMegabytes": 99999999999}})",
         "Device: memoryMegabytes: the number is out of range"},
    };
    for (const auto& [text, expected] : cases) {
        try {
            Load(text);
            // Reached only when Load took the text without an error.
            ADD_FAILURE() << text;
        } catch (const Error& error) {
            EXPECT_EQ(error.Message(), m_File + ": " + expected);
        }
    }
}

TEST_F(VersionConfigTest, TellsOfNamesThatNobodyKnows) {
    LogRecorder log;
    // Names are matched by case, so EntryUrl is not EntryURL. It is only logged and does not stop
    // the load, and BuildCode adds no line.
    Load(R"({"BuildCode": 7, "EntryUrl": "https://example.org"})");
    EXPECT_EQ(log.Take(), "Error: There is no setting EntryUrl. --help lists them all.\n");
}

}  // namespace
}  // namespace halcyon
