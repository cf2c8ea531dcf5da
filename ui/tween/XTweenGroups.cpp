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
    void WaitFor(int member);
    void OnMemberEnd() { WaitFor(m_Awaited + 1); }

    std::vector<Ref<XBaseTween>> m_Members;
    int m_Awaited = -1;  // the one whose end it hears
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
    type.Stored("mAnimationList", &XAsyncTweenGroup::m_Members);
}

void XSyncTweenGroup::WaitFor(int member) {
    StopTween();  // the last one may play again
    while (member < int(m_Members.size()) && !m_Members[std::size_t(member)])
        ++member;
    if (member == int(m_Members.size())) return CallComplete();
    m_Awaited = member;
    m_Members[std::size_t(member)]->SetCompleteCallBack({this, &XSyncTweenGroup::OnMemberEnd});
}
void XSyncTweenGroup::StopTween() {
    const int awaited = std::exchange(m_Awaited, -1);
    if (awaited >= 0 && m_Members[std::size_t(awaited)])
        m_Members[std::size_t(awaited)]->SetCompleteCallBack({});
}

HALCYON_DESCRIBE(XSyncTweenGroup) {
    type.Stored("mAnimationList", &XSyncTweenGroup::m_Members);
}

}  // namespace halcyon
