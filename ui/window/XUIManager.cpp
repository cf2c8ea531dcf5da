/*
 * Opens, stacks and closes windows by name and keeps the way back to earlier ones. A request goes
 * to the window store, which takes the window from its cache or loads its template; the window's
 * hooks then report here, and it moves between list and cache. Closing many and going back work
 * off two lists in the manager, so a hook that starts another such walk changes the same lists.
 * `Init` has to come first.
 */
#include "ui/window/XUIManager.h"

#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "framework/log/XLogger.h"
#include "framework/transform/GameView.h"

namespace halcyon {

void XUIManager::Init() {
    const Ref<SceneObject> root = SceneObject::Find("UIRoot");
    if (!root) throw Error("There is no object UIRoot for the windows");
    root->SurviveSceneLoads();
    s_Instance = root->GetComponent<XUIManager>();
    if (!s_Instance) throw Error("UIRoot has no XUIManager");
    s_Instance->InitLayers();
}

void XUIManager::InitLayers() {
    GameView::SetCanvas(mOverlayCanvas);
    m_Layers.clear();
    // The place in this list is the layer's number, so the order of the children counts, not the
    // rest of their names: the third `Layer_` child serves layer 2, `Top`.
    for (const Transform* child : mCacheRootGO->GetTransform()->Children())
        if (child->Owner()->GetName().starts_with("Layer_")) m_Layers.push_back(child->Owner());
    for (auto [texture, name] : {std::pair(&uiBlurRt, "uiBlurRt"), {&sceneBlurRt, "sceneBlurRt"}}) {
        *texture = Make<RenderTexture>(512, 512);
        (*texture)->SetName(name);
    }
}

WindowStore<XUIWindow>& XUIManager::Windows() {
    // Never freed, so references to it stay valid. Callers that add windows check for a manager
    // first, which keeps it empty.
    static auto& none = *new WindowStore<XUIWindow>;
    return s_Instance ? s_Instance->m_Windows : none;
}

// ---- Opening and closing ----------------------------------------------------------------------------------

void XUIManager::OpenWindow(const std::string& name, const Value& param) {
    if (!s_Instance) return;
    const Ref<XUIWindow> window = Windows().Find(name);
    if (!window) {
        Windows().Open(name, param, *s_Instance, [](XUIWindow&) {});
    } else if (window->GetLife() == WindowLife::Closing) {
        // The close runs to its end first; then the name is looked up afresh.
        window->CallAfterClose([=] { OpenWindow(name, param); });
    } else if (window->IsUp()) {
        MoveToTop(*window);
        window->SetParam(param);
        // Checked again, so that only a window that still exists and is up gets the update.
        if (window && window->IsUp()) window->UpdateWindow();
    }
}

void XUIManager::MoveToTop(XUIWindow& window) {
    // UpdateCanvasDepth stacks in the order of this list, so the list has to change first.
    Windows().MoveToTop(window);
    UpdateCanvasDepth(window.GetLayer());
}

void XUIManager::OnWindowOpening(XUIWindow& window) {
    if (s_Instance) Windows().Add(window);
}
void XUIManager::OnWindowOpened(XUIWindow& window) {
    if (s_Instance) MoveToTop(window);  // also above those that its hooks have opened
    Raise(WindowOpened, window.GetUiName());
}
void XUIManager::OnWindowClosed(XUIWindow& window, bool isAnnounced) {
    // It has left the list before listeners hear of it. One that closes before it was announced as
    // open raises no WindowClosed either.
    Windows().Remove(window);
    if (s_Instance) Windows().cache.AddUI(&window);
    if (isAnnounced) Raise(WindowClosed, window.GetUiName());
}

void XUIManager::CloseWindow(const std::string& name) {
    if (s_Instance) s_Instance->m_History.Forget(name);
    TweenCloseWindow(name);
}
void XUIManager::TweenCloseWindow(const std::string& name) {
    if (Ref<XUIWindow> window = FindWindow(name)) window->CloseWindow();
}

Value XUIManager::AnswerBackKey() {
    auto open = Windows().GetOpen();
    for (const Ref<XUIWindow> window : std::views::reverse(open)) {
        // Copied first, since the answer may close the window. It may also change the list under
        // this loop, which therefore ends with the first window that answers.
        const std::string name = window->GetUiName();
        if (window->AnswerBackKey()) return name;
    }
    return {};
}

void XUIManager::CloseAllWindow(bool record) {
    if (!s_Instance) return;
    // Before the close, while there still is something to record.
    if (record) s_Instance->Record({});
    s_Instance->CloseAll(false);
}
void XUIManager::CloseFloatWindow() {
    if (s_Instance) s_Instance->CloseAll(true);
}

/// From the top down. Each close may open and close others.
void XUIManager::CloseAll(bool floating) {
    // Stops a way back that is under way: the loop in OpenAll finds nothing more to open.
    if (!floating) m_Returning.clear();
    // Gathered before the first close, as closing changes the list. With B and C above A, C is
    // taken from the back and closed first. A nested call empties the same list, and the outer
    // loop then ends.
    for (const Ref<XUIWindow>& window : m_Windows.GetOpen())
        if ((window->GetUiType() == UIType::other) == floating) m_Leaving.push_back(window);
    while (!m_Leaving.empty()) {
        const Ref<XUIWindow> window = m_Leaving.back();
        m_Leaving.pop_back();
        if (window) window->CloseWindow();
    }
}

void XUIManager::PreCacheWindow(const std::string& name) {
    if (!s_Instance) return;
    const auto isThere = [](const std::string& name) {
        return Windows().IsAwaited(name) || Windows().Find(name) || Windows().cache.ContainsKey(name);
    };
    if (isThere(name)) return;
    // Load does not mark the name as awaited, so two early requests both load; the second copy to
    // arrive finds the first in the cache and is destroyed.
    WindowStore<XUIWindow>::Load(name, *s_Instance, [=](const Ref<SceneObject>& object) {
        if (!object) return;
        if (isThere(name)) return object->Destroy();  // it was opened meanwhile
        object->SetActive(false);
        object->SetName(name);
        object->GetTransform()->SetParent(s_Instance->mCacheRootGO->GetTransform(), false);
        const Ref<XUIWindow> window = object->GetOrAddComponent<XUIWindow>();
        window->SetUiName(name);
        // 1e8 lies above `LongTime`, so the cache gives it no end and does not count it among its
        // eight.
        window->SetCacheTime(WindowCache<XUIWindow>::LongCacheTime);
        Windows().cache.AddUI(window);
    });
}

void XUIManager::ClearCache() {
    Windows().cache.ClearCache();
}

// ---- The way back -----------------------------------------------------------------------------------------

void XUIManager::Record(const std::string& toWindow) {
    auto open = m_Windows.GetOpen();
    if (open.empty()) return;
    // Windows that a way back has yet to open would lie above the open ones, so they come first.
    // Say C, B and A are to return and A, the bottom one, jumps elsewhere while it opens: C and B
    // are still waiting, A is open, and the node again holds C, B, A.
    UIHistory::Node node{m_Returning, toWindow};
    for (const Ref<XUIWindow>& window : std::views::reverse(open))
        if (window->GetUiType() != UIType::other)
            node.windows.push_back({window->GetUiName(), window->GetParam()});
    m_History.Add(std::move(node));
}

void XUIManager::JumpWindow(const std::string& name, const Value& param) {
    if (!s_Instance) return;
    auto open = Windows().GetOpen();
    // A window that is on top already is only filled again, without a step in the history. One
    // further down is recorded and closed with the rest, then opened anew.
    if (!open.empty() && open.back() != FindWindow(name)) {
        s_Instance->Record(name);
        s_Instance->CloseAll(false);
    }
    OpenWindow(name, param);
}

void XUIManager::GoBackFrom(const std::string& name) {
    if (!s_Instance) return;
    UIHistory& history = s_Instance->m_History;
    // Taken before the close, because CloseWindow makes the history forget this name.
    const std::optional<UIHistory::Node> node = name.empty() ? history.TakeLast() : history.TakeFor(name);
    if (!name.empty()) CloseWindow(name);
    OpenAll(node);
}

void XUIManager::CloseWindowAndBackToFirst(const std::string& name) {
    if (!s_Instance) return;
    const std::optional<UIHistory::Node> node = s_Instance->m_History.TakeFirst();
    CloseWindow(name);
    OpenAll(node);
}

/// The bottom one first, so that they lie as they did. Each may close them all again, or go elsewhere.
void XUIManager::OpenAll(const std::optional<UIHistory::Node>& node) {
    if (!node) return;
    // The list is shared with calls further out. New windows go to its end and so are opened
    // before those still waiting; a nested call works off all of them. Each entry leaves the list
    // before its window opens, as that may change the list.
    std::vector<UIHistory::Entry>& returning = s_Instance->m_Returning;
    returning.insert(returning.end(), node->windows.begin(), node->windows.end());
    while (!returning.empty()) {
        const UIHistory::Entry next = std::move(returning.back());
        returning.pop_back();
        XLogger::Guard([&] { OpenWindow(next.window, next.param); });
    }
}

void XUIManager::ClearHistory() {
    if (s_Instance) s_Instance->m_History.Clear();
}

int XUIManager::GetHistoryDepth() {
    return s_Instance ? s_Instance->m_History.GetDepth() : 0;
}
int XUIManager::GetNextStep() {
    return s_Instance ? s_Instance->m_History.GetNextNumber() : 0;
}
bool XUIManager::GoBackTo(int step) {
    const std::optional<UIHistory::Node> node =
        s_Instance ? s_Instance->m_History.TakeNumber(step) : std::nullopt;
    // A hook may call this while CloseAll is still running. Emptying its list ends that loop, so
    // it cannot close what comes back here; windows it had not reached stay open and are raised in
    // their turn. An unknown step changes nothing.
    if (node) s_Instance->m_Leaving.clear();
    OpenAll(node);
    return node.has_value();
}

// ---- What is open -----------------------------------------------------------------------------------------

Ref<XUIWindow> XUIManager::FindWindow(const std::string& name) {
    const Ref<XUIWindow> window = Windows().Find(name);
    // The store lists a window before its loading is through; until then callers do not get it.
    return window && window->GetLife() != WindowLife::Loading ? window : nullptr;
}

bool XUIManager::IsChildWindowOpened(const std::string& parentName, const std::string& name) {
    const Ref<XUIWindow> parent = FindWindow(parentName);
    return parent && parent->IsChildWindowOpened(name);
}

Ref<SceneObject> XUIManager::FindGameObject(const std::string& windowName, const std::string& path) {
    auto open = Windows().GetOpen();
    // The name is tested before the full-screen flag, so a full-screen window can be searched
    // itself. With A, full-screen B and C from the bottom up, only A is out of reach.
    for (const Ref<XUIWindow>& window : std::views::reverse(open)) {
        if (window->GetUiName() == windowName) {
            const Ref<Transform> found = window->GetTransform()->Find(path);
            return found ? found->GetObject() : nullptr;
        }
        if (window->IsFullScreen) return nullptr;
    }
    return nullptr;
}

bool XUIManager::IsFullScreen() {
    return std::ranges::any_of(Windows().GetOpen(),
                               [](const Ref<XUIWindow>& window) { return window->IsFullScreen; });
}
bool XUIManager::IsBlockWorldEvent() {
    return std::ranges::any_of(Windows().GetOpen(), [](const Ref<XUIWindow>& window) {
        return window->GetLayer() != UILayer::Bottom && window->GetUiType() != UIType::other;
    });
}
bool XUIManager::IsUILayerOpened(int layer) {
    return std::ranges::any_of(Windows().GetOpen(),
                               [=](const Ref<XUIWindow>& window) { return window->GetLayer() == layer; });
}

void XUIManager::HideAllUI(bool hide) {
    if (s_Instance) s_Instance->GetObject()->SetActive(!hide);
}

XEventDispatcher& XUIManager::Events() {
    static const auto& events = *new Ptr(Make<XEventDispatcher>());  // listeners hold it
    return *events;
}

/// A listener's error must not stop the window halfway.
void XUIManager::Raise(Notice notice, const Value& window) {
    Events().TellAll(notice, window);
}

// ---- What the windows lie on ------------------------------------------------------------------------------

Ref<Camera> XUIManager::GetUICamera() {
    return s_Instance ? s_Instance->mUICamera : nullptr;
}
Ref<SceneObject> XUIManager::GetRoot() {
    return s_Instance ? s_Instance->mCacheRootGO : nullptr;
}
Ref<SceneObject> XUIManager::GetLayer(int layer) {
    const bool isThere = s_Instance && layer >= 0 && layer < int(s_Instance->m_Layers.size());
    return isThere ? s_Instance->m_Layers[layer] : nullptr;
}
Ref<Canvas> XUIManager::GetCanvas() {
    return s_Instance ? s_Instance->mOverlayCanvas : nullptr;
}
Vector2 XUIManager::GetCanvasSize() {
    return s_Instance ? s_Instance->mOverlayCanvas->GetSize() : Vector2{PerfectWidth, PerfectHeight};
}

void XUIManager::UpdateCanvasDepth(int layer) {
    // Layers lie 2000 orders apart: `PopUp` starts from 2001. Numbers outside the known layers
    // share the range of the nearest one.
    int floor = std::clamp(layer, int(UILayer::Bottom), int(UILayer::Guide)) * 2000 + 1;
    for (const Ref<XUIWindow>& window : Windows().GetOpen()) {
        if (window->GetLayer() != layer) continue;
        const int base = window->GetBaseDepth();
        if (layer == UILayer::Guide) {  // guides keep their place among the windows that they explain
            window->SetBaseDepth(base);
            continue;
        }
        const int distance = window->GetMinCanvasDepth() - floor;
        // A window stays if its lowest order is 1 to 99 above what lies below. Otherwise its base
        // goes 50 above that, or higher if its lowest part needs it. From 2001, a window with base
        // 0 and lowest order 0 gets base 2051; with a part at -80 it gets 2082, which puts the
        // part at 2002.
        if (distance < 1 || distance > 99) window->SetBaseDepth(std::max(floor + 50, base - distance + 1));
        floor = window->GetMaxCanvasDepth();
    }
}

// ---- Frames -----------------------------------------------------------------------------------------------

void XUIManager::OnFrame() {
    m_Windows.cache.UpdateCache();
}

void XUIManager::UIRefreshCallback() {
    m_IsRefreshed = true;
}
void XUIManager::OnLateFrame() {
    // Reset before the calls, so that a picture reported during them counts for the next late
    // pass.
    if (std::exchange(m_IsRefreshed, false)) RefreshCallbacks();
}

}  // namespace halcyon
