/*
 * Keeps a decoder in step with a playing time and shows the result in a texture. The calls mostly
 * record a wish and a time; OnFrame then opens the decoder, sends the notices, moves the time and
 * draws. ShowPicture advances the decoder to the last picture that is due, so slow frames skip
 * pictures instead of falling behind.
 */
#include "engine/media/VideoPlayer.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Seconds.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

void VideoPlayer::SetClip(Ptr<VideoClip> clip) {
    if (clip == m_Clip) return;
    Stop();
    m_Clip = std::move(clip);
}

void VideoPlayer::SetTarget(Ptr<RenderTexture> target) {
    m_Target = std::move(target);
    m_IsTargetStale = true;
}

void VideoPlayer::Prepare() {
    // Playing and paused players already ask for a decoder, so their wish is left alone.
    if (m_Wish == Wish::Stop) m_Wish = Wish::Prepare;
}

void VideoPlayer::Play() {
    if (m_Wish == Wish::Play) return;
    if (m_Time >= GetLength()) SetTime(0);
    m_Wish = Wish::Play;
    m_HasStarted = false;
}

void VideoPlayer::Pause() {
    m_Wish = Wish::Pause;
}

void VideoPlayer::Stop() {
    m_Wish = Wish::Stop;
    m_Decoder.reset();
    m_Picture = {};
    m_Time = 0;
}

void VideoPlayer::StepForward() {
    Pause();
    if (!m_Decoder) return;
    // Catches up first, so that the next picture is the one after the present time. Its time
    // becomes the player's, and the next frame step draws it; behind the last picture the time
    // stays.
    ShowPicture();
    m_Time = std::clamp(m_Decoder->GetNextTime().value_or(m_Time), m_Time, std::max(m_Time, GetLength()));
}

void VideoPlayer::SetTime(double seconds) {
    m_Time = std::min(SoundSeconds(seconds), GetLength());
    // Without a decoder the time is just kept, and OnFrame rewinds to it after opening.
    if (m_Decoder) m_Decoder->Rewind(m_Time);
}

void VideoPlayer::OnEnabled() {
    if (m_PlaysWhenEnabled) Play();
}

// A listener may do anything with the player: after each notice its state is looked at anew.
void VideoPlayer::OnFrame() {
    if (!m_Clip || !m_Clip->GetFile()) return m_Decoder.reset();
    if (!m_Decoder && m_Wish != Wish::Stop) {
        m_Decoder = std::make_unique<VideoDecoder>(m_Clip->GetFile());
        if (m_Time > 0) m_Decoder->Rewind(m_Time);
        Prepared();
    }
    // The first frame after Play only sends Started and adds no time. The flag is set before the
    // notice, so a Stop and Play from a listener can clear it again.
    if (IsPlaying()) std::exchange(m_HasStarted, true) ? Advance(Clock::UnscaledStep()) : Started();
    if (m_Decoder) ShowPicture();
}

void VideoPlayer::Advance(double seconds) {
    m_Time += seconds;
    if (m_Time < GetLength()) return;
    if (isLooping) {
        // The overshoot carries over: 1.25 in a clip of 1 second goes on at 0.25.
        SetTime(std::fmod(m_Time, GetLength()));
    } else {
        m_Time = GetLength();
        // Leaves the decoder open and the last picture in place.
        m_Wish = Wish::Prepare;
    }
    // Comes last, so that a listener's Play or Stop is not overwritten.
    EndReached();
}

void VideoPlayer::ShowPicture() {
    for (auto due = m_Decoder->GetNextTime(); due && *due <= m_Time; due = m_Decoder->GetNextTime()) {
        m_Decoder->Advance();
        m_IsTargetStale = true;
    }
    // Without a target the flag stays set, and a later target gets the picture at once.
    if (!m_Target || !std::exchange(m_IsTargetStale, false)) return;
    if (m_Picture.width != m_Target->GetWidth() || m_Picture.height != m_Target->GetHeight())
        m_Picture = Picture(m_Target->GetWidth(), m_Target->GetHeight());
    if (m_Decoder->Draw(m_Picture)) m_Target->Show(m_Picture);
}

HALCYON_DESCRIBE(VideoPlayer) {
    type.Stored("clip", &VideoPlayer::m_Clip)
        .Stored("isLooping", &VideoPlayer::isLooping)
        .Stored("playsWhenEnabled", &VideoPlayer::m_PlaysWhenEnabled)
        .Property("clip", &VideoPlayer::GetClip, &VideoPlayer::SetClip)
        .Property("target", &VideoPlayer::GetTarget, &VideoPlayer::SetTarget)
        .Property("time", &VideoPlayer::GetTime, &VideoPlayer::SetTime)
        .Property("length", &VideoPlayer::GetLength)
        .Property("isLooping", &VideoPlayer::isLooping)
        .Property("isPrepared", &VideoPlayer::IsPrepared)
        .Property("isPlaying", &VideoPlayer::IsPlaying)
        .Property("isPaused", &VideoPlayer::IsPaused)
        .Property("Prepared", &VideoPlayer::Prepared)
        .Property("Started", &VideoPlayer::Started)
        .Property("EndReached", &VideoPlayer::EndReached)
        .Method("Prepare", &VideoPlayer::Prepare)
        .Method("Play", &VideoPlayer::Play)
        .Method("Pause", &VideoPlayer::Pause)
        .Method("Stop", &VideoPlayer::Stop)
        .Method("StepForward", &VideoPlayer::StepForward);
}

}  // namespace halcyon
