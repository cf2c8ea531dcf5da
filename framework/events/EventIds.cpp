/*
 * Describes the twelve id classes of EventIds.h to the type system, one line each. The numbers
 * stay in the header alone; a class added there needs its own line here.
 */
#include "framework/events/EventIds.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE_ID_CLASS(GlobalEventDefine)
HALCYON_DESCRIBE_ID_CLASS(SelectorEventDefine)
HALCYON_DESCRIBE_ID_CLASS(SDKEventDefine)
HALCYON_DESCRIBE_ID_CLASS(SPlaySLoadEventDefine)
HALCYON_DESCRIBE_ID_CLASS(BattleEventDefine)
HALCYON_DESCRIBE_ID_CLASS(BuffEventDefine)
HALCYON_DESCRIBE_ID_CLASS(InteractiveEventDefine)
HALCYON_DESCRIBE_ID_CLASS(SceneEventDefine)
HALCYON_DESCRIBE_ID_CLASS(HomeBuildEventDefine)
HALCYON_DESCRIBE_ID_CLASS(YardEventDefine)
HALCYON_DESCRIBE_ID_CLASS(PlotEventDefine)
HALCYON_DESCRIBE_ID_CLASS(AutoPathEventDefine)

}  // namespace halcyon
