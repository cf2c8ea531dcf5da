/*
 * Checks that an error code reaches the log's sinks as an error whether or not it is printed, and
 * that stderr shows it only with GameConsts::ShowDebug on.
 */
#include "online/ErrorCode.h"

#include <gtest/gtest.h>

#include "api/client/error_id.pb.h"
#include "engine/core/Log.h"
#include "framework/constants/GameConsts.h"
#include "protocol/Protocol.h"

namespace halcyon {
namespace {

TEST(ErrorCode, IsUploadedButPrintedOnlyForDevelopers) {
    std::string heard;
    const auto sink = Log::AddSink([&](const Log::Entry& entry) {
        if (entry.kind == LogKind::Error) heard += entry.text;
    });
    Log::Deliver();  // what has waited for a sink
    heard.clear();

    Log::SetShown(LogKind::Line, false);  // as in a player's build
    testing::internal::CaptureStderr();
    ErrorCode::Error(api::client::ROLE_NAME_EXISTS);
    // Brings the entry to the sink and to stderr, so it has to come before both checks.
    Log::Deliver();
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
    EXPECT_EQ(heard, "Error:ErrorId：RoleNameExists");

    GameConsts::ShowDebug = true;
    testing::internal::CaptureStderr();
    ErrorCode::Error(api::client::ROLE_NAME_EXISTS);
    Log::Deliver();
    EXPECT_NE(testing::internal::GetCapturedStderr().find("Error:ErrorId：RoleNameExists"),
              std::string::npos);
    // Both switches are global and would otherwise change the tests that run after this one.
    GameConsts::ShowDebug = false;
    Log::SetShown(LogKind::Line, true);
}

}  // namespace
}  // namespace halcyon
