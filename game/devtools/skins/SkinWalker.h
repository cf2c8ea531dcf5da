#pragma once

#include <vector>

#include "engine/controls/Button.h"
#include "engine/controls/Toggle.h"
#include "game/devtools/skins/SkinTrials.h"

namespace halcyon {

/// A figure that walks in eight directions, on foot or mounted, in clothes mixed at random. Its kinds differ
/// in where skeletons and pieces come from.
///
/// It has a slot for each direction. Five are drawn; 5, 6 and 7 mirror 3, 2 and 1, with skeletons of their
/// own ("eight assets") or with the very same ones.
class SkinWalker : public Component {
    HALCYON_CLASS(SkinWalker, Component)
public:
    enum FacingDir { Front, FrontLeft, Left, BottomLeft, Bottom, BottomRight, Right, FrontRight };
    static constexpr int kSlots = 8, kDrawn = 5;

    void ChangeDir(int direction);
    void RandomMixSkin();
    void OnDoneBtnClick();  ///< repacks
    void OnMountValueChanged(bool isOn);

protected:
    /// The drawn direction that a slot shows.
    static int DrawnOf(int slot) { return slot < kDrawn ? slot : kSlots - slot; }

    virtual std::vector<Ptr<SkeletonAsset>> LoadDirections() = 0;  ///< fewer than five: there is no figure
    virtual bool IsMixed(int slot) const { return true; }
    virtual std::string GetMixName() const { return "TempSkin"; }
    virtual void AddPiece(Skin& mix, const SkeletonAsset& own, int drawn, std::string_view piece,
                          int set) = 0;

    void OnCreated() override;
    void OnFirstFrame() override;
    void OnFrame() override;

    using Figures = std::vector<Ref<SkeletonRenderer>>;
    Figures m_Dirs;  ///< by slot, or none

private:
    bool SharesFigure(int slot) const { return slot >= kDrawn && !m_UsesEightAssets; }
    Figures MakeFigures(const std::vector<Ptr<SkeletonAsset>>& drawn, std::string_view skin, bool mirrors);
    void BindMount();
    void Show(SkeletonRenderer& figure, bool isShown) const;
    Ref<SkeletonRenderer> GetCurrent() const;

    Ref<Button> m_MixButton, m_DoneButton;
    Ref<Toggle> m_SetActiveToggle, m_AutoSkinToggle, m_AutoDirToggle, m_MountToggle, m_EightAssetToggle;
    std::vector<Ptr<SkeletonAsset>> m_MountAssets;

    Figures m_Mounts;  // by slot, or none yet
    int m_CurrentDir = Bottom;
    int m_SetCount = 15;  // that the content has
    bool m_UsesEightAssets = false, m_IsOnMount = false, m_UsedSetActive = false;
    float m_UntilMix = 1, m_UntilTurn = 1, m_Speed = 1;
};

}  // namespace halcyon
