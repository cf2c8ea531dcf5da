#pragma once

#include <array>
#include <string>
#include <string_view>

#include "engine/asset/Assets.h"
#include "engine/core/Error.h"
#include "engine/skeleton/SkeletonRenderer.h"

/// What the test scenes of the paper doll share. Clothes come in sets, counted from 1, of three pieces each.
namespace halcyon::SkinTrials {

constexpr std::string_view kAssetRoot = "SkeletonTest/";
constexpr std::array<std::string_view, 3> kPieces{"head", "lowerpart", "upperpart"};

std::string TwoDigits(int set);
std::string InSet(int set, std::string_view name);  ///< "gear07/head": of a skin, a region or a picture

/// Built in, below the asset root. A missing one is an Error.
template <class T>
Ptr<T> Load(const std::string& path) {
    const Ptr<T> asset = Assets::LoadBuiltIn<T>(std::string(kAssetRoot) + path);
    if (!asset) throw Error("Missing: the test asset " + path);
    return asset;
}
Ptr<Skin> NeedSkin(const SkeletonAsset& data, const std::string& name);

/// On a new object, at the origin of the parent, if there is one.
Ref<SkeletonRenderer> CreatSkeleton(const Ptr<SkeletonAsset>& data, std::string_view skin, bool isMirrored,
                                    Ref<Transform> parent);
void PlayAnim(SkeletonRenderer& figure, std::string_view name, bool loop);
/// Its skin becomes one texture. Without a look, it gets the standard material of skeletons.
void Repack(Skeleton& skeleton, const Ptr<Material>& look);

}  // namespace halcyon::SkinTrials
