/*
 * Drives a WebView that sits on an object supplied by the caller. Callbacks are gathered in two
 * lists, InitWebView copies them into the view, and the other calls then work on that view or do
 * nothing when there is none. Closing drops the reference, so a new InitWebView must come before
 * the next OpenWebView; the lists remain and are copied again.
 */
#include <utility>

#include "engine/media/WebView.h"
#include "engine/object/ClassBuilder.h"
#include "framework/objectpool/PoolManager.h"
#include "framework/text/OptionalText.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// A web page for a window. Add the callbacks first: only those that are there at InitWebView are heard.
class XUIWebView final : public XBaseComponent {
    HALCYON_CLASS(XUIWebView, XBaseComponent)
public:
    void AddWebViewCloseCallBack(Callback<bool()> mayClose);
    void AddWebViewErrorReceivedCallBack(Callback<void(int code, std::string text)> failed);

    void InitWebView(Ref<SceneObject> object);  ///< it gets a WebView if it has none
    void OpenWebView(OptionalText address);     ///< http or https; any other is a page error
    void ReloadWebView();
    void CloseWebView();  ///< destroys that object

protected:
    void OnDestroyComponent() override;

private:
    Ref<WebView> m_WebView;
    std::vector<Callback<bool()>> m_MayClose;
    std::vector<Callback<void(int, std::string)>> m_Failed;
};

void XUIWebView::AddWebViewCloseCallBack(Callback<bool()> mayClose) {
    // An empty callback is dropped here, so the view's list gets none from this widget.
    if (mayClose) m_MayClose.push_back(std::move(mayClose));
}

void XUIWebView::AddWebViewErrorReceivedCallBack(Callback<void(int, std::string)> failed) {
    m_Failed.push_back(std::move(failed));
}

void XUIWebView::InitWebView(Ref<SceneObject> object) {
    // An empty object makes the widget forget its view without destroying it, and a different
    // object leaves the former view alive as well. Call CloseWebView first if it should go.
    m_WebView = object ? object->GetOrAddComponent<WebView>() : nullptr;
    if (!m_WebView) return;
    // Appended, so that what the view already holds stays.
    m_WebView->MayClose.insert(m_WebView->MayClose.end(), m_MayClose.begin(), m_MayClose.end());
    for (const auto& failed : m_Failed)
        m_WebView->PageFailed.Add(failed);
}

void XUIWebView::OpenWebView(OptionalText address) {
    if (!m_WebView || address.empty()) return;
    m_WebView->Load(std::string(address));
    if (m_WebView) m_WebView->Show();  // who hears of an error may close it
}

void XUIWebView::ReloadWebView() {
    if (m_WebView && m_WebView->IsActiveAndEnabled()) m_WebView->Reload();
}

void XUIWebView::CloseWebView() {
    // The field is emptied first: a second close, also one made from within the calls below, finds
    // nothing and returns.
    const Ref<WebView> view = std::exchange(m_WebView, nullptr);
    if (!view) return;
    view->CleanCache();
    view->Hide();
    PoolManager::DestroyObject(view->GetObject());
}

void XUIWebView::OnDestroyComponent() {
    XBaseComponent::OnDestroyComponent();
    // Does nothing if the page was closed before.
    CloseWebView();
}

HALCYON_DESCRIBE(XUIWebView) {
    type.Method("AddWebViewCloseCallBack", &XUIWebView::AddWebViewCloseCallBack)
        .Method("AddWebViewErrorReceivedCallBack", &XUIWebView::AddWebViewErrorReceivedCallBack)
        .Method("InitWebView", &XUIWebView::InitWebView)
        .Method("OpenWebView", &XUIWebView::OpenWebView)
        .Method("ReloadWebView", &XUIWebView::ReloadWebView)
        .Method("CloseWebView", &XUIWebView::CloseWebView);
}

}  // namespace halcyon
