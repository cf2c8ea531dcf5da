/*
 * Checks where layout groups put their children, after a whole frame or a direct RebuildNow. The
 * first cases check the arithmetic of rows, columns and grids, the later ones what happens when
 * cells change between frames or in the middle of a pass. Controller and Listener let a test run
 * its own code inside the pass. Many expectations are strings made by Places, which counts y from
 * the bottom although groups fill from the top.
 */
#include <cmath>
#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/layout/ContentSizeFitter.h"
#include "engine/layout/GridLayoutGroup.h"
#include "engine/layout/Layout.h"
#include "engine/layout/LayoutElement.h"
#include "engine/layout/LinearLayoutGroup.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/Label.h"
#include "engine/ui/tests/UiStage.h"

namespace halcyon {
namespace {

// Gives the cases a stage of 500 by 500 and helpers that build a group and write down its result.
class LayoutTest : public testing::Test {
protected:
    /// Places of the active children, from the lower left of their parent: "x,y,width,height" each.
    static std::string Places(const RectTransform& parent) {
        std::string all;
        for (Transform* child : parent.Children()) {
            if (!child->Owner()->IsActiveSelf()) continue;
            const RectTransform& rect = *child->AsRect();
            // Taking the parent's lower left corner off makes the result independent of both
            // pivots.
            const Vector2 corner =
                (child->GetLocalPosition().XY() + rect.GetRect().Min()) - parent.GetRect().Min();
            for (float number : {corner.x, corner.y, rect.GetSize().x, rect.GetSize().y})
                all += std::to_string(int(std::lround(number))) + ",";
            // Turns the last comma into the blank that separates the children.
            all.back() = ' ';
        }
        return all;
    }
    // The children all start at the same place, so any spread between them comes from the layout.
    template <class Group>
    Group& MakeGroup(Vector2 size, std::vector<Vector2> children) {
        Group& group = stage.Add<Group>({0, 0, size.x, size.y});
        for (Vector2 child : children)
            stage.Box({0, 0, child.x, child.y}, group.GetTransform().Get());
        return group;
    }
    static RectTransform& RectOf(const Component& component) { return *component.GetTransform()->AsRect(); }

