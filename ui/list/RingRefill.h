#pragma once

#include <limits>

#include "engine/core/Math.h"

namespace halcyon {

/// When a ring list or map looks which cells its view needs: in each frame in which the content has moved or
/// somebody has asked for it, and at once where the caller wants that. Filling cells runs scripts, and these
/// may want the same.
class RingRefill {
public:
    void Ask() { m_IsAsked = true; }
    /// Whether it is time for one, with the content at this place.
    bool IsDue(Vector2 place) {
        if (!m_IsAsked && Near(place.x, m_SeenPlace.x) && Near(place.y, m_SeenPlace.y)) return false;
        m_SeenPlace = place;
        return true;
    }

    /// What is asked for meanwhile waits for the next frame.
    template <class Fill>
    void Run(const Fill& fill) {
        m_IsAsked = m_IsRunning;
        if (m_IsRunning) return;
        m_IsRunning = true;
        fill();
        m_IsRunning = false;
    }

    /// Moves on when the cells are given up, for other data, say. Whoever fills them then stops.
    unsigned GetRound() const { return m_Round; }
    void BeginRound() { ++m_Round; }

private:
    Vector2 m_SeenPlace{std::numeric_limits<float>::max(), std::numeric_limits<float>::max()};
    unsigned m_Round = 0;
    bool m_IsAsked = false, m_IsRunning = false;
};

}  // namespace halcyon
