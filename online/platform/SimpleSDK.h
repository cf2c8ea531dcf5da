#pragma once

#include "engine/script/ScriptObjects.h"
#include "sdk/base/SdkLine.h"

namespace halcyon {

namespace pelican {
class LoginRequest;
}

/// Connects the platform manager to one login channel.
class SimpleSDK : public Counted {
    HALCYON_CLASS(SimpleSDK, Counted)
public:
    /// PlatformManager::SDKCallBack knows the names.
    using sdkCallBack = Callback<void(const std::string& name, const std::vector<Value>& arguments)>;

    virtual void Init(sdkCallBack platform) { callback = std::move(platform); }
    virtual void DoLogin(Ptr<ScriptTable> details) {}
    virtual void DoLogout() {}
    virtual void GetAllProducts() {}
    virtual void DoPay(Ptr<ScriptTable> details) {}
    bool IsLogin() const { return !token.empty(); }

    std::string token;  ///< of the last login; a logout keeps it
    int channelId = 0;

protected:
    /// Has the account service check the credentials. Reports "LoginSuccess" or "LoginFail", but for failures
    /// of the request itself.
    void LogIn(pelican::LoginRequest& request, Callback<void(int code, const std::string& text)> onException);

    sdkCallBack callback;
};

/// For developers: DoLogin({name, password}).
class BrindleSDK final : public SimpleSDK {
    HALCYON_CLASS(BrindleSDK, SimpleSDK)
public:
    static constexpr int kChannelId = 1;

    void Init(sdkCallBack platform) override;
    void DoLogin(Ptr<ScriptTable> details) override;
    void DoLogout() override { callback("LoginOut", {}); }
    void GetAllProducts() override { callback("ProductsList", {""}); }
    void DoPay(Ptr<ScriptTable>) override { callback("Pay", {}); }
};

// What scripts get in place of an answer, as JSON.
std::string ExceptionText(int code, const std::string& message);
std::string ErrorCodeText(int code, const std::string& message);

}  // namespace halcyon
