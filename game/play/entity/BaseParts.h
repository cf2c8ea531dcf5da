#pragma once

#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Anchor.h"

// What an entity itself asks of its components. The classes that fill these roles derive from them, and lie
// in later folders.
namespace halcyon {

/// Where the entity stands and looks: the base of the MoveComponent.
class PlacePart : public AbstractEntityComponent {
public:
    using KeyClass = PlacePart;
    static constexpr ComponentKey kKey = ComponentDefine::MoveComponent;
    using AbstractEntityComponent::AbstractEntityComponent;

    Vector3 GetDisplayPosition() const { return m_Anchor->position; }
    Vector3 GetDisplayDirection() const { return m_DisplayDirection; }  ///< of any length
    Anchor& GetAnchor() const { return *m_Anchor; }

protected:
    const AnchorLease m_Anchor;
    Vector3 m_DisplayDirection;
};

/// Its figure: the base of every DisplayComponent.
class FigurePart : public AbstractEntityComponent {
public:
    using KeyClass = FigurePart;
    static constexpr ComponentKey kKey = ComponentDefine::DisplayComponent;
    using AbstractEntityComponent::AbstractEntityComponent;

    virtual float GetFightOffset() const = 0;  ///< how far north of its position bullets aim
    virtual AvatarSkinData* GetAvatarSkinData() const = 0;
};

/// What it does at the moment: the base of the ActorStateComponent.
class StatePart : public AbstractEntityComponent {
public:
    using KeyClass = StatePart;
    static constexpr ComponentKey kKey = ComponentDefine::ActorStateComponent;
    using AbstractEntityComponent::AbstractEntityComponent;

    virtual void ChangeState(const std::string& name, const Value& parameter) = 0;
};

}  // namespace halcyon
