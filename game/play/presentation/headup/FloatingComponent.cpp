#include "game/play/presentation/headup/FloatingComponent.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <tuple>
#include <utility>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "framework/util/FrameBudget.h"
#include "game/play/entity/Ground.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/stage/avatar/Actor.h"

namespace halcyon {

static float Ease(float from, float to) {
    constexpr float kPerSecond = 8, kArrived = 0.005f;
    const float next = Lerp(from, to, kPerSecond * float(Clock::Step()));
    return std::abs(to - next) < kArrived ? to : next;
}

/// All that the walk needs, so that it touches nothing else of what does not show.
struct FloatingComponent::Row {
    FloatingComponent* component;
    const Anchor* anchor;
    DisplayComponent* display;  // lasts as long as the entity
    Spot spot;
    Parts parts;
    Ref<Transform> bone;           // spares the way through the display
    std::optional<Vector3> place;  // most stand still, and are spared the way into their containers
    bool isShown = false;

    std::optional<Vector3> lastPlace;  // when titles last made way
    Vector2 shift, wantedShift;        // on the screen, from its place

    bool MayShow(const GameEntity* player) const {
        if (anchor->hidden & spot.heeds) return false;
        return spot.range <= 0 || (player && SquaredDistance(player->GetDisplayPosition(), anchor->position) <
                                                 spot.range * spot.range);
    }

    Vector3 FindBone() {
        if (!bone && display) bone = display->GetBoneNode(spot.bone);
        if (bone) return bone->GetLocalPosition();
        return display ? display->GetBonePosition(spot.bone, true) : Vector3();
    }

    void Place() {
        const Vector3 offset = FindBone();
        const bool sits = anchor->hidden & Anchor::Riding && display;  // spares all others the way there
        Vector3 position = (sits ? display->GetFigurePosition() : anchor->position) + spot.offset +
                           (spot.isAbove ? Vector3(0, 0, offset.z) : offset);
        if (spot.flies && anchor->height > 0) position += Actor::GetTilt() * Vector3(0, anchor->height, 0);
        const bool hasMoved = std::exchange(place, position) != position;
        if (shift != wantedShift)
            shift = {Ease(shift.x, wantedShift.x), Ease(shift.y, wantedShift.y)};
        else if (!hasMoved)
            return;
        position += {shift.x, 0, shift.y};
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
    constexpr int kFramesBetween = 16;
    if (player && Clock::FrameNumber() % kFramesBetween == 0) PartTitles(*player);
}

void FloatingComponent::Update(std::size_t row, const GameEntity* player) {
    static FrameBudget newcomers(10);  // they take or make their objects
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
    Rows()[m_Row].shift = Rows()[m_Row].wantedShift = {};
}

// ---- Titles that make way ----

/// Moves it until it lies over none of the others, and answers how far: down, and where that is full, down
/// beside them.
static Vector2 MakeWay(Rect& title, const std::vector<Rect>& others) {
    constexpr float kGap = 0.02f, kMost = 2;  // farther down nobody would know whose it is
    const Vector2 start = title.Min();
    const auto isInTheWay = [&](const Rect& other) {
        return title.x < other.Right() && other.x < title.Right() && title.y < other.Top() &&
               other.y < title.Top();
    };
    for (std::size_t i = 0; i < 2 * others.size(); ++i) {  // each pushes it down and aside once at most
        const auto other = std::ranges::find_if(others, isInTheWay);
        if (other == others.end()) break;
        title.y = other->y - title.height - kGap;
        if (start.y - title.y > kMost) title.x = other->Right() + kGap, title.y = start.y;
    }
    return title.Min() - start;
}

void FloatingComponent::PartTitles(const GameEntity& player) {
    // Only of those who have stood since the last time: nobody's title moves because somebody walks past.
    std::vector<Row*> rows;
    for (Row& row : Rows()) {
        row.wantedShift = {};
        const bool hasStood = std::exchange(row.lastPlace, row.place) == row.place;
        if (row.spot.isTitle && row.isShown && row.place && hasStood) rows.push_back(&row);
    }
    // Each is compared with all others, and in a crowd one reads only the nearest.
    constexpr std::size_t kMost = 20;
    if (rows.size() > kMost) {
        std::ranges::nth_element(rows, rows.begin() + kMost, {}, [&](const Row* row) {
            return SquaredDistance(player.GetDisplayPosition(), row->anchor->position);
        });
        rows.resize(kMost);
    }
    // The own player's stays, or his bar would wander while he fights. The others follow from back to front.
    // Who stand in one place keep their order.
    std::ranges::sort(rows, {}, [&](const Row* row) {
        return std::tuple(row->anchor != &player.GetAnchor(), -row->place->z, row->shift.x, -row->shift.y);
    });
    std::vector<Rect> titles;
    for (Row* row : rows) {
        Rect title = row->component->GetBounds();
        title.x += row->place->x;
        title.y += row->place->z;
        row->wantedShift = MakeWay(title, titles);
        titles.push_back(title);
    }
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
    Rows().push_back({this, &entity.GetAnchor(), entity.Get<DisplayComponent>(), m_Spot, {}, {}, {}});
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
