#pragma once

#include "engine/object/Type.h"
#include "framework/events/CallOwner.h"

namespace halcyon {

/// A feature of the game that lives for the whole run. Its timed calls and listeners (see CallOwner) end
/// before OnDestroy.
class BaseModule : public Counted, protected CallOwner {
    HALCYON_CLASS(BaseModule, Counted)
public:
    using ReleasedByOwner = void;
    const std::string& GetName() const { return GetType().GetName(); }

    void Init();  ///< once; later calls do nothing
    void Destroy();

protected:
    virtual void OnInit() {}
    virtual void OnRegist() {}  ///< after OnInit
    virtual void OnDestroy() {}

private:
    bool m_Inited = false;
};

}  // namespace halcyon
