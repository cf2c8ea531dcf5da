/*
 * Checks what the device layer reports about the machine and how it hands an address to the
 * desktop's opener. The first test compares the real facts with those of a profile put in their
 * place, which holds for the whole process and is therefore taken back. The second puts a script
 * of its own first in PATH, so that no browser starts and the arguments can be read from a file.
 */
#include <gtest/gtest.h>
#include <thread>

#include "engine/core/Error.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/platform/tests/TemporaryFolder.h"

namespace halcyon {
namespace {

TEST(Device, FactsOfThisMachineOrOfAProfile) {
    const DeviceFacts facts = Device::GetFacts();
    EXPECT_EQ(facts.id.size(), 32u);
    EXPECT_EQ(facts.id, Device::GetFacts().id);
    EXPECT_GT(facts.processorCount, 0);
    EXPECT_GT(facts.memoryMegabytes, 100);
    EXPECT_NE(facts.system.find("Linux"), std::string::npos);
    EXPECT_TRUE(facts.battery == -1 || (facts.battery >= 0 && facts.battery <= 1));

    Device::UseProfile(DeviceFacts{.model = "Phone", .battery = 0.5f, .reach = NetworkReach::Carrier});
    EXPECT_EQ(Device::GetFacts().model, "Phone");
    Device::UseProfile({});
    EXPECT_EQ(Device::GetFacts().model, facts.model);
}

TEST(Device, OpensAddressesWithoutAShellOrAWord) {
    const TemporaryFolder folder;
    const std::string opener = folder.path + "/xdg-open", opened = folder.path + "/opened";
    // The script writes under a second name and renames the result, so the wait below cannot see a
    // half-written file. Its noise on both streams must not reach the test's output.
    Files::Write(opener, "#!/bin/sh\necho noise; echo noise >&2\nprintf '%s|' \"$#\" \"$1\" > " + opened +
                             ".new && mv " + opened + ".new " + opened);
    std::filesystem::permissions(opener, std::filesystem::perms::owner_all);
    const std::string path = getenv("PATH");
    setenv("PATH", (folder.path + ":" + path).c_str(), 1);

    for (const char* refused : {"file:///etc/passwd", "FILE:x", "/etc/passwd", "--help", "", ":x", "a b:c"})
        EXPECT_THROW(Device::OpenAddress(refused), Error) << refused;
    const std::string address = "https://example.org/?a=1&b=$(id);'\"";
    testing::internal::CaptureStdout();
    testing::internal::CaptureStderr();
    Device::OpenAddress(address);
    for (int i = 0; i < 6000 && !Files::Exists(opened); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_EQ(testing::internal::GetCapturedStdout() + testing::internal::GetCapturedStderr(), "");
    // One argument, unchanged: a shell would have run $(id) and split the text at the & and the
    // semicolon.
    EXPECT_EQ(Files::Read(opened), "1|" + address + "|");
    setenv("PATH", path.c_str(), 1);
}

}  // namespace
}  // namespace halcyon
