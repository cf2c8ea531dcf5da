/*
 * Keeps a record for each finger and turns its touches into enter, press, drag, click and exit
 * calls on the objects below it. A frame first drops records whose touch is gone, then follows the
 * touches, then deals with the wheel. A record holds what is wanted, pressTarget and dragTarget,
 * beside what is held, m_Press and m_Drag; Press and Drag bring the second in line with the first,
 * so handlers steer a finger by changing its targets. Handlers may change records while they run,
 * so lists are copied and state is checked again after calls.
 */
#include "engine/events/EventSystem.h"

#include <algorithm>

#include "engine/controls/ScrollView.h"
#include "engine/core/Boundary.h"
#include "engine/events/Gestures.h"
#include "engine/events/SendEvent.h"
#include "engine/input/Input.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/ObjectTree.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace halcyon {
namespace {

/// The last one has the say.
std::vector<Ref<EventSystem>>& Running() {
    // Allocated once and never deleted, so it can still be used by objects that go away while the
    // program ends.
    static auto& running = *new std::vector<Ref<EventSystem>>;
    return running;
}

std::vector<Ptr<PointerEvent>>& Fingers() {
    static auto& fingers = *new std::vector<Ptr<PointerEvent>>;
    return fingers;
}

Ref<SceneObject> FindPressHandler(const Ref<SceneObject>& hit) {
    return FindHandler<IPointerDownHandler, IPointerUpHandler, IPointerClickHandler>(hit);
}
Ref<SceneObject> FindDragHandler(const Ref<SceneObject>& hit) {
    return FindHandler<IBeginDragHandler, IDragHandler, IEndDragHandler>(hit);
}

template <class I>
std::vector<Ref<Component>> FindHandlers(const Ref<SceneObject>& object) {
    // Only components that are enabled now get in. The list is kept in a hold, to tell the same
    // ones of the end later.
    std::vector<Ref<Component>> found;
    if (object)
        for (Component* component : object->Components())
            if (component->IsActiveAndEnabled() && component->GetType().Implements(typeid(I)))
                found.push_back(component);
    return found;
}

/// Answers after each canvas whether to go on to the one below it.
template <class Visit>
void VisitHits(Vector2 screenPoint, const Visit& visit) {
    // All calls share this buffer, so a visitor must not look for hits itself: that would empty
    // the list it is reading.
    static auto& found = *new std::vector<Graphic*>;
    const std::vector<Canvas*>& canvases = Canvas::GetShown();
    // The last canvas lies on top, so the walk goes backwards.
    for (std::size_t i = canvases.size(); i-- > 0;) {
        found.clear();
        canvases[i]->FindHits(screenPoint, found);
        if (!visit(found)) return;
    }
}

}  // namespace

Ref<EventSystem> EventSystem::GetCurrent() {
    return Running().empty() ? nullptr : Running().back();
}

void EventSystem::OnEnabled() {
    Running().push_back(this);
    // The hook is static and works on the shared records, so it does not matter which system set
    // it, or that each new one sets it again.
    ObjectTree::whenHidden = &LetGoOfHidden;
}
void EventSystem::OnDisabled() {
    std::erase(Running(), Ref<EventSystem>(this));
    // While another system runs, it takes the fingers over as they are; only the last to go
    // releases them.
    if (!Running().empty()) return;
    // Release erases from the shared list, so the loop needs a copy.
    for (const Ptr<PointerEvent>& finger : std::vector(Fingers()))
        Release(*finger, PointerEnding::Lost);
}

// ---- What lies where ----

void EventSystem::FindHits(Vector2 screenPoint, std::vector<Ref<Graphic>>& hits) {
    hits.clear();
    VisitHits(screenPoint, [&](const std::vector<Graphic*>& found) {
        hits.insert(hits.end(), found.begin(), found.end());
        return true;
    });
}

Ref<Graphic> EventSystem::FindTopHit(Vector2 screenPoint) {
    Ref<Graphic> top;
    VisitHits(screenPoint, [&](const std::vector<Graphic*>& found) {
        if (!found.empty()) top = found.front();
        // An empty canvas lets the search go on to the one below; the first hit ends it.
        return found.empty();
    });
    return top;
}

