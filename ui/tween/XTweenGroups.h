#pragma once

#include <vector>

#include "ui/tween/XBaseTween.h"

namespace halcyon {

/// Starts its members together, and is complete when all of them are.
class XAsyncTweenGroup final : public XBaseTween {
    HALCYON_CLASS(XAsyncTweenGroup, XBaseTween)
public:
    void StartTween(const Value& data) override;
    void RevertTween() override;
    void StopTween() override;

private:
    void OnMemberEnd();

    std::vector<Ref<XBaseTween>> m_Members;
    int m_RunningCount = 0;
};

/// Waits for one member after another, and is complete after the last one. The members start by themselves.
class XSyncTweenGroup final : public XBaseTween {
    HALCYON_CLASS(XSyncTweenGroup, XBaseTween)
public:
    void StartTween(const Value& data) override { WaitFor(0); }
    void StopTween() override;

private:
    void WaitFor(int member);
    void OnMemberEnd() { WaitFor(m_Index + 1); }

    std::vector<Ref<XBaseTween>> m_Members;
    int m_Index = -1;
    Ref<XBaseTween> m_Current;
};

}  // namespace halcyon
