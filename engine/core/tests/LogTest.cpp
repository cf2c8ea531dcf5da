/*
 * Checks the way of a message from the logging call to standard error and to the sinks. Sinks hear
 * nothing until Log::Deliver runs, so the fixture's Listen registers a sink that stores entries
 * and Take delivers and hands them out. The log is shared by the process, which is why settings
 * changed by a test are put back.
 */
#include <algorithm>
#include <filesystem>
#include <functional>
#include <gtest/gtest.h>
#include <thread>
#include <vector>

#include "engine/core/Error.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/platform/Files.h"

namespace halcyon {
namespace {

class LogTest : public testing::Test {
protected:
    void Listen() {
        sink = Log::AddSink([this](const Log::Entry& entry) {
            entries.push_back(entry);
            // Logged from within the sink, so the counts in the tests would be too high if a sink
            // heard its own messages.
            Log::Warning("from the sink");
        });
    }
    const std::vector<Log::Entry>& Take() {
        // Cleared first, so the result holds this delivery alone. It refers to the member, and the
        // next call changes it.
        entries.clear();
        Log::Deliver();
        return entries;
    }

    std::vector<Log::Entry> entries;
    // Declared after the entries and so destroyed before them, as the sink writes into them.
    std::shared_ptr<const Log::Sink> sink;
};

TEST_F(LogTest, SinksHearAllThreadsButNotThemselves) {
    Listen();
    const LogRecorder other;
    Log::Line("one");
    // Joined at once, so "two" is certain to come before "three".
    std::thread([] { Log::Error("two"); }).join();
    Log::SetShown(LogKind::Line, false);
    Log::Line("filtered");
    // Shown again before anything is delivered: the filter acts when a line is logged, not when it
    // is delivered.
    Log::SetShown(LogKind::Line, true);
    Log::Report(LogKind::Line, "three");

    ASSERT_EQ(Take().size(), 3u);
    EXPECT_EQ(entries[0].text, "one");
    EXPECT_EQ(entries[1].kind, LogKind::Error);
    EXPECT_NE(entries[1].stack.find("SinksHearAllThreadsButNotThemselves"), std::string::npos)
        << entries[1].stack;
    EXPECT_TRUE(entries[2].isReport);
    // The warnings of the sink do not turn up in a later delivery either.
    EXPECT_EQ(Take().size(), 0u);
}

TEST_F(LogTest, OfADeepRecursionOnlyTheInnermostFunctionsAreNamed) {
    const std::function<std::string(int)> deeper = [&](int depth) {
        // The dot is added after the inner call returns, so the frames have to stay on the stack.
        return depth ? deeper(depth - 1) + "." : CallStackText();
    };
    EXPECT_EQ(std::ranges::count(deeper(1000), '\n'), 99);
}

TEST_F(LogTest, RepeatedLinesAreOneAndEarlyOnesWait) {
    testing::internal::CaptureStderr();
    for (int i = 0; i < 1000; ++i)
        Log::Write(LogKind::Error, "broken", {}, "[" + std::to_string(i) + "] ");
    Log::Line("nobody wants it later");
    // Writes the number of repeats held back so far, "(999 more)". The next "broken" is written
    // anew but still joins the waiting entry, making 1001.
    Log::Deliver();
    Log::Error("broken");
    for (int i = 0; i < 1000; ++i)
        Log::Error("flood " + std::to_string(i));
    Listen();
    // Of 1001 different errors only 200 wait for a late sink, the earliest first. The plain line
    // did not wait, so "flood 0" follows directly.
    ASSERT_EQ(Take().size(), 200u);
    EXPECT_EQ(entries[0].text, "[0] broken");
    EXPECT_EQ(entries[0].count, 1001);
    EXPECT_EQ(entries[1].text, "flood 0");
    EXPECT_TRUE(testing::internal::GetCapturedStderr().starts_with(
        "Error: [0] broken\nnobody wants it later\nError: [0] broken (999 more)\nError: broken\n"));
}

TEST_F(LogTest, ErrorsOfAScriptTellItsCalls) {
    testing::internal::CaptureStderr();
    SetScriptStack([] { return std::string("  at UI/UI_Shop.lua:7\n"); });
    Log::Error("no picture");
    // The same calls as for the error before, so they are not written again.
    Log::Error("nor its name");
    // A text of several lines gets no script calls added.
    Log::Error("a text\nwith calls of its own");
    SetScriptStack(nullptr);
    Log::Error("lost");
    EXPECT_EQ(testing::internal::GetCapturedStderr(),
              "Error: no picture\n  at UI/UI_Shop.lua:7\nError: nor its name\n"
              "Error: a text\nwith calls of its own\nError: lost\n");
    Listen();
    EXPECT_EQ(Take().size(), 4u);
}

/// Its end comes after that of all that other files hold.
struct LastWords {
    // Stays false in the ordinary run; only the process started for the exit test sets it.
    bool areWanted = false;
    ~LastWords() {
        if (areWanted) Log::Error("last words");
    }
};
// 101 is the earliest priority open to programs. What is constructed first is destroyed last.
[[gnu::init_priority(101)]] LastWords g_LastWords;

/// A thread that looks up a name cannot be ended, and goes on while the program ends.
TEST_F(LogTest, TheLogOutlivesTheProgram) {
    const auto end = [] {
        Log::Warning("before");
        g_LastWords.areWanted = true;
        std::filesystem::remove_all(Folders::Get().persistentData);  // of this process
        // Runs the destructors of static objects, among them the one that logs once more.
        std::exit(0);
    };
    GTEST_FLAG_SET(death_test_style, "threadsafe");  // a process that has used nothing yet
    // Passes only if the process ends with 0 and the late message still reaches standard error.
    EXPECT_EXIT(end(), testing::ExitedWithCode(0), "last words");
}

TEST_F(LogTest, ExceptionsBringTheirFullText) {
    Listen();
    try {
        throw Error("Row 7 is missing", "  at line 3", "TableError");
    } catch (...) {
        // The text joins type, message and calls, while the log entry below keeps the calls apart
        // in its stack.
        EXPECT_EQ(CurrentExceptionText(), "TableError: Row 7 is missing\n  at line 3");
        Log::CurrentException("Timer");
    }
    try {
        throw std::out_of_range("index");
    } catch (...) {
        // Without a context there is no prefix, and a standard exception is named by its C++ type.
        Log::CurrentException();
    }
    ASSERT_EQ(Take().size(), 2u);
    EXPECT_EQ(entries[0].text, "Timer: TableError: Row 7 is missing");
    EXPECT_EQ(entries[0].stack, "  at line 3");
    EXPECT_EQ(entries[1].text, "std::out_of_range: index");
    EXPECT_EQ(entries[1].kind, LogKind::Exception);
}

}  // namespace
}  // namespace halcyon
