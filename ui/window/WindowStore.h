#pragma once

#include <ranges>

#include "ui/resource/XUIResource.h"
#include "ui/window/WindowCache.h"

namespace halcyon {

/// All windows of one owner: the manager or, for child windows, a window. Closed ones wait in the cache.
template <class W>
class WindowStore {
public:
    WindowCache<W> cache;

    /// One that is neither closed nor gone.
    Ref<W> Find(std::string_view name) const {
        for (const Ref<W>& window : m_Windows)
            if (window && window->GetUiName() == name) return window;
        return nullptr;
    }
    /// Its template is on its way.
    bool IsAwaited(std::string_view name) const { return std::ranges::count(m_Awaited, name) > 0; }

    /// Those that have opened; the last one opened or came to the top last. One that is closing still is
    /// among them.
    auto GetOpen() const { return std::views::filter(m_Windows, &IsOpen); }
    static bool IsOpen(const Ref<W>& window) {
        return window && (window->GetLife() == WindowLife::Open || window->GetLife() == WindowLife::Closing);
    }

    /// All of them, for a walk that may open and close some.
    std::vector<Ref<W>> GetSnapshot() const { return m_Windows; }

    /// Opens one that is closed, from the cache or from a new copy of its template. `prepare` sees it first.
    /// Until its template has come, requests for the same name are dropped.
    template <class Prepare>
    void Open(const std::string& name, const Value& param, Component& owner, const Prepare& prepare) {
        if (IsAwaited(name)) return;
        if (const Ref<W> window = cache.GetUI(name)) return Start(*window, param, prepare);
        m_Awaited.push_back(name);
        try {
            Load(name, owner, [=, this](const Ref<SceneObject>& object) {
                const bool isAwaited = std::erase(m_Awaited, name) > 0;
                if (!object) return;
                if (!isAwaited) return object->Destroy();
                object->SetName(name);
                Start(*object->GetOrAddComponent<W>(), param, prepare);
            });
        } catch (...) {
            std::erase(m_Awaited, name);
            throw;
        }
    }
    /// Templates that are still on their way come for nothing.
    void AwaitNone() { m_Awaited.clear(); }

    /// Calls `then` with a new copy of the window's template, or nothing; not at all once the owner has gone.
    template <class Then>
    static void Load(const std::string& name, Component& owner, const Then& then) {
        XUIResource::GetInstance()->LoadUIPrefab(
            name, XUIResource::WhenLoaded([owner = Ref<Component>(&owner), then](Ref<SceneObject> object) {
                if (owner)
                    then(object);
                else if (object)
                    object->Destroy();
            }));
    }

    /// One that somebody has opened by itself is listed from now on, too.
    void Add(W& window) {
        cache.Remove(window);
        if (!std::ranges::count(m_Windows, Ref<W>(&window))) m_Windows.push_back(&window);
    }
    void MoveToTop(W& window) {
        Remove(window);
        m_Windows.push_back(&window);
    }
    /// Those that have been destroyed go too.
    void Remove(const W& window) {
        std::erase_if(m_Windows, [&](const Ref<W>& listed) { return !listed || listed.Get() == &window; });
    }

private:
    template <class Prepare>
    void Start(W& window, const Value& param, const Prepare& prepare) {
        m_Windows.push_back(&window);
        prepare(window);
        window.LoadAndOpen(param);
    }

    std::vector<Ref<W>> m_Windows;       // from their first hook on until they have closed
    std::vector<std::string> m_Awaited;  // names of windows whose templates are on their way
};

}  // namespace halcyon
