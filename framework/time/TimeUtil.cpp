/*
 * Keeps the server's clock as a lead over the client's running time, and writes spans of seconds
 * for display. UpdateServerTime sets the lead and GetServerTms adds it to the current client time,
 * so the clock runs on between updates.
 */
#include "framework/time/TimeUtil.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {
namespace {

std::uint64_t g_ServerLead = 0;  // of its clock over ours
// Only stored for its callers; neither the clocks nor the formats here add it.
int g_TimeZoneOffset = 0;

// Longer numbers stay whole, so 100 hours show three digits, and a minus counts as one: -1 stays
// "-1".
std::string TwoDigits(int number) {
    const std::string digits = Text::From(number);
    return digits.size() < 2 ? "0" + digits : digits;
}

/// How often the unit goes into the whole, and what remains: never less than 0, also when time has run out.
std::pair<int, int> Divide(float seconds, int unit) {
    // The remainder of a negative number is negative in C++, so the unit is added once. For -0.5
    // seconds and unit 60, whole is -1, rest 59 and the quotient -1. The 64 bits keep whole - rest
    // from overflowing at the lowest int.
    const std::int64_t whole = ClampToInt(std::floor(seconds)), rest = (whole % unit + unit) % unit;
    return {int((whole - rest) / unit), int(rest)};
}

}  // namespace

void TimeUtil::UpdateServerTime(std::uint64_t milliseconds) {
    // May wrap when the server's number is the smaller one; the sum in GetServerTms wraps back.
    g_ServerLead = milliseconds - GetClientMs();
}
std::uint64_t TimeUtil::GetServerTms() {
    return GetClientMs() + g_ServerLead;
}
std::uint64_t TimeUtil::GetServerTs() {
    return GetServerTms() / 1000;
}

int TimeUtil::GetTimeZoneOffsetSeconds() {
    return g_TimeZoneOffset;
}
void TimeUtil::SetTimeZoneOffsetSeconds(int seconds) {
    g_TimeZoneOffset = seconds;
}

std::uint64_t TimeUtil::GetClientMs() {
    return std::uint64_t(Clock::UnscaledTime() * 1000);
}
std::uint64_t TimeUtil::GetClientTime() {
    return std::uint64_t(Clock::UtcSeconds());
}

std::string TimeUtil::GetHMSTime(float seconds) {
    const auto [hours, rest] = Divide(seconds, 3600);
    return TwoDigits(hours) + ":" + TwoDigits(rest / 60) + ":" + TwoDigits(rest % 60);
}
std::string TimeUtil::GetMSTime(float seconds) {
    const auto [minutes, rest] = Divide(seconds, 60);
    return TwoDigits(minutes) + ":" + TwoDigits(rest);
}

HALCYON_DESCRIBE(TimeUtil) {
    type.Method("UpdateServerTime", &TimeUtil::UpdateServerTime)
        .Method("getCurrentTimeMs", &TimeUtil::GetServerTms)
        .Method("GetServerTms", &TimeUtil::GetServerTms)
        .Method("GetServerTs", &TimeUtil::GetServerTs)
        .Method("GetClientMs", &TimeUtil::GetClientMs)
        .Method("GetClientTime", &TimeUtil::GetClientTime)
        .Method("SetTimeZoneOffsetSeconds", &TimeUtil::SetTimeZoneOffsetSeconds)
        .Method("GetTimeZoneOffsetSeconds", &TimeUtil::GetTimeZoneOffsetSeconds)
        .Method("GetHMSTime", &TimeUtil::GetHMSTime)
        .Method("GetMSTime", &TimeUtil::GetMSTime);
}

}  // namespace halcyon
