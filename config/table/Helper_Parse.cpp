/*
 * Reads setting values for native code and for scripts. Single values go through To and vectors
 * through ToFloat for each number; both log what they cannot read and carry on with a default.
 * Lists go through ToList, which stops at the first bad item, and FillList copies its result into
 * a list that the script owns. The two enumeration readers throw instead, since no default member
 * could stand in.
 */
#include "config/table/Helper_Parse.h"

#include "engine/core/Error.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "framework/text/OptionalText.h"

namespace halcyon {
namespace {

constexpr const char* kProblem = "配表数据解析失败，value:{0}";

[[noreturn]] void ThrowNoMember(std::string_view text) {
    throw Error(Format("数据无法转成枚举，请检查数据！value:{0}", text));
}

/// Fills the script's own list, if there is one.
template <class T>
void FillList(std::string_view text, ItemList* target) {
    // The old items go before the text is read, so after a bad item the list holds just the new
    // ones in front of it: "1|2|x|4" leaves 1 and 2.
    if (!target) return;
    target->Clear();
    for (const T& item : Helper_Parse::ToList<T>(text))
        target->Add(item);
}

}  // namespace

template <class T>
T Helper_Parse::To(std::string_view text) {
    // The optional keeps a real "0" apart from a text that cannot be read: both return 0, but only
    // the second is logged.
    const std::optional<T> value = Text::TryParse<T>(text);
    if (!value) Log::Error(Format(kProblem, text));
    return value.value_or(T());
}
template int Helper_Parse::To(std::string_view);
template float Helper_Parse::To(std::string_view);
template bool Helper_Parse::To(std::string_view);

Vector3 Helper_Parse::ToVector3(std::string_view text, std::string_view separator) {
    Vector3 vector;
    if (text.empty()) {
        Log::Error("字符串不能为空！");
        return vector;
    }
    const auto parts = Text::Split(text, separator);
    float* const numbers[] = {&vector.x, &vector.y, &vector.z};
    // Missing numbers keep their default and parts after the third are ignored. In "1,x,3" with
    // the separator "," the x is logged and counts as 0, and the 3 is still read.
    for (std::size_t i = 0; i < 3 && i < parts.size(); ++i)
        *numbers[i] = ToFloat(parts[i]);
    return vector;
}

template <class T>
std::vector<T> Helper_Parse::ToList(std::string_view text) {
    std::vector<T> items;
    for (std::string_view part : Text::Split(text, "|")) {
        if constexpr (std::is_same_v<T, std::string>) {
            items.emplace_back(part);
        } else if (const std::optional<T> item = Text::TryParse<T>(part)) {
            items.push_back(*item);
        } else {
            // The log shows the whole text rather than the bad part, so that the cell can be found
            // by it.
            Log::Error(Format(kProblem, text));
            break;
        }
    }
    return items;
}
// The other item types are instantiated through FillList in the description below.
template std::vector<int> Helper_Parse::ToList(std::string_view);

int Helper_Parse::IntStrToEnum(const Type& enumeration, std::string_view text) {
    const std::optional<int> number = Text::TryParse<int>(text);
    if (!number) ThrowNoMember(text);
    // A number that reads well can still belong to no member, so it is looked up before it is
    // returned.
    if (!enumeration.FindNameOf(*number)) throw Error("数据超出枚举定义！");
    return *number;
}
int Helper_Parse::StrToEnum(const Type& enumeration, std::string_view text) {
    // A pointer, so that a member with the number 0 differs from no member.
    const int* number = enumeration.FindNumberOf(text);
    if (!number) ThrowNoMember(text);
    return *number;
}

HALCYON_DESCRIBE(Helper_Parse) {
    type.Constant("logMsg", kProblem)
        .Method("ToInt", [](OptionalText text) { return ToInt(text); })
        .Method("ToFloat", [](OptionalText text) { return ToFloat(text); })
        .Method("ToBool", [](OptionalText text) { return ToBool(text); })
        .Method("ToVector3",
                [](OptionalText text, std::string_view separator) { return ToVector3(text, separator); })
        .Method("ToListInt", &FillList<int>)
        .Method("ToListFloat", &FillList<float>)
        .Method("ToListBool", &FillList<bool>)
        .Method("ToListString", &FillList<std::string>)
        .Method("IntStrToEnum", [](const Type* enumeration,
                                   std::string_view text) { return IntStrToEnum(*enumeration, text); })
        .Method("StrToEnum",
                [](const Type* enumeration, std::string_view text) { return StrToEnum(*enumeration, text); });
}

}  // namespace halcyon
