/*
 * Lets the components of an entity hear of events without knowing who causes them. Subject keeps
 * the list of observers and calls one chosen method on each in turn; the classes below fix the
 * observer interface and wrap each event in a dispatch method. Any counted object may be offered
 * to any hub, which takes it only if it implements the hub's interface. The calls are made
 * directly, so a dispatch returns after the last observer has run.
 */
#pragma once

#include <algorithm>
#include <typeinfo>
#include <vector>

#include "engine/object/Type.h"
#include "game/play/Forward.h"
#include "game/play/entity/Observers.h"

namespace halcyon {

/// A hub of an entity: it tells its observers in the order in which they joined. An observer's exception ends
/// the dispatch and reaches the caller. The release of the entity empties it, even during a dispatch.
template <class Observer>
class Subject : public Counted {
public:
    /// Nothing happens when it is no such observer, or is there already.
    void AddObserver(Counted& object) {
        // Most components are none, and a cast that fails is slow.
        static std::vector<const std::type_info*> strangers;
        // The list is shared by all hubs of this observer type, so a class that does not fit
        // usually costs one failed cast in the whole run, not one for each entity. Addresses are
        // compared; a type that is not found is merely cast again.
        if (std::ranges::count(strangers, &typeid(object)) > 0) return;
        auto* observer = dynamic_cast<Observer*>(&object);
        if (!observer) return strangers.push_back(&typeid(object));
        // Joining twice would tell the observer twice.
        for (const Entry& entry : m_Observers)
            if (entry.observer == observer) return;
        // Space is taken at the first joining only, so a hub without observers allocates nothing.
        if (m_Observers.empty()) m_Observers.reserve(kUsualCount);
        m_Observers.push_back({&object, observer});
    }
    void RemoveObserver(Counted& object) {
        // Compares the holder, so no cast to the observer type is needed.
        std::erase_if(m_Observers, [&](const Entry& entry) { return entry.holder == &object; });
    }
    // Gives up the holders, too. During a dispatch the running observer must therefore be held by
    // somebody else until it returns.
    void Clear() { m_Observers.clear(); }

protected:
    // The arguments are passed on as they are and not moved, so each observer gets the same
    // values.
    template <class... A>
    void Tell(void (Observer::*operation)(A...), A... arguments) const {
        // Goes by index and reads the size anew each time, because an observer may change the
        // list: one that joins meanwhile is still told, even if the vector has moved, and Clear
        // ends the loop.
        for (std::size_t i = 0; i < m_Observers.size(); ++i)
            (m_Observers[i].observer->*operation)(arguments...);
    }

private:
    static constexpr std::size_t kUsualCount = 6;
    struct Entry {
        // Both pointers lead to the same object. The holder keeps it alive; the observer
        // interfaces have protected destructors and cannot own it.
        Ptr<Counted> holder;
        Observer* observer;
    };
    std::vector<Entry> m_Observers;
};

/// The game at large hears of movement, too: see parts/Movement.h.
class MoveSubject final : public Subject<IMoveObserver> {
    // Tell is public here, so the caller names the event; the other hubs keep it behind their
    // dispatch methods.
    HALCYON_CLASS(MoveSubject, Counted)
public:
    using Subject::Tell;
};

class TriggerSubject final : public Subject<ITriggerObserver> {
    HALCYON_CLASS(TriggerSubject, Counted)
public:
    // The entity is not passed on, here or in BuffStatusSubject: the observers' methods take no
    // arguments.
    void dispatchEntityEnter(GameEntity&) { Tell(&ITriggerObserver::OnEntityEnter); }
    void dispatchEntityLeave(GameEntity&) { Tell(&ITriggerObserver::OnEntityLeave); }
    void dispatchEntityEnterResponse(GameEntity&) { Tell(&ITriggerObserver::OnEntityEnterResponse); }
    void dispatchEntityLeaveResponse(GameEntity&) { Tell(&ITriggerObserver::OnEntityLeaveResponse); }
};

class PropSubject final : public Subject<IPropObserver> {
    HALCYON_CLASS(PropSubject, Counted)
public:
    // Observers read the number from their entity, so it must be up to date before the call.
    void dispatchHPChange() { Tell(&IPropObserver::OnHPChange); }
    void dispatchMaxHPChange() { Tell(&IPropObserver::OnMaxHPChange); }
    void dispatchSPChange() { Tell(&IPropObserver::OnSPChange); }
};

class LoadSubject final : public Subject<ILoadObserver> {
    HALCYON_CLASS(LoadSubject, Counted)
public:
    void dispatchLoadComplete() { Tell(&ILoadObserver::OnActorLoadComplete); }
};

class BuffStatusSubject final : public Subject<IBuffStatusObserver> {
    HALCYON_CLASS(BuffStatusSubject, Counted)
public:
    void dispatchEntityFreezeChange(GameEntity&) { Tell(&IBuffStatusObserver::OnEntityFreezeChange); }
    void dispatchEntityHitFlyChange(GameEntity&) { Tell(&IBuffStatusObserver::OnEntityHitFlyChange); }
    void dispatchEntityVolumeChange(GameEntity&) { Tell(&IBuffStatusObserver::OnEntityVolumeChange); }
    void dispatchEntityStealthChange(GameEntity&) { Tell(&IBuffStatusObserver::OnEntityStealthChange); }
    void dispatchEntityConfusionChange(GameEntity&) { Tell(&IBuffStatusObserver::OnEntityConfusionChange); }
    void dispatchEntityDarkChange(GameEntity&) { Tell(&IBuffStatusObserver::OnEntityDarkChange); }
    // Arrives as OnEntityImprisonChange, although this name lacks the ending that its neighbours
    // have.
    void dispatchEntityImprison(GameEntity&) { Tell(&IBuffStatusObserver::OnEntityImprisonChange); }
};

class DisplaySubject final : public Subject<IDisplayObserver> {
    HALCYON_CLASS(DisplaySubject, Counted)
public:
    void dispatchVisibleUpdate(bool isShow) { Tell(&IDisplayObserver::OnDisplayVisibleUpdate, isShow); }
    void dispatchDisplayJobUpdate(int jobId) { Tell(&IDisplayObserver::OnDisplayJobUpdate, jobId); }
};

}  // namespace halcyon
