#include "engine/events/EventSystem.h"

#include <algorithm>

#include "engine/events/SendEvent.h"
#include "engine/input/Input.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace halcyon {
namespace {

/// The last one has the say.
std::vector<Ref<EventSystem>>& Running() {
    static auto& running = *new std::vector<Ref<EventSystem>>;
    return running;
}

Ref<SceneObject> FindPressHandler(const Ref<SceneObject>& hit) {
    return FindHandler<IPointerDownHandler, IPointerUpHandler, IPointerClickHandler>(hit);
}

/// Answers after each canvas whether to go on to the one below it.
template <class Visit>
void VisitHits(Vector2 screenPoint, const Visit& visit) {
    static auto& found = *new std::vector<Graphic*>;
    const std::vector<Canvas*>& canvases = Canvas::GetShown();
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

void EventSystem::RunFrame() {
    if (const Ref<EventSystem> current = GetCurrent()) current->HandleTouches();
}

void EventSystem::OnEnabled() {
    Running().push_back(this);
}
void EventSystem::OnDisabled() {
    std::erase(Running(), Ref<EventSystem>(this));
    for (Pointer& pointer : std::exchange(m_Pointers, {}))
        Release(pointer, nullptr, true);
}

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
        return found.empty();
    });
    return top;
}

std::optional<Vector2> EventSystem::FindLocalPoint(const RectTransform& rect, Vector2 screenPoint) {
    Ref<Canvas> canvas = Canvas::Above(rect.Owner());
    return rect.ScreenToLocalPoint(screenPoint, canvas ? canvas->GetCamera().Get() : nullptr);
}

void EventSystem::HandleTouches() {
    // Handlers may feed new input.
    const std::vector<Touch> touches(Input::GetTouches().begin(), Input::GetTouches().end());
    for (const Touch& touch : touches)
        if (IsActiveAndEnabled()) Handle(touch);
}

void EventSystem::Handle(const Touch& touch) {
    auto place = std::ranges::find(m_Pointers, touch.id, &Pointer::finger);
    Pointer pointer;  // out of the list while handlers run: they may disable this component
    if (place != m_Pointers.end()) {
        pointer = std::move(*place);
        m_Pointers.erase(place);
    } else if (touch.phase != TouchPhase::Began) {
        return;  // it began before this component did
    }

    Ref<Graphic> top = touch.phase == TouchPhase::Cancelled ? nullptr : FindTopHit(touch.position);
    Ref<SceneObject> hit = top ? top->GetObject() : nullptr;
    if (touch.phase == TouchPhase::Began) {
        pointer.finger = touch.id;
        pointer.event = Make<PointerEvent>();
        pointer.event->pointerId = touch.id;
        pointer.event->position = pointer.event->pressPosition = touch.position;
        pointer.position = pointer.lastDrag = touch.position;
        Enter(pointer, hit);
        Press(pointer, hit);
    } else {
        pointer.position = pointer.event->position = touch.position;
        if (touch.phase != TouchPhase::Cancelled) {
            Enter(pointer, hit);
            Drag(pointer);
        }
        if (touch.phase >= TouchPhase::Ended)
            return Release(pointer, hit, touch.phase == TouchPhase::Cancelled);
    }
    IsActiveAndEnabled() ? m_Pointers.push_back(std::move(pointer)) : Release(pointer, nullptr, true);
}

void EventSystem::Press(Pointer& pointer, Ref<SceneObject> hit) {
    PointerEvent& event = *pointer.event;
    event.eligibleForClick = true;
    event.dragTarget = FindHandler<IBeginDragHandler, IDragHandler, IEndDragHandler>(hit);
    event.pressTarget = FindPressHandler(hit);
    Select(hit);
    SendEvent(event.pressTarget, &IPointerDownHandler::OnPointerDown, event);
}

