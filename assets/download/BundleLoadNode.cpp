#include "assets/download/BundleLoadNode.h"

#include "assets/store/VersionManager.h"
#include "engine/core/Clock.h"
#include "framework/log/XLogger.h"

namespace halcyon {

constexpr double kLongestSilence = 40;  // seconds of game time

void BundleLoadNode::StartLoad(WebClient& client) {
    if (++m_LoadTryCount == 1) m_Mirror = VersionManager::GetInstance()->ServerBundlePath();
    m_BytesReceived = 0;
    m_LastReceiveTime = Clock::Time();
    m_IsSuccess = false;
    m_ErrorMsg.clear();
    m_Transfer = client.Start({.address = GetAddress(),
                               .saveTo = VersionManager::GetInstance()->getPersistPathForFile() + "/" +
                                         m_BundleInfo->bundleFileName,
                               .mostBytes = m_BundleInfo->fileSize,
                               .md5 = m_BundleInfo->md5});
}

bool BundleLoadNode::isDone() {
    if (!m_Transfer) return true;
    const bool hasEnded = m_Transfer->IsDone();
    const std::int64_t received = m_Transfer->ReceivedBytes();
    if (received > m_BytesReceived) {
        m_BytesReceived = received;
        m_LastReceiveTime = Clock::Time();
    }
    if (!hasEnded) {
        if (Clock::Time() - m_LastReceiveTime <= kLongestSilence) return false;
        Fail(" 下载超时，取消下载");
        return true;
    }
    const WebAnswer& answer = m_Transfer->Answer();
    m_IsSuccess = bool(answer);
    if (answer.failure == WebFailure::Digest)  // the same mirror gets another chance
        XLogger::LogError("MD5校验失败：" + m_BundleInfo->name + ":" + GetAddress());
    else if (!answer)
        Fail(answer.error);
    Dispose();
    return true;
}

void BundleLoadNode::Fail(const std::string& reason) {
    m_ErrorMsg = m_BundleInfo->bundleFileName + " Load Failed:" + reason;
    XLogger::LogError(m_ErrorMsg);
    const Ptr<UrlList>& mirrors = VersionManager::GetInstance()->ServerCDNURLList();
    // Those who fail side by side must not send each other back to the mirror that they have just left.
    if (mirrors->GetCurrentURL() == m_Mirror) mirrors->NextURL();
    m_Mirror = mirrors->GetCurrentURL();
}

}  // namespace halcyon
