#pragma once

// What the components of one entity hear of each other. One that derives from an observer joins its hub
// (Subjects.h) while the entity is made, overrides what it cares for, and asks its entity for the details.
namespace halcyon {

class IMoveObserver {
public:
    virtual void OnStartMove() {}
    virtual void OnEndMove() {}
    virtual void OnMoving() {}
    virtual void OnSyncDisplayPos() {}
    virtual void OnChangeDisplayDir() {}

protected:
    ~IMoveObserver() = default;
};

class ITriggerObserver {
public:
    virtual void OnEntityEnter() {}
    virtual void OnEntityLeave() {}
    virtual void OnEntityEnterResponse() {}
    virtual void OnEntityLeaveResponse() {}

protected:
    ~ITriggerObserver() = default;
};

class IPropObserver {
public:
    virtual void OnHPChange() {}
    virtual void OnMaxHPChange() {}
    virtual void OnSPChange() {}

protected:
    ~IPropObserver() = default;
};

class ILoadObserver {
public:
    virtual void OnActorLoadComplete() {}

protected:
    ~ILoadObserver() = default;
};

class IBuffStatusObserver {
public:
    virtual void OnEntityFreezeChange() {}
    virtual void OnEntityHitFlyChange() {}
    virtual void OnEntityVolumeChange() {}
    virtual void OnEntityStealthChange() {}
    virtual void OnEntityConfusionChange() {}
    virtual void OnEntityDarkChange() {}
    virtual void OnEntityImprisonChange() {}

protected:
    ~IBuffStatusObserver() = default;
};

class IDisplayObserver {
public:
    virtual void OnDisplayVisibleUpdate(bool isShow) {}
    virtual void OnDisplayJobUpdate(int jobId) {}

protected:
    ~IDisplayObserver() = default;
};

}  // namespace halcyon
