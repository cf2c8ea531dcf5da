#pragma once

#include <algorithm>
#include <cmath>
#include <functional>
#include <string_view>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/object/Ref.h"
#include "framework/log/XLogger.h"
#include "ui/window/WindowBase.h"

namespace halcyon {

/// Closed windows, which open again at once as long as they are here. They are destroyed when their time is
/// up, and the oldest ones when there are too many. Those with a cache time above `LongTime` stay until they
/// are taken.
template <class W>
class WindowCache {
public:
    static constexpr int CacheCount = 8;
    static constexpr float LongTime = 999999, LongCacheTime = 1e8f;

    /// There is one window of each name: a second one is an error, and is destroyed.
    void AddUI(const Ref<W>& window) {
        if (!window || window->GetLife() == WindowLife::Gone) return;
        if (ContainsKey(window->GetUiName())) {
            XLogger::LogError(window->GetUiName() + " is in the window cache already");
            return window->DestroyWindow();
        }
        const float time = window->GetCacheTime();
        m_Windows.push_back({window, time > LongTime ? INFINITY : Clock::Time() + time});
    }

    /// Takes it out; nothing when it is not here.
    Ref<W> GetUI(std::string_view name) {
        for (auto place = m_Windows.begin(); place != m_Windows.end(); ++place)
            if (place->IsNamed(name)) {
                const Ref<W> window = place->window;
                m_Windows.erase(place);
                return window;
            }
        return nullptr;
    }
    bool ContainsKey(std::string_view name) const {
        for (const Entry& entry : m_Windows)
            if (entry.IsNamed(name)) return true;
        return false;
    }

    void Remove(const W& window) {
        std::erase_if(m_Windows, [&](const Entry& entry) { return entry.window.Get() == &window; });
    }

    /// Once a frame.
    void UpdateCache() {
        if (std::ranges::any_of(m_Windows, &Entry::IsOver)) Destroy(&Entry::IsOver);
        long surplus = std::ranges::count_if(m_Windows, &Entry::IsTimed) - CacheCount;
        if (surplus > 0) Destroy([&](const Entry& entry) { return entry.IsTimed() && surplus-- > 0; });
    }

    /// Long-kept windows stay.
    void ClearCache() { Destroy(&Entry::IsTimed); }

private:
    struct Entry {
        Ref<W> window;
        double dieTime;  // of game time

        bool IsGone() const { return !window || window->GetLife() == WindowLife::Gone; }
        bool IsNamed(std::string_view name) const { return !IsGone() && window->GetUiName() == name; }
        bool IsTimed() const { return dieTime != INFINITY; }
        bool IsOver() const { return Clock::Time() > dieTime || IsGone(); }
    };

    /// Out of the list first: a window's hooks may open and close others.
    template <class Choose>
    void Destroy(const Choose& choose) {
        std::vector<Entry> chosen;
        std::erase_if(m_Windows, [&](const Entry& entry) {
            if (!std::invoke(choose, entry)) return false;
            chosen.push_back(entry);
            return true;
        });
        for (const Entry& entry : chosen)
            if (entry.window) entry.window->DestroyWindow();
    }

    std::vector<Entry> m_Windows;  // the one closed first comes first
};

}  // namespace halcyon
