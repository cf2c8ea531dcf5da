#pragma once

#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/TimedCall.h"

namespace halcyon {

/// Components that take part in one kind of step, walked every frame. One that is added during the walk waits
/// for the next; one that has stopped is skipped.
class StepList {
public:
    StepList(int kind, ComponentHooks::Bit hook) : m_Kind(kind), m_Hook(hook) {}
    void Add(Component& component);
    void Remove(Component& component);
    void Run();
    bool IsEmpty() const { return m_Live == 0; }

private:
    void Compact();

    const int m_Kind;  // which of the component's places is ours
    const ComponentHooks::Bit m_Hook;
    std::vector<Component*> m_Components;
    int m_Live = 0;
};

/// The order of late steps, given with ClassBuilder::Order.
enum LatePhase { LateBoneFollowers = -1, LateOthers = 0, LateViewOverrides = 1 };

/// All that is alive: the scenes with their objects, and the steps of the components. FrameLoop drives it.
class World {
public:
    static void RunFixedSteps();
    static void RunFrameSteps();
    static void RunLateSteps();
    static void RunGuiSteps();

    /// It takes no late steps from now on, until `cause` has changed or is gone, or until it is enabled anew.
    /// It may wait for several.
    static void RestUntilChange(Component& component, Component& cause);
    /// That one has changed. A transform has when it gets another place in its parent, or another parent.
    static void WakeResting(Component& cause);

    static void DestroyDoomed();

    static TimerQueue& TimedCalls();

    /// Application notices to all active components: Paused, Focused or Quit.
    static void Notify(ComponentHooks::Bit notice, bool argument = false);

    /// Roots of all scenes, survivors last.
    static std::vector<SceneObject*> GetRoots();
    template <class T>
    static std::vector<Ref<T>> FindAll(bool inactiveToo = false);

    /// Destroys everything, survivors too. For the end of the program and between tests.
    static void Clear();

private:
    friend class Component;
    friend class ObjectTree;
    friend class SceneObject;

    static void StartSteps(Component& component);
    static void StopSteps(Component& component);
    static void StopLateSteps(Component& component);
    static void Doom(Ref<Object> target);
};

template <class T>
std::vector<Ref<T>> World::FindAll(bool inactiveToo) {
    std::vector<Ref<T>> all;
    for (SceneObject* root : GetRoots())
        for (Ref<T> found : root->GetComponentsInChildren<T>(inactiveToo))
            all.push_back(found);
    return all;
}

}  // namespace halcyon
