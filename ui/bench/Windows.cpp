/*
 * Times three costs of the UI: restacking many windows, setting a value that a widget already has,
 * and a frame of text that fades in. Each benchmark builds its own scene, prepares it outside the
 * measuring and then repeats one small change. The typewriter moves the clock by hand and runs the
 * routines after each step.
 */
#include <benchmark/benchmark.h>

#include "engine/core/bench/Measure.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/tests/UiStage.h"
#include "ui/adapt/XCanvasDepth.h"
#include "ui/text/TextFlow.h"
#include "ui/util/XUIUtils.h"
#include "ui/window/XUIManager.h"

namespace halcyon {
namespace {

Ref<SceneObject> NewUiObject(const Ref<Transform>& parent) {
    const Ref<SceneObject> object = SceneObject::New("x", RectTransform::StaticType());
    object->GetTransform()->SetParent(parent, false);
    return object;
}

/// All of them move: each time the lowest one has reserved more room.
void Restack30WindowsWith8DepthsEach(benchmark::State& state) {
    const Ref<SceneObject> root = SceneObject::New("UIRoot", RectTransform::StaticType());
    root->AddComponent<Canvas>();
    root->AddComponent<XUIManager>();
    XUIManager::Init();
    Ref<XUIWindow> lowest, highest;
    for (int i = 0; i < 30; ++i) {
        const Ref<SceneObject> object = NewUiObject(root->GetTransform());
        const Ref<XUIWindow> window = object->AddComponent<XUIWindow>();
        for (int part = 0; part < 8; ++part)
            NewUiObject(object->GetTransform())->AddComponent<XCanvasDepth>();
        window->SetUiName(std::to_string(i));
        window->InitWindow();
        window->OpenWindow();
        if (!lowest) lowest = window;
        highest = window;
    }
    int room = 0;
    // The room goes 200, 0, 200 and so on, so each round is a real change and not a value that is
    // there already.
    const auto restack = [&] { lowest->SetDepthUpperOffset(room = 200 - room); };
    const int before = highest->GetMaxCanvasDepth();
    restack();
    // The highest window was opened last; if its depth stays, the change hasn't passed up the
    // stack and the times would mean nothing.
    if (highest->GetMaxCanvasDepth() == before) state.SkipWithError("the windows don't move");
    Measure(state, restack);
    // Clears the scene so that these 30 windows don't stay for the next benchmark.
    World::Clear();
}
BENCHMARK(Restack30WindowsWith8DepthsEach)->Unit(benchmark::kMicrosecond);

template <class T>
void SetSameValue(benchmark::State& state, const Value& value) {
    UiStage stage;
    const Ref<T> element = &stage.Add<T>({0, 0, 100, 20});
    // The value is made once, before the measuring, so each round after the first sets what is
    // already there.
    Measure(state, [&] { XUIUtils::SetUIValue(element, value); });
}
void SetSameText(benchmark::State& state) {
    SetSameValue<Label>(state, "A text that is as long as most");
}
void SetSameSprite(benchmark::State& state) {
    SetSameValue<Image>(state, Make<Sprite>());
}
BENCHMARK(SetSameText);
BENCHMARK(SetSameSprite);

void TypewriterFrameWith200FadingLetters(benchmark::State& state) {
    UiStage stage(2000, 2000);
    MeshText& text = stage.Add<MeshText>({0, 0, 1900, 1900});
    const Ref<TextFlow> flow = text.GetOrAddComponent<TextFlow>();
    std::string letters;
    for (int i = 0; i < 400; ++i)
        letters += char('a' + i % 26);
    const auto start = [&] {
        flow->SetFadeRange(200);
        flow->OutputText(letters, 200, {});
        for (int i = 0; i < 250; ++i) {  // until 200 fade at a time
            Clock::Advance(0.005);
            Routines::Run();
        }
    };
    start();
    int frames = 0;
    Measure(state, [&] {
        // The start covers 250 steps, and at most 100 more follow before the next one: 350 times
        // 0.005 is 1.75 on the clock. The restart itself is kept out of the times.
        if (++frames % 100 == 0) {  // before it comes to the end
            state.PauseTiming();
            start();
            state.ResumeTiming();
        }
        Clock::Advance(0.005);
        Routines::Run();
    });
}
BENCHMARK(TypewriterFrameWith200FadingLetters)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace halcyon
