#pragma once

#include "engine/core/Error.h"
#include "engine/scene/SceneObject.h"

namespace halcyon {

/// A service of which there is one, made when it is first asked for, as a component on an object of its name
/// that survives scene loads.
///
///     class CameraManager final : public XSingletonBehavior<CameraManager> {
///         HALCYON_CLASS(CameraManager, Component)
///     ...
///     HALCYON_DESCRIBE(CameraManager) {
///         DescribeSingleton(type).Method(...)
template <class T>
class XSingletonBehavior : public Component {
public:
    static Ref<T> GetInstance() {
        if (!s_Instance) {
            Ref<SceneObject> object = SceneObject::New(T::StaticType().GetName());
            object->SetActive(false);  // its hooks wait until the instance is known: they may ask for it
            object->SurviveSceneLoads();
            s_Instance = object->AddComponent<T>();
            object->SetActive(true);
            Ref<XSingletonBehavior>(s_Instance)->Init();
        }
        return s_Instance;
    }
    static Ref<T> TryGetInstance() { return s_Instance; }  ///< makes none
    static void DestroyInstance() {
        if (s_Instance) s_Instance->GetObject()->DestroyNow();
    }

protected:
    virtual void Init() {}

    /// What scripts know of every singleton. From here on a second one is an Error where it is made.
    static ClassBuilder<T>& DescribeSingleton(ClassBuilder<T>& type) {
        return type.MadeBy(&MakeOnlyOne)
            .Property("Instance", &XSingletonBehavior::GetInstance)
            .Method("GetInstance", &XSingletonBehavior::GetInstance)
            .Method("CreateInstance", &XSingletonBehavior::GetInstance)
            .Method("DestroyInstance", &XSingletonBehavior::DestroyInstance);
    }

private:
    static Object* MakeOnlyOne() {
        if (s_Instance) throw Error("XSingleton Error,more than one instance:" + T::StaticType().GetName());
        return new T;
    }

    static inline Ref<T> s_Instance;
};

}  // namespace halcyon
