#include <algorithm>
#include <vector>

#include "engine/object/ClassBuilder.h"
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
    void WaitFor(std::size_t member);
    void OnMemberEnd() { WaitFor(m_Next); }

    std::vector<Ref<XBaseTween>> m_Members;
    Ref<XBaseTween> m_Awaited;  // the one whose end it hears
    std::size_t m_Next = 0;     // behind that one
};

void XAsyncTweenGroup::StartTween(const Value&) {
    const std::vector<Ref<XBaseTween>> members = m_Members;
    m_RunningCount = int(members.size() - std::size_t(std::ranges::count(members, nullptr)));
    for (const Ref<XBaseTween>& member : members) {
        if (!member) continue;
        member->SetCompleteCallBack({this, &XAsyncTweenGroup::OnMemberEnd});
        member->StartTween({});
    }
}
void XAsyncTweenGroup::RevertTween() {
    for (const Ref<XBaseTween>& member : std::vector(m_Members))
        if (member) member->RevertTween();
}
void XAsyncTweenGroup::StopTween() {
    for (const Ref<XBaseTween>& member : std::vector(m_Members))
        if (member) member->StopTween();
}
void XAsyncTweenGroup::OnMemberEnd() {
    if (--m_RunningCount == 0) CallComplete();
}

HALCYON_DESCRIBE(XAsyncTweenGroup) {
    type.Setting("mAnimationList", &XAsyncTweenGroup::m_Members);
}

void XSyncTweenGroup::WaitFor(std::size_t member) {
    StopTween();  // the last one may play again
    while (member < m_Members.size() && !m_Members[member])
        ++member;
    if (member >= m_Members.size()) return CallComplete();
    m_Next = member + 1;
    m_Awaited = m_Members[member];
    m_Awaited->SetCompleteCallBack({this, &XSyncTweenGroup::OnMemberEnd});
}
void XSyncTweenGroup::StopTween() {
    if (const Ref<XBaseTween> awaited = std::exchange(m_Awaited, nullptr)) awaited->SetCompleteCallBack({});
}

HALCYON_DESCRIBE(XSyncTweenGroup) {
    type.Setting("mAnimationList", &XSyncTweenGroup::m_Members);
}

}  // namespace halcyon
