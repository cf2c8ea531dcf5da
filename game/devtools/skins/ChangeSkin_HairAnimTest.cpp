/*
 * Makes one figure on the first frame and, at a click, rebuilds its head from single pictures.
 * ChangeSkinSuper picks a set, FillSkinAttachment2 goes through the slots and gives each a picture
 * or empties it, and Repack then turns the worn skin into one texture. The slots of the skeleton
 * and the skin it wears are changed side by side, and the next click starts from the repacked
 * skin. FillSkinAttachment is a separate way that takes regions of an atlas and changes the slots
 * only.
 */
#include <algorithm>

#include "engine/controls/Button.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "framework/modules/Need.h"
#include "game/devtools/skins/SkinTrials.h"

namespace halcyon {

using namespace SkinTrials;

/// One walking figure, whose head is made anew from loose pictures. The rest of it is then taken away.
class ChangeSkin_HairAnimTest final : public Component {
    HALCYON_CLASS(ChangeSkin_HairAnimTest, Component)
public:
    void ChangeSkinSuper();
    void RepackSkin() { Repack(GetSkeleton(), nullptr); }
    void FillSkinAttachment2(const Skin& head, int set);
    /// Every slot, from an atlas.
    void FillSkinAttachment(Skeleton& skeleton, SkeletonAtlas& atlas, int set);

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    // m_Figure is null until the first frame, so a call that comes earlier is caught by Need and
    // does not follow a null pointer.
    Skeleton& GetSkeleton() { return *Need(m_Figure.Get(), "the test's skeleton").GetSkeleton(); }

    Ref<Button> m_MixButton, m_DoneButton;
    Ptr<SkeletonAsset> m_Data;
    int m_DefaultSet = 1, m_FirstLooseSet = 15, m_SetCount = 16;
    Ref<SkeletonRenderer> m_Figure;
};

void ChangeSkin_HairAnimTest::OnCreated() {
    if (m_MixButton) m_MixButton->Clicked.Add({this, &ChangeSkin_HairAnimTest::ChangeSkinSuper});
    if (m_DoneButton) m_DoneButton->Clicked.Add({this, &ChangeSkin_HairAnimTest::RepackSkin});
}

void ChangeSkin_HairAnimTest::OnFirstFrame() {
    m_Figure = CreatSkeleton(m_Data, InSet(m_DefaultSet, "all"), false, GetTransform());
    PlayAnim(*m_Figure, "walk", true);
}

void ChangeSkin_HairAnimTest::ChangeSkinSuper() {
    // The 1 lets m_SetCount itself be drawn: by default the set is 15 or 16.
    const int set = Random::Shared().Int(m_FirstLooseSet, m_SetCount + 1);
    // A missing skin throws here, before a slot is changed. The pointer that NeedSkin returns
    // lives until the end of this statement, so the reference to the skin holds throughout the
    // call.
    FillSkinAttachment2(*NeedSkin(*GetSkeleton().GetAsset(), InSet(set, "head")), set);
    RepackSkin();
}

void ChangeSkin_HairAnimTest::FillSkinAttachment2(const Skin& head, int set) {
    Skeleton& skeleton = GetSkeleton();
    Skin& worn = Need(skeleton.GetSkin().Get(), "the skeleton's skin");
    for (int slot = 0; slot < skeleton.GetSlotCount(); ++slot) {
        const std::string& slotName = skeleton.GetAsset()->GetSlots()[slot].name;
        // "a/b/hair" gives "hair". Without a slash, rfind returns npos, and npos + 1 wraps to 0,
        // which keeps the whole name.
        const std::string part = slotName.substr(slotName.rfind('/') + 1);
        // It is enough that the name of the slot contains that of the entry: "a/hair" matches
        // "hair".
        const auto isNamed = [&](const Skin::Entry& entry) {
            return slotName.find(entry.name) != slotName.npos;
        };
        if (std::ranges::none_of(head.GetEntries(), isNamed)) {
            skeleton.SetAttachment(slot, nullptr);
            worn.Remove(slot, part);
            continue;
        }

        // Set 15 and the part "hair" give "SkeletonTest/Sprites/gear15/hair".
        const std::string path = std::string(kAssetRoot) + "Sprites/" + InSet(set, part);
        const Ptr<Sprite> picture = Assets::LoadBuiltIn<Sprite>(path);
        if (!picture) Log::Write(LogKind::Line, path);
        const Attachment* pattern = head.Find(slot, part);
        if (!pattern) {
            Log::Write(LogKind::Line, slotName);
            // The head may have no entry under this exact slot and part, since the test above is
            // looser. What the slot shows now then serves as the pattern.
            pattern = skeleton.GetAttachment(slot);
        }
        if (!pattern) Log::Write(LogKind::Line, "really null!");
        // The test comes after both searches, so one pass logs a missing picture as well as a
        // missing pattern. The slot keeps what it has.
        if (!pattern || !picture) continue;

        // The copy is made before the slot is changed, because the pattern may be the very
        // attachment that the slot gives up on the next line.
        const Ptr<Attachment> made = pattern->CopyWith(AttachmentImage::FromSprite(picture));
        skeleton.SetAttachment(slot, made);
        worn.Set(slot, slotName, made);
    }
}

void ChangeSkin_HairAnimTest::FillSkinAttachment(Skeleton& skeleton, SkeletonAtlas& atlas, int set) {
    for (int slot = 0; slot < skeleton.GetSlotCount(); ++slot) {
        const std::string& slotName = skeleton.GetAsset()->GetSlots()[slot].name;
        // A slot whose name contains "gear" is looked up as it stands. With set 3, "hair" becomes
        // "gear03/hair".
        const std::string name = slotName.find("gear") != slotName.npos ? slotName : InSet(set, slotName);
        const Ptr<AttachmentImage> region = atlas.FindRegion(name);
        const Ptr<Attachment> shown = skeleton.GetAttachment(slot);
        // An empty slot has no shape to copy, so a new attachment with the name of the region
        // stands in. A region that the atlas lacks empties the slot.
        const Ptr<Attachment> pattern = shown ? shown : Make<Attachment>(name);
        skeleton.SetAttachment(slot, region ? pattern->CopyWith(region) : nullptr);
    }
}

HALCYON_DESCRIBE(ChangeSkin_HairAnimTest) {
    using Self = ChangeSkin_HairAnimTest;
    type.Setting("m_MixSkinBtn", &Self::m_MixButton)
        .Setting("m_DoneBtn", &Self::m_DoneButton)
        .Setting("m_DefaultDataAsset", &Self::m_Data)
        .Setting("m_DefaultIndex", &Self::m_DefaultSet)
        .Setting("m_FirstLooseSet", &Self::m_FirstLooseSet)
        .Setting("m_SetCount", &Self::m_SetCount)
        .ReadOnly("m_CurrentSkeleton", &Self::m_Figure)
        .Method("ChangeSkinSuper", &Self::ChangeSkinSuper)
        .Method("RepackSkin", &Self::RepackSkin)
        .Method("FillSkinAttachment2", &Self::FillSkinAttachment2)
        .Method("FillSkinAttachment", &Self::FillSkinAttachment);
}

}  // namespace halcyon
