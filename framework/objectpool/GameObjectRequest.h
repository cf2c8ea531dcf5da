#pragma once

#include <deque>

#include "engine/object/Callback.h"
#include "framework/objectpool/TemplateSource.h"

namespace halcyon {

/// Somebody waits for an object of a pool, whose template may have to be loaded first.
class GameObjectRequest final : public Counted {
    HALCYON_CLASS(GameObjectRequest, Counted)
public:
    using Completion = Callback<void(Ref<SceneObject> object)>;  ///< nothing when the template is missing
    GameObjectRequest(std::string path, Completion onComplete);

    bool IsDone() const;  ///< the template is there, or has failed, or nobody waits any more
    bool IsStoped() const { return m_IsStoped; }
    void StopRequest();  ///< the completion never runs

private:
    friend class AsyncQueue;
    void StartLoad();
    void CallComplete();

    const std::string m_Path;
    Completion m_OnComplete;
    Ptr<TemplateSource::Loading> m_Loading;
    bool m_IsStarted = false;
    bool m_IsStoped = false;
};

/// Requests in the order they came. A few load at a time; none completes inside the call that added it.
class AsyncQueue {
public:
    void Add(Ptr<GameObjectRequest> request) { m_Pending.push_back(std::move(request)); }
    void Update();

private:
    std::deque<Ptr<GameObjectRequest>> m_Pending;
    std::vector<Ptr<GameObjectRequest>> m_Processing;
};

}  // namespace halcyon
