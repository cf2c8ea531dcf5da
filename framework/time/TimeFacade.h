#pragma once

#include "framework/time/XTimeManager.h"

namespace halcyon {

/// Makes the object "XEngine", which survives all scenes, with the timer host on it. Once, before any timer
/// is used.
class XFacade {
    HALCYON_PLAIN(XFacade)

    static Ref<SceneObject> Init();
    static Ref<SceneObject> GetEngineGO();

    /// Of the game's web request that has ended last; empty after a success. The loader of these requests
    /// keeps it here.
    static const std::string& GetLastHttpError() { return s_LastHttpError; }
    static void SetLastHttpError(std::string error) { s_LastHttpError = std::move(error); }

private:
    static inline std::string s_LastHttpError;
};

/// The way to timers and frame callbacks for the whole game. What each one does stands in XTimeManager.h.
class TimeFacade {
    HALCYON_PLAIN(TimeFacade)

    static int CallLater(float seconds, const Callback<void()>& callback) {
        return Host()->CallLater(seconds, callback);
    }
    static int CallRepeat(float seconds, const Callback<void(int count)>& callback) {
        return Host()->CallRepeat(seconds, callback);
    }
    static void StopTimer(int id) { Host()->Stop(id); }

    static void CallFrame(const Callback<void()>& callback) { Host()->CallFrame(callback); }
    static void StopFrame(const Callback<void()>& callback) { Host()->StopFrame(callback); }
    static void CallLateUpdate(const Callback<void()>& callback) { Host()->CallLateUpdate(callback); }
    static void StopLateUpdate(const Callback<void()>& callback) { Host()->StopLateUpdate(callback); }

    static void CallFrameLater(const Callback<void()>& callback) { Host()->CallFrameLater(callback); }
    static void CallNextFrame(const Callback<void()>& callback) { Host()->CallNextFrame(callback); }
    static void CallEndOfFrame(const Callback<void()>& callback) { Host()->CallEndOfFrame(callback); }

    static int StartTimeCoroutine(Routine routine) { return Host()->StartTimeCoroutine(std::move(routine)); }
    static int StartTimeCoroutine(Ptr<ScriptRoutine> routine) {
        return Host()->StartTimeCoroutine(std::move(routine));
    }
    static void StopTimeCoroutine(int number) { Host()->StopTimeCoroutine(number); }

private:
    static Ref<XTimeManager> Host() { return XTimeManager::GetInstance(); }
};

}  // namespace halcyon
