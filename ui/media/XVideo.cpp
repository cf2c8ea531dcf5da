#include "ui/media/XVideo.h"

#include <utility>

#include "assets/facade/ResFacade.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/RawImage.h"

namespace halcyon {

VideoPlayer& XVideo::Player() const {
    if (!m_VideoPlayer) throw Error(ToString() + " has no video player");
    return *m_VideoPlayer;
}

void XVideo::OnInitComponent() {
    if (!m_VideoPlayer) return;
    TakeTexture(width, height);
    m_VideoPlayer->Prepared.Add({this, [this] { m_Prepared(); }});
    m_VideoPlayer->Started.Add({this, [this] { m_Started(); }});
    m_VideoPlayer->EndReached.Add({this, [this] { m_EndReached(); }});
}

void XVideo::OnDestroyComponent() {
    XBaseComponent::OnDestroyComponent();
    GiveTextureBack();
    if (m_VideoPlayer) m_VideoPlayer->SetClip(nullptr);
    m_Prepared = m_Started = m_EndReached = {};
}

void XVideo::SetData(const Value& assetPath) {
    Player().SetClip(assetPath.IsNothing() ? nullptr : ResFacade::LoadVideoClipByPath(assetPath.ToText()));
    if (Player().GetClip())
        Play();
    else
        Stop();
}

void XVideo::PlayVideo() {
    constexpr int kSide = 256;
    TakeTexture(kSide, kSide);
    if (const Ref<RawImage> own = GetComponent<RawImage>()) own->SetTexture(m_Texture);
    SetLooping(true);
    Play();
}

void XVideo::TakeTexture(int textureWidth, int textureHeight) {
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
    for (const Ref<RawImage>& image : {m_RawImage, GetComponent<RawImage>()})
        if (image && image->GetTexture() == m_Texture) image->SetTexture(nullptr);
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
