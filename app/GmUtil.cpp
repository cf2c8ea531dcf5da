#include "app/GmUtil.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(GmUtil) {
    AddIds(type, kIds);
    type.Method("IsOn", &GmUtil::IsOn).Method("SetSwitch", &GmUtil::SetSwitch);
}

}  // namespace halcyon
