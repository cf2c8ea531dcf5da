/*
 * Makes the marker objects, one per kind, and shows them to scripts. They hold no data, so a
 * comparison of pointers is all that tells them apart.
 */
#include "framework/data/XUIValue.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

const Ptr<XUIValue> XUIValue::None = Make<XUIValue>();
const Ptr<XUIValue> XUIValue::DisVisible = Make<XUIValue>();
const Ptr<XUIValue> XUIValue::Visible = Make<XUIValue>();
const Ptr<XUIValue> XUIValue::Disable = Make<XUIValue>();
const Ptr<XUIValue> XUIValue::Enable = Make<XUIValue>();
const Ptr<XUIValue> XUIValue::NormalColor = Make<XUIValue>();
const Ptr<XUIValue> XUIValue::Gray = Make<XUIValue>();

HALCYON_DESCRIBE(XUIValue) {
    // Read-only, because a marker replaced by another object would no longer match the one that
    // C++ code compares with.
    type.ReadOnly("None", &XUIValue::None)
        .ReadOnly("DisVisible", &XUIValue::DisVisible)
        .ReadOnly("Visible", &XUIValue::Visible)
        .ReadOnly("Disable", &XUIValue::Disable)
        .ReadOnly("Enable", &XUIValue::Enable)
        .ReadOnly("NormalColor", &XUIValue::NormalColor)
        .ReadOnly("Gray", &XUIValue::Gray);
}

}  // namespace halcyon
