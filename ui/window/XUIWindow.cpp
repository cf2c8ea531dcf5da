/*
 * Carries a window through its life: it sets up the close button and backdrop, hangs the window in
 * its layer, reports opening and closing to the manager, and takes the child windows down with it.
 * Children go through a store of the window's own, much as windows go through the manager's. One
 * base sorting order is passed on to the canvas and the registered parts, and the manager restacks
 * the layer when their range or the offset changes.
 */
#include "ui/window/XUIWindow.h"

#include "engine/events/EventSystem.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/Canvas.h"
#include "framework/log/XLogger.h"
#include "framework/pointer/XUIEventListener.h"
#include "ui/adapt/XCanvasDepth.h"
#include "ui/tween/XWindowTween.h"
#include "ui/window/DModal.h"
#include "ui/window/XUIManager.h"

namespace halcyon {

// ---- Life -------------------------------------------------------------------------------------------------

void XUIWindow::OnSetUp() {
    // A button set beforehand wins over the one found by its path. With neither, no click handler
    // is set.
    if (!mCloseBtn)
        if (Ref<Transform> button = GetTransform()->Find("Title/Close_Btn")) mCloseBtn = button->GetObject();
    if (mCloseBtn) XUIEventListener::Get(mCloseBtn)->onClick = {this, &XUIWindow::OnClickClose};
    if (m_IsModal) AddBackdrop();
    GetOrAddComponent<Canvas>()->SetOverridesSorting(true);
}

void XUIWindow::AddBackdrop() {
    const Ref<SceneObject> object = SceneObject::New("DModal", RectTransform::StaticType());
    object->SetLayer(GetObject()->GetLayer());
    object->AddComponent<DModal>()->SetColor(m_BackdropColor);
    RectTransform& rect = *object->GetTransform()->AsRect();
    rect.SetParent(GetTransform(), false);
    // First among the siblings, ahead of the window's content. Anchors from 0 to 1 with no extra
    // size stretch it over the whole window.
    rect.SetAsFirstSibling();
    rect.SetAnchorMin({0, 0});
    rect.SetAnchorMax({1, 1});
    rect.SetSizeDelta({});
}

void XUIWindow::OnSetParent() {
    // Without a container for its layer the window stays under its present parent.
    if (Ref<SceneObject> layer = XUIManager::GetLayer(GetLayer()))
        GetTransform()->SetParent(layer->GetTransform(), false);
}

void XUIWindow::OnOpening() {
    if (Ref<XWindowTween> effect = GetComponent<XWindowTween>())
        XLogger::Guard([&] { effect->StartTween({}); });
    XUIManager::OnWindowOpening(*this);
}
void XUIWindow::OnOpened() {
    // Set before the manager tells anyone: a listener may close the window at once, and that close
    // has to be announced too.
    m_IsAnnounced = true;
    XUIManager::OnWindowOpened(*this);
}
void XUIWindow::OnClosing() {
    // Copies of templates that arrive later find their names no longer awaited and are destroyed,
    // so no child opens in a closed window.
    m_Children.AwaitNone();
    CloseAllChildWindow();
}
void XUIWindow::OnClosed() {
    XUIManager::OnWindowClosed(*this, std::exchange(m_IsAnnounced, false));
}

void XUIWindow::OnDestroying() {
    // A copy of the list, since destroying children may change it.
    for (const Ref<XUIChildWindow>& child : m_Children.GetSnapshot())
        if (child) child->DestroyWindow();  // also one that is switched off: it has to let go of all it holds
    // Children have a cache time of 120 seconds, far below the lasting ones, so this empties the
    // cache.
    m_Children.cache.ClearCache();
}

void XUIWindow::OnClickClose(Ref<SceneObject> clicked) {
    CallEventOnClick(UIAudioType::Close, clicked->GetName());
    // Closing this way also brings back the windows that were closed when this one was jumped to.
    XUIManager::CloseWindowAndBack(GetUiName());
}

bool XUIWindow::AnswerBackKey() {
    // Without a back button the window's own object stands in, both for the checks and as the
    // thing clicked.
    const Ref<SceneObject> button = GetBackButton(), target = button ? button : GetObject();
    if (!CanRespondBackKey || !IsUp() || !target->IsActiveInHierarchy()) return false;
    // When something covers the target, the manager goes on to ask the next window below.
    if (EventSystem::IsCovered(target->GetTransform())) return false;
    button ? XUIEventListener::Get(button)->onClick(button) : OnClickClose(target);
    return true;
}

// ---- Child windows ----------------------------------------------------------------------------------------

void XUIWindow::OnOpenChildWindowByParam(Ref<Transform> parent, const std::string& name, const Value& param) {
    // A closed window would show it, unasked, at its next opening.
    if (!IsUp() && GetLife() != WindowLife::Loading) return;
    const Ref<XUIChildWindow> child = m_Children.Find(name);
    if (!child) {
        // The callback may use `this`, because Load drops it once the owner, this window, has
        // gone. Parent and owner are set before the child is opened, since its hooks rely on both.
        m_Children.Open(name, param, *this, [this, parent](XUIChildWindow& newcomer) {
            newcomer.SetParent(parent);
            newcomer.SetOwner(*this);
        });
    } else if (child->GetLife() == WindowLife::Closing) {
        child->CallAfterClose({this, [=, this] { OpenChildWindow(parent, name, param); }});
    } else if (child->IsUp()) {
        // A child that is up keeps its present parent; only the parameter is new.
        child->SetParam(param);
        child->OpenWindow();
    }
}

/// Also when an action closes or opens others.
template <class Action>
void XUIWindow::ForEachChild(const Action& action) {
    // Each child is tested when its turn comes, as an earlier action may have closed or destroyed
    // it. One that is switched off by itself is passed over, which is why OnDestroying walks the
    // list on its own.
    for (const Ref<XUIChildWindow>& child : m_Children.GetSnapshot())
        if (child && child->IsUp() && child->GetObject()->IsActiveSelf()) action(*child);
}

void XUIWindow::CloseChildWindow(const std::string& name) {
    if (Ref<XUIChildWindow> child = m_Children.Find(name)) child->CloseWindow();
}
void XUIWindow::CloseAllChildWindow() {
    ForEachChild([](XUIChildWindow& child) { child.CloseWindow(); });
}
void XUIWindow::DestroyAllChildWindow() {
    ForEachChild([](XUIChildWindow& child) { child.DestroyWindow(); });
}
void XUIWindow::RefreshChildWindow(const std::string& name) {
    ForEachChild([&](XUIChildWindow& child) {
        if (child.GetUiName() == name) child.UpdateWindow();
    });
}
void XUIWindow::RefreshAllChildWindow() {
    ForEachChild([](XUIChildWindow& child) { child.UpdateWindow(); });
}
bool XUIWindow::IsChildWindowOpened(const std::string& name) const {
    const Ref<XUIChildWindow> child = m_Children.Find(name);
    return child && child->IsUp();
}

// ---- Sorting orders ---------------------------------------------------------------------------------------

/// Whatever a script asks for, sums of them stay numbers.
static int ToDepth(int wanted) {
    constexpr int kHighest = 1'000'000;
    // 5,000,000 becomes 1,000,000, and an int has room for the sum of many such values.
    return std::clamp(wanted, -kHighest, kHighest);
}

void XUIWindow::SetBaseDepth(int depth) {
    // Kept even when there is no canvas; parts that register later start from it.
    m_BaseDepth = ToDepth(depth);
    if (Ref<Canvas> canvas = GetComponent<Canvas>()) canvas->SetSortingOrder(m_BaseDepth);
    for (const Ref<XCanvasDepth>& part : m_Depths)
        if (part) part->SetBaseDepth(m_BaseDepth);
}

XUIWindow::DepthRange XUIWindow::FindDepths() const {
    // Starts from the base, so a window without parts has a range of just that. Base 2051 with
    // parts at 2046 and 2071 gives 2046 to 2071. The upper offset is not included.
    DepthRange range{m_BaseDepth, m_BaseDepth};
    for (const Ref<XCanvasDepth>& part : m_Depths)
        if (part)
            range = {std::min(range.least, part->GetDepthInFact()),
                     std::max(range.most, part->GetDepthInFact())};
    return range;
}

void XUIWindow::SetDepthUpperOffset(int offset) {
    // Compared after clamping: going from 2,000,000 to 3,000,000 changes nothing and restacks
    // nothing.
    const int before = std::exchange(m_DepthUpperOffset, ToDepth(offset));
    if (before != m_DepthUpperOffset) XUIManager::UpdateCanvasDepth(GetLayer());
}

void XUIWindow::RegisterCanvasDepth(Ref<XCanvasDepth> part) {
    if (!part) return;
    const DepthRange before = FindDepths();
    m_Depths.push_back(part);
    // The part needs the base before the range is measured again. If it lies within the old range,
    // the layer is left as it is.
    part->SetBaseDepth(m_BaseDepth);
    if (FindDepths() != before) XUIManager::UpdateCanvasDepth(GetLayer());
}
void XUIWindow::UnregisterCanvasDepth(const Ref<XCanvasDepth>& part) {
    // Parts that have gone are dropped as well. Nothing is restacked here; the freed orders count
    // at the next UpdateCanvasDepth.
    std::erase_if(m_Depths, [&](const Ref<XCanvasDepth>& other) { return !other || other == part; });
}

HALCYON_DESCRIBE(XUIWindow) {
    // `uiType` and `layer` are given no setter, so scripts can only read them here.
    type.Setting("mCloseBtn", &XUIWindow::mCloseBtn)
        .Setting("IsFullScreen", &XUIWindow::IsFullScreen)
        .Setting("CanRespondBackKey", &XUIWindow::CanRespondBackKey)
        .Setting("IsModal", &XUIWindow::m_IsModal)
        .Setting("mColor", &XUIWindow::m_BackdropColor)
        .Property("uiType", &XUIWindow::GetUiType)
        .Property("layer", &XUIWindow::GetLayer)
        .Property("cacheTime", &XUIWindow::GetCacheTime, &XUIWindow::SetCacheTime)
        .Method("TweenCloseWindow", &XUIWindow::CloseWindow)
        .Method("CallEventOnClick", &XUIWindow::CallEventOnClick);

    type.Method("OpenChildWindow", &XUIWindow::OpenChildWindow, nullptr)
        .Method("CloseChildWindow", &XUIWindow::CloseChildWindow)
        .Method("CloseAllChildWindow", &XUIWindow::CloseAllChildWindow)
        .Method("DestroyAllChildWindow", &XUIWindow::DestroyAllChildWindow)
        .Method("RefreshChildWindow", &XUIWindow::RefreshChildWindow)
        .Method("RefreshAllChildWindow", &XUIWindow::RefreshAllChildWindow)
        .Method("IsChildWindowOpened", &XUIWindow::IsChildWindowOpened);

    type.Method("SetBaseDepth", &XUIWindow::SetBaseDepth)
        .Method("GetBaseDepth", &XUIWindow::GetBaseDepth)
        .Method("SetDepthUpperOffset", &XUIWindow::SetDepthUpperOffset)
        .Method("GetMaxCanvasDepth", &XUIWindow::GetMaxCanvasDepth)
        .Method("GetMaxCanvasDepthWithoutOffset", &XUIWindow::GetMaxCanvasDepthWithoutOffset)
        .Method("GetMinCanvasDepth", &XUIWindow::GetMinCanvasDepth)
        .Method("RegisterCanvasDepth", &XUIWindow::RegisterCanvasDepth)
        .Method("UnregisterCanvasDepth", &XUIWindow::UnregisterCanvasDepth);
}

}  // namespace halcyon
