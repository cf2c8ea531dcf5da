/*
 * Turns the texts of settings into numbers, flags and vectors. Single values go through Convert,
 * vectors through ConvertThree, which reads each part as a float. Text that does not parse is
 * logged and replaced by an empty value, so the caller gets no sign of it but the log.
 */
#include "game/graph/runtime/GraphPropertyUtil.h"

#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"

namespace halcyon {

namespace {

template <class T>
T Refuse(std::string_view kind, std::string_view text) {
    XLogger::LogError("ConvertTo" + std::string(kind) + " error: " + std::string(text));
    return {};
}

template <class T>
T Convert(std::string_view kind, std::string_view text) {
    const std::optional<T> value = Text::TryParse<T>(text);
    return value ? *value : Refuse<T>(kind, text);
}

Vector3 ConvertThree(std::string_view kind, std::string_view text) {
    const std::vector<std::string_view> parts = Text::Split(text, ",");
    // Fewer than three parts refuse the whole text; a bad part counts as zero alone, and further
    // parts are ignored. So "1,2" gives the empty vector, "1,x,3" gives 1, 0, 3, and "1,2,3,4"
    // gives 1, 2, 3.
    if (parts.size() < 3) return Refuse<Vector3>(kind, text);
    const auto part = [&](int index) { return GraphPropertyUtil::ConvertToFloat(parts[index]); };
    return {part(0), part(1), part(2)};
}

}  // namespace

float GraphPropertyUtil::ConvertToFloat(std::string_view text) {
    return Convert<float>("Float", text);
}
int GraphPropertyUtil::ConvertToInt(std::string_view text) {
    return Convert<int>("Int", text);
}
std::uint64_t GraphPropertyUtil::ConvertToULong(std::string_view text) {
    return Convert<std::uint64_t>("ULong", text);
}
bool GraphPropertyUtil::ConvertToBool(std::string_view text) {
    return Convert<bool>("Bool", text);
}
Vector3 GraphPropertyUtil::ConvertToVector3(std::string_view text) {
    return ConvertThree("Vector3", text);
}
Vector2 GraphPropertyUtil::ConvertToVector2(std::string_view text) {
    // The text still needs three parts: "1,2,3" becomes 1, 3, while "1,3" is refused.
    const Vector3 all = ConvertThree("Vector2", text);
    return {all.x, all.z};
}

HALCYON_DESCRIBE(GraphPropertyUtil) {
    type.Method("ConvertToFloat", &ConvertToFloat)
        .Method("ConvertToInt", &ConvertToInt)
        .Method("ConvertToULong", &ConvertToULong)
        .Method("ConvertToBool", &ConvertToBool)
        .Method("ConvertToVector3", &ConvertToVector3)
        .Method("ConvertToVector2", &ConvertToVector2);
}

}  // namespace halcyon
