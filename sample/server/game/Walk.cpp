/*
 * Works out a place from start, direction, speed and time elapsed, so a walk needs no update per
 * tick. Each change first makes the present place the new start.
 */
#include "sample/server/game/Walk.h"

#include <algorithm>

namespace halcyon::practice {

Vector2 Walk::PlaceAt(std::int64_t time) const {
    // 1500 ms at speed 2 make 3 units; a time before the start counts as none.
    const double walked = std::max(double(time) - double(m_Began), 0.0) / 1000 * m_Speed;
    // Gives the exact target on arrival, which IsMovingAt compares with.
    return walked >= (m_To - m_From).Length() ? m_To : m_From + m_Direction * float(walked);
}

void Walk::Start(Vector2 target, std::int64_t time) {
    m_From = PlaceAt(time);
    m_To = target;
    m_Began = time;
    // Without a distance there is no direction, so the old one stays.
    if (m_To != m_From) m_Direction = (m_To - m_From).Normalized();
}

void Walk::SetSpeed(float speed, std::int64_t time) {
    // Before the new speed, or the stretch already walked would be reckoned with it.
    Start(m_To, time);
    m_Speed = speed;
}

api::scene::AOIMoveNotify Walk::Describe(std::uint64_t id, std::int64_t time) const {
    api::scene::AOIMoveNotify notify;
    notify.set_id(id);
    Write(PlaceAt(time), notify.mutable_current_pos());
    Write(m_Direction, notify.mutable_dir());
    notify.set_speed(m_Speed);
    notify.set_is_moving(IsMovingAt(time));
    if (notify.is_moving()) Write(m_To, notify.mutable_target_pos());
    return notify;
}

void Write(Vector2 point, api::Vec2* into) {
    into->set_x(point.x);
    into->set_y(point.y);
}

}  // namespace halcyon::practice
