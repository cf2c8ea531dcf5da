/*
 * Describes both dispatchers to scripts through one template, since their methods share names but
 * differ in arguments. TellAll is left out: a script's dispatch ends at the first listener that
 * throws.
 */
#include "framework/events/XEventDispatcher.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {
namespace {

template <class Dispatcher>
void DescribeDispatcher(ClassBuilder<Dispatcher>& type) {
    type.template Constructor<>()
        .Method("AddListener", &Dispatcher::AddListener)
        .Method("RemoveListener", &Dispatcher::RemoveListener)
        .Method("DispatchEvent", &Dispatcher::DispatchEvent, nullptr)
        .Method("ClearEvent", &Dispatcher::ClearEvent);
}

}  // namespace

HALCYON_DESCRIBE(XEventDispatcher) {
    DescribeDispatcher(type);
}
HALCYON_DESCRIBE(XEventDispatcherWithSender) {
    DescribeDispatcher(type);
}

}  // namespace halcyon
