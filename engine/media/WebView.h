#pragma once

#include <string>
#include <vector>

#include "engine/object/CallbackChain.h"
#include "engine/scene/Component.h"

namespace halcyon {

/// A web page over the game. On a desktop the system's browser shows it, so fading, sliding and the cache are
/// the browser's affair. Only http and https go there: other addresses would start other programs.
class WebView : public Component {
    HALCYON_CLASS(WebView, Component)
public:
    static constexpr int kRefusedAddress = -1;  ///< the code of the only page error that a desktop knows

    void Load(std::string address);  ///< the page opens when the view shows
    void Reload();
    void CleanCache() {}
    void Show();
    void Hide() { m_IsShown = false; }
    bool IsShown() const { return m_IsShown; }

    /// What the player's Escape key does while it shows: it hides when all whom it asks agree.
    void RequestClose();
    std::vector<Callback<bool()>> MayClose;

    CallbackChain<int, std::string> PageFailed;  ///< a code and a text

protected:
    void OnFrame() override;

private:
    std::string m_Address;
    bool m_IsShown = false;
};

}  // namespace halcyon
