#pragma once

#include "framework/modules/Forwarding.h"
#include "game/stage/settings/SettingModule.h"

namespace halcyon {

/// The way to the SettingModule. Before that exists, settings are zero and all else does nothing.
///
///     SettingFacade::Get<&SettingModule::OtherPlayerPetState>()
class SettingFacade {
    HALCYON_PLAIN(SettingFacade)

    template <auto setting>
    static constexpr auto Get = kOfModule<&SettingModule::Get<setting>>;
    template <auto setting>
    static constexpr auto Set = kOfModule<&SettingModule::Set<setting>>;
    template <auto setting>
    static constexpr auto Watch = kOfModule<&SettingModule::Watch<setting>>;
    template <auto setting>
    static constexpr auto Unwatch = kOfModule<&SettingModule::Unwatch<setting>>;
};

}  // namespace halcyon
