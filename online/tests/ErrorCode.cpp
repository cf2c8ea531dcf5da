#include "online/ErrorCode.h"

#include <gtest/gtest.h>

#include "api/client/error_id.pb.h"
#include "engine/core/Log.h"
#include "protocol/Protocol.h"

namespace halcyon {
namespace {

TEST(ErrorCode, IsUploadedButNotPrintedForPlayers) {
    std::string heard;
    const auto sink = Log::AddSink([&](const Log::Entry& entry) {
        if (entry.kind == LogKind::Error) heard += entry.text;
    });
    Log::Deliver();  // what has waited for a sink
    heard.clear();

    Log::SetShown(LogKind::Line, false);  // as in a player's build
    testing::internal::CaptureStderr();
    ErrorCode::Error(api::client::ROLE_NAME_EXISTS);
    Log::Deliver();
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
    EXPECT_EQ(heard, "Error:ErrorId：RoleNameExists");
    Log::SetShown(LogKind::Line, true);
}

}  // namespace
}  // namespace halcyon
