#pragma once

#include "engine/render/Material.h"

/// The two shaders of skeletons. Both blend with premultiplied alpha and know `_MainTex` (with the keyword
/// PREMULTIPLIED when it is so already), `_Color` (tint), `_AddColor` (flash), `_Alpha`, and `_BlendTex`,
/// which is laid over the picture by `_BlendAmount`: texel on texel, and mirrored where it ends, as parts may
/// lie anywhere in their texture.
namespace halcyon::SkeletonShaders {

/// For live skeletons.
constexpr const char* kLive = "Skeleton";
/// Takes each vertex from `_AnimMap`: in the column of its number, x, y, its colour as one number of 24 bits,
/// and its alpha. `_AnimParams` is (first row, frames, rate, 0), `_PlayParams` (start time, frame at which it
/// is paused or -1, 1 to loop, 0). Models are one draw if only these two, `_Color` and `_AddColor` differ.
constexpr const char* kBaked = "BakedSkeleton";

/// A copy of `look`, or else a new material of the live shader, that shows the texture.
Ptr<Material> MaterialFor(const Ptr<Texture>& texture, const Ptr<Material>& look);

}  // namespace halcyon::SkeletonShaders
