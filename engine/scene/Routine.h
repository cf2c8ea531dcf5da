#pragma once

#include <coroutine>
#include <functional>
#include <utility>

#include "engine/scene/SceneObject.h"

namespace halcyon {

/// A function that runs over several frames, on a component:
///
///     Routine XMenu::ShowTips() {
///         co_await Wait::Seconds(2);
///         co_await Wait::Until([this] { return m_Ready; });
///     }
///     StartRoutine(ShowTips());
class Routine {
public:
    struct Waiting {
        enum Kind : std::uint8_t { NextFrame, Scaled, Real, EndOfFrame, Condition } kind = NextFrame;
        double until = 0;                               // a time or a frame number
        const std::function<bool()>* isDone = nullptr;  // lives in the routine's frame
    };

    struct promise_type {
        Waiting waiting;
        Routine get_return_object() {
            return Routine(std::coroutine_handle<promise_type>::from_promise(*this));
        }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception();  ///< logged; the routine ends
    };
    using Handle = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : m_Handle(std::exchange(other.m_Handle, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(m_Handle, other.m_Handle);
        return *this;
    }
    ~Routine() {
        if (m_Handle) m_Handle.destroy();
    }

    Waiting& GetWaiting() const { return m_Handle.promise().waiting; }
    /// False once it has ended.
    bool Resume() {
        m_Handle.resume();
        return !m_Handle.done();
    }

private:
    explicit Routine(Handle handle) : m_Handle(handle) {}
    Handle m_Handle;
};

/// What a routine can wait for. Waiting allocates nothing.
namespace Wait {
struct Plain {
    Routine::Waiting waiting;
    bool await_ready() const { return false; }
    void await_suspend(Routine::Handle handle) const { handle.promise().waiting = waiting; }
    void await_resume() const {}
};
struct Until {
    std::function<bool()> isDone;
    template <class F>
    explicit Until(F condition) : isDone(std::move(condition)) {}
    bool await_ready() const { return isDone(); }
    void await_suspend(Routine::Handle handle) const {
        handle.promise().waiting = {Routine::Waiting::Condition, 0, &isDone};
    }
    void await_resume() const {}
};
Plain NextFrame();
Plain Seconds(double seconds);  ///< scaled game time
Plain RealSeconds(double seconds);
/// The picture is complete.
inline Plain EndOfFrame() {
    return {{Routine::Waiting::EndOfFrame}};
}
}  // namespace Wait

/// The running routines. The frame loop drives them.
namespace Routines {
int Add(Routine routine);  ///< answers a number for the calls below
void Begin(int number);    ///< runs it up to its first wait
bool IsRunning(int number);
int CountRunning();
void Stop(int number);
void Run();
void RunEndOfFrame();
void DropEnded();  ///< destroys the locals of those that were stopped
}  // namespace Routines

}  // namespace halcyon
