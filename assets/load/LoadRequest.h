#pragma once

#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"

namespace halcyon {

/// Somebody who waits for one thing to be loaded. The result is nothing when that fails.
template <class ResultOfLoad>
class LoadRequest : public Counted {
public:
    using Result = ResultOfLoad;
    using WhenDone = Callback<void(const Result& result)>;
    using WhenProgress = Callback<void(float fraction)>;

    LoadRequest(std::string key, WhenDone whenDone, WhenProgress whenProgress)
        : m_Key(std::move(key)), m_WhenDone(std::move(whenDone)), m_WhenProgress(std::move(whenProgress)) {}

    const std::string& GetKey() const { return m_Key; }
    bool IsDone() const { return m_IsDone; }
    bool IsStopped() const { return m_IsStopped; }

    /// Forgets the callbacks.
    void Dispose() {
        m_WhenDone = {};
        m_WhenProgress = {};
    }
    /// Waits no longer. What nobody waits for is not even begun.
    void StopRequest() {
        if (m_IsDone) return;
        m_IsStopped = true;
        Dispose();
    }

    // For the loader.
    void CallProgress(float fraction) {
        XLogger::Guard([&] { m_WhenProgress(fraction); });
    }
    void Complete(const Result& result) {
        if (m_IsDone || m_IsStopped) return;
        m_IsDone = true;
        const WhenDone whenDone = m_WhenDone;
        Dispose();
        XLogger::Guard([&] { whenDone(result); }, GetErrorPrefix());
    }

protected:
    virtual std::string_view GetErrorPrefix() const = 0;

    /// What scripts know of every request.
    template <class T>
    static ClassBuilder<T>& DescribeRequest(ClassBuilder<T>& type, const char* keyName) {
        return type.Property(keyName, &T::GetKey)
            .Property("IsDone", &T::IsDone)
            .Method("CallProgress", &T::CallProgress)
            .Method("Complete", &T::Complete)
            .Method("StopRequest", &T::StopRequest)
            .Method("Dispose", &T::Dispose);
    }

private:
    const std::string m_Key;
    WhenDone m_WhenDone;
    WhenProgress m_WhenProgress;
    bool m_IsDone = false, m_IsStopped = false;
};

}  // namespace halcyon
