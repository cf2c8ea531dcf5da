/*
 * Hands web addresses to the system and keeps track of whether the view counts as shown. Load and
 * Show both lead to Reload, which does nothing until there is an address and the view shows.
 * Escape asks the callbacks in MayClose before hiding.
 */
#include "engine/media/WebView.h"

#include <utility>

#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/input/Input.h"
#include "engine/object/ClassBuilder.h"
#include "engine/platform/Device.h"

namespace halcyon {

void WebView::Load(std::string address) {
    m_Address = std::move(address);
    Reload();
}

void WebView::Show() {
    if (!std::exchange(m_IsShown, true)) Reload();
}

void WebView::Reload() {
    if (!m_IsShown || m_Address.empty()) return;
    try {
        // Lower case serves the comparison only; the address is opened as given, since paths may
        // depend on case.
        const std::string address = Text::ToLower(m_Address);
        if (!address.starts_with("http://") && !address.starts_with("https://"))
            throw Error("not the address of a web page");
        Device::OpenAddress(m_Address);
    } catch (const Error& error) {
        PageFailed(kRefusedAddress, std::string(error.Message()));
    }
}

void WebView::RequestClose() {
    bool agree = true;
    // Walks a copy, as a callback may change the list. All are asked, even after a refusal.
    for (const Callback<bool()>& mayClose : std::vector(MayClose))
        if (mayClose && !mayClose()) agree = false;
    if (agree) Hide();
}

void WebView::OnFrame() {
    if (m_IsShown && Input::TakeKey("Escape")) RequestClose();
}

HALCYON_DESCRIBE(WebView) {
    type.Method("Load", &WebView::Load)
        .Method("Reload", &WebView::Reload)
        .Method("CleanCache", &WebView::CleanCache)
        .Method("Show", &WebView::Show)
        .Method("Hide", &WebView::Hide)
        .Method("RequestClose", &WebView::RequestClose)
        .Property("isShown", &WebView::IsShown)
        .Property("PageFailed", &WebView::PageFailed);
}

}  // namespace halcyon
