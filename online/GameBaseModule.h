#pragma once

#include "framework/modules/BaseModule.h"
#include "online/FacadeNet.h"
#include "protocol/Protocol.h"

namespace halcyon {

/// A module that listens to the server and has events of its own. In OnInit, one line for each message; the
/// handler's parameter says what the content is:
///
///     RegistMessage(api::client::TO_CLIENT_ROLE_LIST_NOTIFY, &RoleModule::OnRoles);
///     void RoleModule::OnRoles(const api::gate::RoleList& roles)
///
/// It joins the game by a line in app/ModuleFacade.cpp, and others find it with Module<RoleModule>().
class GameBaseModule : public BaseModule {
    HALCYON_CLASS(GameBaseModule, BaseModule)
public:
    using Listener = XEventDispatcher::Listener;

    XEventDispatcher& GetEvents() const { return *m_Events; }
    void addListener(int code, const Listener& listener) { m_Events->AddListener(code, listener); }
    void removeListener(int code, const Listener& listener) { m_Events->RemoveListener(code, listener); }

protected:
    /// A listener's exception is logged: neither the others nor the module suffer by it.
    void dispatchEvent(int code, const Value& payload = {});

    void RegistMessage(int messageId, const Listener& takeBytes) {
        Listen(FacadeNet::Messages(), messageId, takeBytes);
    }
    template <class Self, class Content>
    void RegistMessage(int messageId, void (Self::*handle)(const Content&)) {
        Self* const self = static_cast<Self*>(this);
        RegistMessage(messageId, Listener(self, [self, handle](const Value& bytes) {
                          (self->*handle)(Protocol::Parse<Content>(bytes.ToText()));
                      }));
    }

private:
    const Ptr<XEventDispatcher> m_Events = Make<XEventDispatcher>();
};

}  // namespace halcyon