bool EventSystem::IsCovered(const Ref<Transform>& transform) {
    const Canvas* canvas = Canvas::Above(transform->Owner());
    const Ref<Camera> camera = canvas ? canvas->GetCamera() : nullptr;
    const RectTransform* rect = transform->AsRect();
    // The middle is a world point. Without a camera it is taken as a screen point directly.
    const Vector3 middle = rect ? rect->TransformPoint(rect->GetRect().Center()) : transform->GetPosition();
    const Ref<Graphic> hit = FindTopHit((camera ? camera->WorldToScreenPoint(middle) : middle).XY());
    // A hit on the object itself or on something inside it does not cover it, and neither does no
    // hit at all.
    return hit && !hit->GetTransform()->IsChildOf(transform);
}

std::optional<Vector2> EventSystem::FindLocalPoint(const RectTransform& rect, Vector2 screenPoint) {
    Ref<Canvas> canvas = Canvas::Above(rect.Owner());
    return rect.ScreenToLocalPoint(screenPoint, canvas ? canvas->GetCamera().Get() : nullptr);
}

// ---- Fingers ----

const std::vector<Ptr<PointerEvent>>& EventSystem::GetFingers() {
    return Fingers();
}

Ptr<PointerEvent> EventSystem::FindFinger(const Ref<SceneObject>& object) {
    // The test for null matters: a finger that holds nothing would otherwise match a null object.
    for (const Ptr<PointerEvent>& finger : Fingers())
        if (object && (finger->m_Press.object == object || finger->m_Drag.object == object)) return finger;
    return nullptr;
}

bool EventSystem::IsTaken(const Ref<SceneObject>& object, const PointerEvent& finger) {
    const Ptr<PointerEvent> holder = FindFinger(object);
    return holder && holder.Get() != &finger;
}

void EventSystem::RunFrame() {
    // A copy, because the handlers called below may do things that touch the input.
    const std::vector<Touch> touches(Input::GetTouches().begin(), Input::GetTouches().end());
    for (const Ptr<PointerEvent>& finger : std::vector(Fingers())) {
        const auto touch = std::ranges::find(touches, finger->pointerId, &Touch::id);
        // A known id in the phase Began is a new touch under an old number. Its old record is let
        // go first, so that Follow starts with a fresh one and no press is carried over.
        const bool isThere = touch != touches.end() && touch->phase != TouchPhase::Began &&
                             touch->phase != TouchPhase::Cancelled;
        if (!isThere) Release(*finger, PointerEnding::Lost);
    }
    // The current system is asked for again before each touch, since a handler of the one before
    // may have disabled it.
    for (const Touch& touch : touches)
        if (const Ref<EventSystem> current = GetCurrent()) current->Follow(touch);

    const Vector2 notches = Input::GetWheel();
    if (notches == Vector2()) return;
    const Ref<EventSystem> current = GetCurrent();
    // The wheel pinches only when no system is running or nothing under the pointer can scroll.
    if (!current || !current->Scroll(notches)) Gestures::Get()->TurnWheel(notches.y);
}

void EventSystem::Follow(const Touch& touch) {
    const Ref<Graphic> top = FindTopHit(touch.position);
    const Ref<SceneObject> hit = top ? top->GetObject() : nullptr;
    const bool isNew = touch.phase == TouchPhase::Began;
    const auto known = std::ranges::find(Fingers(), touch.id, &PointerEvent::pointerId);
    const auto finger = known != Fingers().end() ? *known : Make<PointerEvent>();
    if (known == Fingers().end()) {
        // A touch that is already over and was never followed gets no record, so nobody hears an
        // end without a beginning.
        if (touch.phase >= TouchPhase::Ended) return;
        finger->pointerId = touch.id;
        finger->pressPosition = touch.start;
        finger->m_LastDrag = touch.position;
        Fingers().push_back(finger);
    }
    if (isNew) {  // else it came down while the UI was deaf, and holds nothing
        finger->eligibleForClick = true;
        finger->pressTarget = FindPressHandler(hit);
        finger->dragTarget = FindDragHandler(hit);
    }
    finger->position = finger->m_Place = touch.position;
    // Entering comes before pressing, so an enter handler can still change the targets that Press
    // and Drag are about to read.
    Enter(*finger, hit);
    if (isNew) Select(hit);
    // Both run for each touch in each frame, not just for new ones. This is how a target that a
    // handler has changed takes effect.
    Press(*finger);
    Drag(*finger);
    if (touch.phase == TouchPhase::Ended) Release(*finger, PointerEnding::LetGo, hit);
}

