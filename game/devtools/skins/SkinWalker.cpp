/*
 * Drives the figure of all walkers. The first frame asks the kind for its skeletons, fills the
 * slots, binds the mounts and ends in ChangeDir, which shows one slot and starts its animation.
 * Later the controls and OnFrame lead to ChangeDir or to RandomMixSkin, which builds skins from
 * what the kind adds in AddPiece. m_Dirs and m_Mounts are indexed by slot, and two slots may hold
 * the same figure, so work that must happen once for each figure has to skip the shared slots. An
 * empty list means that there are no figures.
 */
#include "game/devtools/skins/SkinWalker.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"
#include "engine/skeleton/BoneFollower.h"
#include "framework/modules/Need.h"

namespace halcyon {
namespace {

using namespace SkinTrials;

// The order follows FacingDir, as m_CurrentDir is the index. Diagonal steps are about 1.41 long
// and the straight ones 1, so a diagonal walk covers more ground.
constexpr Vector3 kSteps[SkinWalker::kSlots] = {{0, 0, 1},  {-1, 0, 1}, {-1, 0, 0}, {-1, 0, -1},
                                                {0, 0, -1}, {1, 0, -1}, {1, 0, 0},  {1, 0, 1}};

// A toggle that the scene does not set counts as off.
bool IsOn(const Ref<Toggle>& toggle) {
    return toggle && toggle->IsOn();
}

/// True about once a second.
bool CountDown(float& secondsLeft) {
    secondsLeft -= float(Clock::Step());
    if (secondsLeft >= 0) return false;
    // Time beyond the second is dropped, so a frame of three seconds gives one true and not three.
    secondsLeft = 1;
    return true;
}

/// Scripts may have destroyed it.
SkeletonRenderer& Alive(const Ref<SkeletonRenderer>& figure) {
    return Need(figure.Get(), "a skeleton of the walker");
}

// The follower hangs below the rider and the mount below the follower. The mount thus keeps to the
// bone and also takes on the scale of the rider, which Show relies on.
void BindFollower(SkeletonRenderer& rider, std::string bone, SkeletonRenderer& mount) {
    const Ref<BoneFollower> follower = SceneObject::New("follower")->AddComponent<BoneFollower>();
    follower->SetSkeleton(&rider);
    follower->SetBoneName(std::move(bone));
    follower->GetTransform()->SetParent(rider.GetTransform(), false);
    mount.GetTransform()->SetParent(follower->GetTransform(), false);
}

}  // namespace

void SkinWalker::OnCreated() {
    if (m_MixButton) m_MixButton->Clicked.Add({this, &SkinWalker::RandomMixSkin});
    if (m_DoneButton) m_DoneButton->Clicked.Add({this, &SkinWalker::OnDoneBtnClick});
    if (m_MountToggle) m_MountToggle->ValueChanged.Add({this, &SkinWalker::OnMountValueChanged});
}

void SkinWalker::OnFirstFrame() {
    // The toggles are read before the figures are made: MakeFigures needs to know whether slots
    // share a figure, and BindMount whether there is a mount at all.
    m_UsedSetActive = IsOn(m_SetActiveToggle);
    m_IsOnMount = IsOn(m_MountToggle);
    m_UsesEightAssets = IsOn(m_EightAssetToggle);
    if (m_EightAssetToggle) m_EightAssetToggle->SetEnabled(false);  // the choice holds for this scene
    m_Dirs = MakeFigures(LoadDirections(), InSet(1, "all"), true);
    BindMount();
    // This comes last, since it hides the other figures and picks "ride" only if the mounts exist.
    ChangeDir(m_CurrentDir);
}

SkinWalker::Figures SkinWalker::MakeFigures(const std::vector<Ptr<SkeletonAsset>>& drawn,
                                            std::string_view skin, bool mirrors) {
    if (drawn.size() < kDrawn) return {};
    Figures figures(kSlots);
    // The slots are filled in rising order, so a shared slot finds its figure made: slot 6 takes
    // that of 8 - 6 = 2. Slots 5 to 7 are mirrored here only if they have figures of their own.
    for (int slot = 0; slot < kSlots; ++slot)
        figures[slot] = SharesFigure(slot) ? figures[DrawnOf(slot)]
                                           : CreatSkeleton(drawn[DrawnOf(slot)], skin,
                                                           mirrors && slot >= kDrawn, GetTransform());
    return figures;
}

void SkinWalker::BindMount() {
    // Mounts are made once, when first needed, and are only shown or hidden after that. Before the
    // first frame there are no riders, and nothing happens.
    if (!m_IsOnMount || !m_Mounts.empty() || m_Dirs.empty()) return;
    m_Mounts = MakeFigures(m_MountAssets, "default", false);
    for (int slot = 0; slot < std::ssize(m_Mounts); ++slot) {
        // The mount of a shared slot is already bound through its drawn slot. Binding it again
        // would hang it on a second follower.
        if (SharesFigure(slot)) continue;
        m_Mounts[slot]->SetSortingOrder(-1);  // behind its rider
        BindFollower(Alive(m_Dirs[slot]), "root", *m_Mounts[slot]);
    }
}

void SkinWalker::OnMountValueChanged(bool isOn) {
    m_IsOnMount = isOn;
    BindMount();
    // The follower is switched, not the mount. Shared mounts come up twice, with the same result.
    for (const Ref<SkeletonRenderer>& mount : m_Mounts)
        if (const Ref<Transform> follower = Alive(mount).GetTransform()->GetParent())
            follower->GetObject()->SetActive(isOn);
}

/// The two ways to hide a figure, whose costs the scene compares.
void SkinWalker::Show(SkeletonRenderer& figure, bool isShown) const {
    const bool usesSetActive = IsOn(m_SetActiveToggle);
    // In the way without SetActive the object stays active even when hidden, which also brings
    // back one that the other way had switched off.
    figure.GetObject()->SetActive(isShown || !usesSetActive);
    if (usesSetActive) return;
    figure.SetEnabled(isShown);
    // Disabling the renderer hides the rider alone. The scale of 0 passes down to the mount below
    // it and hides that too.
    figure.GetTransform()->SetLocalScale(isShown ? Vector3(1, 1, 1) : Vector3());
}

void SkinWalker::ChangeDir(int direction) {
    // Throwing before the number is stored keeps m_CurrentDir a valid index for the steps and the
    // figures.
    if (direction < 0 || direction >= kSlots) throw Error("A direction is a number from 0 to 7");
    // Stored even without figures, so a direction chosen before the first frame is the one that
    // OnFirstFrame shows.
    m_CurrentDir = direction;
    if (m_Dirs.empty()) return;
    SkeletonRenderer& shown = Alive(m_Dirs[direction]);
    // Figures are compared, not slots. With shared figures, slots 3 and 5 hold the same one, and a
    // comparison by slot would hide it again right after showing it.
    for (const Ref<SkeletonRenderer>& figure : m_Dirs)
        Show(Alive(figure), figure.Get() == &shown);
    // A shared figure has to be turned at each change: directions 1 to 3 get 1, the others -1,
    // with 0 and 4 among them. Figures of their own were turned when they were made.
    if (!m_UsesEightAssets) shown.GetSkeleton()->SetScaleX(direction > Front && direction < Bottom ? 1 : -1);

    // With the toggle on but too few mount assets there are no mounts, and the figure walks.
    const bool rides = m_IsOnMount && !m_Mounts.empty();
    if (rides) PlayAnim(Alive(m_Mounts[direction]), "ride", true);
    PlayAnim(shown, rides ? "ride" : "walk", true);
}

void SkinWalker::OnFrame() {
    // With SetActive in use, Show returns before it touches the renderer or the scale. A figure
    // hidden the other way would then stay unseen even when active, so both are put back when the
    // toggle changes.
    if (IsOn(m_SetActiveToggle) != m_UsedSetActive) {
        m_UsedSetActive = !m_UsedSetActive;
        for (const Ref<SkeletonRenderer>& figure : m_Dirs) {
            Alive(figure).SetEnabled(true);
            figure->GetTransform()->SetLocalScale({1, 1, 1});
        }
    }
    // The countdown stands behind the toggle, so it rests while the toggle is off and goes on from
    // where it stopped.
    if (IsOn(m_AutoSkinToggle) && CountDown(m_UntilMix)) RandomMixSkin();
    if (!IsOn(m_AutoDirToggle)) return;
    // This relies on Int leaving out its upper bound, since ChangeDir throws at 8. The turn comes
    // before the step, which thus already goes the new way.
    if (CountDown(m_UntilTurn)) ChangeDir(Random::Shared().Int(0, kSlots));
    GetTransform()->Translate(kSteps[m_CurrentDir] * (m_Speed * float(Clock::Step())), true);
}

void SkinWalker::RandomMixSkin() {
    // The sets are drawn once, ahead of the slots, so that the directions mixed here wear the same
    // clothes.
    std::array<int, kPieces.size()> sets{};
    for (int& set : sets)
        set = Random::Shared().Int(1, m_SetCount + 1);
    for (int slot = 0; slot < std::ssize(m_Dirs); ++slot) {
        if (!IsMixed(slot)) continue;
        Skeleton& skeleton = *Alive(m_Dirs[slot]).GetSkeleton();
        const Ptr<Skin> mix = Make<Skin>(GetMixName());
        for (std::size_t i = 0; i < kPieces.size(); ++i)
            AddPiece(*mix, *skeleton.GetAsset(), DrawnOf(slot), kPieces[i], sets[i]);
        // The skin is put on when all pieces are in. If a piece is missing and AddPiece throws,
        // this skeleton keeps its old skin.
        skeleton.SetSkin(mix);
    }
}

void SkinWalker::OnDoneBtnClick() {
    for (int slot = 0; slot < std::ssize(m_Dirs); ++slot) {
        // A shared figure is repacked at its drawn slot, and a second pass would only repack the
        // result.
        if (SharesFigure(slot)) continue;
        Skeleton& skeleton = *Alive(m_Dirs[slot]).GetSkeleton();
        const std::vector<Ptr<SkeletonAtlas>>& atlases = skeleton.GetAsset()->GetAtlases();
        Repack(skeleton, atlases.empty() ? nullptr : atlases.front()->GetMaterial());
    }
}

Ref<SkeletonRenderer> SkinWalker::GetCurrent() const {
    return m_Dirs.empty() ? nullptr : m_Dirs[m_CurrentDir];
}

HALCYON_DESCRIBE(SkinWalker) {
    using Self = SkinWalker;
    type.Setting("m_MixSkinBtn", &Self::m_MixButton)
        .Setting("m_DoneBtn", &Self::m_DoneButton)
        .Setting("m_UseSetActiveToggle", &Self::m_SetActiveToggle)
        .Setting("m_AutoChangeSkinToggle", &Self::m_AutoSkinToggle)
        .Setting("m_AutoChangeDirToggle", &Self::m_AutoDirToggle)
        .Setting("m_OnMountToggle", &Self::m_MountToggle)
        .Setting("m_EightAssetToggle", &Self::m_EightAssetToggle)
        .Setting("m_DirMountAssets", &Self::m_MountAssets)
        .Setting("m_SetCount", &Self::m_SetCount)
        .Setting("m_Speed", &Self::m_Speed)
        .ReadOnly("m_Dirs", &Self::m_Dirs)
        .ReadOnly("m_Mounts", &Self::m_Mounts)
        .ReadOnly("m_CurrentDir", &Self::m_CurrentDir)
        .Property("m_CurrentSkeleton", &Self::GetCurrent)
        .Method("ChangeDir", &Self::ChangeDir)
        .Method("RandomMixSkin", &Self::RandomMixSkin)
        .Method("OnDoneBtnClick", &Self::OnDoneBtnClick)
        .Method("OnMountValueChanged", &Self::OnMountValueChanged);
}

}  // namespace halcyon
