#pragma once

#include <string>

#include "engine/render/Material.h"
#include "engine/scene/Component.h"
#include "engine/skeleton/GPUAnimationAsset.h"

namespace halcyon {

/// Plays baked clips on the mesh beside it. The shader finds the frame from the time of the start, so a clip
/// that plays costs nothing here. Lengths are seconds of scaled time.
class GPUAnimation : public Component {
    HALCYON_CLASS(GPUAnimation, Component)
public:
    using Clip = GPUAnimationAsset::GPUAnimationClip;

    const Ptr<GPUAnimationAsset>& GetData() const { return m_Asset; }
    void SetData(Ptr<GPUAnimationAsset> asset);

    /// What is left to play; 0, and an error line, for an unknown name or a start behind the end. `onEnd`
    /// runs once, and never for a loop.
    float Play(const std::string& name, bool isLoop, float startTime = 0, Callback<void()> onEnd = {});
    void Play(int index, bool isLoop);
    void Play();  ///< goes on after a pause
    void Replay();
    void Pause();
    void Stop();    ///< shows the last frame
    void Forget();  ///< as if it had never played

    bool Valid() const { return GetCurClip() && GetCurClip()->IsValid() && m_StartTime >= 0; }
    const Clip* GetCurClip() const;
    int GetCurFrame() const;
    float GetAnimationLength(const std::string& name) const;

    bool IsLoop = false;
    bool OnEnableAutoPlay = false;
    std::string AutoPlayAnimationName;

protected:
    void OnCreated() override { TakeMaterial(); }
    void OnEnabled() override;
    void OnDestroyed() override { m_OnEnd = nullptr; }

private:
    static constexpr int kNone = -1;

    void TakeMaterial();
    int FindClip(const std::string& name) const;
    std::int64_t GetElapsedFrames() const;
    void StartAt(double startTime);
    void WriteStatus();
    void AwaitEnd();
    void OnEnd();

    Ptr<GPUAnimationAsset> m_Asset;
    Ptr<Material> m_Material;  // the renderer's own
    Vector4 m_FirstAnimParams, m_FirstPlayParams;

    int m_Clip = kNone;
    double m_StartTime = 0, m_EndTime = 0;
    int m_PauseFrame = kNone;
    Callback<void()> m_OnEnd;
    TimedCall m_EndCall;
};

}  // namespace halcyon
