/*
 * Runs the components' steps and destroys what has been doomed. StartSteps enters a component in
 * the lists that its type's hooks ask for, StopSteps takes it out, and Run walks one list. The
 * component carries its own index for each kind of list, so it is removed without a search; this
 * leaves a gap, which Compact closes at the start of a later walk. Doom merely queues a target,
 * DestroyDoomed carries it out, and Clear ends with that as well.
 */
#include "engine/scene/World.h"

#include <algorithm>

#include "engine/object/ClassBuilder.h"
#include "engine/scene/ObjectTree.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Transform.h"

namespace halcyon {
namespace {

struct Steps {
    StepList fixed{0, ComponentHooks::FixedStep};
    StepList frame{1, ComponentHooks::Frame};
    // All three use kind 2 and so the same place in the component. That works because a component
    // is in one of them at most, chosen by its type's order.
    StepList late[3] = {
        {2, ComponentHooks::LateFrame}, {2, ComponentHooks::LateFrame}, {2, ComponentHooks::LateFrame}};
    StepList gui{3, ComponentHooks::GuiPass};

    StepList& LateOf(const Component& component) {
        // Orders -1, 0 and 1 give the indices 0, 1 and 2; a type's order has to stay within these.
        return late[component.GetType().GetOrder() - LateBoneFollowers];
    }
};
Steps& AllSteps() {
    // Never deleted, so static destructors at the end of the program cannot find it gone.
    static Steps& steps = *new Steps;
    return steps;
}

std::vector<Ref<Object>>& Doomed() {
    static std::vector<Ref<Object>>& doomed = *new std::vector<Ref<Object>>;
    return doomed;
}

}  // namespace

// ---- Steps ----

void StepList::Add(Component& component) {
    int& place = component.m_StepPlaces[m_Kind];
    if (place >= 0) return;
    place = int(m_Components.size());
    m_Components.push_back(&component);
    ++m_Live;
}

void StepList::Remove(Component& component) {
    int& place = component.m_StepPlaces[m_Kind];
    if (place < 0) return;
    // Just a gap: closing it here would shift entries under a Run whose hook may have led to this
    // call.
    m_Components[place] = nullptr;
    place = -1;
    --m_Live;
}

// The limit is an integer division: with 10 entries it is 10 / 4 * 3 = 6, so five live ones or
// fewer lead to compaction. Below 4 entries it is 0, and gaps stay.
void StepList::Run() {
    // Not for each gap: it writes into all that follow.
    if (m_Live < int(m_Components.size()) / 4 * 3) Compact();
    // The count is fixed beforehand, so what a hook adds lies behind it. An index stays good when
    // push_back moves the storage, which an iterator would not.
    for (std::size_t i = 0, count = m_Components.size(); i < count; ++i) {
        Component* component = m_Components[i];
        if (component && !component->m_Started) {
            // Set before the call, so the hook comes once, from whichever list reaches the
            // component first.
            component->m_Started = true;
            ComponentHooks::Call(*component, ComponentHooks::FirstFrame);
            component = m_Components[i];  // it may have stopped itself
        }
        if (component) ComponentHooks::Call(*component, m_Hook);
    }
}

void StepList::Compact() {
    std::size_t end = 0;
    for (Component* component : m_Components)
        if (component) {
            component->m_StepPlaces[m_Kind] = int(end);
            m_Components[end++] = component;
        }
    m_Components.resize(end);
}

void World::StartSteps(Component& component) {
    std::uint32_t hooks = component.GetType().GetHooks();
    if (hooks & ComponentHooks::FixedStep) AllSteps().fixed.Add(component);
    // A first frame without any step of its own comes with the frame steps.
    bool awaitsFirstFrame = hooks & ComponentHooks::FirstFrame && !component.m_Started;
    if (hooks & ComponentHooks::Frame || awaitsFirstFrame) AllSteps().frame.Add(component);
    if (hooks & ComponentHooks::LateFrame) AllSteps().LateOf(component).Add(component);
    if (hooks & ComponentHooks::GuiPass) AllSteps().gui.Add(component);
}

void World::StopSteps(Component& component) {
    AllSteps().fixed.Remove(component);
    AllSteps().frame.Remove(component);
    AllSteps().LateOf(component).Remove(component);
    AllSteps().gui.Remove(component);
}

void World::StopLateSteps(Component& component) {
    AllSteps().LateOf(component).Remove(component);
}

void World::RunFixedSteps() {
    AllSteps().fixed.Run();
}
void World::RunFrameSteps() {
    AllSteps().frame.Run();
}
void World::RunLateSteps() {
    for (StepList& list : AllSteps().late)
        list.Run();
}
void World::RunGuiSteps() {
    AllSteps().gui.Run();
}

TimerQueue& World::TimedCalls() {
    static TimerQueue& calls = *new TimerQueue;
    return calls;
}

void World::Notify(ComponentHooks::Bit notice, bool argument) {
    ComponentHooks::NotifyBelow(GetRoots(), notice, argument);
}

// ---- Objects ----

std::vector<SceneObject*> World::GetRoots() {
    std::vector<SceneObject*> roots;
    for (Scene* scene : Scene::All())
        for (Transform* root : scene->m_Roots)
            roots.push_back(root->Owner());
    return roots;
}

void World::Doom(Ref<Object> target) {
    Doomed().push_back(target);
}

void World::DestroyDoomed() {
    // Size and entry are read anew in each round: a DestroyNow may doom more, which lengthens the
    // vector and may move it. Those are destroyed in this same call.
    for (std::size_t i = 0; i < Doomed().size(); ++i) {
        Object* target = Doomed()[i].Target();
        if (auto* object = dynamic_cast<SceneObject*>(target))
            object->DestroyNow();
        else if (target)
            static_cast<Component*>(target)->DestroyNow();
    }
    Doomed().clear();
    Routines::DropEnded();  // their locals may still use the components
    Graveyard::Empty();
}

void World::Clear() {
    // The roots that are left after this are the survivors.
    Scene::ReplaceAllWith(nullptr);
    // The last first, as in a scene: what has begun early, such as the timers, serves all others.
    const std::vector<SceneObject*> survivors = GetRoots();
    std::for_each(survivors.rbegin(), survivors.rend(), [](SceneObject* root) { root->DestroyNow(); });
    // Takes what was doomed along the way, then the ended routines and the graveyard.
    DestroyDoomed();
}

}  // namespace halcyon