void EventSystem::Press(PointerEvent& finger) {
    // Nothing to do while the held object is the wanted one, which is the usual case after the
    // first frame.
    if (finger.m_Press.object == finger.pressTarget) return;
    EndPress(finger, PointerEnding::Lost);
    // An object belongs to one finger at a time. With two fingers on one button, the second loses
    // its target here and presses nothing.
    if (IsTaken(finger.pressTarget, finger)) {
        if (finger.dragTarget == finger.pressTarget) finger.dragTarget = nullptr;
        finger.pressTarget = nullptr;
    }
    Begin<IPointerUpHandler>(finger, finger.m_Press, finger.pressTarget, &IPointerDownHandler::OnPointerDown);
}

void EventSystem::Drag(PointerEvent& finger) {
    if (!finger.dragging) {
        // Measured from where the finger came down, so slow moves add up. With a threshold of 10,
        // a way of exactly 10 is still no drag.
        const float way = (finger.m_Place - finger.pressPosition).Length();
        if (!finger.dragTarget || way <= m_DragThreshold) return;
        finger.dragging = true;
    }
    // m_LastDrag has stood still until now, so the first drag makes up for the whole way. A finger
    // that goes from x = 100 to 106 and then to 112 drags nothing at first, then 12 at once.
    finger.delta = finger.m_Place - finger.m_LastDrag;
    // Who gets a drag may hand it on at once. Two that give it to each other must not go on for ever.
    constexpr int kMostHands = 4;
    // OnBeginDrag may call HandOver, which changes dragTarget; the comparison then fails again and
    // the next round ends this drag and begins the other. A target that another finger holds
    // leaves this one without a drag.
    for (int hands = 0; hands < kMostHands && finger.m_Drag.object != finger.dragTarget; ++hands) {
        EndDrag(finger, PointerEnding::Lost);
        if (!finger.dragTarget || IsTaken(finger.dragTarget, finger)) break;
        Begin<IEndDragHandler>(finger, finger.m_Drag, finger.dragTarget, &IBeginDragHandler::OnBeginDrag);
    }
    // If the same object is pressed and dragged, the press goes on and a click can still follow.
    if (finger.m_Press.object != finger.dragTarget) {
        // The drag belongs to somebody else, who scrolls: a held cell is let go, so that it does not count as
        // held on.
        finger.pressTarget = nullptr;
        finger.eligibleForClick = false;
        EndPress(finger, PointerEnding::Lost);
    }
    // Handlers can write to position, so it is set again from m_Place before others read it.
    finger.position = finger.m_Place;
    if (finger.m_Place != finger.m_LastDrag) SendEvent(finger.m_Drag.object, &IDragHandler::OnDrag, finger);
    finger.m_LastDrag = finger.m_Place;
}

void EventSystem::HandOver(PointerEvent& event, Ref<SceneObject> object) {
    // Only the wish is noted here. Drag compares it with m_Drag and tells both sides; called from
    // within OnBeginDrag, that happens in the same pass.
    event.dragTarget = object;
    event.eligibleForClick = false;
}

void EventSystem::Release(PointerEvent& finger, PointerEnding how, const Ref<SceneObject>& hit) {
    // Keeps the record alive after it is erased from the list, since Enter still needs it.
    const Ptr<PointerEvent> kept = &finger;
    // Remembered first, because EndPress empties the hold and the click needs to know what was
    // pressed.
    const Ref<SceneObject> pressed = finger.m_Press.object;
    EndPress(finger, how);
    // A click needs the finger to be lifted over the object it pressed, with no drag having gone
    // elsewhere. It comes after the release and before the end of the drag.
    if (how == PointerEnding::LetGo && finger.eligibleForClick && pressed && FindPressHandler(hit) == pressed)
        SendEvent(pressed, &IPointerClickHandler::OnPointerClick, finger);
    EndDrag(finger, how);
    finger.eligibleForClick = finger.dragging = false;
    finger.pressTarget = finger.dragTarget = nullptr;
    // Erased only after the press and the drag have ended, so FindFinger still finds the record
    // while their handlers run.
    std::erase(Fingers(), kept);
    Enter(finger, nullptr);
}

