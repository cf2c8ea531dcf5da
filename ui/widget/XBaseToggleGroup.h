#pragma once

#include "ui/widget/XBaseComponentGroup.h"

namespace halcyon {

class XUIDataList;

/// A group whose items can be selected, one at a time or several.
class XBaseToggleGroup : public XBaseComponentGroup {
    HALCYON_CLASS(XBaseToggleGroup, XBaseComponentGroup)
public:
    /// Asked when the player is about to change the selection; false leaves it as it was.
    using ToggleCallback = Callback<bool(const XToggleParam& item)>;
    void SetToggleCallback(ToggleCallback callback) { m_ToggleCallback = std::move(callback); }
    /// Asks it, if there is one, with the selection as it will be. One that fails refuses. A refusal puts the
    /// selection back, unless the callback has chosen something itself.
    template <class T>
    static bool TrySelect(T& selected, const T& next, const ToggleCallback& callback,
                          const XToggleParam& item) {
        const T before = std::exchange(selected, next);
        if (Allows(callback, item)) return true;
        if (selected == next) selected = before;
        return false;
    }

    virtual void SetSelectIndex(int index) {}
    virtual int GetSelectIndex() { return -1; }
    virtual Ptr<XUIDataList> GetSelectIndexList();
    virtual void SetSelectIndexList(Ptr<XUIDataList> indexes);
    virtual void SetMultiSelect(bool enabled) {}
    virtual void SetSelectedTopmost(bool enabled) {}  ///< the selected item lies over the others

protected:
    bool AllowsToggle(const XToggleParam& item) const { return Allows(m_ToggleCallback, item); }
    bool TrySelect(int& selected, const XToggleParam& item) const {
        return TrySelect(selected, item.index, m_ToggleCallback, item);
    }
    void OnDestroyComponent() override;

private:
    static bool Allows(const ToggleCallback& callback, const XToggleParam& item);

    ToggleCallback m_ToggleCallback;
};

}  // namespace halcyon
