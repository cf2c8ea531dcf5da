#include "config/ConfigFacade.h"

namespace halcyon {

Tables& ConfigFacade::getTables() {
    static const auto& tables = *new Ptr<Tables>(new Tables);
    return *tables;
}

HALCYON_DESCRIBE(ConfigFacade) {
    type.Property("getTables", [] { return &getTables(); });
}

HALCYON_DESCRIBE(Tables) {}

}  // namespace halcyon