/// Nobody hears the beginning after the end: one of them may hide the object, or take the finger away.
template <class EndHandler, class I>
void EventSystem::Begin(PointerEvent& finger, PointerEvent::Hold& hold, Ref<SceneObject> object,
                        void (I::*method)(PointerEvent&)) {
    // Those who are to hear the end are listed before anyone hears the beginning, so a component
    // that is disabled in between still gets its end.
    hold = {object, FindHandlers<EndHandler>(object)};
    finger.position = finger.m_Place;
    // A handler may cause the hold to end, which clears its object; the remaining handlers are
    // then skipped.
    ForEachHandler<I>(object, [&](I& handler) {
        if (hold.object) (handler.*method)(finger);
    });
}
template <class I>
void EventSystem::End(PointerEvent& finger, PointerEvent::Hold& hold, void (I::*method)(PointerEvent&),
                      PointerEnding how) {
    // The reason is visible in the record only during these calls. The old value comes back
    // afterwards, as one end can happen inside another.
    const PointerEnding before = std::exchange(finger.ending, how);
    finger.position = finger.m_Place;
    // The list is taken out before the first call, so a nested End of the same hold tells nobody
    // twice. Each component was chosen for having this interface, so the cast finds it.
    for (const Ref<Component>& component : std::exchange(hold.told, {}))
        if (component)
            Guarded(component->ToString(), [&] { (ComponentAs<I>(component.Get())->*method)(finger); });
    finger.ending = before;
    // Cleared last, so that the object counts as held while its handlers run.
    hold.object = nullptr;
}
void EventSystem::EndPress(PointerEvent& finger, PointerEnding how) {
    End(finger, finger.m_Press, &IPointerUpHandler::OnPointerUp, how);
}
void EventSystem::EndDrag(PointerEvent& finger, PointerEnding how) {
    End(finger, finger.m_Drag, &IEndDragHandler::OnEndDrag, how);
}

void EventSystem::LetGoOfHidden() {
    const auto isHidden = [](const Ref<SceneObject>& object) {
        return object && !object->IsActiveInHierarchy();
    };
    for (const Ptr<PointerEvent>& finger : std::vector(Fingers())) {
        if (isHidden(finger->m_Press.object)) {
            // The target goes first; otherwise the next Press would see a difference and press the
            // hidden object again.
            finger->pressTarget = nullptr;
            EndPress(*finger, PointerEnding::Hidden);
        }
        if (isHidden(finger->m_Drag.object)) {
            finger->dragTarget = nullptr;
            EndDrag(*finger, PointerEnding::Hidden);
        } else if (isHidden(finger->dragTarget)) {
            // Not begun yet: a list that parks a cell can still be scrolled from there.
            finger->dragTarget = FindDragHandler(finger->dragTarget);
        }
    }
}

void EventSystem::Enter(PointerEvent& finger, const Ref<SceneObject>& hit) {
    std::vector<PointerEvent::Hold>& inside = finger.m_Entered;
    // m_Entered runs from the hit object up to its root, so comparing the first entry is enough to
    // see that nothing has changed.
    if (hit ? !inside.empty() && inside.front().object == hit : inside.empty()) return;
    std::vector<PointerEvent::Hold> left = std::exchange(inside, {});
    std::vector<Ref<SceneObject>> entered;
    for (Ref<SceneObject> object = hit; object; object = object->ParentObject()) {
        const auto known = std::ranges::find(left, object, &PointerEvent::Hold::object);
        if (known != left.end()) {
            // An object on both the old and the new path keeps its hold and hears nothing. Going
            // from one cell of a list to the next, the old cell hears an exit and the new one an
            // enter, but the list neither.
            inside.push_back(std::exchange(*known, {}));
        } else {
            inside.push_back({object, {}});
            entered.push_back(object);
        }
    }
    // The holds that were carried over are empty by now, so End has nobody to tell for them. Exits
    // come before enters.
    for (PointerEvent::Hold& hold : left)
        End(finger, hold, &IPointerExitHandler::OnPointerExit, finger.ending);
    for (const Ref<SceneObject>& object : entered) {
        // Looked up anew in each round: a handler may have led to another Enter, which replaces
        // the list.
        const auto hold = std::ranges::find(inside, object, &PointerEvent::Hold::object);
        if (hold == inside.end()) continue;  // one of those told before has taken the finger away
        // Filled just before the enter is sent, so whoever was not reached yet gets no exit
        // either.
        hold->told = FindHandlers<IPointerExitHandler>(object);
        SendEvent(object, &IPointerEnterHandler::OnPointerEnter, finger);
    }
}

