#pragma once

#include <cstdint>

#include "api/client/scene_aoi.pb.h"
#include "engine/core/Math.h"
#include "protocol/Protocol.h"

namespace halcyon::practice {

/// Where somebody is: on a straight line, whatever lies in its way. Points are (x, z), times UTC in ms.
class Walk {
public:
    explicit Walk(Vector2 place = {}, float speed = 1) : m_From(place), m_To(place), m_Speed(speed) {}

    Vector2 PlaceAt(std::int64_t time) const;
    Vector2 GetEnd() const { return m_To; }  ///< where he stands, or is going to
    bool IsMovingAt(std::int64_t time) const { return PlaceAt(time) != m_To; }

    void Start(Vector2 target, std::int64_t time);
    void Stop(std::int64_t time) { JumpTo(PlaceAt(time)); }
    void JumpTo(Vector2 place) { m_From = m_To = place; }
    void SetSpeed(float speed, std::int64_t time);

    api::scene::AOIMoveNotify Describe(std::uint64_t id, std::int64_t time) const;

private:
    Vector2 m_From, m_To, m_Direction{0, -1};
    float m_Speed;
    std::int64_t m_Began = 0;
};

void Write(Vector2 point, api::Vec2* into);

}  // namespace halcyon::practice
