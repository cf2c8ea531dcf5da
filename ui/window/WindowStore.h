#pragma once

#include "ui/resource/XUIResource.h"
#include "ui/window/WindowCache.h"

namespace halcyon {

/// All windows of one owner, which is the manager or, for child windows, a window: the open ones in their
/// order, the closed ones that wait, and those on their way.
template <class W>
class WindowStore {
public:
    WindowCache<W> cache;

    /// The last one was opened or brought to the top last. One that is closing still is among them.
    const std::vector<Ref<W>>& GetOpen() const { return m_Open; }
    Ref<W> FindOpen(std::string_view name) const {
        for (const Ref<W>& window : m_Open)
            if (window && window->GetUiName() == name) return window;
        return nullptr;
    }
    bool IsOnItsWay(std::string_view name) const { return std::ranges::count(m_OnTheirWay, name) > 0; }

    /// Opens one that is not open, from the cache or from a new copy of its template. `prepare` sees it
    /// first. Until it opens, requests for the same name are dropped.
    template <class Prepare>
    void Open(const std::string& name, const Value& param, Component& owner, const Prepare& prepare) {
        if (IsOnItsWay(name)) return;
        m_OnTheirWay.push_back(name);
        if (const Ref<W> window = cache.GetUI(name)) return Bring(name, window->GetObject(), param, prepare);
        try {
            Load(name, owner,
                 [=, this](const Ref<SceneObject>& object) { Bring(name, object, param, prepare); });
        } catch (...) {
            std::erase(m_OnTheirWay, name);
            throw;
        }
    }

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

    /// To the end of the open ones; false when it was among them.
    bool Add(W& window) {
        const bool isNew = !std::ranges::count(m_Open, Ref<W>(&window));
        cache.Remove(window);  // there it was if somebody has opened it by itself
        MoveToTop(window);
        return isNew;
    }
    void MoveToTop(W& window) {
        Remove(window);
        m_Open.push_back(&window);
    }
    /// Those that have been destroyed go too.
    void Remove(const W& window) {
        std::erase_if(m_Open, [&](const Ref<W>& open) { return !open || open.Get() == &window; });
    }

private:
    template <class Prepare>
    void Bring(const std::string& name, const Ref<SceneObject>& object, const Value& param,
               const Prepare& prepare) {
        Ref<W> window;
        if (object) {
            object->SetName(name);
            window = object->GetOrAddComponent<W>();
            prepare(*window);
            window->InitWindow();
            if (window) window->SetParam(param);
            // Still on its way: it is in neither list, and its widgets may ask for it when they are enabled.
            if (window && !window->IsDestroyed()) object->SetActive(true);
        }
        std::erase(m_OnTheirWay, name);
        if (window) window->OpenWindow();
    }

    std::vector<Ref<W>> m_Open;
    std::vector<std::string> m_OnTheirWay;
};

}  // namespace halcyon
