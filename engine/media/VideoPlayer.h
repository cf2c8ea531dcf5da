#pragma once

#include <memory>

#include "engine/media/VideoClip.h"
#include "engine/media/VideoDecoder.h"
#include "engine/object/CallbackChain.h"
#include "engine/render/RenderTexture.h"
#include "engine/scene/Component.h"

namespace halcyon {

/// Plays a clip into a texture, which it fills, on unscaled time. All happens in its frame step, so notices
/// never come inside a call. Disabling stops it.
class VideoPlayer : public Component {
    HALCYON_CLASS(VideoPlayer, Component)
public:
    const Ptr<VideoClip>& GetClip() const { return m_Clip; }
    void SetClip(Ptr<VideoClip> clip);  ///< another one stops the player
    const Ptr<RenderTexture>& GetTarget() const { return m_Target; }
    void SetTarget(Ptr<RenderTexture> target);

    void Prepare();  ///< opens the clip and shows its first picture; one of length 0 is never prepared
    void Play();     ///< prepares too; from the start when it stood at the end
    void Pause();
    void Stop();         ///< back to the start, and no longer prepared
    void StepForward();  ///< pauses at the next picture

    bool IsPrepared() const { return m_Decoder != nullptr; }
    bool IsPlaying() const { return IsPrepared() && m_Wish == Wish::Play; }
    bool IsPaused() const { return IsPrepared() && m_Wish == Wish::Pause; }

    double GetLength() const { return m_Clip ? m_Clip->GetLength() : 0; }
    double GetTime() const { return m_Time; }
    void SetTime(double seconds);

    bool isLooping = false;

    CallbackChain<> Prepared;
    CallbackChain<> Started;     ///< after each Play
    CallbackChain<> EndReached;  ///< also at the end of every loop

protected:
    void OnEnabled() override;
    void OnDisabled() override { Stop(); }
    void OnFrame() override;

private:
    enum class Wish { Stop, Prepare, Play, Pause };
    void Advance(double seconds);
    void ShowPicture();

    Ptr<VideoClip> m_Clip;
    Ptr<RenderTexture> m_Target;
    bool m_PlaysWhenEnabled = false;

    std::unique_ptr<VideoDecoder> m_Decoder;
    Picture m_Picture;
    Wish m_Wish = Wish::Stop;
    double m_Time = 0;
    bool m_HasStarted = false;     // the notice for the last Play is out
    bool m_IsTargetStale = false;  // it does not show the decoder's picture
};

}  // namespace halcyon
