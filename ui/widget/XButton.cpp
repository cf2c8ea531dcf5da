/*
 * Turns clicks and presses on its own object into widget events that carry the parameter of the
 * bound data list. Hooked pointers and calls by name both end in OnPointer, and the parameter is
 * read when the event is described.
 */
#include "engine/object/ClassBuilder.h"
#include "engine/script/ConvertList.h"
#include "framework/data/XDataList.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// Tells of clicks and presses on its object, with the parameter of its data list.
class XButton : public XBaseComponent {
    HALCYON_CLASS(XButton, XBaseComponent)
public:
    void SetData(const Value& data) override { m_Data = FromValue<Ptr<XUIDataList>>(data); }
    void OnUIClick(Ref<SceneObject> clicked) { OnPointer(WidgetEvent::Click, clicked); }
    void OnUIDown(Ref<SceneObject> pressed) { OnPointer(WidgetEvent::Down, pressed); }

protected:
    void OnCreated() override { InitComponent(); }
    void OnInitComponent() override { Hook(GetObject(), {WidgetEvent::Click, WidgetEvent::Down}); }
    XClickParam DescribeClick(const Ref<SceneObject>& object) override {
        // The list is asked at each event, not when it is bound. Before any data, or after null
        // data, the parameter is an empty value.
        return XClickParam(object, m_Data ? m_Data->GetUiParam() : Value());
    }

private:
    Ptr<XUIDataList> m_Data;
};

HALCYON_DESCRIBE(XButton) {
    type.Method("OnUIClick", &XButton::OnUIClick).Method("OnUIDown", &XButton::OnUIDown);
}

}  // namespace halcyon
