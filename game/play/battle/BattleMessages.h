/*
 * Declares the message classes without defining them, so that headers can use them in references
 * and pointers; code that reads their fields must include the generated headers.
 */
#pragma once

// The names of the battle's messages, for headers.
namespace com::brindle::halcyon::api::scene {
class AoiTrapStatusChangeNotify;
class BattleAttrNotify;
class BuffRemoveNotify;
class CastSkillFailedResponse;
class CastSkillNotify;
class CastSwitchSkillNotify;
class CreateBulletNotify;
class EndBulletNotify;
class PosChangeNotify;
class ReboundLineNotify;
class ScenePrepareResponse;
class SkillAddShowNotify;
class SkillElementNotify;
class SkillInterruptNotify;
class SkillReplaceElement;
class SkillStageCompleteNotify;
}  // namespace com::brindle::halcyon::api::scene
