/*
 * Shows a text letter by letter, either by raising the limit of visible characters or by fading
 * the vertex colors in. OutputText ends what still runs, stores the new callback and starts one of
 * two routines. A finished routine calls End itself, while completing, replacing or disabling goes
 * through Stop, which halts the routine before it calls End.
 */
#include "ui/text/TextFlow.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {
namespace {

constexpr int kAllLetters = 99999;

void SetAlpha(MeshText& text, int letter, std::uint8_t alpha) {
    const MeshText::CharacterInfo info = text.GetCharacterInfo(letter);
    std::vector<Color32>& colors = text.GetVertexColors();
    for (int i = 0; info.isVisible && i < info.vertexCount; ++i)
        colors[std::size_t(info.vertexIndex + i)].a = alpha;
}

}  // namespace

TextFlow* TextFlow::OutputText(const std::string& text, std::uint8_t speed, WhenEnded then) {
    // The old callback hears of the interruption before the new text is set.
    if (m_IsRunning) Stop(TextFlowState::Interrupted, false);
    StopRoutines();  // also what the callback has started just now
    GetText()->SetText(text);
    m_Speed = speed;
    m_WhenEnded = std::move(then);
    m_IsRunning = true;
    if (IsActiveAndEnabled())
        StartRoutine(m_FadeRange ? FadeLettersIn() : TypeLetters());
    else
        Stop(TextFlowState::Completed, true);
    return this;
}

TextFlow* TextFlow::CompleteOutput() {
    if (m_IsRunning) Stop(TextFlowState::Completed, true);
    return this;
}
TextFlow* TextFlow::Pause() {
    m_IsPaused = true;
    return this;
}
TextFlow* TextFlow::Resume() {
    m_IsPaused = false;
    return this;
}

void TextFlow::SetOutputSpeed(std::uint8_t speed) {
    m_Speed = speed;
    CompleteOutput();
}
void TextFlow::SetFadeRange(std::uint8_t letters) {
    m_FadeRange = letters;
    CompleteOutput();
}

void TextFlow::Stop(TextFlowState state, bool showsAll) {
    StopRoutines();
    if (showsAll) {
        GetText()->SetMaxVisibleCharacters(kAllLetters);
        GetText()->ForceMeshUpdate();
    }
    End(state);
}
// The callback may call OutputText at once. So state and flag are settled first, and the member is
// emptied before the call, so that a new callback stored during it survives.
void TextFlow::End(TextFlowState state) {
    State = state;
    m_IsRunning = false;
    std::exchange(m_WhenEnded, {})(int(State));
}

// Shows the whole text, since the output won't go on when the component is enabled again: the
// state is Interrupted by then, and OnEnabled restarts only on Outputting.
void TextFlow::OnDisabled() {
    if (m_IsRunning) Stop(TextFlowState::Interrupted, true);
}
/// A script has asked for it.
void TextFlow::OnEnabled() {
    if (State == TextFlowState::Outputting) OutputText(std::string(GetText()->GetText()), m_Speed, {});
}

// ---- Running: one step a frame ----------------------------------------------------------------------------

Routine TextFlow::TypeLetters() {
    const Ref<MeshText> text = GetText();
    State = TextFlowState::Outputting;
    int shown = 1;
    text->SetMaxVisibleCharacters(shown);
    const float interval = 1 / float(m_Speed);
    for (float timer = 0; shown < text->GetCharacterCount();) {
        if (!m_IsPaused) timer += float(Clock::Step());
        if (timer >= interval) {
            // At most one letter comes per frame, and surplus time is dropped: at speed 20 the
            // interval is 0.05 s, so frames of 0.03 s give a letter every second frame.
            timer = 0;
            text->SetMaxVisibleCharacters(++shown);
        }
        co_await Wait::NextFrame();
    }
    End(TextFlowState::Completed);
}

Routine TextFlow::FadeLettersIn() {
    const Ref<MeshText> text = GetText();
    State = TextFlowState::Outputting;
    text->SetMaxVisibleCharacters(kAllLetters);
    text->ForceMeshUpdate();
    for (Color32& color : text->GetVertexColors())
        color.a = 0;
    text->PushVertexColors();

    const float interval = 1 / float(m_Speed);
    float timer = 0;
    // The label may get another text meanwhile.
    const auto isLeft = [&](int letter) { return letter < text->GetCharacterCount(); };
    for (int head = 0; isLeft(head);) {
        timer += float(Clock::Step());
        const bool isDone = Fade(*text, head, timer / interval);
        text->PushVertexColors();
        // The last letter has no next one to make way for, so it stays the head until Fade reports
        // that all are there.
        if (timer >= interval && (isLeft(head + 1) || isDone)) {
            ++head;
            timer = 0;
        }
        if (!isLeft(head)) break;
        co_await Wait::NextFrame();
        if (State != TextFlowState::Outputting) co_return;  // a script has taken over
    }
    End(TextFlowState::Completed);
}

bool TextFlow::Fade(MeshText& text, int head, float progress) const {
    bool isDone = true;
    // The head moves on only after a full interval, so a letter that leaves this window has just
    // been set to full alpha.
    for (int letter = head; letter >= 0 && letter > head - m_FadeRange; --letter) {
        // With a range of 4 and a progress of 0.5, the head gets 0.125 and the letters before it
        // 0.375, 0.625 and 0.875. When the head moves on at a progress of 1, the progress falls to
        // 0 and the distance grows by 1, so the share stays the same.
        const float share = (progress + float(head - letter)) / float(m_FadeRange);
        SetAlpha(text, letter, std::uint8_t(Clamp01(share) * 255));
        isDone &= share >= 1;
    }
    return isDone;
}

HALCYON_DESCRIBE(TextFlow) {
    type.Method("OutputText", &TextFlow::OutputText, nullptr)
        .Method("CompleteOutput", &TextFlow::CompleteOutput)
        .Method("Pause", &TextFlow::Pause)
        .Method("Resume", &TextFlow::Resume)
        .Property("OutputSpeed", &TextFlow::GetOutputSpeed, &TextFlow::SetOutputSpeed)
        .Property("FadeRange", &TextFlow::GetFadeRange, &TextFlow::SetFadeRange)
        .Property("State", &TextFlow::State)
        .Property("isPause", &TextFlow::m_IsPaused);
}

}  // namespace halcyon
