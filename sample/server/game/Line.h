#pragma once

#include <condition_variable>
#include <deque>
#include <mutex>
#include <string>
#include <thread>

#include "sample/server/listener/Stream.h"

namespace halcyon::practice {

struct Pace {
    double delay = 0;  ///< seconds
    bool byteByByte = false;
    bool together = false;  ///< all that waits leaves in one write, as soon as the first is due
};

/// The way out to one client. It writes on a thread of its own, so that nobody waits for a slow reader.
class Line {
public:
    explicit Line(int socket) : m_Stream(socket), m_Writer(&Line::KeepWriting, this) {}
    ~Line();

    void Write(std::string bytes, const Pace& pace);
    void Tick();  ///< lets go what has been delayed long enough
    void Cut() { m_Stream.Break(); }
    void CutNextFrame();    ///< in its middle
    void CutWhenWritten();  ///< after all that waits

private:
    struct Parcel {
        std::string bytes;
        Pace pace;
        double due;  // by the Clock, which may follow a client's frames
        bool isLast;
    };
    bool IsDue() const;
    void KeepWriting();
    void Deliver(const Parcel& parcel);

    SocketStream m_Stream;
    std::mutex m_Mutex;
    std::condition_variable m_Changed;
    std::deque<Parcel> m_Parcels;
    bool m_CutsNext = false, m_IsEnding = false;
    std::thread m_Writer;
};

}  // namespace halcyon::practice