void EventSystem::Drag(Pointer& pointer) {
    PointerEvent& event = *pointer.event;
    if (!event.dragTarget || pointer.position == pointer.lastDrag) return;
    auto send = [&](auto method) {
        event.position = pointer.position;
        event.delta = pointer.position - pointer.lastDrag;
        SendEvent(event.dragTarget, method, event);
    };
    if (!event.dragging) {
        if ((pointer.position - event.pressPosition).Length() <= m_DragThreshold) return;
        event.dragging = true;
        send(&IBeginDragHandler::OnBeginDrag);
        if (event.pressTarget != event.dragTarget) {
            // The drag belongs to somebody else, who scrolls: a held cell is let go, so that it does not
            // count as held on.
            SendEvent(event.pressTarget, &IPointerUpHandler::OnPointerUp, event);
            event.pressTarget = nullptr;
            event.eligibleForClick = false;
        }
    }
    send(&IDragHandler::OnDrag);
    pointer.lastDrag = pointer.position;
}

void EventSystem::Release(Pointer& pointer, Ref<SceneObject> hit, bool isLost) {
    PointerEvent& event = *pointer.event;
    Ref<SceneObject> pressed = event.pressTarget;
    SendEvent(pressed, &IPointerUpHandler::OnPointerUp, event);
    if (!isLost && event.eligibleForClick && pressed && FindPressHandler(hit) == pressed) {
        event.position = pointer.position;
        SendEvent(pressed, &IPointerClickHandler::OnPointerClick, event);
    }
    if (event.dragging) {
        event.position = pointer.position;
        SendEvent(event.dragTarget, &IEndDragHandler::OnEndDrag, event);
    }
    event.eligibleForClick = event.dragging = false;
    event.pressTarget = event.dragTarget = nullptr;
    Enter(pointer, nullptr);
}

void EventSystem::Enter(Pointer& pointer, Ref<SceneObject> hit) {
    if (hit ? !pointer.entered.empty() && pointer.entered.front() == hit : pointer.entered.empty()) return;
    std::vector<Ref<SceneObject>> inside;
    for (SceneObject* object = hit.Get(); object; object = object->ParentObject())
        inside.push_back(object);
    std::vector<Ref<SceneObject>> left = std::exchange(pointer.entered, inside);
    for (const Ref<SceneObject>& object : left)
        if (std::ranges::find(inside, object) == inside.end())
            SendEvent(object, &IPointerExitHandler::OnPointerExit, *pointer.event);
    for (const Ref<SceneObject>& object : inside)
        if (std::ranges::find(left, object) == left.end())
            SendEvent(object, &IPointerEnterHandler::OnPointerEnter, *pointer.event);
}

void EventSystem::Select(Ref<SceneObject> hit) {
    for (SceneObject* object = hit.Get(); object; object = object->ParentObject())
        for (Component* component : object->Components()) {
            ISelectable* selectable =
                component->IsActiveAndEnabled() ? ComponentAs<ISelectable>(component) : nullptr;
            if (selectable && selectable->CanBeSelected()) return SetSelected(object);
        }
    SetSelected(nullptr);
}

void EventSystem::SetSelected(Ref<SceneObject> object) {
    if (object == m_Selected) return;
    Ref<SceneObject> before = std::exchange(m_Selected, object);
    ForEachHandler<ISelectable>(before, [](ISelectable& selectable) { selectable.OnDeselected(); });
    if (m_Selected == object)
        ForEachHandler<ISelectable>(object, [](ISelectable& selectable) { selectable.OnSelected(); });
}

HALCYON_DESCRIBE(PointerEvent) {
    type.Constructor<>()
        .Property("pointerId", &PointerEvent::pointerId)
        .Property("position", &PointerEvent::position)
        .Property("pressPosition", &PointerEvent::pressPosition)
        .Property("delta", &PointerEvent::delta)
        .Property("dragging", &PointerEvent::dragging)
        .Property("eligibleForClick", &PointerEvent::eligibleForClick)
        .Property("pressTarget", &PointerEvent::pressTarget)
        .Property("dragTarget", &PointerEvent::dragTarget);
}

HALCYON_DESCRIBE(EventSystem) {
    type.Stored("dragThreshold", &EventSystem::m_DragThreshold)
        .Method("GetCurrent", &EventSystem::GetCurrent)
        .Property("selected", &EventSystem::GetSelected, &EventSystem::SetSelected);
}

}  // namespace halcyon
