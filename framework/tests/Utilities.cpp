/*
 * Checks the battery, charging and network answers against made-up device facts.
 */
#include "engine/platform/Device.h"
#include "engine/platform/System.h"
#include "framework/tests/ScriptTest.h"
#include "framework/util/SystemUtil.h"

namespace halcyon::test {

TEST(SystemUtil, ReadsTheDevice) {
    Device::UseProfile(DeviceFacts{.battery = 0.5f, .isCharging = true, .reach = NetworkReach::LocalNetwork});
    EXPECT_EQ(SystemUtil::GetBatteryLevel(), 0.5f);
    EXPECT_TRUE(SystemUtil::IsCharging());
    // A local network counts as wifi on mobile platforms only.
    EXPECT_EQ(SystemUtil::IsWifi(), System::IsMobile());
    // A negative level reads as full.
    Device::UseProfile(DeviceFacts{.battery = -1});
    EXPECT_EQ(SystemUtil::GetBatteryLevel(), 1);
    EXPECT_FALSE(SystemUtil::IsCharging());
    // The profile outlives the test unless taken back.
    Device::UseProfile(std::nullopt);
}

}  // namespace halcyon::test
