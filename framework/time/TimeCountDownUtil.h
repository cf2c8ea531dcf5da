#pragma once

#include "framework/time/TimeCountDown.h"

namespace halcyon {

class Image;
class TextGraphic;

/// Count-downs that show themselves. Each stands on the object that shows it, in the place of an older one.
/// Ends are milliseconds of the server's clock.
class TimeCountDownUtil {
    HALCYON_PLAIN(TimeCountDownUtil)

    /// The seconds that are left, in a format of StrExt.
    static Ref<TimeCountDown> StartTextTimeCountDown(TextGraphic& text, std::uint64_t end,
                                                     const std::string& format);
    /// The part of the total that is left, as the picture's fill amount. The total is what is left now, or
    /// the given one.
    static Ref<TimeCountDown> StartCdImgTimeCountDown(Image& image, std::uint64_t end);
    static Ref<TimeCountDown> StartCdImgTimeCountDown(Image& image, std::uint64_t end, int totalMilliseconds);

    /// Nothing when no count-down stands on the component's object.
    static Ref<TimeCountDown> StopTimeCountDown(Ref<Component> component);
};

}  // namespace halcyon
