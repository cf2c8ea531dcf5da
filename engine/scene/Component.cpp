#include "engine/scene/Component.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/ObjectTree.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

namespace halcyon {

Ref<Transform> Component::GetTransform() const {
    return m_Object->GetTransform();
}

void Component::SetEnabled(bool enabled) {
    if (enabled == m_Enabled) return;
    m_Enabled = enabled;
    if (!m_Object) return;
    enabled ? ObjectTree::Activate(*this) : ObjectTree::Deactivate(*this);
}

void Component::Destroy() {
    World::Doom(this);
}
void Component::DestroyNow() {
    if (!m_Object || m_Object->GetTransform().Get() == this) return;  // a place goes with its object
    ObjectTree::Destroy(*this);
}

TimedCall Component::CallLater(float seconds, Callback<void()> call) {
    m_HasTimedCalls = true;
    return World::TimedCalls().AddOnce(Clock::Time() + seconds, std::move(call), this);
}
TimedCall Component::CallRepeating(float firstDelay, float interval, Callback<void()> call) {
    m_HasTimedCalls = true;
    return World::TimedCalls().AddRepeating(Clock::Time() + firstDelay, interval, std::move(call), this);
}
void Component::CancelTimedCalls() {
    if (std::exchange(m_HasTimedCalls, false)) World::TimedCalls().CancelAllOf(this);
}

int Component::StartRoutine(Routine routine) {
    if (!m_Object->IsActiveInHierarchy()) return 0;
    m_HasRoutines = true;
    return Routines::Start(std::move(routine), this);
}
void Component::StopRoutine(int number) {
    Routines::Stop(number);
}
void Component::StopRoutines() {
    if (std::exchange(m_HasRoutines, false)) Routines::StopAllOf(this);
}

std::string Component::ToString() const {
    return (m_Object ? m_Object->GetName() : std::string()) + " (" + GetType().GetName() + ")";
}

void ComponentHooks::Call(Component& component, Bit hook, bool argument) {
    if (!(component.GetType().GetHooks() & hook)) return;
    try {
        switch (hook) {
            case FieldsLoaded:
                return component.OnFieldsLoaded();
            case Created:
                return component.OnCreated();
            case Enabled:
                return component.OnEnabled();
            case Disabled:
                return component.OnDisabled();
            case FirstFrame:
                return component.OnFirstFrame();
            case FixedStep:
                return component.OnFixedStep();
            case Frame:
                return component.OnFrame();
            case LateFrame:
                return component.OnLateFrame();
            case ParentChanged:
                return component.OnParentChanged();
            case RectChanged:
                return component.OnRectChanged();
            case CanvasChanged:
                return component.OnCanvasChanged();
            case Paused:
                return component.OnPaused(argument);
            case Focused:
                return component.OnFocused(argument);
            case Quit:
                return component.OnQuit();
            case Destroyed:
                return component.OnDestroyed();
        }
    } catch (...) {
        Log::CurrentException(component.ToString());
    }
}

HALCYON_DESCRIBE(Component) {
    type.Stored("enabled", &Component::m_Enabled)
        .Property("object", &Component::GetObject)
        .Property("transform", &Component::GetTransform)
        .Property("enabled", &Component::IsEnabled, &Component::SetEnabled)
        .Method("Destroy", &Component::Destroy)
        .Method("DestroyNow", &Component::DestroyNow);
}

}  // namespace halcyon
