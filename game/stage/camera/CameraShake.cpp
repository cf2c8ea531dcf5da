/*
 * Works out the offset and turn of a shake from the clock, with no step per frame. Init fixes
 * start, length and random seeds; age leads to progress, progress to strength, and ComputeMatrix
 * scales the noise by it. Finish only rewrites length, delay, envelope and start, so the same
 * formulas carry the fade.
 */
#include "game/stage/camera/CameraShake.h"

#include <cmath>
#include <numbers>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

constexpr float kTransitionDuration = 1, kSeedRange = 1000;

void CameraShake::Init(Ptr<CameraShakeConfig> config, float duration, float delay, int id) {
    // Copied, since Finish may change the envelope while the config stays as it is. It must be
    // read before the config is moved away.
    m_Envelope = config->shake;
    m_Config = std::move(config);
    m_Id = id;
    m_Start = Clock::Time();
    m_Delay = delay;
    m_IsEndless = duration + delay == -1;
    m_Length = m_IsEndless ? kTransitionDuration : duration + delay;
    for (float* seed : {&m_Seed.x, &m_Seed.y, &m_Seed.z})
        *seed = Random::Shared().Float(0, kSeedRange);
}

void CameraShake::Finish(bool immediate) {
    if (!IsStart()) {
        // With the delay kept, length minus delay is not above 0, so GetProgress gives 1 and the
        // shake is done without having begun.
        m_Length = 0;
    } else {
        if (m_IsEndless || m_Length > kTransitionDuration) {
            m_Envelope = ShakeType::EaseOut;
            m_Length = kTransitionDuration;
        }
        m_Delay = 0;
    }
    m_IsEndless = false;
    // Setting the start back by the whole length makes progress 1 at once. Otherwise the length
    // runs anew from now, without delay.
    m_Start = Clock::Time() - (immediate ? m_Length : 0);
}

double CameraShake::GetAge() const {
    return Clock::Time() - m_Start;
}

float CameraShake::GetProgress() const {
    const float length = m_Length - m_Delay;
    // Guards the division: a shake with no time of its own counts as over.
    if (!(length > 0)) return 1;
    return std::sin(Clamp01(float(GetAge() - m_Delay) / length) * std::numbers::pi_v<float> / 2);
}

float CameraShake::GetStrength() const {
    if (m_Envelope == ShakeType::Constant) return 1;
    const float t = GetProgress();
    // Both halves meet at 0.5, the most that EaseInOut reaches. As progress is a sine, this comes
    // after a third of the time: sin(30°) = 0.5.
    const bool rises = m_Envelope == ShakeType::EaseIn || (m_Envelope == ShakeType::EaseInOut && t < 0.5f);
    return rises ? t : 1 - t;
}

// Ask IsStart first: during the delay progress is 0, which for Constant and EaseOut means full
// strength.
Matrix4 CameraShake::ComputeMatrix() const {
    const CameraShakeConfig& config = *m_Config;
    const auto swing = [&](float seed) {  // -1…1
        // Kept in double until the end, so a long running clock does not coarsen the swing. The
        // seeds set the three axes apart.
        const double at = (seed + Clock::Time()) * config.speed;
        return config.noise == NoiseType::Sin ? float(std::sin(at)) : 2 * Noise(float(at), float(at)) - 1;
    };
    const Vector3 now = Vector3(swing(m_Seed.x), swing(m_Seed.y), swing(m_Seed.z)) * GetStrength();
    return Matrix4::Compose(config.moveExtents * now, Quaternion::Euler(config.rotateExtents * now),
                            {1, 1, 1});
}

HALCYON_DESCRIBE(CameraShake) {
    type.Constructor<>()
        .Constant("kTransitionDuration", kTransitionDuration)
        .Constant("kSeedRange", kSeedRange)
        .Method("Init", &CameraShake::Init)
        .Method("Finish", &CameraShake::Finish)
        .Method("IsStart", &CameraShake::IsStart)
        .Method("IsDone", &CameraShake::IsDone)
        .Method("ComputeMatrix", &CameraShake::ComputeMatrix)
        .Property("Id", &CameraShake::GetId);
}

HALCYON_DESCRIBE(CameraShakeConfig) {
    type.Stored("shake", &CameraShakeConfig::shake)
        .Stored("noise", &CameraShakeConfig::noise)
        .Stored("moveExtents", &CameraShakeConfig::moveExtents)
        .Stored("rotateExtents", &CameraShakeConfig::rotateExtents)
        .Stored("speed", &CameraShakeConfig::speed)
        .ReadOnly("Shake", &CameraShakeConfig::shake)
        .ReadOnly("Noise", &CameraShakeConfig::noise)
        .ReadOnly("MoveExtents", &CameraShakeConfig::moveExtents)
        .ReadOnly("RotateExtents", &CameraShakeConfig::rotateExtents)
        .ReadOnly("Speed", &CameraShakeConfig::speed);
}

}  // namespace halcyon
