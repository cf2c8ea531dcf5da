#pragma once

#include "assets/BundleInfo.h"
#include "engine/object/CallbackChain.h"
#include "engine/platform/WebClient.h"

namespace halcyon {

/// One bundle on its way into the store, in several attempts if need be. Its file appears there when all of
/// it has come and its digest is right.
class BundleLoadNode final : public Counted {
public:
    explicit BundleLoadNode(Ptr<BundleInfo> info) : m_BundleInfo(std::move(info)) {}

    void StartLoad(WebClient& client);  ///< the next attempt
    /// Whether the attempt has ended. One that gets no bytes for too long is given up here.
    bool isDone();
    bool ValidCheck() const { return m_IsSuccess; }  ///< the file is there
    void Dispose() { m_Transfer = nullptr; }
    const std::string& GetErrorMsg() const { return m_ErrorMsg; }
    bool IsConnectionLost() const { return m_IsConnectionLost; }  ///< what has ended the attempt
    /// From now on everybody goes to the next mirror, unless they do already.
    void LeaveMirror() const;

    int LoadTryCount() const { return m_LoadTryCount; }
    void ResetTryCount() { m_LoadTryCount = 0; }
    const Ptr<BundleInfo>& GetBundleInfo() const { return m_BundleInfo; }
    std::int64_t bytesRecv() const { return m_BytesReceived; }

    CallbackChain<bool> completeCallback;  ///< of those who wait for this one bundle
    bool isInBatch = false;

private:
    std::string GetAddress() const { return m_Mirror + "/" + m_BundleInfo->bundleFileName; }
    void Fail(const WebAnswer& answer);

    const Ptr<BundleInfo> m_BundleInfo;
    std::string m_Mirror;  // of the present attempt
    std::unique_ptr<WebTransfer> m_Transfer;
    int m_LoadTryCount = 0;
    std::int64_t m_BytesReceived = 0;
    double m_LastReceiveTime = 0;
    bool m_IsSuccess = false, m_IsConnectionLost = false;
    std::string m_ErrorMsg;
};

}  // namespace halcyon
