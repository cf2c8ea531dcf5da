#pragma once

#include "assets/store/PersistBundleList.h"
#include "engine/core/Json.h"
#include "engine/scene/Routine.h"
#include "framework/modules/TSingleton.h"
#include "framework/text/OptionalText.h"
#include "net/UrlList.h"

namespace halcyon {

class Bundle;

/// The version of the game's resources: what the account service announces, and the bundles of three lists.
/// One ships with the client, one tells what was downloaded, one comes from the server and is there once the
/// update has fetched it.
class VersionManager final : public TSingleton<VersionManager> {
    HALCYON_CLASS(VersionManager, Counted)
public:
    VersionManager();

    /// Opens the store. Before anything else of the bundles.
    void InitAppBundleMap();
    std::string getPersistPathForFile() const;  ///< the store's folder

    // ---- What the account service announces ----

    using WhenConfigured = Callback<void(const Json& configuration)>;
    using WhenFailed = Callback<void(const std::string& error)>;
    /// A callback that throws has got a configuration of no use: the request counts as failed.
    void RequestVersionDetail(const WhenConfigured& then, const WhenFailed& onFailure);
    void SetVersionCheckInfo(const Json& configuration);  ///< an Error at the first value of another kind

    bool NeedUpdateClient() const { return m_UpdateClient; }
    const std::string& AppDownloadURL() const { return m_AppDownloadURL; }
    const std::string& ServerResVersion() const { return m_ServerResVersion; }
    const Ptr<UrlList>& ServerCDNURLList() const { return m_Mirrors; }
    std::string ServerBundlePath() const { return m_Mirrors->GetCurrentURL(); }
    std::string ServerBundleListURL() const { return ServerBundlePath() + "/BundleList.txt"; }
    bool NeedCheckVersion() const;

    void GotoUpdateClient();  ///< shows where newer clients are, and quits
    void QuitGame();
    void SendEvent(const std::string& name);

    // ---- Bundles ----

    /// An Error for one that is not ours, or not whole.
    void SetServerBundleConfig(OptionalText listText);
    const BundleDict& GetServerBundleInfo() const { return m_Server; }
    Ptr<BundleInfo> GetServerBundleInfo(std::string_view name) const { return FindBundle(m_Server, name); }

    std::vector<Ptr<BundleInfo>> CheckUpdateBundleList() const;  ///< what there is to download
    std::vector<Ptr<BundleInfo>> CheckUpdateBaseBundleList() const;

    /// Once the server's list is there: what the store already has of it counts as downloaded, and everything
    /// else is deleted, since the new bundles may need the room.
    void TakeOverStoredBundles(const Callback<void()>& then);
    /// Takes a downloaded file into the list. The list is written after every 30 MB, so that the next start
    /// need not examine much.
    void AddPersistFile(const Ptr<BundleInfo>& info);
    std::string SaveBundleList();  ///< a failure is logged
    /// The store is what the server announces: cleans up and writes the list.
    void CompleteDownloadBundle();

    /// The file of a bundle, or the address to download it from; nothing when no list has it.
    std::optional<std::string> GetBundlePath(const std::string& name) const;
    Ptr<Bundle> OpenBundle(const std::string& name);  ///< at once; nothing when it fails, which is logged
    bool HasUpdate() const;  ///< some of what counts has not shipped with the client, but was downloaded

private:
    /// For a file that the engine could not read. If it is a stored one and not as it was downloaded, it
    /// leaves the store, and the player is asked to start again.
    void DropIfDamaged(const std::string& file);
    void TellAndQuit(const std::string& textKey);  ///< once the player has read it; see UpdateLangUtil
    Routine Examine(std::vector<Ptr<BundleInfo>> bundles, Callback<void()> then);

    std::string m_ServerResVersion, m_AppDownloadURL;
    bool m_UpdateClient = false;
    Ptr<UrlList> m_Mirrors;

    BundleDict m_Shipped, m_Server;
    PersistBundleList m_Stored;
    int m_BundleLoadCount = 0;  // stored in this run
    std::int64_t m_UnSaveBundleBytes = 0;
};

}  // namespace halcyon
