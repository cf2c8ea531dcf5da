#pragma once

#include "engine/media/WebView.h"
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

}  // namespace halcyon
