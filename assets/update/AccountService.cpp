/*
 * Asks an account server for the version details with one signed GET request and hands the outcome
 * to one of two callbacks. Current holds the service in use: the plain one below at first, then
 * whatever Use puts in its place. A failed request moves EntryURLList on to its next address but
 * is not repeated here; that is left to the caller.
 */
#include "assets/update/AccountService.h"

#include <map>

#include "assets/update/UpdateLangUtil.h"
#include "assets/update/VersionConsts.h"
#include "engine/core/Clock.h"
#include "engine/core/Encoding.h"
#include "engine/core/Error.h"
#include "engine/core/Json.h"
#include "engine/core/Text.h"
#include "engine/platform/Device.h"
#include "net/PlatformUtil.h"
#include "net/http/XHttpLoader.h"

namespace halcyon {
namespace {

constexpr int kTimeOut = 3000;
// Both are below 0 to stay apart from the WebFailure codes passed on below.
constexpr int kNoHost = -113, kUnreadable = -1;

/// Sends the one request that the update needs, and keeps no statistics.
class PlainAccountService final : public AccountService {
public:
    void RequestVersionDetail(const VersionQuery& query, const WhenAnswered& then,
                              const WhenFailed& onFailure) override {
        const std::string host = VersionConsts::EntryURLList()->GetCurrentURL();
        if (host.empty()) return onFailure(Failure::Exception, kNoHost);
        WebRequest request = WebRequest::Get(
            host + Sign("/account/version/detail", {{"country", query.key},
                                                    {"deviceType", query.device},
                                                    {"version", query.version},
                                                    {"channelId", query.channelId},
                                                    {"deviceId", Device::GetFacts().id},
                                                    {"appid", VersionConfig::PlatformAppid},
                                                    {"ts", Text::From(Clock::UtcSeconds() * 1000)}}));
        request.timeoutMilliseconds = kTimeOut;
        const auto read = [then, onFailure](const WebAnswer& answer) {
            if (!answer) {
                VersionConsts::EntryURLList()->NextURL();
                return onFailure(Failure::Exception, int(answer.failure));
            }
            // Stays at this value if reading the answer throws: code is set last, so it cannot be
            // 0 before data is ready.
            int code = kUnreadable;
            std::string data;
            XLogger::Guard([&] {
                const Json content = Json::Parse(answer.body, "account service");
                data = content["data"].Write();
                code = int(content["code"].Integer());
            });
            code == 0 ? then(data) : onFailure(Failure::Error, code);
        };
        XHttpLoader::GetInstance()->Send(std::move(request), read, false);  // no device ids in the log
    }

    std::string ErrorTipsFor(Failure, int code) override {
        return "(" + Text::From(code) + ")-" + UpdateLangUtil::GetString("LoginTips040");
    }
    bool Track(const std::string&) override { return false; }

private:
    /// The path with its query and the signature over both, which takes the values in the order of their
    /// names.
    static std::string Sign(const std::string& path, const std::map<std::string, std::string>& query) {
        // The signature covers the plain values, the address carries the encoded ones. The names
        // sort as appid, channelId, country, deviceId, deviceType, ts, version; each pair ends in
        // &, even the last, and the key follows directly in the hashed text.
        std::string signedText = path + "?", address = path + "?";
        for (const auto& [name, value] : query) {
            signedText += name + "=" + value + "&";
            address += name + "=" + EncodeQuery(value) + "&";
        }
        return address +
               "sign=" + PlatformUtil::ComputeSha256Hash(signedText + VersionConfig::PlatformSignKey);
    }
};

std::unique_ptr<AccountService>& Current() {
    // Built at first use, so the order in which static objects are initialized does not matter.
    static std::unique_ptr<AccountService> service = std::make_unique<PlainAccountService>();
    return service;
}

}  // namespace

AccountService& AccountService::Get() {
    return *Current();
}
// Destroys the former service, so references from an earlier Get must not be kept. The new one
// must not be null, as Get dereferences it.
void AccountService::Use(std::unique_ptr<AccountService> service) {
    Current() = std::move(service);
}

}  // namespace halcyon
