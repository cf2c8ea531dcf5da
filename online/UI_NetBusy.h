#pragma once

#include "engine/scene/Component.h"

namespace halcyon {

/// Covers the windows while the client waits for the server. Every send with the busy flag counts up, every
/// message but the answer to a ping counts down; nothing else resets the count.
class UI_NetBusy final : public Component {
    HALCYON_CLASS(UI_NetBusy, Component)
public:
    static void Show();  ///< the first call makes the overlay
    static void Hide();
    static bool IsShown() { return s_NetBusy && s_NetBusy->m_BusyCount > 0; }

    void ShowWindow() { SetCount(m_BusyCount + 1); }
    void HideWindow();

private:
    static void InitNetBusy();
    void SetCount(int count);

    static inline Ref<UI_NetBusy> s_NetBusy;
    static inline bool s_IsInit = false;
    int m_BusyCount = 0;
};

}  // namespace halcyon
