#pragma once

#include "engine/asset/DataAsset.h"
#include "engine/core/Math.h"

namespace halcyon {

class CameraShakeConfig;

HALCYON_ENUM_AS(ShakeType, "CameraShake.ShakeType", Constant, EaseIn, EaseOut, EaseInOut)

HALCYON_ENUM_AS(NoiseType, "CameraShake.NoiseType", Perlin, Sin)

/// One shake while it plays, on the scaled clock.
class CameraShake {
    HALCYON_PLAIN(CameraShake)

    /// Where duration and delay add up to -1 it has no end.
    void Init(Ptr<CameraShakeConfig> config, float duration, float delay, int id);
    /// A long or endless one fades out within a second; a short one plays once more, unless `immediate`.
    void Finish(bool immediate);

    int GetId() const { return m_Id; }
    bool IsStart() const { return GetAge() > m_Delay; }
    bool IsDone() const { return !m_IsEndless && GetProgress() >= 1; }
    Matrix4 ComputeMatrix() const;  ///< in the space of the view

private:
    double GetAge() const;
    float GetProgress() const;  // eased
    float GetStrength() const;

    Ptr<CameraShakeConfig> m_Config;
    ShakeType m_Envelope = ShakeType::EaseOut;
    Vector3 m_Seed;
    double m_Start = 0;
    float m_Length = 0, m_Delay = 0;  // the first includes the second
    int m_Id = 0;
    bool m_IsEndless = false;
};

/// The looks of a shake: "DataAsset/CameraShake/ID.asset".
class CameraShakeConfig final : public DataAsset {
    HALCYON_CLASS(CameraShakeConfig, DataAsset)
public:
    ShakeType shake = ShakeType::EaseOut;
    NoiseType noise = NoiseType::Perlin;
    Vector3 moveExtents;    ///< in world units
    Vector3 rotateExtents;  ///< in degrees
    float speed = 0;        ///< at which the noise runs
};

}  // namespace halcyon
