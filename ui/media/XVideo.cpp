/*
 * Draws a video player's picture into a temporary texture and shows that in one or two raw images.
 * Initialising takes a texture and joins the player's events to the callbacks; SetData then swaps
 * the clip and plays it. TakeTexture and GiveTextureBack keep the held texture, the player's
 * target and the images in step. At most one texture is held at a time, and it goes back at
 * teardown or destruction, whichever comes first.
 */
#include <utility>

#include "assets/facade/ResFacade.h"
#include "engine/media/VideoPlayer.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/RawImage.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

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

    // Read when the component is initialised; a later change does not resize the texture, and
    // PlayVideo ignores both.
    int width = 256, height = 256;  ///< of the texture

protected:
    void OnCreated() override { InitComponent(); }
    // Covers an end without OnDestroyComponent; after that one there is no texture left and this
    // does nothing.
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

VideoPlayer& XVideo::Player() const {
    if (!m_VideoPlayer) throw Error(ToString() + " has no video player");
    return *m_VideoPlayer;
}

void XVideo::OnInitComponent() {
    // Leaves quietly, since TakeTexture would throw without a player.
    if (!m_VideoPlayer) return;
    TakeTexture(width, height);
    // The lambdas read the fields when the event comes, so a callback set or replaced after this
    // is still heard.
    m_VideoPlayer->Prepared.Add({this, [this] { m_Prepared(); }});
    m_VideoPlayer->Started.Add({this, [this] { m_Started(); }});
    m_VideoPlayer->EndReached.Add({this, [this] { m_EndReached(); }});
}

void XVideo::OnDestroyComponent() {
    XBaseComponent::OnDestroyComponent();
    GiveTextureBack();
    if (m_VideoPlayer) m_VideoPlayer->SetClip(nullptr);
    // Dropped so that the widget keeps nothing alive that the callbacks captured.
    m_Prepared = m_Started = m_EndReached = {};
}

void XVideo::SetData(const Value& assetPath) {
    // Without a player this throws before anything is loaded. A load that yields no clip ends in
    // Stop below, just as an absent value does.
    Player().SetClip(assetPath.IsNothing() ? nullptr : ResFacade::LoadVideoClipByPath(assetPath.ToText()));
    if (Player().GetClip())
        Play();
    else
        Stop();
}

void XVideo::PlayVideo() {
    constexpr int kSide = 256;
    // Replaces the texture taken at the start, whatever width and height say.
    TakeTexture(kSide, kSide);
    // Set here because TakeTexture fills only m_RawImage; GiveTextureBack later clears both.
    if (const Ref<RawImage> own = GetComponent<RawImage>()) own->SetTexture(m_Texture);
    SetLooping(true);
    Play();
}

void XVideo::TakeTexture(int textureWidth, int textureHeight) {
    // First, so that a missing player throws while the old texture is still in place.
    VideoPlayer& player = Player();
    GiveTextureBack();
    m_Texture = RenderTexture::TakeTemporary({textureWidth, textureHeight});
    m_Texture->Show(Picture(textureWidth, textureHeight, {0, 0, 0, 0}));  // not what its last user drew
    player.SetTarget(m_Texture);
    if (m_RawImage) m_RawImage->SetTexture(m_Texture);
}

/// From then on it is somebody else's: nothing here may draw to it or show it.
void XVideo::GiveTextureBack() {
    if (!m_Texture) return;
    if (m_VideoPlayer) m_VideoPlayer->SetTarget(nullptr);
    // An image that has been given another texture meanwhile keeps it. If both entries are the
    // same image, the second round finds its texture already gone and passes.
    for (const Ref<RawImage>& image : {m_RawImage, GetComponent<RawImage>()})
        if (image && image->GetTexture() == m_Texture) image->SetTexture(nullptr);
    // The field is empty before the texture goes, so a second call returns at the top and cannot
    // give it back twice.
    RenderTexture::GiveBack(std::exchange(m_Texture, nullptr));
}

HALCYON_DESCRIBE(XVideo) {
    type.Setting("width", &XVideo::width)
        .Setting("height", &XVideo::height)
        .Setting("m_VideoPlayer", &XVideo::m_VideoPlayer)
        .Setting("m_RawImage", &XVideo::m_RawImage)
        .Property("time", &XVideo::GetTime, &XVideo::SetTime)
        .Property("isLooping", &XVideo::IsLooping, &XVideo::SetLooping)
        .Method("PlayVideo", &XVideo::PlayVideo)
        .Method("Prepare", &XVideo::Prepare)
        .Method("Play", &XVideo::Play)
        .Method("Pause", &XVideo::Pause)
        .Method("Stop", &XVideo::Stop)
        .Method("StepForward", &XVideo::StepForward)
        .Method("IsPrepared", &XVideo::IsPrepared)
        .Method("IsPlaying", &XVideo::IsPlaying)
        .Method("IsPaused", &XVideo::IsPaused)
        .Method("GetLength", &XVideo::GetLength)
        .Method("SetOnPrepareCompletedCallback", &XVideo::SetOnPrepareCompletedCallback)
        .Method("SetOnStartedCallback", &XVideo::SetOnStartedCallback)
        .Method("SetOnLoopPointReachedCallback", &XVideo::SetOnLoopPointReachedCallback);
}

}  // namespace halcyon
