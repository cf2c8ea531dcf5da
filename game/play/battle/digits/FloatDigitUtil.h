#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/asset/Curve.h"
#include "engine/asset/DataAsset.h"

namespace halcyon {

HALCYON_ENUM(FloatDigitType, Critical, Heal, Hurt, Sp, Damage, Cumulative, Exp, Special)
HALCYON_ENUM(FloatSpecialType, Miss, Immunity)
HALCYON_ENUM(FloatExpType, Base, Job, Home)

/// How numbers move, over their life from 0 to 1. Each list has a curve for each FloatDigitType.
class FloatDigitData final : public DataAsset {
    HALCYON_CLASS(FloatDigitData, DataAsset)
public:
    std::vector<Curve> JumpXCurve, JumpYCurve, JumpScaleCurve, JumpFadeCurve;
    float Duration = 1;  ///< seconds
};

/// The digit font has ten characters in a row for each kind of number, from "0" on.
class FloatDigitUtil {
    HALCYON_PLAIN(FloatDigitUtil)

    /// Without its sign. A kind that has no digits is an Error.
    static std::string ConvertToSpriteText(std::int64_t number, FloatDigitType type);
    static std::optional<std::string> GetSpecialSymbolsString(FloatSpecialType type);
    static void InitFloatDigit() {}  ///< scripts may call it; nothing needs preparing
};

}  // namespace halcyon
