/*
 * Covers whole files, files that replace the old one only when finished, the lock on a folder,
 * background work, the main thread's queue and the settings. Background work hands its outcome to
 * a queue that moves only when RunPosted is called, and the test itself is the main thread, so it
 * has to pump the queue or no answer arrives. The queue and the folders belong to the whole
 * process: one test empties the queue first, another puts the folders back.
 */
#include <gtest/gtest.h>
#include <thread>

#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/platform/Files.h"
#include "engine/platform/FolderLock.h"
#include "engine/platform/MainThread.h"
#include "engine/platform/Settings.h"
#include "engine/platform/tests/TemporaryFolder.h"

namespace halcyon {
namespace {

// Pumps the main thread's queue until the condition holds, for at most 60 seconds. The ASSERT
// leaves only this function, so the calling test goes on after a failure.
template <class Condition>
void RunPostedUntil(Condition condition) {
    const Stopwatch watch;
    while (!condition() && watch.Seconds() < 60) {
        MainThread::RunPosted();
        std::this_thread::yield();
    }
    ASSERT_TRUE(condition());
}

TEST(Files, WholeFiles) {
    const TemporaryFolder folder;
    const std::string path = folder.path + "/a/b/file";
    EXPECT_THROW(Files::Write(path, "x"), Error);  // no such folder
    EXPECT_THROW(Files::Delete(path), Error);
    Files::MakeFolder(folder.path + "/a/b");
    Files::MakeFolder(folder.path + "/a/b");

    // The length is given because the text would otherwise end at the zero byte, which the file
    // has to keep.
    const std::string bytes("a\0b\n", 4);
    // Longer than the bytes that follow, so that a rest of it would show.
    Files::Write(path, "a longer text before");
    Files::Write(path, bytes);
    EXPECT_EQ(Files::Read(path), bytes);
    EXPECT_TRUE(Files::Exists(path));
    EXPECT_FALSE(Files::Exists(folder.path));
    Files::Delete(path);
    // A file that is already gone is no error as long as its folder exists; above, the folder was
    // missing too.
    Files::Delete(path);
    EXPECT_FALSE(Files::Exists(path));
    EXPECT_THROW(Files::Read(path), Error);
    EXPECT_THROW(Files::Read(folder.path), Error);
    EXPECT_FALSE(Files::Read("/proc/self/status").empty());  // has no size
}

TEST(Files, AnUnfinishedFileLeavesTheOldOne) {
    const TemporaryFolder folder;
    const std::string path = folder.path + "/file";
    Files::Write(path, "old");
    {
        // Ends without Finish, which must remove the temporary file and leave the old content in
        // place.
        FileWriter writer(path);
        writer.Add("new");
        EXPECT_EQ(Files::Read(path), "old");
    }
    EXPECT_EQ(Files::Read(path), "old");
    EXPECT_EQ(folder.CountFiles(), 1);
    FileWriter writer(path);
    writer.Add("new");
    writer.Add("er");
    writer.Finish();
    EXPECT_EQ(Files::Read(path), "newer");
    EXPECT_EQ(folder.CountFiles(), 1);
}

TEST(Files, WhatWasLeftUnfinishedGoes) {
    const TemporaryFolder folder;
    Files::MakeFolder(folder.path + "/a");
    // Still alive during the cleaning, so its temporary file lies there as if a run had broken
    // off.
    const FileWriter left(folder.path + "/a/file");
    // Temporary names also carry the process and a number before ".part"; a file with the ending
    // alone is somebody's own and has to stay.
    Files::Write(folder.path + "/mine.part", "the player's");
    EXPECT_FALSE(std::filesystem::is_empty(folder.path + "/a"));
    Files::DeleteUnfinished(folder.path);
    EXPECT_TRUE(std::filesystem::is_empty(folder.path + "/a"));
    EXPECT_TRUE(Files::Exists(folder.path + "/mine.part"));
}

TEST(FolderLock, KeepsOthersOut) {
    const TemporaryFolder folder;
    {
        // Both belong to one process, so the lock must hold between objects and not just between
        // processes. The end of the block releases it.
        FolderLock first, second;
        EXPECT_TRUE(first.Take(folder.path));
        EXPECT_FALSE(second.Take(folder.path));
    }
    FolderLock next;
    EXPECT_TRUE(next.Take(folder.path));
}

TEST(Files, WritesToOnePathKeepTheirOrder) {
    const TemporaryFolder folder;
    const std::string path = folder.path + "/file", sameWithDetour = folder.path + "/./file";
    for (int i = 0; i < 50; ++i)
        Files::WriteInBackground(path, std::string(10'000, 'a') + std::to_string(i));
    // Has to wait for the 50 writes queued before it, although its path is spelled differently:
    // the order is kept for the file, not for the text of its path.
    Files::Write(sameWithDetour, "last");
    EXPECT_EQ(Files::Read(path), "last");
    Files::WriteInBackground(path, "the very last");
    EXPECT_EQ(Files::Read(path), "the very last");
}

TEST(Files, InTheBackgroundTheyAnswerOnTheMainThread) {
    const TemporaryFolder folder;
    std::vector<std::string> answers;
    const auto note = [&](const std::string& text) {
        EXPECT_TRUE(MainThread::IsCurrent());
        answers.push_back(text);
    };
    Files::WriteInBackground(folder.path + "/file", "text",
                             [&](const std::string& error) { note("written" + error); });
    Files::ReadInBackground(folder.path + "/file",
                            [&](std::string bytes, const std::string& error) { note(bytes + error); });
    Files::ReadInBackground(folder.path + "/none",
                            [&](std::string bytes, const std::string& error) { note(bytes + error); });
    // Nothing has pumped the queue yet, so even work that is already finished must not have
    // answered.
    EXPECT_TRUE(answers.empty());
    RunPostedUntil([&] { return answers.size() == 3; });
    EXPECT_EQ(answers,
              (std::vector<std::string>{
                  "written", "text", "Cannot read \"" + folder.path + "/none\": No such file or directory"}));
}

TEST(MainThread, RunsPostedActionsInOrderOnceAFrame) {
    // Runs what earlier tests may have left, which would otherwise mix with the actions below.
    MainThread::RunPosted();
    LogRecorder log;
    std::string done;
    std::thread([&] {
        EXPECT_FALSE(MainThread::IsCurrent());
        MainThread::Post([&] { done += "a"; });
        // The exception is logged and costs just this action: "b", posted after it, still runs.
        MainThread::Post([] { throw Error("ends this action only"); });
    }).join();
    MainThread::Post([&] {
        done += "b";
        // Posted while the queue is running, so it waits for the next RunPosted: first "ab", then
        // "abc".
        MainThread::Post([&] { done += "c"; });
    });
    EXPECT_EQ(done, "");
    MainThread::RunPosted();
    EXPECT_EQ(done, "ab");
    EXPECT_EQ(log.Take(), "Exception: Posted action: Error: ends this action only\n");
    MainThread::RunPosted();
    EXPECT_EQ(done, "abc");
}

TEST(Settings, LastFromRunToRun) {
    const TemporaryFolder folder, other;
    const Folders before = Folders::Get();
    // Setting the folders loads the settings anew from there, which stands in for a restart.
    const auto start = [](const std::string& path) { Folders::Set({.persistentData = path}); };
    start(folder.path);
    EXPECT_FALSE(Settings::Has("volume"));
    EXPECT_EQ(Settings::GetInt("volume", 80), 80);
    Settings::SetInt("volume", -5);
    Settings::SetText("name", "\"ü\"\n");
    Settings::Save();
    Settings::SetInt("volume", 1);  // not saved

    start(other.path);
    EXPECT_FALSE(Settings::Has("volume"));
    start(folder.path);
    EXPECT_EQ(Settings::GetInt("volume"), -5);
    EXPECT_EQ(Settings::GetText("name"), "\"ü\"\n");
    // A stored number does not answer as a text, so the fallback comes back. The other way round,
    // a text that spells a number does answer, as "-5" shows below.
    EXPECT_EQ(Settings::GetText("volume", "other kind"), "other kind");
    EXPECT_EQ(Settings::GetInt("name", 7), 7);
    Settings::SetText("volume", "-5");
    EXPECT_EQ(Settings::GetInt("volume"), -5);

    Files::Write(other.path + "/Settings.json", "[damaged");
    start(folder.path);
    LogRecorder log;
    // Damaged settings must not throw here: they are logged, start out empty and take new values.
    start(other.path);
    EXPECT_FALSE(Settings::Has("volume"));
    EXPECT_TRUE(log.Take().starts_with("Exception: The settings are lost: "));
    Settings::SetInt("volume", 2);
    EXPECT_EQ(Settings::GetInt("volume"), 2);
    Folders::Set(before);
}

TEST(MainThread, WhatItKeepsEndsThere) {
    bool hasEndedThere = false;
    // A shared_ptr made from null with a deleter still calls that deleter when its last owner
    // goes, which here notes the thread.
    std::shared_ptr<void> held(nullptr, [&](void*) { hasEndedThere = MainThread::IsCurrent(); });
    auto kept = MainThread::Keep([held = std::move(held)] {});
    // The last reference goes on a foreign thread, so what the function holds must wait for
    // RunPosted to be destroyed on the main one.
    std::thread([&] { kept.reset(); }).join();
    MainThread::RunPosted();
    EXPECT_TRUE(hasEndedThere);
}

}  // namespace
}  // namespace halcyon
