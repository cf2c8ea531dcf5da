/*
 * Turns table cells into number lists, text lists, vectors and key-value objects, and registers
 * the functions under the names that scripts call. Number lists go through ToNumbers and object
 * lists through ToDataList. The functions for lists of pairs split off the parts and hand each to
 * the function for a single pair, so a part follows the same rules as a whole cell.
 */
#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "framework/data/XDataList.h"
#include "framework/log/XLogger.h"
#include "framework/text/KeyValues.h"
#include "framework/text/OptionalText.h"

namespace halcyon {

/// Reads the cells of configuration tables for the scripts: parts with a separator between them, and "-1" or
/// an empty text for nothing. A number that cannot be read is an Error, but in lists of numbers it is logged
/// and reads 0.
struct ConvertUtil {
    HALCYON_PLAIN(ConvertUtil)
};

namespace {

// Only the whole text is compared: "-1,2" is still a list, but a list holding just -1 cannot be
// told from nothing.
bool IsNone(std::string_view text) {
    return text.empty() || text == "-1";
}

template <class T>
std::optional<std::vector<T>> ToNumbers(std::string_view text, std::string_view separator) {
    if (IsNone(text)) return std::nullopt;
    std::vector<T> numbers;
    for (std::string_view part : Text::Split(text, separator)) {
        const std::optional<T> number = Text::TryParse<T>(part);
        if (!number) XLogger::LogError("ErrorParse:" + std::string(part));
        // A bad part keeps its place, so the later ones do not move up: "4,x,6" gives 4, 0, 6 and
        // one logged error.
        numbers.push_back(number.value_or(T()));
    }
    return numbers;
}

/// One item for each part.
template <class Convert>
Ptr<XDataList> ToDataList(std::string_view text, std::string_view separator, const Convert& convert) {
    // No list at all, rather than an empty one.
    if (IsNone(text)) return nullptr;
    auto list = Make<XDataList>();
    for (std::string_view part : Text::Split(text, separator))
        list->Add(convert(part));
    return list;
}

// ---- Lists ------------------------------------------------------------------------------------------------

std::optional<std::vector<int>> ConvertToIntList(OptionalText text, std::string_view separator) {
    return ToNumbers<int>(text, separator);
}
std::optional<std::vector<float>> ConvertToFloatList(OptionalText text, std::string_view separator) {
    return ToNumbers<float>(text, separator);
}

Ptr<XDataList> ConvertToStrList(OptionalText text, std::string_view separator) {
    return ToDataList(text, separator, [](std::string_view part) { return part; });
}

std::vector<std::string> ConvertToArrary(OptionalText text, std::string_view separator) {
    // Unlike its neighbours it does not treat "-1" as nothing: that gives one item, "-1". Only a
    // missing text returns early; an empty one is still split.
    if (text.IsMissing()) return {};
    const std::vector<std::string_view> parts = Text::Split(text, separator);
    // Copies the parts, since the views point into the caller's text.
    return {parts.begin(), parts.end()};
}

Ptr<ValueList> ConvertToListList(OptionalText text, std::string_view listSeparator,
                                 std::string_view itemSeparator) {
    if (IsNone(text)) return nullptr;
    auto lists = Make<ValueList>();
    for (std::string_view part : Text::Split(text, listSeparator)) {
        const auto numbers = ConvertToIntList(part, itemSeparator);
        // The place is made before the numbers are looked at, so a part without any still counts:
        // "1,2|-1|3" split at "|" and "," gives a list, an empty value and a list.
        lists->items.emplace_back();
        if (numbers)
            lists->items.back() = Make<ValueList>(std::vector<Value>(numbers->begin(), numbers->end()));
    }
    return lists;
}

Vector3 ConvertToVector3(std::string_view text) {
    const std::vector<std::string_view> parts = Text::Split(text, ",");
    // Parts after the third are ignored: "1,2,3,4" reads as 1, 2, 3.
    if (parts.size() < 3) throw Error("\"" + std::string(text) + "\" has no x, y and z");
    return {Text::Parse<float>(parts[0]), Text::Parse<float>(parts[1]), Text::Parse<float>(parts[2])};
}

// ---- Pairs: key and value, or a key alone -----------------------------------------------------------------

Ptr<XKeyValueVO> ConvertToMap(OptionalText text, std::string_view separator) {
    if (IsNone(text)) return nullptr;
    const std::vector<std::string_view> parts = Text::Split(text, separator);
    // A key alone gets the value 0: with ":" as separator "7:3" gives 7 and 3, "7" gives 7 and 0.
    return Make<XKeyValueVO>(Text::Parse<int>(parts[0]), parts.size() > 1 ? Text::Parse<int>(parts[1]) : 0);
}
Ptr<XKeyIntValueFloatVO> ConvertToMap_Ki_Vf(OptionalText text, std::string_view separator) {
    if (IsNone(text)) return nullptr;
    const std::vector<std::string_view> parts = Text::Split(text, separator);
    // The comparison serves as the index, 1 when there is a second part and otherwise 0. A key
    // alone is therefore its own value: "7" gives 7 and 7.0, not 0 as in ConvertToMap.
    return Make<XKeyIntValueFloatVO>(Text::Parse<int>(parts[0]), Text::Parse<float>(parts[parts.size() > 1]));
}
Ptr<XStrKeyValueVO> ConvertToStrMap(OptionalText text, std::string_view separator) {
    if (IsNone(text)) return nullptr;
    const std::vector<std::string_view> parts = Text::Split(text, separator);
    // A key alone gets an empty value. Both texts are copied, so the pair does not depend on the
    // cell.
    return Make<XStrKeyValueVO>(std::string(parts[0]), std::string(parts.size() > 1 ? parts[1] : ""));
}

Ptr<XDataList> ConvertToKVList(OptionalText text, std::string_view listSeparator,
                               std::string_view pairSeparator) {
    // A part that stands for nothing converts to null and is added as such, so items and parts
    // keep the same positions. A number that cannot be read in one pair ends the whole list with
    // an Error.
    return ToDataList(text, listSeparator,
                      [&](std::string_view part) { return ConvertToMap(part, pairSeparator); });
}
Ptr<XDataList> ConvertToKVList_KI_VF(OptionalText text, std::string_view listSeparator,
                                     std::string_view pairSeparator) {
    return ToDataList(text, listSeparator,
                      [&](std::string_view part) { return ConvertToMap_Ki_Vf(part, pairSeparator); });
}
Ptr<XDataList> ConvertToStrKVList(OptionalText text, std::string_view listSeparator,
                                  std::string_view pairSeparator) {
    // Keys and values stay text here, so no part can fail as a number.
    return ToDataList(text, listSeparator,
                      [&](std::string_view part) { return ConvertToStrMap(part, pairSeparator); });
}

}  // namespace

HALCYON_DESCRIBE(ConvertUtil) {
    // Scripts find the functions by the quoted names, so these must stay as spelled even if a C++
    // function is renamed.
    type.Method("ConvertToIntList", &ConvertToIntList)
        .Method("ConvertToFloatList", &ConvertToFloatList)
        .Method("ConvertToStrList", &ConvertToStrList)
        .Method("ConvertToArrary", &ConvertToArrary)
        .Method("ConvertToListList", &ConvertToListList)
        .Method("ConvertToVector3", &ConvertToVector3)
        .Method("ConvertToMap", &ConvertToMap)
        .Method("ConvertToMap_Ki_Vf", &ConvertToMap_Ki_Vf)
        .Method("ConvertToStrMap", &ConvertToStrMap)
        .Method("ConvertToKVList", &ConvertToKVList)
        .Method("ConvertToKVList_KI_VF", &ConvertToKVList_KI_VF)
        .Method("ConvertToStrKVList", &ConvertToStrKVList);
}

}  // namespace halcyon
