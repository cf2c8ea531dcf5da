/*
 * Creates effects and keeps them in three lists: world, windows and lines. A list shares ownership
 * with the caller, who may drop the returned Ptr while the effect plays on. Tick lets each list's
 * effects advance and then sweeps out the released ones, so it has to be called steadily; Clear
 * releases whatever the lists hold.
 */
#include "game/play/fx/EffectResFacade.h"

#include <utility>
#include <vector>

#include "engine/object/ClassBuilder.h"
#include "framework/extensions/FindOrCreate.h"
#include "game/play/fx/XLineEffect.h"
#include "game/play/fx/XUIEffect.h"
#include "game/play/presentation/DisplayComponent.h"

namespace halcyon {

namespace {

// The element type of the list picks the overload: world effects take the one below, which
// destroys their debug mirror, and kinds not derived from XEffect end here.
void OnSwept(PooledEffect&) {}
void OnSwept(XEffect& effect) {
    if (const Ref<DebugEffect> mirror = effect.GetDebugEffect()) mirror->Destroy();
}

/// The newest go first. A release runs hooks, which may add to the list or clear it.
template <class Effect>
class EffectList {
public:
    int GetCount() const { return int(m_Effects.size()); }
    Ptr<Effect> Add(Ptr<Effect> effect) { return m_Effects.emplace_back(std::move(effect)); }

    void Tick() {
        // Hooks may change the list during a tick. What they add lands behind i and waits for the
        // next tick. If they clear it, the bound check ends the work: with 5 effects and a clear
        // at i = 4, index 3 is no longer below 0. The Ptr copy keeps the effect alive through its
        // own tick.
        for (std::size_t i = m_Effects.size(); i-- > 0;)
            if (i < m_Effects.size()) Ptr<Effect>(m_Effects[i])->Tick();
        // Swept after the loop, as erasing within it would shift the indices still to come.
        std::erase_if(m_Effects, [](const Ptr<Effect>& effect) {
            if (effect->IsReleased()) OnSwept(*effect);
            return effect->IsReleased();
        });
    }

    void Clear() {
        // The list is emptied before the first release, so a hook that calls Clear finds nothing
        // to do, and an effect that a hook adds goes into the fresh list and outlives this call.
        // Releasing one that is already released does nothing, but its mirror still has to go.
        for (std::vector<Ptr<Effect>> all = std::exchange(m_Effects, {}); !all.empty(); all.pop_back()) {
            all.back()->Release();
            OnSwept(*all.back());
        }
    }

private:
    std::vector<Ptr<Effect>> m_Effects;
};

struct LiveEffects {
    EffectList<XEffect> world;
    EffectList<XUIEffect> ui;
    EffectList<XLineEffect> lines;
};

LiveEffects& Live() {
    static LiveEffects& live = *new LiveEffects;  // never destroyed: what they hold may be gone by then
    return live;
}

Ptr<XEffect> CreateInWorld(const std::string& path, bool autoDestroy, Callback<void()> onLoaded, bool async) {
    const Ptr<XEffect> effect = Live().world.Add(Make<XEffect>(path, std::move(onLoaded)));
    // Set before Load, which without async takes in the instance before it returns.
    effect->setAutoDestroy(autoDestroy);
    effect->Load(async);
    if (EffectResFacade::m_Debug)
        effect->SetDebugEffect(FindOrCreate("DebugEffectRoot")->AddComponent<DebugEffect>());
    return effect;
}

}  // namespace

Ptr<XEffect> EffectResFacade::CreateEffectAsync(const std::string& path, bool autoDestroy, Loaded onLoaded) {
    return CreateInWorld(path, autoDestroy, std::move(onLoaded), true);
}
Ptr<XEffect> EffectResFacade::CreateNoneDestroyEffect(const std::string& path, Loaded onLoaded) {
    return CreateEffectAsync(path, false, std::move(onLoaded));
}
Ptr<XEffect> EffectResFacade::CreateAutoDestroyEffect(const std::string& path, Loaded onLoaded) {
    return CreateEffectAsync(path, true, std::move(onLoaded));
}
Ptr<XEffect> EffectResFacade::CreateEffectSync(const std::string& path, bool autoDestroy) {
    // No callback is needed, as the load has been carried out when this returns.
    return CreateInWorld(path, autoDestroy, {}, false);
}

Ptr<XEffect> EffectResFacade::CreateEffectOn(const GameEntity& bearer, const std::string& path,
                                             bool autoDestroy) {
    const Ptr<XEffect> effect = CreateEffectAsync(path, autoDestroy);
    // The load may still be under way, so it is the effect that is told where to hang; it may have
    // no instance yet.
    effect->hangEffect(bearer.Get<DisplayComponent>());
    return effect;
}

Ptr<XLineEffect> EffectResFacade::CreateLineEffectAsync(const std::string& path, bool autoDestroy) {
    const Ptr<XLineEffect> effect = Live().lines.Add(Make<XLineEffect>(path));
    effect->SetAutoDestroy(autoDestroy);
    effect->Load(true);
    return effect;
}

Ptr<XUIEffect> EffectResFacade::CreateUIEffect(const std::string& path, bool autoDestroy) {
    const Ptr<XUIEffect> effect = Live().ui.Add(XUIEffect::Create(path));
    effect->setAutoDestroy(autoDestroy);
    return effect;
}

void EffectResFacade::Tick() {
    // The order matters for effects born in a tick: a window or line effect made by a world effect
    // is ticked in this same pass, a world effect made by a line waits for the next.
    Live().world.Tick();
    Live().ui.Tick();
    Live().lines.Tick();
}

void EffectResFacade::Clear() {
    // In the same way, a window effect added while the world is cleared goes too, but a world
    // effect added by a line's release stays.
    Live().world.Clear();
    Live().ui.Clear();
    Live().lines.Clear();
}

int EffectResFacade::GetCount() {
    return Live().world.GetCount();
}

HALCYON_DESCRIBE(EffectResFacade) {
    using Self = EffectResFacade;
    type.Method("CreateEffectAsync", &Self::CreateEffectAsync, nullptr)
        .Method("CreateNoneDestroyEffect", &Self::CreateNoneDestroyEffect, nullptr)
        .Method("CreateAutoDestroyEffect", &Self::CreateAutoDestroyEffect, nullptr)
        .Method("CreateEffectSync", &Self::CreateEffectSync)
        .Method("CreateLineEffectAsync", &Self::CreateLineEffectAsync)
        .Method("CreateUIEffect", &Self::CreateUIEffect)
        .Method("Tick", &Self::Tick)
        .Method("Clear", &Self::Clear)
        .Method("GetCount", &Self::GetCount)
        .Property("m_Debug", &Self::m_Debug);
}

}  // namespace halcyon
