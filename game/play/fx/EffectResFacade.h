#pragma once

#include <string>

#include "game/play/fx/XEffect.h"

namespace halcyon {

/// Makes effects from the whole paths of their templates, and ticks them until they are released. One with
/// `autoDestroy` ends after its template's duration; all end when the scene is left.
class EffectResFacade {
    HALCYON_PLAIN(EffectResFacade)
    using Loaded = Callback<void()>;

    static Ptr<XEffect> CreateEffectAsync(const std::string& path, bool autoDestroy, Loaded onLoaded = {});
    static Ptr<XEffect> CreateNoneDestroyEffect(const std::string& path, Loaded onLoaded = {});
    static Ptr<XEffect> CreateAutoDestroyEffect(const std::string& path, Loaded onLoaded = {});
    static Ptr<XEffect> CreateEffectSync(const std::string& path,
                                         bool autoDestroy);  ///< it shows in this frame
    static Ptr<XEffect> CreateEffectOn(const GameEntity& bearer, const std::string& path, bool autoDestroy);
    static Ptr<XLineEffect> CreateLineEffectAsync(const std::string& path, bool autoDestroy);
    static Ptr<XUIEffect> CreateUIEffect(const std::string& path, bool autoDestroy);

    static void Tick();
    static void Clear();
    static int GetCount();  ///< of those in the world; a released one counts until the next tick

    /// Each new effect in the world gets a DebugEffect on the object "DebugEffectRoot".
    static inline bool m_Debug = false;
};

}  // namespace halcyon
