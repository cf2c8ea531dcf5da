/*
 * Gives a component its timed calls, routines, rest list and guarded hook calls. What it starts is
 * noted in a Tasks block, made on first use, so that the end of the component can cancel it.
 * Changes to the enabled flag go to ObjectTree::Settle, which decides which hooks follow and runs
 * them through ComponentHooks::Call. Notices gather their receivers in a snapshot first and check
 * each one again when its turn comes, since an earlier receiver's hook may have changed the tree.
 */
#include "engine/scene/Component.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Seconds.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/ObjectTree.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Snapshot.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

namespace halcyon {
namespace {

/// What is over leaves the list when it is full, so that it grows only with what is alive.
template <class Handle, class IsAlive>
Handle Remember(std::vector<Handle>& handles, Handle added, IsAlive isAlive) {
    // The sweep waits for a full list, so its cost is spread over many additions. With 8 places
    // full and 3 alive, the 5 others go and the list keeps its 8 places; with all 8 alive it grows
    // to 16.
    if (handles.size() == handles.capacity()) {
        std::erase_if(handles, [&](const Handle& handle) { return !std::invoke(isAlive, handle); });
        handles.reserve(2 * handles.size());
    }
    return handles.emplace_back(added);
}

}  // namespace

/// Some of both may be over.
struct Component::Tasks {
    std::vector<TimedCall> calls;
    std::vector<int> routines;
    // Components that wait for this one, not those that this one waits for.
    std::vector<Ref<Component>> resting;  // until this one changes
};

// Both are defined here because the unique_ptr can only delete Tasks where that type is complete.
Component::Component() = default;
Component::~Component() = default;

Component::Tasks& Component::GetTasks() {
    if (!m_Tasks) m_Tasks = std::make_unique<Tasks>();
    return *m_Tasks;
}

Ref<Transform> Component::GetTransform() const {
    return m_Owner ? m_Owner->GetTransform() : nullptr;
}

void Component::SetEnabled(bool enabled) {
    if (enabled == m_Enabled) return;
    m_Enabled = enabled;
    if (m_Owner) ObjectTree::Settle(*this);
}

void Component::Destroy() {
    if (m_Owner) m_Owner->RefuseIfPrototype();
    World::Doom(this);
}
void Component::DestroyNow() {
    // Destroying a transform alone would leave its object without the first component, which
    // ObjectTree keeps until last.
    if (!m_Owner || m_Owner->m_Transform == this) return;  // a place goes with its object
    m_Owner->RefuseIfPrototype();
    ObjectTree::Destroy(*this);
}

TimedCall Component::CallLater(float seconds, Callback<void()> call) {
    // The end of a component cancels its calls once. One added after that would have nobody left
    // to cancel it.
    if (IsGone()) return {};
    const double due = Clock::Time() + SoundSeconds(seconds);
    return Remember(GetTasks().calls, World::TimedCalls().AddOnce(due, std::move(call)),
                    &TimedCall::IsPending);
}
TimedCall Component::CallRepeating(float firstDelay, float interval, Callback<void()> call) {
    if (IsGone()) return {};
    const double due = Clock::Time() + SoundSeconds(firstDelay);
    return Remember(GetTasks().calls,
                    World::TimedCalls().AddRepeating(due, SoundSeconds(interval), std::move(call)),
                    &TimedCall::IsPending);
}
void Component::CancelTimedCalls() {
    while (m_Tasks && !m_Tasks->calls.empty()) {  // what a call held may come back here while it goes
        // The handle is copied and popped before Cancel, so a nested call goes on with the rest
        // and no reference into the vector is held meanwhile.
        TimedCall call = m_Tasks->calls.back();
        m_Tasks->calls.pop_back();
        call.Cancel();
    }
}

int Component::StartRoutine(Routine routine) {
    // Real numbers start at 1, so 0 can mean that nothing was started.
    if (IsGone() || !m_Owner || !m_Owner->IsActiveInHierarchy()) return 0;
    // The number is noted before the first step runs. If that step deactivates the object, Settle
    // finds the routine in the list and stops it.
    const int number = Remember(GetTasks().routines, Routines::Add(std::move(routine)), &Routines::IsRunning);
    Routines::Begin(number);
    return number;
}
void Component::StopRoutine(int number) {
    Routines::Stop(number);
}
void Component::StopRoutines() {
    if (!m_Tasks) return;
    // Stop only sets a mark and runs no foreign code, so the list can't change under this loop.
    for (int number : m_Tasks->routines)
        Routines::Stop(number);
    m_Tasks->routines.clear();
}

// Here, because of the tasks: who rests is kept with what it waits for, where a move finds it at no cost.
void World::RestUntilChange(Component& component, Component& cause) {
    // Late steps cease here and come back through WakeResting, once the cause changes or is
    // buried.
    StopLateSteps(component);
    std::vector<Ref<Component>>& resting = cause.GetTasks().resting;
    if (std::ranges::find(resting, &component) == resting.end())
        Remember(resting, Ref<Component>(&component), &Ref<Component>::operator bool);
}
// A sleeper that is not running is passed over, because Settle starts its steps when it runs
// again. The list is emptied, so whoever wants to rest longer has to ask again.
void World::WakeResting(Component& cause) {
    if (!cause.m_Tasks) return;
    for (const Ref<Component>& component : cause.m_Tasks->resting)
        if (component && component->m_Running) StartSteps(*component);
    cause.m_Tasks->resting.clear();
}

std::string Component::ToString() const {
    return (m_Owner ? m_Owner->GetName() : std::string()) + " (" + GetType().GetName() + ")";
}

void ComponentHooks::Call(Component& component, Bit hook, bool argument) {
    // The mask spares a virtual call to an empty hook. A class that overrides OnCreated and
    // OnFrame has 2 + 64 = 66; 66 & 32 is 0, so a FixedStep call returns here.
    if (!(component.GetType().GetHooks() & hook) || component.IsGone()) return;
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
            case GuiPass:
                return component.OnGui();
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
        // The exception stops here, so a loop over a snapshot still reaches the components after
        // this one.
        Log::CurrentException(component.ToString());
    }
}

