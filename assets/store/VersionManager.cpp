#include "assets/store/VersionManager.h"

#include <algorithm>

#include "assets/ABEncryption.h"
#include "assets/ListSignature.h"
#include "assets/XBundleUtils.h"
#include "assets/load/XResourceLoader.h"
#include "assets/store/MD5Helper.h"
#include "assets/update/UI_UpdateTip.h"
#include "assets/update/UpdateLangUtil.h"
#include "assets/update/VersionConsts.h"
#include "engine/app/Application.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Background.h"
#include "engine/asset/TextAsset.h"
#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/platform/WebRequest.h"
#include "engine/script/ConvertJson.h"
#include "framework/constants/GameConsts.h"
#include "framework/constants/VersionConfig.h"
#include "framework/log/XLogger.h"
#include "framework/time/TimeFacade.h"
#include "framework/util/SystemUtil.h"
#include "sdk/PelicanSDK.h"
#include "sdk/base/Localize.h"
#include "sdk/records/PelicanAnalytics.h"
#include "sdk/requests/Requests.h"

namespace halcyon {
namespace {

/// Half a list, as while it is put on the mirror. What it lacks would be deleted.
bool IsCutOff(std::string_view list) {
    std::vector<std::string_view> lines = Text::Split(list, "\n");
    while (Text::Trim(lines.back()).empty() && lines.size() > 1)
        lines.pop_back();
    const auto countFields = [](std::string_view line) { return std::ranges::count(line, ','); };
    return lines.size() < 2 || countFields(lines.back()) < countFields(lines[1]);
}

std::string GetShippedFile(const BundleInfo& info) {
    return Folders::Get().streamingAssets + "/sorrel_bundle/releasebundle/" + info.bundleFileName;
}

}  // namespace

VersionManager::VersionManager()
    : m_AppDownloadURL(VersionConfig::AppDownloadURL),
      m_Mirrors(Make<UrlList>("", "ServerCDNURL")),
      m_Stored(getPersistPathForFile()) {}

void VersionManager::InitAppBundleMap() {
    ABEncryption::SetAssetBundleDecryptKey(VersionConfig::BundleEncryptKey);
    Bundle::WhenDamaged([](const std::string& file) { GetInstance()->DropIfDamaged(file); });
    Files::MakeFolder(getPersistPathForFile());
    m_Stored.LoadFromPersist();
    const auto list = Assets::LoadBuiltIn<TextAsset>("BundleList");
    if (!list) XLogger::LogError("StreamPath Has No BundleList.txt");
    m_Shipped = XBundleUtils::toBundleDict(list ? list->GetBytes() : std::string());
}

std::string VersionManager::getPersistPathForFile() const {
    return Folders::Get().persistentData + "/Bundle";
}

// ---- What the account service announces ----

void VersionManager::RequestVersionDetail(const WhenConfigured& then, const WhenFailed& onFailure) {
    using pelican::Localize;
    const auto request = pelican::VersionDetailRequest::OfThisBuild();
    // The player reads a tip. Whoever runs the service needs all there is to know, also when the upload of
    // the log goes to the same wrong address.
    const auto tell = [](const std::string& failure) {
        Log::Error("The account service at " + pelican::PelicanConfig::Host +
                   " tells no version: " + failure);
    };
    request->SuccessCallback = [then](const pelican::MaybeText&, const Json& detail) {
        if (!detail["configuration"]) throw Error("There is no configuration");
        then(detail["configuration"]);
    };
    request->ErrorCodeCallback = [onFailure, tell, &message = request->errorMsg](int code) {
        tell(message);
        onFailure(Localize::ErrorTipsFor(Localize::ErrorTypeError, code));
    };
    request->ExCallback = [onFailure, tell](int code, const std::string& failure) {
        tell(failure);
        if (const Ptr<UrlList> addresses = VersionConsts::EntryURLList(); addresses && addresses->HasURL()) {
            addresses->NextURL();
            pelican::PelicanSDK::GetInstance()->SetHost(addresses->GetCurrentURL());
        }
        onFailure(Localize::ErrorTipsFor(Localize::ErrorTypeException, code));
    };
    request->Execute();
}

void VersionManager::SetVersionCheckInfo(const Json& configuration) {
    const auto apply = [&](std::string_view name, const auto& set) {
        for (const JsonMember& member : configuration.Members())
            if (member.name == name) set(member.value);
    };
    const auto text = [](const Json& value) { return value ? value.Text() : std::string(); };
    apply("ResVersion", [&](const Json& value) { m_ServerResVersion = text(value); });
    apply("UpdateClient", [&](const Json& value) { m_UpdateClient = value.Bool(); });
    apply("AccountURL", [&](const Json& value) { VersionConsts::AccountURLList()->SetUrlList(text(value)); });
    apply("AppDownloadURL", [&](const Json& value) { m_AppDownloadURL = text(value); });
    apply("ServerCDNURL", [&](const Json& value) { m_Mirrors = Make<UrlList>(text(value), "ServerCDNURL"); });
    apply("ShowDebug", [&](const Json& value) { GameConsts::ShowDebug = value.Bool(); });
}

bool VersionManager::NeedCheckVersion() const {
    return GameConsts::NeedVersionCheck;
}

void VersionManager::GotoUpdateClient() {
    try {
        Device::OpenAddress(m_AppDownloadURL);
    } catch (const Error& error) {
        Log::Error("A newer client is needed, and nobody can get it: " + error.Message());
        return TellAndQuit("LoginTips010");
    }
    QuitGame();
}
void VersionManager::QuitGame() {
    Application::Quit();
}
void VersionManager::TellAndQuit(const std::string& textKey) {
    UI_UpdateTip::Show(UpdateLangUtil::GetString(textKey), AlertType::Type_OK, {},
                       [](int) { Application::Quit(); });
}
void VersionManager::SendEvent(const std::string& name) {
    pelican::PelicanAnalytics::TrackIfOn(name);
}

// ---- Bundles ----

void VersionManager::SetServerBundleConfig(OptionalText listText) {
    const std::string& key = VersionConfig::BundleListKey;
    if (!key.empty() && !IsListSigned(listText, m_ServerResVersion, key))
        throw Error("The bundle list of " + ServerBundlePath() + " is not signed for version " +
                    m_ServerResVersion);
    if (key.empty() && IsOpenToOthers(ServerBundlePath()))
        throw Error("The bundle list of " + ServerBundlePath() +
                    " could be anybody's: without a BundleListKey, mirrors need https");
    BundleDict list = XBundleUtils::toBundleDict(listText);
    if (list.IsEmpty() || IsCutOff(listText))
        throw Error("The bundle list of " + ServerBundlePath() + " is incomplete");
    m_Server = std::move(list);
}

std::vector<Ptr<BundleInfo>> VersionManager::CheckUpdateBundleList() const {
    return m_Stored.CheckUpdateBundleList(m_Server, m_Shipped);
}
std::vector<Ptr<BundleInfo>> VersionManager::CheckUpdateBaseBundleList() const {
    std::vector<Ptr<BundleInfo>> bundles = CheckUpdateBundleList();
    std::erase_if(bundles, [](const Ptr<BundleInfo>& info) { return !info->isBaseBundle; });
    return bundles;
}

void VersionManager::TakeOverStoredBundles(const Callback<void()>& then) {
    TimeFacade::StartTimeCoroutine(Examine(m_Stored.SortBundleList(m_Server), then));
}

Routine VersionManager::Examine(std::vector<Ptr<BundleInfo>> bundles, Callback<void()> then) {
    const Ptr<VersionManager> self = this;
    std::vector<Background<std::string>> digests;  // of gigabytes, if the list was lost
    for (const Ptr<BundleInfo>& bundle : bundles)
        digests.emplace_back(
            [file = m_Stored.GetFile(*bundle)] { return MD5Helper::HashFileFromPath(file); });
    for (std::size_t i = 0; i < bundles.size(); ++i) {
        co_await Wait::Until([&] { return digests[i].IsReady(); });
        if (digests[i].Take() == bundles[i]->md5)
            AddPersistFile(bundles[i]);
        else
            m_Stored.Drop(*bundles[i]);
    }
    then();
}

void VersionManager::AddPersistFile(const Ptr<BundleInfo>& info) {
    m_Stored.Set(info);
    ++m_BundleLoadCount;
    m_UnSaveBundleBytes += info->fileSize;
    if (m_UnSaveBundleBytes > VersionConsts::BundleSaveThreshold) SaveBundleList();
}

std::string VersionManager::SaveBundleList() {
    m_UnSaveBundleBytes = 0;
    std::string text;
    XLogger::Guard([&] { text = m_Stored.SaveBundleList(); });
    return text;
}

void VersionManager::CompleteDownloadBundle() {
    XResourceLoader::GetInstance()->UnLoadCacheResource(false);
    if (!m_Server.IsEmpty()) m_Stored.SortBundleList(m_Server);
    if (m_BundleLoadCount < 1)
        XLogger::LogEvent("CompleteDownloadBundle，NoBundleDownloaded:" + m_ServerResVersion);
    else
        XLogger::LogEvent("CompleteDownloadBundle，SaveBundleList:\n" + m_ServerResVersion + "\n" +
                          SaveBundleList() + "\n" + getPersistPathForFile());
    SystemUtil::ClearMemory();
}

bool VersionManager::HasUpdate() const {
    return std::ranges::any_of(m_Server,
                               [this](const auto& entry) { return m_Stored.Contains(*entry.second); });
}

std::optional<std::string> VersionManager::GetBundlePath(const std::string& name) const {
    const Ptr<BundleInfo> announced = FindBundle(m_Server, name), shipped = FindBundle(m_Shipped, name);
    // Anything but a web address would be read as a file.
    const bool hasMirror = XBundleUtils::IsWebAddress(ServerBundlePath());
    std::optional<std::string> path;
    if (announced && m_Stored.Contains(*announced))
        path = m_Stored.GetFile(*announced);
    else if (shipped && (!announced || announced->md5 == shipped->md5))
        path = GetShippedFile(*shipped);
    else if (announced && hasMirror)
        path = ServerBundlePath() + "/" + announced->bundleFileName;
    else
        XLogger::LogError("Can not find BundleFile For:" + name);
    Log::Line("bundlePath:" + name + "," + path.value_or(""));
    return path;
}

Ptr<Bundle> VersionManager::OpenBundle(const std::string& name) {
    const std::optional<std::string> path = GetBundlePath(name);
    if (!path) return nullptr;
    if (const Ptr<Bundle> bundle = XBundleUtils::LoadFromFile(*path, name)) return bundle;
    XLogger::LogError("Load Main Bundle:" + name + ":" + *path);
    return nullptr;
}

void VersionManager::DropIfDamaged(const std::string& file) {
    const Ptr<BundleInfo> info = m_Stored.FindByFile(file);
    if (!info || MD5Helper::HashFileFromPath(file) == info->md5) return;
    m_Stored.Drop(*info);
    SaveBundleList();
    Log::Error("The downloaded bundle " + info->name + " was damaged. The next start fetches it anew.");
    TellAndQuit("LoginTips042");
}

HALCYON_DESCRIBE(VersionManager) {
    DescribeSingleton(type)
        .Method("InitAppBundleMap", &VersionManager::InitAppBundleMap)
        .Method("getPersistPathForFile", &VersionManager::getPersistPathForFile)
        .Method("RequestVersionDetail", &VersionManager::RequestVersionDetail)
        .Method("SetVersionCheckInfo", &VersionManager::SetVersionCheckInfo)
        .Property("NeedUpdateClient", &VersionManager::NeedUpdateClient)
        .Property("AppDownloadURL", &VersionManager::AppDownloadURL)
        .Property("ServerResVersion", &VersionManager::ServerResVersion)
        .Property("ServerCDNURLList", &VersionManager::ServerCDNURLList)
        .Property("ServerBundlePath", &VersionManager::ServerBundlePath)
        .Property("ServerBundleListURL", &VersionManager::ServerBundleListURL)
        .Property("NeedCheckBundleList", &VersionManager::NeedCheckVersion)
        .Method("NeedCheckVersion", &VersionManager::NeedCheckVersion)
        .Method("GotoUpdateClient", &VersionManager::GotoUpdateClient)
        .Method("QuitGame", &VersionManager::QuitGame)
        .Method("SendEvent", &VersionManager::SendEvent)
        .Method("SetServerBundleConfig", &VersionManager::SetServerBundleConfig)
        .Method("GetServerBundleInfo", Overload<>(&VersionManager::GetServerBundleInfo))
        .Method("GetServerBundleInfo", Overload<std::string_view>(&VersionManager::GetServerBundleInfo))
        .Method("CheckUpdateBundleList", &VersionManager::CheckUpdateBundleList)
        .Method("CheckUpdateBaseBundleList", &VersionManager::CheckUpdateBaseBundleList)
        .Method("AddPersistFile", &VersionManager::AddPersistFile)
        .Method("CompleteDownloadBundle", &VersionManager::CompleteDownloadBundle)
        .Method("SaveBundleList", &VersionManager::SaveBundleList)
        .Method("GetBundlePath", &VersionManager::GetBundlePath);
}

}  // namespace halcyon
