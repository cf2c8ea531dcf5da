/*
 * Turns the text of one cell into a typed value. Parse<T> hands the text to Parser<T>, and the
 * Parser of a list splits the text and gives each item to the Parser of the item's type, so a
 * matrix is read by the same code twice with another separator. DescribeList registers the reader
 * of each list type for scripts together with an empty list of that type.
 */
#include "config/table/ConfigUtil.h"

#include "config/table/ScriptRows.h"
#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "framework/text/OptionalText.h"

namespace halcyon {
namespace {

constexpr std::string_view kNone = "-1";

template <class T>
struct Parser {
    static T Read(std::string_view text) { return Text::Parse<T>(text); }
};
template <>
struct Parser<std::string> {
    static std::string Read(std::string_view text) { return std::string(text); }
};

template <>
struct Parser<std::optional<IdCount>> {
    // "5:10" gives id 5 and count 10. "-1", "5" and "5:10:2" give none without an Error; only a
    // field that is no number throws.
    static std::optional<IdCount> Read(std::string_view text) {
        const auto fields = Text::Split(text, ":");
        if (text == kNone || fields.size() != 2) return {};
        return IdCount{Text::Parse<int>(fields[0]), Text::Parse<int>(fields[1])};
    }
};

template <>
struct Parser<Vector3> {
    // "-1" gives a default vector. Fields after the third are ignored, so "1,2,3,4" reads as 1, 2,
    // 3.
    static Vector3 Read(std::string_view text) {
        if (text == kNone) return {};
        const auto fields = Text::Split(text, ",");
        if (fields.size() < 3) throw Error("\"" + std::string(text) + "\" is not a vector of three numbers");
        return {Text::Parse<float>(fields[0]), Text::Parse<float>(fields[1]), Text::Parse<float>(fields[2])};
    }
};

template <class T, char Separator>
struct Parser<CellList<T, Separator>> {
    // For a MatrixInt, "-1|2,3" is split at "|" first and gives the rows {-1} and {2, 3}. In a
    // ListPairInt the "-1" of "-1|2:3" becomes an empty pair instead, as its separator is ':'.
    static CellList<T, Separator> Read(std::string_view text) {
        if (text == kNone && Separator != ',') return {};  // the row of a matrix may well hold one -1
        // Split takes a view, and a template argument has no address to point one at, hence the
        // named copy.
        constexpr char separator = Separator;
        std::vector<T> items;
        for (std::string_view item : Text::Split(text, {&separator, 1}))
            items.push_back(Parser<T>::Read(item));
        return CellList<T, Separator>(std::move(items));
    }
};

template <class T>
void DescribeList(ClassBuilder<ConfigUtil>& type, const char* parser, const char* empty) {
    type.Method(parser, &ConfigUtil::Parse<T>).Property(empty, [] { return T(); });
}

}  // namespace

template <class T>
T ConfigUtil::Parse(std::string_view text) {
    return Parser<T>::Read(text);
}
// KVClientCTable::Get calls Parse from a header, where its body is not visible. The types below
// are instantiated by DescribeList and the method pointers, these two only here.
template int ConfigUtil::Parse(std::string_view);
template float ConfigUtil::Parse(std::string_view);

void ThrowOutsideCell(std::size_t index, std::size_t size) {
    throw Error("Item " + Text::From(index) + " of a cell that has " + Text::From(size));
}

HALCYON_DESCRIBE_PLAIN(IdCount) {
    type.Constructor<>()
        .Constructor<int, int>()
        .Property("id", &IdCount::id)
        .Property("count", &IdCount::count);
}

HALCYON_DESCRIBE(ConfigUtil) {
    DescribeList<ListInt>(type, "ParseListInt", "emptyListInt");
    DescribeList<ListIdCount>(type, "ParseListIdCount", "emptyListIdCount");
    DescribeList<ListString>(type, "ParseListString", "emptyListString");
    DescribeList<MatrixInt>(type, "ParseMatrixInt", "emptyMatrixInt");
    DescribeList<MatrixString>(type, "ParseMatrixString", "emptyMatrixString");
    DescribeList<PairInt>(type, "ParsePairInt", "emptyPairInt");
    DescribeList<ListPairInt>(type, "ParseListPairInt", "emptyListPairInt");
    DescribeList<ListFloat>(type, "ParseListFloat", "emptyListFloat");
    DescribeList<MatrixFloat>(type, "ParseMatrixFloat", "emptyMatrixFloat");
    type.Method("ParseIdCount", &ConfigUtil::Parse<std::optional<IdCount>>)
        .Method("ParseVector3", &ConfigUtil::Parse<Vector3>);
}

HALCYON_DESCRIBE(TableUtil) {
    type.Method("isEmptyString", [](OptionalText text) { return TableUtil::isEmptyString(text); });
}

}  // namespace halcyon
