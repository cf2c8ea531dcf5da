/*
 * Registers the fields of clips, their tracks and their events by name with the object system, so
 * that a clip can be stored as data with its tracks and events inside.
 */
#include "engine/animation/AnimationClip.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(ClipTrack) {
    type.Stored("path", &ClipTrack::path)
        .Stored("property", &ClipTrack::property)
        .Stored("curves", &ClipTrack::curves);
}
HALCYON_DESCRIBE(ClipEvent) {
    type.Stored("time", &ClipEvent::time).Stored("name", &ClipEvent::name);
}
// "length" has no setter here, so as a property it can only be read.
HALCYON_DESCRIBE(AnimationClip) {
    type.Stored("length", &AnimationClip::m_Length)
        .Stored("loop", &AnimationClip::m_IsLooping)
        .Stored("tracks", &AnimationClip::m_Tracks)
        .Stored("events", &AnimationClip::m_Events)
        .Property("length", &AnimationClip::GetLength);
}

}  // namespace halcyon