    UiStage stage{500, 500};
};

TEST_F(LayoutTest, RowsAndColumnsSetOutTheirChildren) {
    auto& row = MakeGroup<HorizontalLayoutGroup>({100, 50}, {{10, 11}, {20, 21}});
    row.SetSpacing(5);
    row.SetPadding({1, 2, 3, 4});
    FrameLoop::RunFrame(0.1);
    // The left padding is 1, and the second cell starts at 1 + 10 + 5 = 16. The top padding is 3,
    // so the lower edges are at 50 - 3 - 11 = 36 and 50 - 3 - 21 = 26.
    EXPECT_EQ(Places(RectOf(row)), "1,36,10,11 16,26,20,21 ");
    row.SetHorizontalAlign(HorizontalAlign::Right);
    row.SetVerticalAlign(VerticalAlign::Bottom);
    FrameLoop::RunFrame(0.1);
    // The row needs 30 + 5 + 3 = 38 of 100, so the spare 62 moves the start from 1 to 63. At the
    // bottom both cells stand on the padding of 4.
    EXPECT_EQ(Places(RectOf(row)), "63,4,10,11 78,4,20,21 ");

    auto& column = MakeGroup<VerticalLayoutGroup>({100, 50}, {{10, 11}, {20, 21}});
    column.SetExpandsHeight(true);
    column.SetControlsHeight(true);
    column.SetControlsWidth(true);
    column.SetExpandsWidth(true);
    FrameLoop::RunFrame(0.1);
    // The two cells split the height of 50 evenly; the first is on top and so begins at 25.
    EXPECT_EQ(Places(RectOf(column)), "0,25,100,25 0,0,100,25 ");
}

TEST_F(LayoutTest, SizesFollowTheWishesOfElements) {
    struct Case {
        float width;
        const char* places;
    };
    auto& row = MakeGroup<HorizontalLayoutGroup>({0, 10}, {{1, 10}, {1, 10}, {1, 10}});
    row.SetControlsWidth(true);
    // Minimum, preferred and flexible width; the sums are 30, 100 and 4.
    const LayoutSizes wishes[] = {{10, 30, 0}, {20, 20, 1}, {0, 50, 3}};
    for (int i = 0; i < 3; ++i) {
        Ref<LayoutElement> element = RectOf(row).GetChild(i)->GetObject()->AddComponent<LayoutElement>();
        // The -1 leaves the height undecided.
        element->SetMinimumSize({wishes[i].minimum, -1});
        element->SetPreferredSize({wishes[i].preferred, -1});
        element->SetFlexibleSize({wishes[i].flexible, -1});
    }
    // At 100 each cell has its preferred width. At 140 the spare 40 over 4 shares adds 0, 10 and
    // 30. At 65 the missing 35 is half of the 70 that can be given up, which makes 20, 20 and 25.
    // At 10 the shrinking stops at the minimum, and the cells run out to 30.
    for (Case c : {Case{100, "0,0,30,10 30,0,20,10 50,0,50,10 "},
                   {140, "0,0,30,10 30,0,30,10 60,0,80,10 "},
                   {65, "0,0,20,10 20,0,20,10 40,0,25,10 "},
                   {10, "0,0,10,10 10,0,20,10 30,0,0,10 "}}) {
        RectOf(row).SetSizeDelta({c.width, 10});
        FrameLoop::RunFrame(0.1);
        EXPECT_EQ(Places(RectOf(row)), c.places) << c.width;
    }
}

TEST_F(LayoutTest, GridsFillRowByRow) {
    auto& grid = MakeGroup<GridLayoutGroup>({100, 100}, std::vector<Vector2>(5, {1, 1}));
    grid.SetCellSize({30, 20});
    grid.SetSpacing({5, 10});
    FrameLoop::RunFrame(0.1);
    // (100 + 5) / 35 gives 3 columns. The upper row begins at 100 - 20 = 80, the next one 20 + 10
    // lower at 50.
    EXPECT_EQ(Places(RectOf(grid)), "0,80,30,20 35,80,30,20 70,80,30,20 0,50,30,20 35,50,30,20 ");
    grid.SetColumnCount(2);
    FrameLoop::RunFrame(0.1);
    // Two columns need three rows, the last of them with a single cell at 20.
    EXPECT_EQ(Places(RectOf(grid)), "0,80,30,20 35,80,30,20 0,50,30,20 35,50,30,20 0,20,30,20 ");
}

TEST_F(LayoutTest, ChildrenThatComeGoHideAndChangePlacesAreNoticed) {
    auto& row = MakeGroup<HorizontalLayoutGroup>({100, 10}, {{10, 10}, {20, 10}, {30, 10}});
    FrameLoop::RunFrame(0.1);
    Ref<Transform> first = RectOf(row).GetChild(0);
    first->SetAsLastSibling();
    FrameLoop::RunFrame(0.1);
    EXPECT_EQ(Places(RectOf(row)), "0,0,20,10 20,0,30,10 50,0,10,10 ");
    // After the move the first child is the one that is 20 wide.
    RectOf(row).GetChild(0)->GetObject()->SetActive(false);
    FrameLoop::RunFrame(0.1);
    EXPECT_EQ(Places(RectOf(row)), "0,0,30,10 30,0,10,10 ");
    // The hidden child still counts in the index, so this is the one that is 30 wide.
    RectOf(row).GetChild(1)->GetObject()->DestroyNow();
    FrameLoop::RunFrame(0.1);
    EXPECT_EQ(Places(RectOf(row)), "0,0,10,10 ");
    row.SetEnabled(false);
    // With the group switched off nothing may pull the child back to 0.
    first->SetLocalPosition({77, 0});
    FrameLoop::RunFrame(0.1);
    EXPECT_EQ(first->GetLocalPosition().x, 77);
}

TEST_F(LayoutTest, APanelGrowsWithItsTextAtOnceUntilThatWraps) {
    auto& panel = MakeGroup<VerticalLayoutGroup>({10, 10}, {});
    panel.SetControlsWidth(true);
    panel.SetControlsHeight(true);
    panel.SetExpandsWidth(true);
    panel.SetPadding({10, 10, 10, 10});
    const Ref<ContentSizeFitter> fitter = panel.GetObject()->AddComponent<ContentSizeFitter>();
    fitter->SetHorizontalFit(ContentFit::Preferred);
    fitter->SetVerticalFit(ContentFit::Preferred);
    // Limits the width to 200; the 0 leaves the height without a limit.
    fitter->SetMost({200, 0});
    Label& label = stage.Add<Label>({0, 0, 5, 5}, panel.GetTransform().Get());
    label.SetText("short");
    // Rebuilt directly, so the new size can be read without running a frame.
    Layout::RebuildNow(&RectOf(panel));
    const float oneLine = RectOf(panel).GetSize().y;
    // The panel is as wide as the text and the padding of 10 on either side.
    EXPECT_FLOAT_EQ(RectOf(panel).GetSize().x, label.GetPreferredWidth() + 20);
    EXPECT_EQ(label.GetLineCount(), 1);
    label.SetText("a text that is so long that it takes more than one line in a panel as narrow as this one");
    Layout::RebuildNow(&RectOf(panel));
    // The text would like more, but the fitter stops at its limit and leaves 180 for the label.
    EXPECT_EQ(RectOf(panel).GetSize().x, 200);
    EXPECT_GT(label.GetLineCount(), 1);
    // Without the padding the height is that of one line times the number of lines. This holds
    // only if the height is measured after the width has been set.
    EXPECT_NEAR(RectOf(panel).GetSize().y - 20, (oneLine - 20) * float(label.GetLineCount()), 1);
    label.SetText("short");
    // Here no rebuild is asked for; the new text has to mark the layout itself.
    FrameLoop::RunFrame(0.1);
    EXPECT_EQ(RectOf(panel).GetSize().y, oneLine);
}

TEST_F(LayoutTest, AListFollowsCellsThatChangeTheirOwnSize) {
    auto& list = MakeGroup<VerticalLayoutGroup>({200, 300}, {{200, 20}, {200, 30}});
    // The list does not control heights: it fits itself to its cells, and the first cell fits
    // itself to its label.
    list.GetObject()->AddComponent<ContentSizeFitter>()->SetVerticalFit(ContentFit::Preferred);
    const Ref<SceneObject> first = RectOf(list).GetChild(0)->GetObject();
    first->AddComponent<ContentSizeFitter>()->SetVerticalFit(ContentFit::Preferred);
    const Ref<Label> label = first->AddComponent<Label>();
    RectTransform& second = *RectOf(list).GetChild(1)->AsRect();
    const auto expectNoGap = [&] {
        FrameLoop::RunFrame(0.1);
        const float height = RectOf(*label).GetSize().y;
        EXPECT_FLOAT_EQ(height, label->GetPreferredHeight());
        // The upper edge of the second cell lies exactly as far down as the first cell is high.
        EXPECT_FLOAT_EQ(second.GetOffsetMax().y, -height);
        EXPECT_FLOAT_EQ(RectOf(list).GetSize().y, height + second.GetSize().y);
        return height;
    };
    label->SetText("one line");
    const float oneLine = expectNoGap();
    label->SetText("1\n2\n3\n4\n5\n6");
    // Six lines may differ from six times one line by rounding, hence the tolerance of 1.
    EXPECT_NEAR(expectNoGap(), 6 * oneLine, 1);
    label->SetText("one line");
    EXPECT_EQ(expectNoGap(), oneLine);
    // The second cell has no fitter, so its own size counts, and the list has to grow with it.
    second.SetSizeDelta({200, 234});
    expectNoGap();
}

/// Does in the pass whatever a test asks for.
class Controller : public Component, public ILayoutController {
    HALCYON_CLASS(Controller, Component)
public:
    // Not being a LayoutGroup, it acts before a group on the same object sets out its children.
    void SetLayoutHorizontal() override { act(); }
    void SetLayoutVertical() override {}
    std::function<void()> act;
};
HALCYON_DESCRIBE(Controller) {
    type.Implements<ILayoutController>();
}

// Changes made by a controller on the row's own object come before the row is arranged, so they
// count in the same pass.
TEST_F(LayoutTest, ControllersMayActivateResizeAndDestroyCellsInThePass) {
    auto& row = MakeGroup<HorizontalLayoutGroup>({100, 10}, {{10, 10}, {20, 10}, {30, 10}});
    Ref<Transform> second = RectOf(row).GetChild(1), third = RectOf(row).GetChild(2);
    second->GetObject()->SetActive(false);
    int passes = 0;
    row.GetObject()->AddComponent<Controller>()->act = [&] {
        ++passes;
        second->GetObject()->SetActive(true);
        second->AsRect()->SetSizeDelta({25, 10});
        // The reference is empty once the object is gone, so a later pass does not destroy it
        // again.
        if (third) third->GetObject()->DestroyNow();
    };
    Layout::MarkForRebuild(RectOf(row));
    FrameLoop::RunFrame(0.1);
    // The row collects its children anew when it arranges them: the second is active and 25 wide
    // by then, and the third is gone.
    EXPECT_EQ(Places(RectOf(row)), "0,0,10,10 10,0,25,10 ");
    FrameLoop::RunFrame(0.1);
    // Counts from here on, after a further frame has worked off what the changes may have marked.
    passes = 0;
    FrameLoop::RunFrame(0.1);
    EXPECT_EQ(passes, 0);  // it comes to rest
    // The start of the pass disappears in the middle of it; what is left of the pass has to find
    // that out and end.
    row.GetComponent<Controller>()->act = [&] { row.GetObject()->DestroyNow(); };
    Layout::RebuildNow(&RectOf(row));
}

// The controller sits on a cell, so it runs after the row has already placed both. Its change
// marks the row again, and the second turn of RebuildMarked moves the other cell from 10 to 40.
TEST_F(LayoutTest, WhatAHookResizesBehindThePassIsSetOutInTheSameFrame) {
    auto& row = MakeGroup<HorizontalLayoutGroup>({100, 10}, {{10, 10}, {20, 10}});
    RectTransform& first = *RectOf(row).GetChild(0)->AsRect();
    RectOf(row).GetChild(1)->GetObject()->AddComponent<Controller>()->act = [&] {
        first.SetSizeDelta({40, 10});
    };
    FrameLoop::RunFrame(0.1);
    EXPECT_EQ(Places(RectOf(row)), "0,0,40,10 40,0,20,10 ");
}

/// Tells a test what happens to a cell.
class Listener : public Component {
    HALCYON_CLASS(Listener, Component)
public:
    // Lambdas that do nothing, since an empty std::function would throw if a hook ran before the
    // test has set one.
    std::function<void()> resized = [] {}, disabled = [] {};

protected:
    void OnRectChanged() override { resized(); }
    void OnDisabled() override { disabled(); }
};
HALCYON_DESCRIBE(Listener) {}

TEST_F(LayoutTest, ACellThatAHookTakesElsewhereKeepsItsPlaceThere) {
    auto& row = MakeGroup<HorizontalLayoutGroup>({100, 10}, {{10, 10}, {20, 10}});
    row.SetControlsWidth(true);
    row.SetExpandsWidth(true);
    const Ref<Transform> second = RectOf(row).GetChild(1);
    Ref<Listener> listener = RectOf(row).GetChild(0)->GetObject()->AddComponent<Listener>();
    listener->resized = [&] {
        // The hook runs again with later size changes, but the cell may be moved only once.
        if (!second->IsChildOf(row.GetTransform())) return;
        second->SetParent(row.GetTransform()->GetParent(), false);
        // The row has already listed this cell among its children. Place must notice the new
        // parent, or it would overwrite this position.
        second->AsRect()->SetAnchoredPosition({77, 33});
    };
    FrameLoop::RunFrame(0.1);
    EXPECT_EQ(second->AsRect()->GetAnchoredPosition(), Vector2(77, 33));
    // The remaining cell is alone and expands over the whole width.
    EXPECT_EQ(Places(RectOf(row)), "0,0,100,10 ");
}

TEST_F(LayoutTest, AListThatIsRebuiltWhileItIsSetOutEndsAsItWasChanged) {
    auto& row = MakeGroup<HorizontalLayoutGroup>({100, 10}, {{1, 10}, {1, 10}, {1, 10}});
    row.SetControlsWidth(true);
    std::vector<Ref<LayoutElement>> elements;
    for (int i = 0; i < 3; ++i) {
        elements.push_back(RectOf(row).GetChild(i)->GetObject()->AddComponent<LayoutElement>());
        elements[i]->SetPreferredSize({10, 10});
    }
    RectOf(row).GetChild(0)->GetObject()->AddComponent<Listener>()->resized = [&] {
        // Giving the same size again changes nothing, so the repeated hook does not keep marking
        // the row.
        elements[1]->SetPreferredSize({40, 10});
        // An inner pass while the outer one is still at the first cell; the outer one goes on with
        // the 10 that it measured before.
        Layout::RebuildNow(&RectOf(row));
        // The inner pass takes effect at once.
        EXPECT_EQ(RectOf(*elements[1]).GetSize().x, 40);
    };
    FrameLoop::RunFrame(0.1);
    // The inner pass has left the mark in place, so a second turn puts the 40 back and moves the
    // third cell to 50.
    EXPECT_EQ(Places(RectOf(row)), "0,0,10,10 10,0,40,10 50,0,10,10 ");
}

TEST_F(LayoutTest, ACellKeepsTheSizeThatAHookGivesItBeforeItsTurn) {
    auto& row = MakeGroup<HorizontalLayoutGroup>({100, 10}, {{1, 10}, {20, 10}, {30, 10}});
    const Ref<SceneObject> first = RectOf(row).GetChild(0)->GetObject();
    first->AddComponent<LayoutElement>()->SetPreferredSize({10, 10});
    first->AddComponent<ContentSizeFitter>()->SetHorizontalFit(ContentFit::Preferred);
    first->AddComponent<Listener>()->resized = [&] {
        // Runs while the row places the first cell, whose width goes from 1 to 10. The second cell
        // was measured at 20 by then, so the row has to ask for its size again.
        RectOf(row).GetChild(1)->AsRect()->SetSizeDelta({40, 10});
    };
    FrameLoop::RunFrame(0.1);
    // The third cell gets to 10 + 40 = 50 once the row is measured anew.
    EXPECT_EQ(Places(RectOf(row)), "0,0,10,10 10,0,40,10 50,0,30,10 ");
}

TEST_F(LayoutTest, ACellMayDestroyTheNextOneAsItGetsItsSize) {
    auto& grid = MakeGroup<GridLayoutGroup>({100, 10}, {{1, 1}, {1, 1}, {1, 1}});
    grid.SetCellSize({10, 10});
    const Ref<SceneObject> second = RectOf(grid).GetChild(1)->GetObject();
    RectOf(grid).GetChild(0)->GetObject()->AddComponent<Listener>()->resized = [&] {
        // Happens between the first and the second cell, when the grid already holds its list of
        // three.
        if (second) second->DestroyNow();
    };
    FrameLoop::RunFrame(0.1);
    // The third cell moves up into the second place, to 10 instead of 20.
    EXPECT_EQ(Places(RectOf(grid)), "0,0,10,10 10,0,10,10 ");
}

TEST_F(LayoutTest, ACellThatIsGoingHasNoPlace) {
    auto& row = MakeGroup<HorizontalLayoutGroup>({100, 10}, {{10, 10}, {20, 10}});
    const Ref<SceneObject> first = RectOf(row).GetChild(0)->GetObject();
    // Rebuilds the row from within the destruction of one of its cells.
    first->AddComponent<Listener>()->disabled = [&] { Layout::RebuildNow(&RectOf(row)); };
    FrameLoop::RunFrame(0.1);
    first->DestroyNow();
    FrameLoop::RunFrame(0.1);
    // The cell that goes is no longer active and must not take up its 10, so the other one begins
    // at 0.
    EXPECT_EQ(Places(RectOf(row)), "0,0,20,10 ");
}

TEST_F(LayoutTest, AListThatLeavesAnotherIsStillSetOut) {
    auto& outer = MakeGroup<VerticalLayoutGroup>({100, 100}, {{100, 50}});
    const Ref<SceneObject> inner = RectOf(outer).GetChild(0)->GetObject();
    inner->AddComponent<HorizontalLayoutGroup>();
    for (int i = 0; i < 2; ++i)
        stage.Box({0, 0, 10, 50}, inner->GetTransform().Get());
    FrameLoop::RunFrame(0.1);
    // This mark climbs to the outer list, since a running group lies around the inner one.
    inner->GetTransform()->GetChild(0)->AsRect()->SetSizeDelta({30, 50});
    // From here the pass of the outer list no longer reaches the inner one, so the move has to
    // mark the inner list itself.
    inner->GetTransform()->SetParent(outer.GetTransform()->GetParent());
    FrameLoop::RunFrame(0.1);
    // The second box begins at 30, which shows that the new width was taken into account.
    EXPECT_EQ(Places(*inner->GetTransform()->AsRect()), "0,0,30,50 30,0,10,50 ");
}

TEST_F(LayoutTest, WithoutItsFitterACellTakesTheSizeOfTheGroup) {
    auto& row = MakeGroup<HorizontalLayoutGroup>({100, 10}, {{10, 10}});
    row.SetControlsWidth(true);
    row.SetExpandsWidth(true);
    const Ref<SceneObject> cell = RectOf(row).GetChild(0)->GetObject();
    cell->AddComponent<LayoutElement>()->SetPreferredSize({40, 10});
    const Ref<ContentSizeFitter> fitter = cell->AddComponent<ContentSizeFitter>();
    fitter->SetHorizontalFit(ContentFit::Preferred);
    FrameLoop::RunFrame(0.1);
    // The fitter goes before the group: the cell stays 40 wide although the row would give it all
    // 100.
    EXPECT_EQ(Places(RectOf(row)), "0,0,40,10 ");
    // Switching the fitter off has to mark the layout, as nothing else changes here.
    fitter->SetEnabled(false);
    FrameLoop::RunFrame(0.1);
    EXPECT_EQ(Places(RectOf(row)), "0,0,100,10 ");
}

TEST_F(LayoutTest, ACellStaysOutOnlyWhileItsElementIsOn) {
    auto& row = MakeGroup<HorizontalLayoutGroup>({100, 10}, {{10, 10}, {20, 10}});
    const Ref<LayoutElement> element = RectOf(row).GetChild(0)->GetObject()->AddComponent<LayoutElement>();
    element->SetIgnoresLayout(true);
    for (const bool isOn : {true, false, true}) {
        element->SetEnabled(isOn);
        FrameLoop::RunFrame(0.1);
        // While the element is on, the first cell stays where it was, and the second begins at 0
        // as if it were alone. While it is off, the first takes part and pushes the second to 10.
        EXPECT_EQ(Places(RectOf(row)), isOn ? "0,0,10,10 0,0,20,10 " : "0,0,10,10 10,0,20,10 ");
    }
}

}  // namespace
}  // namespace halcyon
