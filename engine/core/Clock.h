#pragma once

#include <chrono>
#include <cstdint>
#include <string>
#include <string_view>

namespace halcyon {

/// The clocks of the game, in seconds. Those of the frame stand still until the next frame.
namespace Clock {

double Time();  ///< scaled: the one to use for whatever the game shows
double Step();  ///< scaled; at most 0.25 s pass in a frame, however long the frame took
double UnscaledTime();
double UnscaledStep();
double RealTime();  ///< since the program's start, read now

double TimeScale();
void SetTimeScale(double scale);  ///< 0 stands still

std::int64_t FrameNumber();
/// Starts a frame, `step` seconds after the last one.
void Advance(double step);

std::int64_t UtcSeconds();
std::int64_t UtcMilliseconds();

}  // namespace Clock

/// A date and time as people read it.
struct CalendarTime {
    int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0, millisecond = 0;

    static CalendarTime Now();  ///< on the local wall clock
    /// "yyyy-MM-dd HH:mm:ss" is the date and the time; "fff" are the milliseconds. Other characters stay.
    std::string ToText(std::string_view pattern) const;
};

class Stopwatch {
public:
    double Seconds() const { return std::chrono::duration<double>(Now() - m_Start).count(); }
    void Restart() { m_Start = Now(); }

private:
    static std::chrono::steady_clock::time_point Now() { return std::chrono::steady_clock::now(); }
    std::chrono::steady_clock::time_point m_Start = Now();
};

}  // namespace halcyon
