#include <gtest/gtest.h>
#include <thread>
#include <vector>

#include "engine/core/Error.h"
#include "engine/core/Log.h"

namespace halcyon {
namespace {

class LogTest : public testing::Test {
protected:
    void SetUp() override {
        Log::SetHook([this](std::string_view text, std::string_view stack, LogKind kind) {
            messages.push_back({std::string(text), std::string(stack), kind});
            Log::Warning("from the hook");
        });
    }
    void TearDown() override { Log::SetHook({}); }

    struct Message {
        std::string text, stack;
        LogKind kind;
    };
    std::vector<Message> messages;
};

TEST_F(LogTest, TheHookHearsTheMainThreadAndNotItself) {
    Log::Line("one");
    std::thread([] { Log::Line("another thread"); }).join();
    Log::SetShown(LogKind::Line, false);
    Log::Line("filtered");
    Log::SetShown(LogKind::Line, true);
    Log::Error("two");

    ASSERT_EQ(messages.size(), 2u);
    EXPECT_EQ(messages[0].text, "one");
    EXPECT_EQ(messages[1].kind, LogKind::Error);
    EXPECT_NE(messages[1].stack.find("TheHookHearsTheMainThreadAndNotItself"), std::string::npos)
        << messages[1].stack;
}

TEST_F(LogTest, ExceptionsBringTheirFullText) {
    try {
        throw Error("Row 7 is missing", "  at line 3", "TableError");
    } catch (...) {
        EXPECT_EQ(CurrentExceptionText(), "TableError: Row 7 is missing\n  at line 3");
        Log::CurrentException("Timer");
    }
    try {
        throw std::out_of_range("index");
    } catch (...) {
        Log::CurrentException();
    }
    ASSERT_EQ(messages.size(), 2u);
    EXPECT_EQ(messages[0].text, "Timer: TableError: Row 7 is missing");
    EXPECT_EQ(messages[0].stack, "  at line 3");
    EXPECT_EQ(messages[1].text, "std::out_of_range: index");
    EXPECT_EQ(messages[1].kind, LogKind::Exception);
}

}  // namespace
}  // namespace halcyon
