/*
 * Keeps the time of the current frame and the real time, and can tie the latter to the former.
 * Advance moves all frame values at once, so readers see the same time until its next call. Real
 * time and UTC come from the system's clocks until FollowFrames is called; from then on they move
 * only with Advance. CalendarTime builds on the same UTC source and so follows the frames too.
 */
#include "engine/core/Clock.h"

#include <algorithm>
#include <atomic>
#include <ctime>

#include "engine/core/SteppedClock.h"
#include "engine/core/Text.h"

namespace halcyon {
namespace {

constexpr double kLongestStep = 0.25;

// Plain fields without a lock: they belong to the thread that calls Advance.
struct Frame {
    double time = 0, step = 0, unscaledTime = 0, unscaledStep = 0, scale = 1;
    std::int64_t number = 0;
} g_Frame;

const Stopwatch g_SinceStart;

struct {
    std::atomic<bool> isOn = false;  // any thread reads the real time
    std::atomic<double> realTime = 0;
    std::int64_t utcAtZero = 0;
} g_Stepped;

}  // namespace

double Clock::Time() {
    return g_Frame.time;
}
double Clock::Step() {
    return g_Frame.step;
}
double Clock::UnscaledTime() {
    return g_Frame.unscaledTime;
}
double Clock::UnscaledStep() {
    return g_Frame.unscaledStep;
}
double Clock::RealTime() {
    return g_Stepped.isOn ? g_Stepped.realTime.load() : g_SinceStart.Seconds();
}
double Clock::TimeScale() {
    return g_Frame.scale;
}
void Clock::SetTimeScale(double scale) {
    constexpr double kFastest = 1000;
    // Negative scales and NaN fail the comparison and become 0, so scaled time never runs
    // backwards.
    g_Frame.scale = scale > 0 ? std::min(scale, kFastest) : 0;
}
std::int64_t Clock::FrameNumber() {
    return g_Frame.number;
}

void Clock::Advance(double step) {
    g_Frame.unscaledStep = step;
    g_Frame.unscaledTime += step;
    // The cap comes before the scale: a frame of 1 s at scale 2 moves the scaled time by 0.5 s,
    // while the unscaled time gets the full second.
    g_Frame.step = std::min(step, kLongestStep) * g_Frame.scale;
    g_Frame.time += g_Frame.step;
    ++g_Frame.number;
    g_Stepped.realTime = g_Frame.unscaledTime;
}

void Clock::FollowFrames() {
    // UTC at unscaled time 0, in whole seconds. At unscaled time 12.5 and UTC second 1000 this is
    // 988000 ms, and UtcMilliseconds then answers 1000500. It has to be set before isOn, since
    // other threads use it as soon as they see the flag.
    g_Stepped.utcAtZero = (UtcSeconds() - std::int64_t(g_Frame.unscaledTime)) * 1000;
    g_Stepped.isOn = true;
}

std::int64_t Clock::UtcMilliseconds() {
    using namespace std::chrono;
    if (g_Stepped.isOn) return g_Stepped.utcAtZero + std::int64_t(g_Stepped.realTime * 1000);
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}
std::int64_t Clock::UtcSeconds() {
    return UtcMilliseconds() / 1000;
}

CalendarTime CalendarTime::Now() {
    const std::int64_t now = Clock::UtcMilliseconds();
    const std::time_t seconds = now / 1000;
    std::tm local;
    localtime_r(&seconds, &local);
    // The C library counts years from 1900 and months from 0. The milliseconds come from the same
    // reading as the seconds, so the two cannot disagree.
    return {local.tm_year + 1900, local.tm_mon + 1, local.tm_mday,  local.tm_hour,
            local.tm_min,         local.tm_sec,     int(now % 1000)};
}

std::string CalendarTime::ToText(std::string_view pattern) const {
    const struct {
        std::string_view name;
        int value;
    } parts[]{{"yyyy", year}, {"MM", month},  {"dd", day},         {"HH", hour},
              {"mm", minute}, {"ss", second}, {"fff", millisecond}};
    std::string text;
    while (!pattern.empty()) {
        // Case decides between "MM", the month, and "mm", the minute. A lone "M" matches no name
        // and is copied as it is.
        const auto part =
            std::ranges::find_if(parts, [&](const auto& p) { return pattern.starts_with(p.name); });
        if (part == std::end(parts)) {
            text += pattern.front();
            pattern.remove_prefix(1);
            continue;
        }
        const std::string digits = Text::From(part->value);
        // Pads with zeros to the length of the name: 7 as "fff" gives "007". Longer numbers are
        // not cut, and the min keeps the unsigned difference from wrapping around for them.
        text.append(part->name.size() - std::min(part->name.size(), digits.size()), '0').append(digits);
        pattern.remove_prefix(part->name.size());
    }
    return text;
}

}  // namespace halcyon
