/*
 * Turns the numbers that float up in battle into text for the digit font, in which each kind of
 * number has its own run of ten characters, and registers the types for scripts.
 */
#include "game/play/battle/digits/FloatDigitUtil.h"

#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

std::string FloatDigitUtil::ConvertToSpriteText(std::int64_t number, FloatDigitType type) {
    if (type > FloatDigitType::Cumulative) throw Error("This kind of floating number has no digits");
    // Negating in unsigned arithmetic keeps even the lowest 64-bit value from overflowing.
    std::string text = std::to_string(number < 0 ? 0 - std::uint64_t(number) : std::uint64_t(number));
    // Heal is kind 1, so "47" moves ten characters on: '4' becomes '>' and '7' becomes 'A'.
    for (char& digit : text)
        digit = char(digit + 10 * int(type));
    return text;
}

std::optional<std::string> FloatDigitUtil::GetSpecialSymbolsString(FloatSpecialType type) {
    if (type == FloatSpecialType::Miss) return "m";
    return std::nullopt;
}

HALCYON_DESCRIBE(FloatDigitData) {
    type.Setting("JumpXCurve", &FloatDigitData::JumpXCurve)
        .Setting("JumpYCurve", &FloatDigitData::JumpYCurve)
        .Setting("JumpScaleCurve", &FloatDigitData::JumpScaleCurve)
        .Setting("JumpFadeCurve", &FloatDigitData::JumpFadeCurve)
        .Setting("Duration", &FloatDigitData::Duration);
}

HALCYON_DESCRIBE(FloatDigitUtil) {
    type.Method("ConvertToSpriteText", &ConvertToSpriteText)
        .Method("GetSpecialSymbolsString", &GetSpecialSymbolsString)
        .Method("InitFloatDigit", &InitFloatDigit);
}

}  // namespace halcyon
