#pragma once

#include <array>

#include "engine/scene/Transform.h"
#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Anchor.h"
#include "game/stage/avatar/BoneEnum.h"

namespace halcyon {

/// Something of the HUD that floats at its entity. It is on the screen while it is wanted and enabled, and
/// nothing that it heeds hides it.
///
/// One walk in each frame shows, hides and places all of them, when the figures and their bones have moved.
/// So nobody has to tell them of a move, a mount or a change of size.
///
/// Titles of those who stand close would lie over each other. Those in front go down, where nobody stands,
/// and then aside. Only the own player's never moves.
class FloatingComponent : public AbstractEntityComponent {
    HALCYON_CLASS(FloatingComponent, AbstractEntityComponent)
public:
    static void PlaceAll();

    bool IsShow() const;  ///< nothing hides it, wanted or not

protected:
    struct Spot {
        unsigned heeds = ~0u;  ///< reasons of the anchor
        BoneEnum bone = BoneEnum::OverHead_Static;
        Vector3 offset;        ///< from there
        bool isAbove = false;  ///< of the bone only its height on the screen counts
        bool flies = false;    ///< it rises with its entity; for bones that stay on the ground
        float range = 0;       ///< the own player must be as near as that; 0: it shows anywhere
        bool isTitle = false;  ///< it makes way for others
    };
    using Parts = std::array<Ref<Transform>, 2>;

    FloatingComponent(GameEntity& entity, const Spot& spot) : Super(entity), m_Spot(spot) {}
    ~FloatingComponent() override;

    void Want(bool isWanted);  ///< takes effect at once
    void SetVisible(Anchor::Reason reason, bool isVisible);
    void OnRelease() override { Want(false); }

    virtual Parts OnShow() = 0;  ///< answers what is to be placed
    virtual void OnHide() = 0;
    virtual Rect GetBounds() const { return {}; }  ///< of a title, seen from its place

    Spot m_Spot;  // it counts from the next wish on

private:
    struct Row;
    static std::vector<Row>& Rows();
    static void Update(std::size_t row, const GameEntity* player);
    static void PartTitles(const GameEntity& player);

    void OnEnable() override { Want(m_IsWanted); }
    void OnDisable() override { Want(m_IsWanted); }
    void AddRow();
    void RemoveRow();
    void Turn(bool isShown);

    bool m_IsWanted = false;
    int m_Row = -1;  // only one that is wanted has a row
};

}  // namespace halcyon
