#pragma once

namespace halcyon {

/// How a tween speeds up and slows down. Templates, tables and scripts know them by number.
enum class Ease {
    Default,  ///< QuadOut
    Linear,
    SineIn,
    SineOut,
    SineInOut,
    QuadIn,
    QuadOut,
    QuadInOut,
    CubicIn,
    CubicOut,
    CubicInOut,
    QuartIn,
    QuartOut,
    QuartInOut,
    QuintIn,
    QuintOut,
    QuintInOut,
    ExpoIn,
    ExpoOut,
    ExpoInOut,
    CircIn,
    CircOut,
    CircInOut,
    ElasticIn,
    ElasticOut,
    ElasticInOut,
    BackIn,
    BackOut,
    BackInOut,
    BounceIn,
    BounceOut,
    BounceInOut,
    Flash,  ///< there, back and there again; then the same growing, calming down, and both
    FlashIn,
    FlashOut,
    FlashInOut,
};

/// From 0 at the start to 1 at the end; some leave that range on the way. An unknown number is the default.
double Evaluate(Ease ease, double time);

}  // namespace halcyon
