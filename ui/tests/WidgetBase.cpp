/*
 * Provides a widget that gives back the data it was given, throws on one value, and opens the
 * inherited part setter to scripts.
 */
#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon::test {
namespace {

/// Keeps its data, and refuses one kind of it.
class DataWidget final : public XBaseComponent {
    HALCYON_CLASS(DataWidget, XBaseComponent)
public:
    void SetData(const Value& data) override {
        // Thrown before the assignment, so the earlier data stays.
        if (data == Value("bad")) throw Error("bad data");
        m_Data = data;
    }
    Value GetData() override { return m_Data; }
    void SetPart(Ref<Component> part, const Value& value) { SetUIValueInner(part, value); }

private:
    Value m_Data;
};
HALCYON_DESCRIBE(DataWidget) {
    type.Method("SetPart", &DataWidget::SetPart, nullptr);
}

}  // namespace
}  // namespace halcyon::test
