#pragma once

#include "engine/skeleton/BoneFollower.h"
#include "game/stage/avatar/BoneEnum.h"
#include "game/stage/avatar/FacingDir.h"

namespace halcyon {

/// Follows a bone of an upright figure, but keeps its object level with the ground: what is a turn in the
/// figure's plane becomes a turn about the vertical axis.
class CustomBoneFollower : public BoneFollower {
    HALCYON_CLASS(CustomBoneFollower, BoneFollower)
public:
    void Configure(const BoneConfig& config);
    void setFacingDir(FacingDir dir);
    void Follow() override;

    bool adjustBoneRotationY = false;  ///< turns and mirrors with the facing

private:
    Vector3 Allow(Vector3 localPosition) const override {
        return followZPosition ? localPosition : localPosition * Vector3(1, 0, 1);
    }

    float m_RotateY = 0, m_ScaleX = 1;
};

}  // namespace halcyon
