/*
 * Times the ring list, the ring map and the joystick. Scrolled builds a view, a template cell and
 * a data list; the list and map benchmarks bind the data before measuring, then repeat one step.
 * Where a frame hook has to run, it is called by hand.
 */
#include "engine/controls/ScrollView.h"
#include "engine/core/bench/Measure.h"
#include "engine/ui/Image.h"
#include "engine/ui/tests/UiStage.h"
#include "ui/joystick/MobileJoystick.h"
#include "ui/list/XRingList.h"
#include "ui/list/XRingMap.h"
#include "ui/widget/XToggleUIGroup.h"

namespace halcyon {

namespace {

constexpr float kCell = 100;

/// A view of 5 x 8 cells whose widgets have nothing to show.
template <class Ring>
struct Scrolled {
    explicit Scrolled(int count) {
        RectTransform& view = stage.Box({0, 0, 5 * kCell, 8 * kCell});
        content = &stage.Box({}, &view);
        RectTransform& cell = stage.Box({0, 0, kCell, kCell}, content);
        cell.GetObject()->SetName("template");
        cell.GetObject()->template AddComponent<Image>();
        cell.GetObject()->template AddComponent<XRingItemGroup>();
        view.GetObject()->template AddComponent<ScrollView>()->SetContent(content);
        ring = view.GetObject()->template AddComponent<Ring>().Get();
        items->SetSize(count);
    }

    void RunStep() { ComponentHooks::Call(*ring, ComponentHooks::LateFrame); }

    UiStage stage{1920, 1080};
    Ptr<XUIDataList> items = Make<XUIDataList>();
    RectTransform* content;
    Ring* ring;
};

struct List : Scrolled<XRingList> {
    explicit List(int count) : Scrolled(count) {
        ring->cellItemCount = 5;
        ring->SetData(items);
        RunStep();
    }
};

void RingListStandingStill(benchmark::State& state) {
    List list(1000);
    Measure(state, [&] { list.RunStep(); });
}
BENCHMARK(RingListStandingStill);

void RingListScrolledByARowOf5(benchmark::State& state) {
    List list(100000);
    int row = 0;
    Measure(state, [&] {
        // 100000 items in rows of 5 are 20000 rows; wrapping at 19000 keeps the 8 visible rows
        // short of the end. The half cell makes each stop lie between two row borders: the first
        // is at 150.
        list.content->SetAnchoredPosition({0, (float(++row % 19000) + 0.5f) * kCell});
        list.RunStep();
    });
}
BENCHMARK(RingListScrolledByARowOf5);

void RingListJumpWithin100000(benchmark::State& state) {
    List list(100000);
    int index = 0;
    // 37813 shares no factor with 100000, so the jumps hit each index once before one repeats:
    // 37813, 75626, 13439 and so on.
    Measure(state, [&] { list.ring->SkipToIndex(index = (index + 37813) % 100000); });
}
BENCHMARK(RingListJumpWithin100000);

void RingListBinding10000(benchmark::State& state) {
    List list(10000);
    Measure(state, [&] { list.ring->SetData(list.items); });
}
BENCHMARK(RingListBinding10000);

void RingMapOf100By100Scrolling(benchmark::State& state) {
    Scrolled<XRingMap> map(10000);
    map.ring->SetGrid(100, 100);
    map.ring->SetData(map.items);
    int step = 0;
    Measure(state, [&] {
        // The places go from 0.5 to 89.5 cells, so with 8 rows in view the grid of 100 by 100
        // isn't left. Until it wraps, each step is diagonal: one column and one row.
        const float place = (float(++step % 90) + 0.5f) * kCell;
        map.ring->MoveToAnchoredPosition(-place, place);
    });
}
BENCHMARK(RingMapOf100By100Scrolling);

void JoystickFrame(benchmark::State& state) {
    UiStage stage(1920, 1080);
    MobileJoystick& joystick = stage.Add<MobileJoystick>({0, 0, 300, 300});
    joystick.onMove.Add([](Ref<MobileJoystick>, Vector2 values) { benchmark::DoNotOptimize(values); });
    const auto finger = Make<PointerEvent>();
    finger->position = {100, 50};
    // Pressed once, outside the measuring; each round is then a drag to the same point and a
    // frame.
    joystick.OnPointerDown(*finger);
    Measure(state, [&] {
        joystick.OnDrag(*finger);
        ComponentHooks::Call(joystick, ComponentHooks::Frame);
    });
}
BENCHMARK(JoystickFrame);

}  // namespace

}  // namespace halcyon
