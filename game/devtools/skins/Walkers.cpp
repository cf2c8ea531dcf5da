// Three ways to keep clothes: all in one skeleton, a skeleton for each set, or an atlas for each set.

#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"
#include "engine/skeleton/RenderSeparator.h"
#include "game/devtools/skins/SkinWalker.h"

namespace halcyon {

using namespace SkinTrials;

class ChangeSkin_AllClothes_OneDir final : public SkinWalker {
    HALCYON_CLASS(ChangeSkin_AllClothes_OneDir, SkinWalker)
public:
    void CreatSeprator() {
        // GetOrAdd makes repeated calls harmless, and also the second visit to a figure that two
        // slots share.
        for (const Ref<SkeletonRenderer>& figure : m_Dirs)
            if (figure) figure->GetOrAddComponent<RenderSeparator>();
    }
    void RandomChangeSkinPart() {}

protected:
    std::vector<Ptr<SkeletonAsset>> LoadDirections() override { return m_DirAssets; }
    void AddPiece(Skin& mix, const SkeletonAsset& own, int, std::string_view piece, int set) override {
        // The skeleton of each direction holds the skins of all sets, so own is enough and the
        // drawn direction is not needed. A missing skin throws.
        mix.Add(*NeedSkin(own, InSet(set, piece)));
    }

private:
    std::vector<Ptr<SkeletonAsset>> m_DirAssets;
    Ref<Button> m_ChangePartButton;  // scenes may name one; it does nothing
};

HALCYON_DESCRIBE(ChangeSkin_AllClothes_OneDir) {
    using Self = ChangeSkin_AllClothes_OneDir;
    type.Setting("m_DirAssets", &Self::m_DirAssets)
        .Setting("m_ChangePartSkinBtn", &Self::m_ChangePartButton)
        .Method("CreatSeprator", &Self::CreatSeprator)
        .Method("RandomChangeSkinPart", &Self::RandomChangeSkinPart);
}

/// Each set has files of its own for each drawn direction.
class SeparateSetsWalker : public SkinWalker {
    HALCYON_CLASS(SeparateSetsWalker, SkinWalker)
protected:
    // Direction 1, set 7 and "Atlas" give "5direction_Separate/LU/exp_lu07/chuxinzhe_lu_Atlas".
    // The folders stand in the order of the drawn directions, so drawn has to be from 0 to 4.
    static std::string PathOf(int drawn, int set, std::string_view kind) {
        constexpr std::string_view kFolders[kDrawn] = {"U", "LU", "L", "LD", "D"};
        return Format("5direction_Separate/{0}/exp_{1}{2}/chuxinzhe_{1}_{3}", kFolders[drawn],
                      Text::ToLower(kFolders[drawn]), TwoDigits(set), kind);
    }
    static Ptr<SkeletonAsset> LoadData(int drawn, int set) {
        return Load<SkeletonAsset>(PathOf(drawn, set, "SkeletonData"));
    }

    std::vector<Ptr<SkeletonAsset>> LoadDirections() override {
        std::vector<Ptr<SkeletonAsset>> directions;
        // The position in the list is the direction, and the walker needs all five. Load throws if
        // one is missing, so a shorter list is not returned.
        for (int drawn = 0; drawn < kDrawn; ++drawn)
            directions.push_back(LoadData(drawn, m_DefaultSet));
        // This comes after the loop, when the list already holds the new skeletons and so keeps
        // them referenced.
        Assets::UnloadUnreferenced();
        return directions;
    }
    // Slots 5, 6 and 7 show the figures of 3, 2 and 1 when these are shared, so with 0 and 4 each
    // figure is mixed once, without loading its pieces twice.
    bool IsMixed(int slot) const override { return slot == Front || slot >= Bottom; }

private:
    int m_DefaultSet = 1;
};

HALCYON_DESCRIBE(SeparateSetsWalker) {
    type.Setting("m_DefaultClothesIndex", &SeparateSetsWalker::m_DefaultSet);
}

class ChangeSkin_OneClothes_OneDir final : public SeparateSetsWalker {
    HALCYON_CLASS(ChangeSkin_OneClothes_OneDir, SeparateSetsWalker)
protected:
    void AddPiece(Skin& mix, const SkeletonAsset&, int drawn, std::string_view piece, int set) override {
        // The piece comes from the skeleton of its own set, not from the one worn. Both temporary
        // pointers live until the end of the statement, so the skin is still there while Add reads
        // it.
        mix.Add(*NeedSkin(*LoadData(drawn, set), InSet(set, piece)));
    }
};

HALCYON_DESCRIBE(ChangeSkin_OneClothes_OneDir) {}

class ChangeSkin_OneSkeWithDiffAtlas final : public SeparateSetsWalker {
    HALCYON_CLASS(ChangeSkin_OneSkeWithDiffAtlas, SeparateSetsWalker)
protected:
    std::string GetMixName() const override { return "new Skin"; }
    void AddPiece(Skin& mix, const SkeletonAsset& own, int drawn, std::string_view piece, int set) override {
        const Ptr<SkeletonAtlas> atlas = Load<SkeletonAtlas>(PathOf(drawn, set, "Atlas"));
        // The shapes come from set 1 of the worn skeleton, whichever set is asked for. The atlas
        // gives only the pictures.
        const Ptr<Skin> pattern = NeedSkin(own, InSet(1, piece));
        // For set 7 the entry "hair" looks for the region "gear07/hair". The copy goes in under
        // the slot and name of the pattern, while an entry without a region is left out of the
        // mix.
        for (const Skin::Entry& entry : pattern->GetEntries())
            if (const Ptr<AttachmentImage> region = atlas->FindRegion(InSet(set, entry.name)))
                mix.Set(entry.slot, entry.name, entry.attachment->CopyWith(region));
    }
};

HALCYON_DESCRIBE(ChangeSkin_OneSkeWithDiffAtlas) {}

}  // namespace halcyon
