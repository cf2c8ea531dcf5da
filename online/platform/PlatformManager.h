#pragma once

#include "framework/modules/TSingleton.h"
#include "online/platform/SimpleSDK.h"

namespace halcyon {

/// The scripts' way to the login and the account service. Every call returns at once; what comes of it is one
/// of the events of SDKEventDefine.
class PlatformManager final : public TSingleton<PlatformManager> {
    HALCYON_CLASS(PlatformManager, Counted)
public:
    void OnInit() {}

    void DoLogin(Ptr<ScriptTable> details) { m_Channel->DoLogin(std::move(details)); }
    void DoLogout() { m_Channel->DoLogout(); }
    void GetAllProducts() { m_Channel->GetAllProducts(); }
    void DoPay(Ptr<ScriptTable> details) { m_Channel->DoPay(std::move(details)); }
    int ChannelId() const { return m_Channel->channelId; }

    // Their events carry the answer's data, or JSON with "errorShowMsg" and "exErrorCode" or "errorCode".
    void RequestVerifyIdentity(pelican::MaybeText name, pelican::MaybeText idNumber);
    void RequestServerList();
    void RequestLoginNotice();
    void RequestActivityNotice(int serverId);
    void RequestVersionDetail();

    std::string GetSignature(const std::string& address) const;
    std::string GetErrorMessage(int code) const;
    void QuitGame(const Value& ignored);

    /// What the channel reports.
    void SDKCallBack(const std::string& name, const std::vector<Value>& arguments);

    bool loginSuccess = false;  ///< scripts set it; a failure or a logout clears it

private:
    void Init() override;

    Ptr<SimpleSDK> m_Channel;
};

}  // namespace halcyon
