#pragma once

#include <string>

#include "engine/controls/TextField.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

class Image;

/// What the widgets around text fields have in common: they tell of changes and of the end of an edit.
class XTextInput : public XBaseComponent {
    HALCYON_CLASS(XTextInput, XBaseComponent)
public:
    void SetSubmitCallback(Callback<void()> callback) { m_OnSubmit = std::move(callback); }
    std::string GetText() const { return GetField() ? GetField()->GetText() : std::string(); }
    void SetText(std::string text);

protected:
    void OnCreated() override { InitComponent(); }
    virtual Ref<TextField> GetField() const { return nullptr; }  ///< the one that has the text
    void Listen(const Ref<TextField>& field);

    Callback<void()> m_OnSubmit;
    Callback<void(std::string text)> m_OnChange;
};

/// The text field of its object, of either kind, or both.
class XInputItem final : public XTextInput {
    HALCYON_CLASS(XInputItem, XTextInput)
public:
    void SetData(const Value& text) override;  ///< into both
    Value GetData() override;                  ///< of the plain one alone
    void SetValueChangeCallBack(Callback<void(std::string)> callback) { m_OnChange = std::move(callback); }

    void StartEdit() { SetEdited(true); }
    void StopEdit() { SetEdited(false); }  ///< it is switched off until the next start
    void SetInputInteractable(bool interactable);

protected:
    void OnInitComponent() override;
    void OnDestroyComponent() override;
    Ref<TextField> GetField() const override { return m_Mesh ? m_Mesh : m_Plain; }

private:
    void SetEdited(bool edited);

    Ref<TextField> m_Plain, m_Mesh;
    Ref<Image> m_Background;
};

/// The MeshInputField of its object.
class XMeshInputItem final : public XTextInput {
    HALCYON_CLASS(XMeshInputItem, XTextInput)
public:
    void SetData(const Value& text) override;
    Value GetData() override;

protected:
    void OnInitComponent() override { Listen(GetField()); }
    Ref<TextField> GetField() const override { return GetComponent<MeshInputField>(); }
};

/// Refuses typed characters beyond a limit. Those of ASCII count once, others twice for each 16 bits.
class CharNumTransf final : public Component {
    HALCYON_CLASS(CharNumTransf, Component)
protected:
    void OnFirstFrame() override;

private:
    char32_t Filter(std::string text, int position, char32_t character) const;

    Ref<MeshInputField> m_Field;  // that of its object unless set
    int m_Limit = 16;
};

}  // namespace halcyon
