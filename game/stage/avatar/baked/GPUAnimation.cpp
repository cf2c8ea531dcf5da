/*
 * Plays baked clips by writing a start time, a pause frame and a loop flag to the material, and
 * works out the same frame on the CPU when asked. The ways to start a clip meet in StartAt, which
 * sets the times, writes them out and books the end call. Pausing keeps a frame, and resuming
 * moves the start time back to match it. m_Clip is an index into the current asset, so a change of
 * asset forgets it.
 */
#include "game/stage/avatar/baked/GPUAnimation.h"

#include <algorithm>
#include <cstdlib>
#include <optional>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Renderer.h"
#include "engine/scene/World.h"

namespace halcyon {

static const int kAnimMap = PropertyId("_AnimMap");
static const int kAnimParams = PropertyId("_AnimParams");
static const int kPlayParams = PropertyId("_PlayParams");

// ---- The asset ----

void GPUAnimation::SetData(Ptr<GPUAnimationAsset> asset) {
    // Done while the old asset is still set: m_Clip counts in its list and would name some other
    // clip in the new one.
    if (asset != m_Asset) Forget();
    m_Asset = std::move(asset);
    TakeMaterial();
}

void GPUAnimation::TakeMaterial() {
    const Ref<Renderer> renderer = GetComponent<Renderer>();
    if (!m_Asset || !renderer) return;
    // The first values are read once for a material. Read again after a clip has played, they
    // would be what WriteStatus wrote, and Forget could not restore the template's.
    if (const Ptr<Material> material = renderer->GetMaterial(); material != m_Material) {
        m_Material = material;
        m_FirstAnimParams = material->GetVector(kAnimParams);
        m_FirstPlayParams = material->GetVector(kPlayParams);
    }
    m_Material->SetTexture(kAnimMap, m_Asset->animMap);
}

void GPUAnimation::OnEnabled() {
    if (OnEnableAutoPlay && !AutoPlayAnimationName.empty()) Play(AutoPlayAnimationName, true);
    // Books the end again for a callback that came due while this was switched off, since OnEnd
    // leaves m_OnEnd in place then.
    AwaitEnd();
}

int GPUAnimation::FindClip(const std::string& name) const {
    if (!m_Asset) return kNone;
    const auto clip = std::ranges::find(m_Asset->clips, name, &Clip::name);
    return clip == m_Asset->clips.end() ? kNone : int(clip - m_Asset->clips.begin());
}

const GPUAnimation::Clip* GPUAnimation::GetCurClip() const {
    // kNone is -1, which becomes a huge number as size_t and fails the bounds test, so no clip
    // gives null.
    return m_Asset && std::size_t(m_Clip) < m_Asset->clips.size() ? &m_Asset->clips[std::size_t(m_Clip)]
                                                                  : nullptr;
}

float GPUAnimation::GetAnimationLength(const std::string& name) const {
    const int clip = FindClip(name);
    return clip == kNone ? 0 : m_Asset->clips[std::size_t(clip)].GetSeconds();
}

// ---- Playing ----

float GPUAnimation::Play(const std::string& name, bool isLoop, float startTime, Callback<void()> onEnd) {
    const int clip = FindClip(name);
    const float length = GetAnimationLength(name);
    if (clip != kNone && startTime > length) {
        Log::Error("开始时间不能超过动画时长!");
        return 0;  // what plays plays on
    }
    // Set before the check, so an unknown name leaves no current clip, while a start that is too
    // late has returned above and changed nothing.
    m_Clip = clip;
    if (clip == kNone) {
        Log::Error("Can't find animation: " + name);
        return 0;
    }
    // A negative start counts as 0. For a clip of 2 seconds and a start of 0.5, the start time
    // lies 0.5 seconds back and 1.5 is returned.
    const float skipped = startTime > 0 ? startTime : 0;
    // The callback and the loop flag must be in place before StartAt, because its AwaitEnd decides
    // by them whether to book the end.
    m_OnEnd = std::move(onEnd);
    IsLoop = isLoop;
    StartAt(Clock::Time() - skipped);
    return length - skipped;
}

void GPUAnimation::Play(int index, bool isLoop) {
    if (!m_Asset || std::size_t(index) >= m_Asset->clips.size()) return;
    m_Clip = index;
    IsLoop = isLoop;
    Replay();
}

void GPUAnimation::Play() {
    // Resuming shifts the start: paused at frame 15 of a clip with 30 frames a second, it is set
    // 0.5 seconds back, so frame 15 is due now. Without a pause the start stays and nothing jumps.
    if (const Clip* clip = GetCurClip())
        StartAt(m_PauseFrame == kNone || !clip->IsValid()
                    ? m_StartTime
                    : Clock::Time() - m_PauseFrame / double(clip->frameRate));
}

void GPUAnimation::Replay() {
    if (GetCurClip()) StartAt(Clock::Time());
}

// Needs a current clip, which the callers check. The start may lie in the past.
void GPUAnimation::StartAt(double startTime) {
    m_PauseFrame = kNone;
    m_StartTime = startTime;
    m_EndTime = startTime + GetCurClip()->GetSeconds();
    WriteStatus();
    AwaitEnd();
}

void GPUAnimation::Pause() {
    const Clip* clip = GetCurClip();
    if (!clip || !clip->IsValid() || m_PauseFrame != kNone) return;
    // A clip that has run out keeps no pause frame. With one, Play would resume it on its last
    // frame and let it end a second time.
    if (IsLoop || GetElapsedFrames() < clip->length) m_PauseFrame = GetCurFrame();
    WriteStatus();
    AwaitEnd();
}

void GPUAnimation::Stop() {
    m_OnEnd = nullptr;
    m_EndCall.Cancel();
    IsLoop = false;
    // With no loop and a start at 0, the elapsed frames run past the clip and are clamped: at
    // clock 100, a clip of 30 frames at 30 a second has 3000 behind it and shows frame 29. m_Clip
    // stays, so Replay still works.
    m_StartTime = 0;
    m_PauseFrame = kNone;
    WriteStatus();
}

void GPUAnimation::Forget() {
    // Cleared before Stop, so that its WriteStatus finds no clip and leaves the vectors to the
    // lines below.
    m_Clip = kNone;
    Stop();
    if (!m_Material) return;
    m_Material->SetVector(kAnimParams, m_FirstAnimParams);
    m_Material->SetVector(kPlayParams, m_FirstPlayParams);
}

void GPUAnimation::WriteStatus() {
    World::WakeResting(*this);
    const Clip* clip = GetCurClip();
    if (!clip || !m_Material) return;
    m_Material->SetVector(kAnimParams, {float(clip->startIndex), float(clip->length), clip->frameRate, 0});
    // The second value is the held frame, or -1 while the clip runs.
    m_Material->SetVector(kPlayParams, {float(m_StartTime), float(m_PauseFrame), IsLoop ? 1.0f : 0.0f, 0});
}

std::int64_t GPUAnimation::GetElapsedFrames() const {
    constexpr double kRounding = 1e-6;  // a clip that was resumed stands exactly on the edge of its frame
    // The cast cuts off fractions: 14.9999999 would give frame 14 without the small addition, and
    // 15 with it.
    return std::int64_t((Clock::Time() - m_StartTime) * GetCurClip()->frameRate + kRounding);
}

int GPUAnimation::GetCurFrame() const {
    const Clip* clip = GetCurClip();
    if (!clip || !clip->IsValid()) return 0;
    if (m_PauseFrame != kNone) return m_PauseFrame;
    const std::int64_t frames = GetElapsedFrames();
    // After 75 frames a clip of 30 stands at 15 in a loop and at 29 otherwise. The remainder takes
    // the sign of the elapsed frames, so abs keeps it from being negative if the clock is behind
    // the start.
    return int(IsLoop ? std::abs(frames % clip->length)
                      : std::clamp<std::int64_t>(frames, 0, clip->length - 1));
}

// ---- The end ----

void GPUAnimation::AwaitEnd() {
    // Cancelling first keeps at most one end call booked, however often a clip is started, paused
    // or resumed.
    m_EndCall.Cancel();
    if (m_OnEnd && !IsLoop && m_PauseFrame == kNone)
        m_EndCall = CallLater(float(m_EndTime - Clock::Time()), {this, &GPUAnimation::OnEnd});
}

// m_OnEnd is emptied before the call, so the callback can play the next clip with a new callback
// that stays in place.
void GPUAnimation::OnEnd() {
    // One that is switched off tells of it when it is next switched on.
    if (IsActiveAndEnabled() && !IsLoop) std::exchange(m_OnEnd, nullptr)();
}

HALCYON_DESCRIBE(GPUAnimation) {
    using Self = GPUAnimation;
    type.Stored("_asset", &Self::m_Asset)
        .Setting("OnEnableAutoPlay", &Self::OnEnableAutoPlay)
        .Setting("AutoPlayAnimationName", &Self::AutoPlayAnimationName)
        .Property("IsLoop", &Self::IsLoop)
        .Property("Data", &Self::GetData, &Self::SetData)
        .Property("Valid", &Self::Valid)
        .Method("Play", Overload<const std::string&, bool, float, Callback<void()>>(&Self::Play), false, 0.0f,
                nullptr)
        .Method("Play", Overload<int, bool>(&Self::Play))
        .Method("Play", Overload<>(&Self::Play))
        .Extension(
            "GetCurClip",
            [](Self& self) { return self.GetCurClip() ? std::optional(*self.GetCurClip()) : std::nullopt; })
        .Extension("PrintAnimationName", [](Self&) {})
        .Method("SetData", &Self::SetData)
        .Method("Replay", &Self::Replay)
        .Method("Pause", &Self::Pause)
        .Method("Stop", &Self::Stop)
        .Method("GetCurFrame", &Self::GetCurFrame)
        .Method("GetAnimationLength", &Self::GetAnimationLength);
}

}  // namespace halcyon
