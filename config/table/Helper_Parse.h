#pragma once

#include <string_view>
#include <vector>

#include "engine/object/Type.h"

namespace halcyon {

/// Reads values of the setting tables. What cannot be read is logged and counts as 0, false or nothing.
class Helper_Parse {
    HALCYON_PLAIN(Helper_Parse)

    static int ToInt(std::string_view text) { return To<int>(text); }
    static float ToFloat(std::string_view text) { return To<float>(text); }
    static bool ToBool(std::string_view text) { return To<bool>(text); }
    static Vector3 ToVector3(std::string_view text, std::string_view separator);

    /// Items between "|", up to the first one that cannot be read. T: int, float, bool or std::string.
    template <class T>
    static std::vector<T> ToList(std::string_view text);

    /// By the number or the name of a member. One that the enumeration lacks is an Error.
    static int IntStrToEnum(const Type& enumeration, std::string_view text);
    static int StrToEnum(const Type& enumeration, std::string_view text);

private:
    template <class T>
    static T To(std::string_view text);
};

}  // namespace halcyon
