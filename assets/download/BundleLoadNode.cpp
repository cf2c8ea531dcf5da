/*
 * Runs one attempt at a time to fetch a bundle from the current mirror into the store's folder.
 * StartLoad resets the state of the last attempt and starts a transfer; the owner then polls
 * isDone, which notes progress, ends silent transfers and keeps the result for ValidCheck.
 * Repeating is left to the owner.
 */
#include "assets/download/BundleLoadNode.h"

#include "assets/store/VersionManager.h"
#include "engine/core/Clock.h"
#include "framework/log/XLogger.h"

namespace halcyon {

constexpr double kLongestSilence = 40;  // seconds of game time
// Gives small bundles room as well: an announced size of 0 still allows 1,048,576 bytes.
constexpr std::int64_t kSpareBytes = 1 << 20;

void BundleLoadNode::StartLoad(WebClient& client) {
    ++m_LoadTryCount;
    m_Mirror = VersionManager::GetInstance()->ServerBundlePath();
    m_BytesReceived = 0;
    m_LastReceiveTime = Clock::Time();
    m_IsSuccess = m_IsConnectionLost = false;
    m_ErrorMsg.clear();
    // The digest decides. The announced size may be wrong, but no mirror shall fill the disk.
    const std::int64_t mostBytes = 2 * std::int64_t{m_BundleInfo->fileSize} + kSpareBytes;
    m_Transfer = client.Start({.address = GetAddress(),
                               .saveTo = VersionManager::GetInstance()->getPersistPathForFile() + "/" +
                                         m_BundleInfo->bundleFileName,
                               .mostBytes = mostBytes,
                               .md5 = m_BundleInfo->md5});
}

bool BundleLoadNode::isDone() {
    if (!m_Transfer) return true;
    // Read before the byte count, so that an attempt seen as ended has its last bytes counted.
    const bool hasEnded = m_Transfer->IsDone();
    const std::int64_t received = m_Transfer->ReceivedBytes();
    if (received > m_BytesReceived) {
        m_BytesReceived = received;
        m_LastReceiveTime = Clock::Time();
    }
    if (!hasEnded) {
        // Measured from the last new bytes, or from StartLoad if none came, so a slow but steady
        // transfer goes on.
        if (Clock::Time() - m_LastReceiveTime <= kLongestSilence) return false;
        Fail({.failure = WebFailure::TimeOut, .error = " 下载超时，取消下载"});
        Dispose();
        return true;
    }
    const WebAnswer& answer = m_Transfer->Answer();
    m_IsSuccess = bool(answer);
    if (answer.failure == WebFailure::Digest)  // the same mirror gets another chance
        XLogger::LogError("MD5校验失败：" + m_BundleInfo->name + ":" + GetAddress());
    else if (!answer)
        Fail(answer);
    // `answer` refers into the transfer, so this has to follow its last use.
    Dispose();
    return true;
}

void BundleLoadNode::Fail(const WebAnswer& answer) {
    m_IsConnectionLost = answer.IsConnectionLost();
    // BundleDownloader searches this text for "Disk full", so it must keep the answer's error.
    m_ErrorMsg = m_BundleInfo->bundleFileName + " Load Failed:" + answer.error;
    XLogger::LogError(m_ErrorMsg);
    LeaveMirror();
}

void BundleLoadNode::LeaveMirror() const {
    const Ptr<UrlList>& mirrors = VersionManager::GetInstance()->ServerCDNURLList();
    // If five nodes fail on one mirror together, the first moves the list on and the others find
    // it changed.
    if (mirrors->GetCurrentURL() == m_Mirror) mirrors->NextURL();
}

}  // namespace halcyon
