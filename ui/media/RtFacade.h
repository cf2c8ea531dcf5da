#pragma once

#include "ui/media/RtCom.h"

namespace halcyon {

/// Keeps the rigs in a row far outside the world, each with a texture. Textures are used again and never
/// freed.
class RtFacade {
    HALCYON_PLAIN(RtFacade)

    static Ref<RtComBase> LoadRt(const std::string& path);  ///< an Error when that is no template of a rig
    static void UnLoadRt(Ref<RtComBase> rig);               ///< with its models
};

}  // namespace halcyon
