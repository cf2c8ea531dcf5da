/*
 * Builds the names of sets and makes, animates and repacks the figures of the trials. A figure
 * comes from CreatSkeleton, after which PlayAnim and Repack can work on it. Missing data or skins
 * end in an Error that names them.
 */
#include "game/devtools/skins/SkinTrials.h"

#include "engine/core/Format.h"
#include "engine/scene/Transform.h"

namespace halcyon {

std::string SkinTrials::TwoDigits(int set) {
    // 7 gives "07", 15 stays "15", and a negative number gets no zero in front.
    return (set >= 0 && set < 10 ? "0" : "") + std::to_string(set);
}

std::string SkinTrials::InSet(int set, std::string_view name) {
    return Format("gear{0}/{1}", TwoDigits(set), name);
}

Ptr<Skin> SkinTrials::NeedSkin(const SkeletonAsset& data, const std::string& name) {
    const Ptr<Skin> skin = data.FindSkin(name);
    if (!skin) throw Error("Missing: the skin " + name);
    return skin;
}

Ref<SkeletonRenderer> SkinTrials::CreatSkeleton(const Ptr<SkeletonAsset>& data, std::string_view skin,
                                                bool isMirrored, Ref<Transform> parent) {
    // This is tested before the object is made, so that a failure leaves no empty object in the
    // scene.
    if (!data) throw Error("Missing: the data of a test skeleton");
    const Ref<SkeletonRenderer> figure = SceneObject::New("Skeleton")->AddComponent<SkeletonRenderer>();
    figure->GetTransform()->SetParent(parent, false);
    // The asset comes first, since the lines below work on the skeleton that it provides.
    figure->SetAsset(data);
    figure->GetSkeleton()->SetSkinNamed(skin);
    figure->GetSkeleton()->SetScaleX(isMirrored ? -1 : 1);
    return figure;
}

void SkinTrials::PlayAnim(SkeletonRenderer& figure, std::string_view name, bool loop) {
    const Ptr<TrackEntry> entry = figure.GetTracks()->SetAnimation(1, name, loop);
    entry->attachmentThreshold = 1;
    // Without a mix time the new animation takes over at once and does not blend with the last
    // one.
    entry->mixDuration = 0;
}

void SkinTrials::Repack(Skeleton& skeleton, const Ptr<Material>& look) {
    if (const Ptr<Skin> skin = skeleton.GetSkin()) skeleton.SetSkin(skin->Repack("Repacked skin", look));
}

}  // namespace halcyon
