#pragma once

#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Observers.h"

namespace halcyon {

/// Notices the own player in two zones around its entity, and tells the trigger hub: in the one the entity
/// acts by itself, in the other it offers an interaction. A size of 0 switches a zone off.
///
/// Hiding, disabling and releasing the entity count as the player's leaving.
class RangeTriggerComponent : public AbstractEntityComponent, public IDisplayObserver {
    HALCYON_PART(RangeTriggerComponent, AbstractEntityComponent)
public:
    using Super::Super;

    void SetRange(float triggerRange, float responseRange) { m_Radii = {triggerRange, responseRange}; }
    void SetOffset(Vector3 offset) { m_Offset = offset; }
    /// Unless set, the player has to be seen outside first: who arrives on a portal is not sent back.
    void SetCanResponseOnEnter(bool can) { m_CanResponseOnEnter = can; }
    Vector3 GetTriggerPos() const { return GetEntity().GetDisplayPosition() + m_Offset; }

protected:
    enum class Side { Undecided, Inside, Outside };  ///< the first on a border, and of a zone that is off
    template <class T>
    struct Zones {
        T trigger{}, response{};
    };

    virtual Zones<Side> Locate(Vector3 fromCentre) const;

private:
    void OnTick(float) override { Update(); }
    void OnDisable() override { LeaveAll(); }
    void OnRelease() override { LeaveAll(); }
    void OnDisplayVisibleUpdate(bool isShow) override;

    void Update();
    void LeaveAll();
    void SetTriggerSide(Side side);
    void SetResponseSide(Side side);

    Zones<float> m_Radii;
    Zones<Side> m_Player{Side::Outside, Side::Outside};
    bool m_CanResponseOnEnter = false;
    Vector3 m_Offset;
};

/// The same with rectangles on the ground, whose edges count as inside.
class RectTriggerComponent final : public RangeTriggerComponent {
    HALCYON_CLASS(RectTriggerComponent, RangeTriggerComponent)
public:
    using Super::Super;

    void SetRange(float triggerWidth, float triggerDepth, float responseWidth, float responseDepth) {
        m_Sizes = {{triggerWidth, triggerDepth}, {responseWidth, responseDepth}};
    }
    bool IsInRect(Vector3 localPosition, Vector2 rect) const;

private:
    Zones<Side> Locate(Vector3 fromCentre) const override;

    Zones<Vector2> m_Sizes;
};

}  // namespace halcyon
