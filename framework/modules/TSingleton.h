#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// A service of which there is one, made when it is first asked for.
///
///     class GameStateManager final : public TSingleton<GameStateManager> {
///         HALCYON_CLASS(GameStateManager, Counted)
///     ...
///     HALCYON_DESCRIBE(GameStateManager) {
///         DescribeSingleton(type).Method(...)
template <class T>
class TSingleton : public Counted {
public:
    static Ptr<T> GetInstance() {
        Ptr<T>& instance = Slot();
        if (!instance) {
            instance = Make<T>();  // stored first: Init may ask for it
            Ptr<TSingleton>(instance)->Init();
        }
        return instance;
    }
    static bool HasInstance() { return bool(Slot()); }
    static void DestroyInstance() {
        Ptr<TSingleton> instance = Slot();
        if (!instance || std::exchange(instance->m_IsEnding, true)) return;
        instance->OnDestroy();
        Slot() = nullptr;
    }

protected:
    virtual void Init() {}
    virtual void OnDestroy() {}

    /// What scripts know of every singleton.
    static ClassBuilder<T>& DescribeSingleton(ClassBuilder<T>& type) {
        return type.Property("Instance", &TSingleton::GetInstance)
            .Method("GetInstance", &TSingleton::GetInstance)
            .Method("HasInstance", &TSingleton::HasInstance)
            .Method("DestroyInstance", &TSingleton::DestroyInstance);
    }

private:
    static Ptr<T>& Slot() {
        static auto& instance = *new Ptr<T>;
        return instance;
    }
    bool m_IsEnding = false;
};

}  // namespace halcyon
