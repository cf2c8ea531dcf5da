/*
 * Listens for the role list from the module's start on and writes each one that arrives to the
 * error log as text.
 */
#include "api/client/gate.pb.h"
#include "api/client/message_id.pb.h"
#include "engine/object/ClassBuilder.h"
#include "framework/modules/BaseModule.h"
#include "online/FacadeNet.h"
#include "protocol/Protocol.h"

namespace halcyon {

/// Logs every role list. It exists only when a script makes one.
class TestServerModule final : public BaseModule {
    HALCYON_CLASS(TestServerModule, BaseModule)
protected:
    void OnInit() override {
        FacadeNet::AddListener(api::client::TO_CLIENT_ROLE_LIST_NOTIFY,
                               {this, &TestServerModule::OnRoleList});
    }

private:
    void OnRoleList(const Value& content) {
        // Listeners get the content as bytes, so it is parsed as a RoleList first.
        Log::Error(Protocol::ToText(Protocol::Parse<api::gate::RoleList>(content.ToText())));
    }
};

HALCYON_DESCRIBE(TestServerModule) {
    type.Constructor<>();
}

}  // namespace halcyon
