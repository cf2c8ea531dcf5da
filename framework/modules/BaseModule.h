#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// A feature of the game that lives for the whole run.
class BaseModule : public Counted {
    HALCYON_CLASS(BaseModule, Counted)
public:
    const std::string& GetName() const { return GetType().GetName(); }

    void Init();  ///< once; later calls do nothing
    void Destroy() { OnDestroy(); }

protected:
    virtual void OnInit() {}
    virtual void OnRegist() {}  ///< after OnInit: the place to listen for messages and events
    virtual void OnDestroy() {}

private:
    bool m_Inited = false;
};

}  // namespace halcyon
