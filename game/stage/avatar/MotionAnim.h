#pragma once

#include <string>

#include "engine/object/Type.h"

namespace halcyon {

/// The names of animations. `jobId` is a job's branch; those without one (-1) get the plain names that
/// monsters have too. The unarmed of all jobs share the animations of job 100.
class MotionAnim {
    HALCYON_PLAIN(MotionAnim)

    static constexpr const char* Birth = "birth";
    static constexpr const char* Alert = "alert";
    static constexpr const char* Show = "show";
    static constexpr const char* Working = "working";
    static constexpr const char* mountRun = "mountRun";
    static constexpr const char* mountIdle = "mountIdle";
    static constexpr int kBeginnerJob = 100;

    static std::string getIdle(int jobId = -1, int weaponSkinId = 0, bool isMounting = false);
    static std::string getRun(int jobId = -1, int weaponSkinId = 0, bool isMounting = false);
    static std::string getShow(int jobId = -1, int weaponSkinId = 0);
    static std::string getDie(int jobId = -1);
    static std::string getAim(int jobId = -1);
    static std::string getDead(int jobId = -1);
};

class AnimationType {
    HALCYON_PLAIN(AnimationType)

    static constexpr int Default = -1;
    static constexpr int XuanFengZhang = 1;  ///< the spin
};

}  // namespace halcyon
