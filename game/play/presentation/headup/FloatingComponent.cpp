#include "game/play/presentation/headup/FloatingComponent.h"

#include <optional>
#include <utility>
#include <vector>

#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "framework/util/FrameBudget.h"
#include "game/play/entity/EntityModule.h"
#include "game/play/entity/Ground.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/stage/avatar/Actor.h"

namespace halcyon {

/// All that the walk needs, so that it touches nothing else of what does not show.
struct FloatingComponent::Row {
    FloatingComponent* component;
    const Anchor* anchor;
    DisplayComponent* display;  // lasts as long as the entity
    Spot spot;
    Parts parts;
    std::optional<Vector3> place;  // most stand still, and are spared the way into their containers
    bool isShown = false;

    bool MayShow(const GameEntity* player) const {
        if (anchor->hidden & spot.heeds) return false;
        return spot.range <= 0 || (player && SquaredDistance(player->GetDisplayPosition(), anchor->position) <
                                                 spot.range * spot.range);
    }

    void Place() {
        const Vector3 bone = display ? display->GetBonePosition(spot.bone, true) : Vector3();
        Vector3 position = anchor->position + spot.offset + (spot.isAbove ? Vector3(0, 0, bone.z) : bone);
        if (spot.flies && anchor->height > 0) position += Actor::GetTilt() * Vector3(0, anchor->height, 0);
        if (std::exchange(place, position) == position) return;
        for (const Ref<Transform>& part : parts)
            if (part) part->SetPosition(position);
    }
};

std::vector<FloatingComponent::Row>& FloatingComponent::Rows() {
    static std::vector<Row>& rows = *new std::vector<Row>;
    return rows;
}

static const GameEntity* FindPlayer() {
    const Ptr<EntityModule> entities = Module<EntityModule>();
    return entities ? entities->GetMaster() : nullptr;
}

// ---- The walk. What comes and goes may run scripts, which may add and remove rows. ----

void FloatingComponent::PlaceAll() {
    const GameEntity* player = FindPlayer();
    for (std::size_t row = 0; row < Rows().size(); ++row)
        Update(row, player);
}

void FloatingComponent::Update(std::size_t row, const GameEntity* player) {
    static FrameBudget newcomers(20);  // they take or make their objects
    const bool isShown = Rows()[row].MayShow(player);
    if (isShown != Rows()[row].isShown && (!isShown || newcomers.Take()))
        XLogger::Guard([&] { Rows()[row].component->Turn(isShown); });
    if (row < Rows().size() && Rows()[row].isShown) Rows()[row].Place();
}

void FloatingComponent::Turn(bool isShown) {
    Rows()[m_Row].isShown = isShown;
    if (!isShown) return OnHide();
    const Parts parts = OnShow();
    if (m_Row < 0) return OnHide();  // a script of its own has removed the entity
    Rows()[m_Row].parts = parts;
    Rows()[m_Row].place.reset();
}

// ---- Wishes ----

FloatingComponent::~FloatingComponent() {
    if (m_Row >= 0) RemoveRow();
}

void FloatingComponent::Want(bool isWanted) {
    m_IsWanted = isWanted;
    const bool isAdded = !GetName().empty();  // else it might outlive its entity
    const bool needsRow = isWanted && isAdded && IsEnabled() && !IsRelease();
    if (needsRow == (m_Row >= 0)) return;
    if (needsRow) return AddRow();
    const bool wasShown = Rows()[m_Row].isShown;
    RemoveRow();
    if (wasShown) OnHide();
}

void FloatingComponent::AddRow() {
    const GameEntity& entity = GetEntity();
    m_Row = int(Rows().size());
    Rows().push_back({this, &entity.GetAnchor(), entity.Get<DisplayComponent>(), m_Spot, {}, {}});
    Update(std::size_t(m_Row), FindPlayer());
}

void FloatingComponent::RemoveRow() {
    Row& row = Rows()[m_Row];
    row = Rows().back();
    row.component->m_Row = m_Row;
    Rows().pop_back();
    m_Row = -1;
}

bool FloatingComponent::IsShow() const {
    const GameEntity* entity = FindEntity();
    return entity && !(entity->GetAnchor().hidden & m_Spot.heeds);
}

void FloatingComponent::SetVisible(Anchor::Reason reason, bool isVisible) {
    if (const GameEntity* entity = FindEntity()) entity->GetAnchor().Hide(reason, !isVisible);
}

HALCYON_DESCRIBE(FloatingComponent) {}

}  // namespace halcyon