void ComponentHooks::CallIfActive(Component& component, Bit hook, bool argument) {
    // A component that has not had OnCreated yet gets no notices, even if its object is already
    // active.
    if (component.m_Created && component.m_Owner->IsActiveInHierarchy()) Call(component, hook, argument);
}

void ComponentHooks::Notify(SceneObject& object, Bit notice) {
    Snapshot<Component> receivers;
    for (Component* component : object.Components())
        if (component->GetType().GetHooks() & notice) receivers.Add(component);
    receivers.ForEach([&](Component& component) { CallIfActive(component, notice, false); });
}

void ComponentHooks::NotifyBelow(std::span<SceneObject* const> roots, Bit notice, bool argument) {
    Snapshot<Component> receivers;
    for (SceneObject* root : roots)
        if (root && !root->IsGone())
            root->Walk([&](SceneObject& object) {
                // Nothing below an inactive object can be active, so there are no receivers
                // further down.
                if (!object.IsActiveInHierarchy()) return false;
                for (Component* component : object.Components())
                    if (component->GetType().GetHooks() & notice) receivers.Add(component);
                return true;
            });
    receivers.ForEach([&](Component& component) { CallIfActive(component, notice, argument); });
}

HALCYON_DESCRIBE(Component) {
    // The stored entry names the bare field, so data can fill it without running hooks. The
    // property of the same name goes through SetEnabled, which settles the component.
    type.Stored("enabled", &Component::m_Enabled)
        .Property("object", &Component::GetObject)
        .Property("transform", &Component::GetTransform)
        .Property("enabled", &Component::IsEnabled, &Component::SetEnabled)
        .Method("Destroy", &Component::Destroy)
        .Method("DestroyNow", &Component::DestroyNow);
}

}  // namespace halcyon
