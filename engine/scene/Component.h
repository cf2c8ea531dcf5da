#pragma once

#include <memory>
#include <span>

#include "engine/object/Type.h"
#include "engine/scene/TimedCall.h"

namespace halcyon {

class Routine;
class SceneObject;
class Transform;

/// A behaviour attached to a scene object. Override the hooks that it needs: only those are ever called.
///
/// Hooks run inside the call that makes, activates or destroys the object. An exception in a hook is logged,
/// and the frame goes on. A component added to an inactive object waits, so its fields can be set first.
class Component : public Object {
    HALCYON_CLASS(Component, Object)
public:
    using Hooks = ComponentHooks;
    Component();
    ~Component() override;

    Ref<SceneObject> GetObject() const;
    Ref<Transform> GetTransform() const;

    /// Off stops the steps and pointer events, nothing else.
    bool IsEnabled() const { return m_Enabled && !IsGone(); }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const { return m_Running; }

    void Destroy();     ///< at the end of the frame; the object stays
    void DestroyNow();  ///< gone when the call returns

    // Shortcuts to the same members of the object.
    template <class T>
    Ref<T> GetComponent() const;
    template <class T>
    Ref<T> GetOrAddComponent();
    template <class T>
    Ref<T> GetComponentInParent() const;  ///< nearest on itself and its ancestors, inactive ones included
    template <class T>
    Ref<T> GetComponentInChildren(bool inactiveToo = false) const;

    /// Calls on scaled time that end with this component. They don't care whether it is active.
    TimedCall CallLater(float seconds, Callback<void()> call);
    /// One call per elapsed interval; an interval of 0 or less runs once per frame.
    TimedCall CallRepeating(float firstDelay, float interval, Callback<void()> call);
    void CancelTimedCalls();

    /// Runs it at once up to its first wait (see Routine.h). It ends silently when the object is deactivated
    /// or destroyed, and does not start on an inactive one. Answers a number to stop it with.
    int StartRoutine(Routine routine);
    void StopRoutine(int number);
    void StopRoutines();

    std::string ToString() const override;

    // For walks inside the engine, without handles.
    SceneObject* Owner() const { return m_Owner; }
    Transform& OwnTransform() const;  ///< only of one that belongs to an object

protected:
    virtual void OnFieldsLoaded() {}  ///< template or scene data is in the fields; before OnCreated
    virtual void OnCreated() {}       ///< once, when the object is first active
    virtual void OnEnabled() {}       ///< each time it starts to run: enabled on an active object
    virtual void OnDisabled() {}
    virtual void OnFirstFrame() {}  ///< once, right before its first step of any kind
    virtual void OnFixedStep() {}
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}
    virtual void OnGui() {}  ///< a pass of the debug GUI; see gui/Gui.h
    virtual void OnParentChanged() {}
    virtual void OnRectChanged() {}    ///< the size of its UI rectangle
    virtual void OnCanvasChanged() {}  ///< the canvas above it is another one, or has changed
    virtual void OnPaused(bool paused) {}
    virtual void OnFocused(bool focused) {}
    virtual void OnQuit() {}
    virtual void OnDestroyed() {}  ///< after OnDisabled, only if OnCreated ran

private:
    friend class ObjectTree;
    friend class StepList;
    friend class Transform;
    friend class World;
    friend struct ComponentHooks;

    struct Tasks;
    Tasks& GetTasks();

    bool m_Enabled = true;
    bool m_Created = false;
    bool m_Running = false;  // between OnEnabled and OnDisabled
    bool m_Started = false;  // OnFirstFrame has run
    bool m_Dying = false;
    SceneObject* m_Owner = nullptr;          // its memory lasts as long as that of its components
    std::unique_ptr<Tasks> m_Tasks;          // timed calls and routines; most have none
    int m_StepPlaces[4] = {-1, -1, -1, -1};  // in the lists of fixed, frame, late and GUI steps
};

/// Which hooks a class overrides, and how one is called.
struct ComponentHooks {
    enum Bit : std::uint32_t {
        FieldsLoaded = 1,
        Created = 2,
        Enabled = 4,
        Disabled = 8,
        FirstFrame = 16,
        FixedStep = 32,
        Frame = 64,
        LateFrame = 128,
        ParentChanged = 256,
        RectChanged = 512,
        CanvasChanged = 1024,
        Paused = 2048,
        Focused = 4096,
        Quit = 8192,
        Destroyed = 16384,
        GuiPass = 32768,
    };

    template <class C>
    static constexpr std::uint32_t Of() {
        return Is<C>(FieldsLoaded, &C::OnFieldsLoaded) | Is<C>(Created, &C::OnCreated) |
               Is<C>(Enabled, &C::OnEnabled) | Is<C>(Disabled, &C::OnDisabled) |
               Is<C>(FirstFrame, &C::OnFirstFrame) | Is<C>(FixedStep, &C::OnFixedStep) |
               Is<C>(Frame, &C::OnFrame) | Is<C>(LateFrame, &C::OnLateFrame) |
               Is<C>(ParentChanged, &C::OnParentChanged) | Is<C>(RectChanged, &C::OnRectChanged) |
               Is<C>(CanvasChanged, &C::OnCanvasChanged) | Is<C>(Paused, &C::OnPaused) |
               Is<C>(Focused, &C::OnFocused) | Is<C>(Quit, &C::OnQuit) | Is<C>(Destroyed, &C::OnDestroyed) |
               Is<C>(GuiPass, &C::OnGui);
    }

    /// Calls the hook if the component's class has it. Exceptions are logged.
    static void Call(Component& component, Bit hook, bool argument = false);
    /// A notice to the components of an active object, or to those of all active ones from it down.
    static void Notify(SceneObject& object, Bit notice);
    static void NotifyBelow(std::span<SceneObject* const> roots, Bit notice, bool argument = false);
    static void NotifyBelow(SceneObject* root, Bit notice) { NotifyBelow({&root, 1}, notice); }

private:
    static void CallIfActive(Component& component, Bit hook, bool argument);

    template <class C, class Owner, class... A>
    static constexpr std::uint32_t Is(Bit bit, void (Owner::*)(A...)) {
        // The pointer's class is the last one that overrides.
        return std::is_same_v<Owner, Component> ? 0u : std::uint32_t(bit);
    }
};

}  // namespace halcyon

#include "engine/scene/SceneObject.h"
