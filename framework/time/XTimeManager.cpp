/*
 * Runs timers, frame callbacks and routines from one component. A timer is an entry in m_Timers;
 * the engine's timed call knows only its id and comes back through FireOnce or FireRepeating,
 * which look the entry up. OnFrame and OnLateFrame run lists of callbacks, while calls for the
 * next or the end of a frame become routines that wait once. GetInstance gives nothing until
 * OnCreated has run.
 */
#include "framework/time/XTimeManager.h"

#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"

namespace halcyon {
namespace {

Ref<XTimeManager> g_Instance;

// Both parameters are values because the coroutine outlives its caller; references could dangle
// after the wait.
Routine CallAfter(Wait::Plain wait, Callback<void()> callback) {
    co_await wait;
    callback();
}

// A number from the script is a wait in seconds, any other value waits one frame, and no answer
// ends the routine.
Routine RunScript(Ptr<ScriptRoutine> routine) {
    while (const std::optional<Value> answer = routine->Resume())
        co_await (answer->IsNumber() ? Wait::Seconds(answer->ToDouble()) : Wait::NextFrame());
}

void Run(const CallbackChain<>& list) {
    list.ForEach([](const Callback<void()>& callback) { XLogger::Guard(callback); });
}

}  // namespace

Ref<XTimeManager> XTimeManager::GetInstance() {
    return g_Instance;
}
void XTimeManager::OnCreated() {
    g_Instance = this;
}

// ---- Timers -----------------------------------------------------------------------------------------------

int XTimeManager::CallLater(float seconds, const Callback<void()>& callback) {
    // The lambda takes the id, since the entry does not exist yet and may be erased later.
    const std::intptr_t id = ++m_LastId;
    m_Timers[m_LastId] = {
        .call = Component::CallLater(seconds, {this, [this, id] { FireOnce(int(id)); }}),
        .once = callback,
    };
    return int(id);
}

int XTimeManager::CallRepeat(float seconds, const Callback<void(int)>& callback) {
    const std::intptr_t id = ++m_LastId;
    m_Timers[m_LastId] = {
        .call = CallRepeating(seconds, seconds, {this, [this, id] { FireRepeating(int(id)); }}),
        .repeating = callback,
    };
    return int(id);
}

// An id that is unknown or has already fired does nothing. The call is cancelled along with the
// entry, because both Fire methods expect to find theirs.
void XTimeManager::Stop(int id) {
    if (Timer* timer = m_Timers.Find(id)) {
        timer->call.Cancel();
        m_Timers.Erase(id);
    }
}

// The callbacks are taken out first: they may start and stop timers, this one too.

void XTimeManager::FireOnce(int id) {
    const Callback<void()> callback = std::move(m_Timers.Find(id)->once);
    m_Timers.Erase(id);
    XLogger::Guard([&] { callback(); });
}

void XTimeManager::FireRepeating(int id) {
    Timer& timer = *m_Timers.Find(id);
    // A repeating timer would otherwise go on for a callback that is an orphan.
    if (timer.repeating.IsOrphan()) return Stop(id);
    const Callback<void(int)> callback = timer.repeating;
    // Taken out before the call, as the entry may be gone afterwards. The first call gets 1.
    const int count = ++timer.count;
    XLogger::Guard([&] { callback(count); });
}

// ---- Frames -----------------------------------------------------------------------------------------------

void XTimeManager::OnFrame() {
    Run(m_Frame);
    // The list is emptied before it runs, so callbacks that join it meanwhile wait for the next
    // frame. Those that m_Frame's callbacks add still run in this one.
    Run(std::exchange(m_NextPass, {}));
}
void XTimeManager::OnLateFrame() {
    Run(m_Late);
}

int XTimeManager::CallNextFrame(const Callback<void()>& callback) {
    return StartRoutine(CallAfter(Wait::NextFrame(), callback));
}
int XTimeManager::CallEndOfFrame(const Callback<void()>& callback) {
    return StartRoutine(CallAfter(Wait::EndOfFrame(), callback));
}
// Wrapped in RunScript, a script's routine runs like a C++ one.
int XTimeManager::StartTimeCoroutine(Ptr<ScriptRoutine> routine) {
    return StartRoutine(RunScript(std::move(routine)));
}

HALCYON_DESCRIBE(XTimeManager) {
    type.Property("Instance", &XTimeManager::GetInstance)
        .Method("CallLater", &XTimeManager::CallLater)
        .Method("CallRepeat", &XTimeManager::CallRepeat)
        .Method("Stop", &XTimeManager::Stop)
        .Method("CallFrame", &XTimeManager::CallFrame)
        .Method("StopFrame", &XTimeManager::StopFrame)
        .Method("CallLateUpdate", &XTimeManager::CallLateUpdate)
        .Method("StopLateUpdate", &XTimeManager::StopLateUpdate)
        .Method("CallFrameLater", &XTimeManager::CallFrameLater)
        .Method("CallNextFrame", &XTimeManager::CallNextFrame)
        .Method("CallEndOfFrame", &XTimeManager::CallEndOfFrame)
        .Method("StartTimeCoroutine", Overload<Ptr<ScriptRoutine>>(&XTimeManager::StartTimeCoroutine))
        .Method("StopTimeCoroutine", &XTimeManager::StopTimeCoroutine);
}

}  // namespace halcyon
