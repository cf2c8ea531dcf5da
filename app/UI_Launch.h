#pragma once

#include "engine/controls/Slider.h"
#include "engine/ui/Label.h"

namespace halcyon {

/// The launch screen: a bar and a line of text that follow the event Launch_Progress. It stands on the object
/// of its name in the launcher's scene.
class UI_Launch final : public Component {
    HALCYON_CLASS(UI_Launch, Component)
public:
    static void Show();
    static void Close();  ///< for good; the scripts call it when they take over

    void OpenWindow();
    void CloseWindow();

private:
    void OnProgress(const Value& progress);

    static inline Ref<UI_Launch> s_Launch;

    Ref<Slider> m_Slider;  // from 0 to 1
    Ref<TextGraphic> m_Tips;
};

}  // namespace halcyon
