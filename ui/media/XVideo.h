#pragma once

#include "engine/media/VideoPlayer.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

class RawImage;

/// A video in a raw image, through a temporary texture that it holds until its end.
class XVideo final : public XBaseComponent {
    HALCYON_CLASS(XVideo, XBaseComponent)
public:
    void SetData(const Value& assetPath) override;  ///< loads and plays it; nothing stops
    void PlayVideo();                               ///< in a loop, 256 × 256, also in its own object's image

    // As in VideoPlayer; an Error without one.
    void Prepare() { Player().Prepare(); }
    void Play() { Player().Play(); }
    void Pause() { Player().Pause(); }
    void Stop() { Player().Stop(); }
    void StepForward() { Player().StepForward(); }
    bool IsPrepared() const { return Player().IsPrepared(); }
    bool IsPlaying() const { return Player().IsPlaying(); }
    bool IsPaused() const { return Player().IsPaused(); }
    double GetLength() const { return Player().GetLength(); }
    double GetTime() const { return Player().GetTime(); }
    void SetTime(double seconds) { Player().SetTime(seconds); }
    bool IsLooping() const { return Player().isLooping; }
    void SetLooping(bool isLooping) { Player().isLooping = isLooping; }

    void SetOnPrepareCompletedCallback(Callback<void()> callback) { m_Prepared = std::move(callback); }
    void SetOnStartedCallback(Callback<void()> callback) { m_Started = std::move(callback); }
    void SetOnLoopPointReachedCallback(Callback<void()> callback) { m_EndReached = std::move(callback); }

    int width = 256, height = 256;  ///< of the texture

protected:
    void OnCreated() override { InitComponent(); }
    void OnDestroyed() override { GiveTextureBack(); }
    void OnInitComponent() override;
    void OnDestroyComponent() override;

private:
    VideoPlayer& Player() const;
    void TakeTexture(int textureWidth, int textureHeight);
    void GiveTextureBack();

    Ref<VideoPlayer> m_VideoPlayer;
    Ref<RawImage> m_RawImage;
    Ptr<RenderTexture> m_Texture;
    Callback<void()> m_Prepared, m_Started, m_EndReached;
};

}  // namespace halcyon
