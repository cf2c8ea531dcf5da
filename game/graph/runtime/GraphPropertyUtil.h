#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/Math.h"
#include "engine/object/Type.h"

namespace halcyon {

/// Reads the texts of properties. One that cannot be read is logged, and counts as zero.
class GraphPropertyUtil {
    HALCYON_PLAIN(GraphPropertyUtil)

    static float ConvertToFloat(std::string_view text);
    static int ConvertToInt(std::string_view text);
    static std::uint64_t ConvertToULong(std::string_view text);
    static bool ConvertToBool(std::string_view text);
    static Vector3 ConvertToVector3(std::string_view text);  ///< "x,y,z"
    static Vector2 ConvertToVector2(std::string_view text);  ///< x and z of the same

    // By the type of the field.
    static void Read(std::string_view text, float& field) { field = ConvertToFloat(text); }
    static void Read(std::string_view text, int& field) { field = ConvertToInt(text); }
    static void Read(std::string_view text, std::uint64_t& field) { field = ConvertToULong(text); }
    static void Read(std::string_view text, bool& field) { field = ConvertToBool(text); }
    static void Read(std::string_view text, Vector3& field) { field = ConvertToVector3(text); }
    static void Read(std::string_view text, Vector2& field) { field = ConvertToVector2(text); }
    static void Read(std::string_view text, std::string& field) { field = text; }
};

}  // namespace halcyon
