#pragma once

#include "engine/scene/Routine.h"
#include "engine/ui/MeshText.h"

namespace halcyon {

/// Interrupted: by another text, or switched off.
HALCYON_ENUM(TextFlowState, Completed, Outputting, Interrupted)

/// Types the text beside it, letter by letter. With a fade range, letters fade in while the next ones begin.
class TextFlow final : public Component {
    HALCYON_CLASS(TextFlow, Component)
public:
    /// Gets the state in which the output ended. It may start the next one.
    using WhenEnded = Callback<void(int state)>;
    TextFlow* OutputText(const std::string& text, std::uint8_t speed, WhenEnded then);
    TextFlow* CompleteOutput();  ///< all at once
    TextFlow* Pause();           ///< letters that fade in don't mind
    TextFlow* Resume();

    std::uint8_t GetOutputSpeed() const { return m_Speed; }    ///< letters a second
    void SetOutputSpeed(std::uint8_t speed);                   ///< a running output is completed
    std::uint8_t GetFadeRange() const { return m_FadeRange; }  ///< letters that fade in at a time, 0 for none
    void SetFadeRange(std::uint8_t letters);                   ///< a running output is completed

    TextFlowState State = TextFlowState::Completed;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Ref<MeshText> GetText() const { return GetComponent<MeshText>(); }
    Routine TypeLetters();
    Routine FadeLettersIn();
    /// Sets the alpha of those that fade now; true when all of them are there.
    bool Fade(MeshText& text, int head, float progress) const;
    void Stop(TextFlowState state, bool showsAll);
    void End(TextFlowState state);

    std::uint8_t m_Speed = 20, m_FadeRange = 0;
    bool m_IsPaused = false, m_IsRunning = false;
    WhenEnded m_WhenEnded;
};

}  // namespace halcyon
