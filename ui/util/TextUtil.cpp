#include "engine/object/ClassBuilder.h"
#include "ui/text/TextFlow.h"

namespace halcyon {

namespace {

Ref<TextFlow> TypeText(MeshText& label, const std::string& text, std::uint8_t speed,
                       const TextFlow::WhenEnded& then) {
    return label.GetOrAddComponent<TextFlow>()->OutputText(text, speed, then);
}
Ref<TextFlow> ShowRest(MeshText& label) {
    return label.GetOrAddComponent<TextFlow>()->CompleteOutput();
}

}  // namespace

/// For scripts: the typewriter of a mesh text, which gets one if need be.
struct TextUtil {
    HALCYON_PLAIN(TextUtil)
};

HALCYON_DESCRIBE(TextUtil) {
    type.Method("DoTextFlow", &TypeText, nullptr).Method("TextForceClear", &ShowRest);
}

}  // namespace halcyon
