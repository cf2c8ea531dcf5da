/*
 * Drives one clip on one object: Play resolves each track to a component and a property, and
 * Advance moves the time, writes the curves' values through Show and then raises the events
 * passed. Setters and event handlers may call back into Play or Stop. Both change m_Changes, and
 * the running loops give way once it differs from the value they began with.
 */
#include "engine/animation/ClipPlayer.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/events/SendEvent.h"
#include "engine/scene/Transform.h"

namespace halcyon {

void ClipPlayer::Play(Ref<SceneObject> object, Ptr<AnimationClip> clip, float start) {
    Stop();
    m_Object = object;
    m_Clip = clip;
    m_Bindings.clear();
    if (!object || !clip) return;
    for (const ClipTrack& track : clip->GetTracks()) {
        const PropertyAccess& access = PropertyAccess::Of(track.property);
        Ref<Transform> target =
            track.path.empty() ? object->GetTransform() : object->GetTransform()->Find(track.path);
        Ref<Component> owner = target ? target->GetObject()->GetComponent(&access.owner()) : nullptr;
        if (owner)
            m_Bindings.push_back({owner, &access, &track.curves});
        else
            Log::Warning(clip->GetName() + ": nothing to animate at \"" + track.path + "\" of " +
                         object->GetName());
    }
    m_Time = Clamp01(start) * clip->GetLength();
    m_IsFresh = true;
    Show();
}

void ClipPlayer::Stop() {
    m_Clip = nullptr;
    ++m_Changes;
}

bool ClipPlayer::Advance(double seconds) {
    if (!m_Clip || !m_Object) return false;
    const unsigned changes = m_Changes;
    const double length = m_Clip->GetLength(), from = m_Time, to = from + seconds;
    m_Time = std::clamp(to, 0.0, length);
    bool goesOn = seconds >= 0 ? to < length : to > 0;
    if (m_Clip->IsLooping() && length > 0) {
        goesOn = true;
        // A length of 0.4 turns 0.45 into 0.05 and, running backward, -0.1 into 0.3.
        if (to < 0 || to >= length) m_Time = to - std::floor(to / length) * length;
    }
    Show();
    if (seconds > 0 && m_Changes == changes) RaiseEvents(from, m_Clip->IsLooping() ? to : m_Time);
    // If somebody has put another clip in place, the answer is about that one, so the caller does
    // not stop it.
    return m_Changes == changes ? goesOn : bool(m_Clip);
}

void ClipPlayer::RaiseEvents(double from, double to) {
    const Ptr<AnimationClip> clip = m_Clip;  // a handler may play another one, or this one anew
    const unsigned changes = m_Changes;
    const bool isFirst = std::exchange(m_IsFresh, false);
    const double length = clip->GetLength();
    // Looping clips pass an unwrapped end: from 0.3 to 0.5 at a length of 0.4, an event at 0.05
    // falls due in the second turn, at 0.45. The least stride lets a clip of length 0 get past the
    // end too.
    for (double turn = 0; turn <= to && !clip->GetEvents().empty(); turn += std::max(length, 1e-3)) {
        for (const ClipEvent& event : clip->GetEvents()) {
            const double time = turn + event.time;
            // The end of a step counts and its beginning does not, so adjoining steps never share
            // an event; the first step takes its beginning as well.
            if (time > to || (time <= from && !(isFirst && time == from))) continue;
            ForEachHandler<IClipEventHandler>(
                m_Object, [&](IClipEventHandler& handler) { handler.OnClipEvent(event.name); });
            if (m_Changes != changes) return;
        }
        if (!clip->IsLooping()) return;
    }
}

void ClipPlayer::Show() {
    const unsigned changes = m_Changes;
    for (std::size_t i = 0; i < m_Bindings.size() && m_Changes == changes; ++i) {
        const Binding& binding = m_Bindings[i];
        Object* owner = binding.owner.Target();
        if (!owner) continue;
        // Numbers without a curve keep what the property holds. A rotation is not read back, as
        // its curves are Euler angles and the property is a quaternion.
        Vector4 value = binding.access->isRotation ? Vector4() : binding.access->get(*owner);
        float* const numbers[] = {&value.x, &value.y, &value.z, &value.w};
        for (std::size_t n = 0; n < std::min(binding.curves->size(), std::size(numbers)); ++n)
            *numbers[n] = (*binding.curves)[n].Evaluate(float(m_Time));
        if (binding.access->isRotation) {
            const Quaternion rotation = Quaternion::Euler({value.x, value.y, value.z});
            value = {rotation.x, rotation.y, rotation.z, rotation.w};
        }
        binding.access->set(*owner, value);
    }
}

}  // namespace halcyon
