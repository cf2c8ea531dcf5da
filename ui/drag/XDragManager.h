#pragma once

#include "engine/scene/SceneObject.h"

namespace halcyon {

class XDragContainer;
class XDragIcon;

/// From where to where an icon is dragged. Indexes are places among a container's icons; -1 is none.
class XDragParam final : public Counted {
    HALCYON_CLASS(XDragParam, Counted)
public:
    Ref<XDragContainer> fromContainer, toContainer;
    int fromIndex = 0, toIndex = 0;
    Ref<XDragIcon> fromDragIcon, toDragIcon;
};

/// The one drag of an icon that may run: the object that floats under the finger, and who hears of the drop.
class XDragManager {
    HALCYON_PLAIN(XDragManager)

    using Receiver = Callback<void(Ref<XDragIcon> dropped)>;
    static void AddDropCallback(Receiver receiver);
    /// A floating copy goes too; its drop still comes.
    static void RemoveDropCallback(const Receiver& receiver);

    static void StartDrag(Ref<XDragIcon> icon, Vector3 screenPoint);  ///< not while another one runs
    static void UpdatePosition();
    static void setDragGoScale(float x, float y, float z);
    static void StopDrag();    ///< with a drop
    static void CancelDrag();  ///< without one

    static Ref<XDragIcon> GetDraggedIcon();
    static Vector2 GetFingerPosition();  ///< of the finger that drags, also during the drop
};

}  // namespace halcyon
