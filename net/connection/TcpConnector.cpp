/*
 * Drives one connection from the main thread: Connect starts it, and repeated calls of FramePulse
 * compare the state here with the status shared with the threads and run the callbacks.
 */
#include "net/connection/TcpConnector.h"

#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "framework/time/TimeFacade.h"
#include "net/connection/SharedConnection.h"

namespace halcyon {
namespace {

constexpr float kConnectTimeOut = 2;

}  // namespace

TcpConnector::TcpConnector() : m_Connection(std::make_shared<SharedConnection>()) {}

void TcpConnector::Connect(const Ptr<Host>& host) {
    if (m_State != State::New)
        return XLogger::LogError("TcpConnector is Used, Please create another TcpClient2");
    m_State = State::Connecting;
    m_Host = host;
    if (host) m_Connection->Open(host->hostName, host->port);
    // Without a host nothing is opened, so this timer alone ends the attempt: GiveUpAttempt
    // records the loss that FramePulse later reports. The weak pointer keeps the timer from
    // prolonging the connection's life.
    TimeFacade::CallLater(kConnectTimeOut, [attempt = std::weak_ptr(m_Connection), host] {
        const auto connection = attempt.lock();
        if (connection && connection->GiveUpAttempt())
            XLogger::LogError("TcpConnector 连接超时，ip：" + (host ? host->ToString() : ""));
    });
}

void TcpConnector::Send(SendPacket packet) {
    m_Connection->Queue(std::move(packet), SharedConnection::Place::Last);
}
void TcpConnector::SendFirst(SendPacket packet) {
    m_Connection->Queue(std::move(packet), SharedConnection::Place::First);
}

void TcpConnector::FramePulse() {
    if (m_State == State::Closed) return;
    // A callback may drop the last outside reference, and the members are still used afterwards.
    const Ptr<TcpConnector> self(this);
    // Must be read before the frames are taken. The loss is noted after the last frames are handed
    // over, so a loss seen here with an empty batch means nothing is left.
    const SharedConnection::Status status = m_Connection->GetStatus();
    if (IsConnecting() && status.isEstablished) {
        m_State = State::Connected;
        XLogger::Guard(m_OnConnect);
        return m_Connection->StartSending();
    }
    m_Connection->TakeFrames(m_Batch);
    if (m_Batch.empty() && status.loss) {
        Close();
        return m_OnDisconnect(*status.loss);
    }
    for (const RevPacket& frame : m_Batch)
        if (m_State != State::Closed) XLogger::Guard([&] { m_OnReceive(frame); });
    // The next TakeFrames swaps this list in as the receiving one; leftovers would be delivered
    // again.
    m_Batch.clear();
}

void TcpConnector::Close() {
    m_State = State::Closed;
    m_Connection->Close();
}

bool TcpConnector::IsConnected() const {
    return m_Connection->IsConnected();
}

}  // namespace halcyon
