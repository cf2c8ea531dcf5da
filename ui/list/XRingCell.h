#pragma once

#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// Stands beside the widget of each cell of a ring list or map, and knows which item the cell shows.
class XRingCell final : public Component {
    HALCYON_CLASS(XRingCell, Component)
public:
    void InitComponent();  ///< once; also the widget
    void DestroyComponent();
    void OnRecycle() {}  ///< the map parks it

    int GetIndex() const { return m_Index; }  ///< -1 while it is parked
    void SetIndex(int index);
    const Ref<XBaseComponent>& GetXComponent() const { return m_Widget; }

    RectTransform* GetRectTransform() const;
    float GetWidth() const;
    float GetHeight() const;
    /// Its anchored position; that from which it grows, if it is a toggle group.
    void SetPointXY(float x, float y);
    Vector2 GetPointXY() const;
    const Vector2& GetPlace() const { return m_Place; }  ///< in its list, wherever an effect has put it
    Vector2 GetShift() const;  ///< how far it stands from there for having grown about its middle

    // These go on to the widget, if it is of a kind that knows them.
    void SetData(const Value& item);
    Value GetData() { return m_Widget ? m_Widget->GetData() : Value(); }
    void Refresh();
    void SetSelect(bool selected);
    void SetSelectCallback(Callback<void(Ref<XRingCell> pressed)> callback);
    void SetClickCallback(XBaseComponent::ClickCallback callback);

private:
    template <class T>
    T* WidgetAs() const {
        return m_Widget ? ComponentAs<T>(m_Widget.Get()) : nullptr;
    }

    Ref<XBaseComponent> m_Widget;
    Callback<void(Ref<XRingCell>)> m_OnSelect;
    Vector2 m_Place;
    int m_Index = -1;
    bool m_Inited = false;
};

}  // namespace halcyon
