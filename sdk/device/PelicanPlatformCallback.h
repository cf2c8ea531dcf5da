#pragma once

#include "engine/scene/Component.h"

namespace halcyon::pelican {

/// The SDK's ear: it hears native code and the application's notices.
class PelicanPlatformCallback final : public Component {
    HALCYON_CLASS(PelicanPlatformCallback, Component)
public:
    static Ref<PelicanPlatformCallback> InitCallback();  ///< finds or makes the one there is

    /// Every member of the JSON object becomes an attribute of all later analytics records.
    void OnGetUGInfo(const std::string& ugInfo);

private:
    void OnFocused(bool isFocused) override;
    void OnQuit() override;
};

}  // namespace halcyon::pelican
