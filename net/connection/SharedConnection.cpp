#include "net/connection/SharedConnection.h"

#include <thread>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "net/connection/TcpConnector.h"

namespace halcyon {
namespace {

constexpr std::size_t kReceiveBufferSize = 65535;

/// Reading pauses while so much waits for the main thread: a flood stays in the network, and no frame of the
/// game has to work off more than this and one read.
constexpr std::size_t kLargestBacklog = 4 << 20;

}  // namespace

void SharedConnection::Open(const std::string& host, int port) {
    m_Socket.Connect(host, port, [attempt = weak_from_this()](const std::string& error) {
        const auto self = attempt.lock();
        if (!self || !error.empty()) return;  // the connector's timer tells of failures
        const std::lock_guard lock(self->m_Mutex);
        self->m_Status.isEstablished = true;
        std::thread(&SharedConnection::KeepReceiving, self).detach();
    });
}

bool SharedConnection::GiveUpAttempt() {
    const std::lock_guard lock(m_Mutex);
    if (m_IsClosed || m_Status.isEstablished || m_Socket.IsConnected()) return false;
    m_Status.loss = NqConnectError::TimeOut;
    return true;
}

void SharedConnection::StartSending() {
    std::thread(&SharedConnection::KeepSending, shared_from_this()).detach();
}

void SharedConnection::Close() {
    {
        const std::lock_guard lock(m_Mutex);
        m_IsClosed = true;
    }
    m_CanSend.notify_one();
    m_CanReceive.notify_one();
    m_Socket.Close();
}

void SharedConnection::Queue(SendPacket packet, Place place) {
    {
        const std::lock_guard lock(m_Mutex);
        m_ToSend.insert(place == Place::First ? m_ToSend.begin() : m_ToSend.end(), std::move(packet));
    }
    m_CanSend.notify_one();
}

void SharedConnection::TakeFrames(std::vector<RevPacket>& frames) {
    const std::lock_guard lock(m_Mutex);
    frames.swap(m_Received);
    if (std::exchange(m_Backlog, 0) >= kLargestBacklog) m_CanReceive.notify_one();
}

SharedConnection::Status SharedConnection::GetStatus() const {
    const std::lock_guard lock(m_Mutex);
    return m_Status;
}

void SharedConnection::NoteLoss() {
    const std::lock_guard lock(m_Mutex);
    if (!m_Status.loss) m_Status.loss = NqConnectError::ServerClose;
}

void SharedConnection::KeepSending() {
    try {
        for (std::deque<SendPacket> packets;; packets.clear()) {
            {
                std::unique_lock lock(m_Mutex);
                m_CanSend.wait(lock, [this] { return m_IsClosed || !m_ToSend.empty(); });
                if (m_IsClosed) return;
                packets.swap(m_ToSend);
            }
            for (const SendPacket& packet : packets)
                m_Socket.Send(packet.getBytes());
        }
    } catch (const Error& error) {  // receiving ends too, and tells of the loss behind the last frames
        const std::lock_guard lock(m_Mutex);
        if (!m_IsClosed) Log::Line("stream write error : " + error.Message());
    }
}

void SharedConnection::KeepReceiving() {
    try {
        std::vector<char> buffer(kReceiveBufferSize);
        std::vector<RevPacket> frames;
        FrameDecoder decoder;
        while (const std::size_t count = m_Socket.Receive(buffer)) {
            decoder.Feed({buffer.data(), count}, frames);
            if (!HandOver(frames)) return;
        }
    } catch (const std::exception&) {  // a broken socket or no memory: the same to the owner as a goodbye
    }
    NoteLoss();
}

/// False once the connection is closed.
bool SharedConnection::HandOver(std::vector<RevPacket>& frames) {
    std::unique_lock lock(m_Mutex);
    for (RevPacket& frame : frames) {
        m_Backlog += sizeof frame + frame.size();
        m_Received.push_back(std::move(frame));
    }
    frames.clear();
    m_CanReceive.wait(lock, [this] { return m_IsClosed || m_Backlog < kLargestBacklog; });
    return !m_IsClosed;
}

}  // namespace halcyon
