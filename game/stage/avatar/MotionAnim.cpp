/*
 * Builds animation names from a job, whether a weapon is worn and whether the figure rides. Names
 * for a job have the form Anim_job_motion, and figures without a job get the bare motion.
 */
#include "game/stage/avatar/MotionAnim.h"

#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

static std::string OfJob(int jobId, const char* motion) {
    return Format("Anim_{0}_{1}", jobId, motion);
}

static std::string WithWeapon(int jobId, int weaponSkinId, const char* motion) {
    // Job 301 without a weapon gives "Anim_100_run", with one "Anim_301_run". The weapon's id
    // itself never enters the name.
    return OfJob(weaponSkinId > 0 ? jobId : MotionAnim::kBeginnerJob, motion);
}

std::string MotionAnim::getIdle(int jobId, int weaponSkinId, bool isMounting) {
    if (jobId <= 1) return "idle";
    return isMounting ? OfJob(jobId, mountIdle) : WithWeapon(jobId, weaponSkinId, "idle");
}

std::string MotionAnim::getRun(int jobId, int weaponSkinId, bool isMounting) {
    if (jobId < 1) return "run";
    // Riding is decided before the weapon, so an unarmed rider of job 301 still gets
    // "Anim_301_mountRun".
    return isMounting ? OfJob(jobId, mountRun) : WithWeapon(jobId, weaponSkinId, "run");
}

std::string MotionAnim::getShow(int jobId, int weaponSkinId) {
    return jobId < 1 ? Show : WithWeapon(jobId, weaponSkinId, Show);
}

std::string MotionAnim::getDie(int jobId) {
    // The weapon has no say here: the unarmed use their own job's animation too.
    return jobId < 1 ? "die" : OfJob(jobId, "die");
}

std::string MotionAnim::getAim(int jobId) {
    return jobId < 1 ? "aim" : OfJob(jobId, "aim");
}

std::string MotionAnim::getDead(int jobId) {
    // With a job this is the same name as getDie gives; only figures without one have a separate
    // "dead".
    return jobId < 1 ? "dead" : getDie(jobId);
}

HALCYON_DESCRIBE(MotionAnim) {
    type.Constant("Birth", Birth)
        .Constant("Alert", Alert)
        .Constant("Show", Show)
        .Constant("Working", Working)
        .Constant("mountRun", mountRun)
        .Constant("mountIdle", mountIdle)
        .Method("getIdle", &getIdle, -1, 0, false)
        .Method("getRun", &getRun, -1, 0, false)
        .Method("getShow", &getShow, -1, 0)
        .Method("getDie", &getDie, -1)
        .Method("getAim", &getAim, -1)
        .Method("getDead", &getDead, -1);
}
HALCYON_DESCRIBE(AnimationType) {
    type.Constant("Default", Default).Constant("XuanFengZhang", XuanFengZhang);
}

}  // namespace halcyon
