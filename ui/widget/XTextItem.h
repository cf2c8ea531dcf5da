#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/MeshText.h"
#include "ui/widget/XBaseComponentGroup.h"

namespace halcyon {

/// A text of either kind, or both. A background may take its clicks.
class XTextItem : public XBaseComponentGroup {
    HALCYON_CLASS(XTextItem, XBaseComponentGroup)
public:
    void SetData(const Value& text) override;  ///< into both
    Value GetData() override;                  ///< the plain one's first

    std::string GetText() const;  ///< the mesh text's first
    void SetText(const std::string& text);
    const Ref<Label>& GetLabel() const { return m_Text; }
    int GetLineCount() const { return m_Text ? m_Text->GetLineCount() : 0; }  ///< of the plain one

    /// Kept for its owner.
    virtual void SetResizeCallback(Callback<void(Vector2, Vector2)> callback) {
        m_OnResize = std::move(callback);
    }

protected:
    void OnCreated() override { InitComponent(); }
    void OnInitComponent() override;
    void OnDestroyComponent() override;
    XClickParam DescribeClick(const Ref<SceneObject>& object) override {
        return XClickParam(object, {}, this);
    }

private:
    Ref<Label> m_Text;  // those of its object unless set
    Ref<MeshText> m_TextMesh;
    Ref<RectTransform> m_Background;
    Callback<void(Vector2, Vector2)> m_OnResize;
};

}  // namespace halcyon
