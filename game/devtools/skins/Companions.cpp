/*
 * Holds three separate trials that share no state: a comparison of two skins by name, a figure
 * split for drawing, and an animation moved by hand. The last one stops the clock of its track on
 * the first frame and from then on sets the track time itself, so its OnFrame depends on what
 * OnFirstFrame has stored.
 */
#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "engine/skeleton/RenderSeparator.h"
#include "framework/modules/Need.h"
#include "game/devtools/skins/SkinTrials.h"

namespace halcyon {

class DebugAttachment {
    HALCYON_PLAIN(DebugAttachment)

    /// Logs how many attachments each skin has, and the names that only one of them has.
    static void PrintDiffrent(const Skin& a, const Skin& b) {
        // The list starts with the names of a. A name of b strikes out an equal one or else is
        // added: {x, y} against {y, z} leaves {x, z}.
        std::vector<std::string> unmatched;
        for (const Skin::Entry& entry : a.GetEntries())
            unmatched.push_back(entry.name);
        for (const Skin::Entry& entry : b.GetEntries()) {
            if (const auto found = std::ranges::find(unmatched, entry.name); found != unmatched.end())
                unmatched.erase(found);
            else
                unmatched.push_back(entry.name);
        }
        Log::Error(Text::From(a.GetEntries().size()));
        Log::Error(Text::From(b.GetEntries().size()));
        for (const std::string& name : unmatched)
            Log::Error(name);
        // Only names are compared, so skins can pass as equal here though their slots or
        // attachments differ.
        if (unmatched.empty()) Log::Error("一毛一样");
    }
};

HALCYON_DESCRIBE(DebugAttachment) {
    type.Method("PrintDiffrent", &DebugAttachment::PrintDiffrent);
}

/// Makes a skeleton that is drawn in two parts.
class SeperateTest final : public Component {
    HALCYON_CLASS(SeperateTest, Component)
public:
    Ptr<SkeletonAsset> dataAsset, dataAssetHair;
    bool useHiar = true;
    Ref<SkeletonRenderer> skeAnim;

protected:
    void OnFirstFrame() override {
        // Only the asset that useHiar selects has to be set. CreatSkeleton throws if it is null.
        skeAnim = SkinTrials::CreatSkeleton(useHiar ? dataAssetHair : dataAsset, "default", false, nullptr);
        // The text has to match the name of a slot in the data, as the figure is split there.
        skeAnim->SetSeparatorSlots({"--A"});
        skeAnim->GetOrAddComponent<RenderSeparator>();
    }
};

HALCYON_DESCRIBE(SeperateTest) {
    type.Setting("dataAsset", &SeperateTest::dataAsset)
        .Setting("dataAssetHair", &SeperateTest::dataAssetHair)
        .Setting("useHiar", &SeperateTest::useHiar)
        .Property("skeAnim", &SeperateTest::skeAnim);
}

/// Plays "attack" in thirty poses, with nothing in between.
class SkelAnimTest final : public Component {
    HALCYON_CLASS(SkelAnimTest, Component)
public:
    Ref<SkeletonRenderer> skeAnim;
    Ptr<TrackEntry> track;
    float frameDuration = 0, curTime = 0;
    int currentFrame = 0;

protected:
    void OnFirstFrame() override {
        track = Need(skeAnim.Get(), "skeAnim").GetTracks()->SetAnimation(0, "attack", true);
        // With a time scale of 0 the track does not move by itself, and SetTrackTime in OnFrame is
        // what moves it.
        track->timeScale = 0;
        // An animation of 1.5 seconds gives 0.05 seconds for each pose.
        frameDuration = track->GetDuration() / 30;
    }
    void OnFrame() override {
        curTime += float(Clock::Step());
        // Time gathers until it exceeds one pose. The figure is tested as well, since it may be
        // gone by now.
        if (!track || !skeAnim || curTime <= frameDuration) return;
        // The counter rises first, so the first pose set is at 0.05 in the example of 1.5 seconds,
        // not at 0. Once the time reaches the duration, the counter goes back to 0 and the round
        // starts again at 0.05.
        const float time = frameDuration * float(++currentFrame);
        track->SetTrackTime(time);
        // Applies the time just set without adding to it.
        skeAnim->Advance(0);
        if (time >= track->GetDuration()) currentFrame = 0;
        // The surplus is dropped, so a long frame moves on by one pose and does not skip several.
        curTime = 0;
    }
};

HALCYON_DESCRIBE(SkelAnimTest) {
    type.Setting("skeAnim", &SkelAnimTest::skeAnim)
        .ReadOnly("track", &SkelAnimTest::track)
        .ReadOnly("frameDuration", &SkelAnimTest::frameDuration)
        .ReadOnly("curTime", &SkelAnimTest::curTime)
        .ReadOnly("currentFrame", &SkelAnimTest::currentFrame);
}

}  // namespace halcyon
