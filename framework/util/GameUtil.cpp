/*
 * Offers scripts a mixed set of helpers: progress texts, layout, hashing, bytes and application
 * control. Apart from the progress text, the work is handed on to the engine or to the value
 * serializer.
 */
#include "framework/util/GameUtil.h"

#include <cmath>

#include "engine/app/Application.h"
#include "engine/core/Digest.h"
#include "engine/layout/Layout.h"
#include "engine/object/ClassBuilder.h"
#include "engine/platform/Device.h"
#include "framework/text/OptionalText.h"
#include "framework/text/StrExt.h"
#include "framework/util/ValueBytes.h"

namespace halcyon {

std::string GameUtil::GetProgressValueStr(double thousandths) {
    const double percent = thousandths / 1000;
    // Whole percentages lose their decimals: 45000 gives "45%". The bound keeps the cast within
    // the range of 64 bits, beyond which its result would be undefined.
    if (std::abs(percent) < 1e18 && std::fmod(thousandths, 1000) < 0.01)
        return StrExt::Format("{0}%", std::int64_t(percent));
    // A multiple of 100 needs just one decimal, so 45500 becomes "45.5%", while 45670 keeps two
    // and becomes "45.67%".
    return StrExt::Format(std::fmod(thousandths, 100) < 0.001 ? "{0:.0}%" : "{0:.00}%", percent);
}

HALCYON_DESCRIBE(GameUtil) {
    type.Method("getJobBranch", &GameUtil::getJobBranch)
        .Method("GetProgressValueStr", &GameUtil::GetProgressValueStr)
        .Method("ObjectIsNull", [](const Value& object) { return object.IsNothing(); })
        .Method("ForceRebuildLayoutImmediate", &Layout::RebuildNow)
        .Method("ComputeSha256Hash",
                [](std::string_view text) { return Digest::Of(DigestKind::Sha256, text); })
        .Method("StringToBytes", [](OptionalText text) { return Bytes{std::string(text)}; })
        .Method("BytesToString", [](OptionalText bytes) { return std::string(bytes); })
        .Method("ObjToBytes", [](ScriptStack& stack) { stack.PushText(ToValueBytes(stack, 0)); })
        .Method("BytesToObject", [](ScriptStack& stack) { PushValueBytes(stack, stack.ReadText(0)); })
        .Method("OpenURL", &Device::OpenAddress)
        .Method("QuitGame", [] { Application::Quit(); });
}

}  // namespace halcyon
