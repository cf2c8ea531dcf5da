#pragma once

#include "engine/object/Value.h"
#include "engine/scene/Component.h"

namespace halcyon {

/// A motion of the UI that windows, lists and scripts start without knowing what moves.
class XBaseTween : public Component {
    HALCYON_CLASS(XBaseTween, Component)
public:
    virtual void StartTween(const Value& data) {}
    virtual void RevertTween() {}
    virtual void StopTween() {}
    virtual void SetVisible(bool visible) { GetObject()->SetActive(visible); }

    void SetCompleteCallBack(Callback<void()> callback) { m_CompleteCallback = std::move(callback); }
    void CallComplete() { m_CompleteCallback(); }

private:
    Callback<void()> m_CompleteCallback;
};

}  // namespace halcyon