// ---- The wheel ----

/// Whoever scrolls there is dragged as by a finger, all at once.
bool EventSystem::Scroll(Vector2 notches) {
    // A full notch is a tenth of the screen's height, 108 pixels at 1080.
    const float way = float(Screen::Height()) / 10;
    const Vector2 place = Input::GetPointerPosition();
    const Ref<Graphic> top = FindTopHit(place);
    for (SceneObject* object = top ? top->GetObject().Get() : nullptr; object;
         object = object->ParentObject()) {
        const Ref<ScrollView> view = object->GetComponent<ScrollView>();
        const Vector2 drag = view ? view->FindDragFor(notches) * way : Vector2();
        // A view that gives no drag for this direction leaves the wheel to one further up.
        if (drag == Vector2()) continue;
        const auto finger = Make<PointerEvent>();
        finger->pointerId = -1;
        finger->dragTarget = object;
        // Already dragging, so the threshold does not apply.
        finger->dragging = true;
        finger->pressPosition = finger->m_Place = place;
        finger->m_LastDrag = place - drag;  // who turns pages asks where it comes from
        // In the list like a real finger, so that FindFinger and IsTaken know it while handlers
        // run; Release takes it out again.
        Fingers().push_back(finger);
        // The first pass begins the drag and reports a delta of `drag`, the second moves the
        // position on by the same amount.
        Drag(*finger);
        finger->m_Place = place + drag;
        Drag(*finger);
        Release(*finger, PointerEnding::LetGo);
        // Also true when a real finger holds the view and nothing was dragged, so the wheel does
        // not pinch instead.
        return true;
    }
    return false;
}

// ---- The selection ----

void EventSystem::Select(Ref<SceneObject> hit) {
    // The nearest object upward that can be selected wins. A press where there is none clears the
    // selection.
    for (SceneObject* object = hit.Get(); object; object = object->ParentObject())
        for (Component* component : object->Components()) {
            ISelectable* selectable =
                component->IsActiveAndEnabled() ? ComponentAs<ISelectable>(component) : nullptr;
            if (selectable && selectable->CanBeSelected()) return SetSelected(object);
        }
    SetSelected(nullptr);
}

void EventSystem::SetSelected(Ref<SceneObject> object) {
    if (object == s_Selected) return;
    // The new selection stands before anyone is told. If OnDeselected selects something else, the
    // check below fails and this object does not hear that it was selected.
    Ref<SceneObject> before = std::exchange(s_Selected, object);
    ForEachHandler<ISelectable>(before, [](ISelectable& selectable) { selectable.OnDeselected(); });
    if (s_Selected == object)
        ForEachHandler<ISelectable>(object, [](ISelectable& selectable) { selectable.OnSelected(); });
}

// The targets can be written from here too, and the next Press or Drag acts on them; the reason of
// an ending can only be read.
HALCYON_DESCRIBE(PointerEvent) {
    type.Constructor<>()
        .Property("pointerId", &PointerEvent::pointerId)
        .Property("position", &PointerEvent::position)
        .Property("pressPosition", &PointerEvent::pressPosition)
        .Property("delta", &PointerEvent::delta)
        .Property("dragging", &PointerEvent::dragging)
        .Property("eligibleForClick", &PointerEvent::eligibleForClick)
        .Property("pressTarget", &PointerEvent::pressTarget)
        .Property("dragTarget", &PointerEvent::dragTarget)
        .ReadOnly("ending", &PointerEvent::ending);
}

HALCYON_DESCRIBE(EventSystem) {
    type.Stored("dragThreshold", &EventSystem::m_DragThreshold)
        .Method("GetCurrent", &EventSystem::GetCurrent)
        .Property("selected", &EventSystem::GetSelected, &EventSystem::SetSelected);
}

}  // namespace halcyon
