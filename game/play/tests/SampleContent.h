#pragma once

#include "assets/facade/EngineResource.h"
#include "engine/asset/Assets.h"
#include "engine/platform/Files.h"
#include "engine/platform/tests/TemporaryFolder.h"
#include "framework/constants/VersionConfig.h"

namespace halcyon::test {

/// From now on the game finds the packed sample of this build.
inline void OpenSampleContent() {
    static const TemporaryFolder data;
    Folders folders = Folders::Get();
    folders.persistentData = data.path;
    folders.streamingAssets = HALCYON_BUILD "/content";
    Folders::Set(folders);
    VersionConfig::Load(HALCYON_BUILD "/settings.json");
    Assets::OpenBuiltIn(HALCYON_BUILD "/halcyon.builtin");
    EngineResource::SetInstance(Make<CustomEngineResource>());
}

}  // namespace halcyon::test
