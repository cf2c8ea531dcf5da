#include "engine/object/ClassBuilder.h"
#include "engine/ui/Image.h"
#include "engine/ui/TextGraphic.h"
#include "framework/text/StrExt.h"
#include "framework/time/TimeCountDown.h"

namespace halcyon {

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

namespace {

Ref<TimeCountDown> Start(Component& shown, std::uint64_t end, const Callback<void(float)>& onStep) {
    Ref<TimeCountDown> countDown = shown.GetOrAddComponent<TimeCountDown>();
    countDown->OnStep(onStep);
    return countDown->StartCountDown(end);
}

Ref<TimeCountDown> StartFilling(Image& image, std::uint64_t end, float total) {
    return Start(image, end, {&image, [&image, total](float left) {
                                  image.SetFillAmount(total > 0 ? left / total : 0);
                              }});
}

}  // namespace

Ref<TimeCountDown> TimeCountDownUtil::StartTextTimeCountDown(TextGraphic& text, std::uint64_t end,
                                                             const std::string& format) {
    return Start(text, end,
                 {&text, [&text, format](float left) { text.SetText(StrExt::Format(format, left)); }});
}

Ref<TimeCountDown> TimeCountDownUtil::StartCdImgTimeCountDown(Image& image, std::uint64_t end) {
    return StartFilling(image, end, TimeCountDown::GetSecondsUntil(end));
}
Ref<TimeCountDown> TimeCountDownUtil::StartCdImgTimeCountDown(Image& image, std::uint64_t end,
                                                              int totalMilliseconds) {
    return StartFilling(image, end, float(totalMilliseconds) * 0.001f);
}

Ref<TimeCountDown> TimeCountDownUtil::StopTimeCountDown(Ref<Component> component) {
    Ref<TimeCountDown> countDown = component->GetComponent<TimeCountDown>();
    if (countDown) countDown->StopCountDown();
    return countDown;
}

HALCYON_DESCRIBE(TimeCountDownUtil) {
    type.Method("StartTextTimeCountDown", &TimeCountDownUtil::StartTextTimeCountDown)
        .Method("StartCdImgTimeCountDown",
                Overload<Image&, std::uint64_t>(&TimeCountDownUtil::StartCdImgTimeCountDown))
        .Method("StartCdImgTimeCountDown",
                Overload<Image&, std::uint64_t, int>(&TimeCountDownUtil::StartCdImgTimeCountDown))
        .Method("StopTimeCountDown", &TimeCountDownUtil::StopTimeCountDown);
}

}  // namespace halcyon
