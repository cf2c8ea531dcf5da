#pragma once

#include <memory>

#include "engine/object/Callback.h"

namespace halcyon {

/// What the update asks of the account service. Answers come on the main thread, possibly inside the call.
class AccountService {
public:
    virtual ~AccountService() = default;

    struct VersionQuery {
        std::string key, device, version, channelId;
    };
    enum class Failure {
        Exception,  ///< the request has failed; the code is a WebFailure or below 0
        Error,      ///< the service has answered with an error code
    };
    using WhenAnswered = Callback<void(const std::string& data)>;  ///< a JSON text
    using WhenFailed = Callback<void(Failure kind, int code)>;

    virtual void RequestVersionDetail(const VersionQuery& query, const WhenAnswered& then,
                                      const WhenFailed& onFailure) = 0;
    /// For the player.
    virtual std::string ErrorTipsFor(Failure kind, int code) = 0;
    /// Records an event for the statistics; false while these are off.
    virtual bool Track(const std::string& event) = 0;

    static AccountService& Get();
    static void Use(std::unique_ptr<AccountService> service);
};

}  // namespace halcyon
