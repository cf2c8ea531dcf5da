#pragma once

#include "engine/asset/Curve.h"
#include "engine/asset/DataAsset.h"
#include "engine/tween/TweenProperty.h"

namespace halcyon {

/// One property of one object below the one that plays the clip; a path of "" is that object itself.
struct ClipTrack {
    HALCYON_PLAIN(ClipTrack)
    std::string path;
    TweenProperty property = TweenProperty::LocalPosition;
    std::vector<Curve> curves;  ///< one for each number of the property, Euler angles for rotations
};

struct ClipEvent {
    HALCYON_PLAIN(ClipEvent)
    float time = 0;
    std::string name;
};

/// How properties of an object and those below it change over time.
class AnimationClip : public DataAsset {
    HALCYON_CLASS(AnimationClip, DataAsset)
public:
    float GetLength() const { return m_Length; }  ///< in seconds
    bool IsLooping() const { return m_IsLooping; }
    const std::vector<ClipTrack>& GetTracks() const { return m_Tracks; }
    const std::vector<ClipEvent>& GetEvents() const { return m_Events; }

private:
    float m_Length = 1;
    bool m_IsLooping = false;
    std::vector<ClipTrack> m_Tracks;
    std::vector<ClipEvent> m_Events;
};

/// Components beside the player hear of the events placed in its clips.
struct IClipEventHandler {
    virtual ~IClipEventHandler() = default;
    virtual void OnClipEvent(const std::string& name) = 0;
};

}  // namespace halcyon
