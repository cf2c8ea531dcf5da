/*
 * Publishes the tween calls of the base class to scripts by name; StartTween may be called there
 * without its data argument.
 */
#include "ui/tween/XBaseTween.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(XBaseTween) {
    type.Method("SetCompleteCallBack", &XBaseTween::SetCompleteCallBack)
        .Method("StartTween", &XBaseTween::StartTween, nullptr)
        .Method("RevertTween", &XBaseTween::RevertTween)
        .Method("StopTween", &XBaseTween::StopTween)
        .Method("SetVisible", &XBaseTween::SetVisible);
}

}  // namespace halcyon
