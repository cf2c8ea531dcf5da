#pragma once

#include <algorithm>

#include "assets/store/VersionManager.h"
#include "engine/asset/tests/TestContent.h"
#include "engine/core/Text.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/platform/Files.h"
#include "engine/platform/tests/TemporaryFolder.h"
#include "sample/server/UpdateServer.h"

namespace halcyon {

using practice::UpdateServer;

extern const char* const kUpdateTip;  ///< its template, as far as tests look at it

/// What a client needs to update itself: its timers, the tip and the list of the shipped bundles.
void UseUpdateContent(const std::string& shippedList);

/// Runs frames that last as long as they take: servers need their time.
void RunFramesUntil(const std::function<bool()>& isDone);

/// A client with an empty store, and its server.
class UpdateTest : public testing::Test {
protected:
    UpdateTest();
    ~UpdateTest();

    /// As the next start finds the store.
    void Restart(const std::string& shippedList = {});
    void Configure(const std::string& mirrors);

    std::string StoreFile(const std::string& name) const { return folder.path + "/Bundle/" + name; }
    /// Names and sizes of the files in the store, sorted, one a line; the list is not among them.
    std::string StoredFiles() const;
    std::string StoredList() const;  ///< the names in the list on disk, one a line
    static VersionManager& Version() { return *VersionManager::GetInstance(); }

    const TemporaryFolder folder;
    UpdateServer server;
    LogRecorder log;
};

}  // namespace halcyon
