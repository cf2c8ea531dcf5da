/*
 * Keeps one record for each pet of the place and moves it between three states, while the entity
 * registry holds the entities. Create registers an entity and marks its record Taken, GiveBack
 * turns it to Strolling, and SendToWait removes the entity but keeps the record, from which Swap
 * can make the pet again. Tick drives the swaps by the clock. Strolling and taken pets both count
 * towards the limit.
 */
#include "game/home/PetPool.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "framework/log/XLogger.h"
#include "game/home/HomePetEntity.h"
#include "game/home/MakePrepared.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/stage/navigation/PathFindingManager.h"

namespace halcyon {
namespace {

constexpr double kSwapSeconds = 120;

HomePetEntity* FindEntity(EntityId id) {
    GameEntity* entity = Entities().GetEntity(id);
    return entity ? entity->As<HomePetEntity>() : nullptr;
}

EntityId Draw(const std::vector<EntityId>& pets) {
    return pets.empty() ? 0 : pets[std::size_t(Random::Shared().Int(0, int(pets.size())))];
}

}  // namespace

// Draws from the middle 80% of each axis, so a graph from 0 to 100 gives 10 to 90. A point is
// taken when the graph's nearest position is that very point. After 21 draws the nearest position
// is returned whatever it is, so the loop ends.
Vector3 DrawOpenPlace() {
    const Ref<PathFindingManager> paths = PathFindingManager::GetInstance();
    const Vector2 origin = paths->GetNavGraphBoundsMin(), size = paths->GetNavGraphSize();
    for (int tries = 20;; --tries) {
        const float x = origin.x + size.x * Random::Shared().Float(0.1f, 0.9f);
        const float z = origin.y + size.y * Random::Shared().Float(0.1f, 0.9f);
        const Vector3 nearest = paths->GetNearestPosition({x, 0, z});
        if (tries <= 0 || nearest == Vector3(x, 0, z)) return nearest;
    }
}

void PetPool::Add(EntityId id, int staticId) {
    if (Entities().ContainsEntity(id) || Find(id)) return;
    // With 49 entities this pet becomes the 50th; with 50 it gets only a record, and Swap may
    // bring it in later.
    if (CountEntities() >= kStrollingLimit) return m_Pets.push_back({id, staticId, State::Waiting});
    SetLoose(*Create(id, staticId));
}

void PetPool::AddAt(EntityId id, int staticId, float x, float z) {
    if (Entities().ContainsEntity(id)) return;
    HomePetEntity* pet = Create(id, staticId);
    pet->Get<MoveComponent>()->TransferToPosition({x, 0, z});
    GiveBack(pet);
}

void PetPool::Remove(EntityId id) {
    const Pet* pet = Find(id);
    if (!pet || pet->state == State::Taken) return;
    std::erase_if(m_Pets, [&](const Pet& each) { return each.id == id; });
    // A waiting pet has no entity, so its record is all there is to drop.
    if (FindEntity(id)) Entities().RemoveEntity(id);
}

HomePetEntity* PetPool::Take(EntityId id, int staticId) {
    // Create also turns a waiting record to Taken, and no limit is checked here. An entity that
    // the registry has but the pool does not is returned without a record; GiveBack adds one.
    if (!Entities().ContainsEntity(id)) return Create(id, staticId);
    if (Pet* pet = Find(id)) pet->state = State::Taken;
    return FindEntity(id);
}

void PetPool::GiveBack(HomePetEntity* pet) {
    if (!pet) return XLogger::LogError("give back pet is null");
    if (Pet* known = Find(pet->GetId()))
        known->state = State::Strolling;
    else
        m_Pets.push_back({pet->GetId(), pet->GetStaticID(), State::Strolling});
    pet->SetBuilding(nullptr, -1, false);
}

std::vector<HomePetEntity*> PetPool::FindWorkers(const GameEntity& building) const {
    std::vector<HomePetEntity*> workers;
    for (const EntityId id : GetAll(State::Taken))
        if (HomePetEntity* pet = FindEntity(id); pet && pet->GetWorkplace() == &building)
            workers.push_back(pet);
    return workers;
}

void PetPool::Tick() {
    const double now = Clock::Time();
    // The first tick only starts the clock, so the first swap comes more than 120 seconds after
    // it.
    if (m_LastSwapTime < 0) m_LastSwapTime = now;
    if (now - m_LastSwapTime <= kSwapSeconds) return;
    m_LastSwapTime = now;
    Swap();
}

HomePetEntity* PetPool::Create(EntityId id, int staticId) {
    // The record is written only after this succeeds, so a failed configuration or registration
    // leaves the list as it was.
    const Ptr<HomePetEntity> pet = MakePrepared<HomePetEntity>(id, [&](HomePetEntity& made) {
        made.initWithConfig(staticId);
        Entities().AddEntity(made);
    });
    if (Pet* known = Find(id))
        known->state = State::Taken;
    else
        m_Pets.push_back({id, staticId, State::Taken});
    return pet.Get();
}

void PetPool::PutAnywhere(HomePetEntity& pet) const {
    pet.Get<MoveComponent>()->TransferToPosition(DrawOpenPlace());
}

void PetPool::SetLoose(HomePetEntity& pet) {
    PutAnywhere(pet);
    GiveBack(&pet);
}

void PetPool::SendToWait(int index) {
    const std::vector<EntityId> strolling = GetAll(State::Strolling);
    if (index < 0 || index >= std::ssize(strolling)) return;
    // The ids are a copy, so the change of state does not shift the index used below.
    Find(strolling[std::size_t(index)])->state = State::Waiting;
    Entities().RemoveEntity(strolling[std::size_t(index)]);
}

// The newcomer is made first and is still Taken while another is sent away, so it cannot be drawn
// itself. With 50 entities it makes 51, one stroller leaves, and 50 remain. With 48 nobody leaves.
// If all are taken, SendToWait finds no stroller and returns.
void PetPool::Swap() {
    Ptr<HomePetEntity> newcomer;
    const Pet* drawn = Find(Draw(GetAll(State::Waiting)));
    if (drawn && !Entities().ContainsEntity(drawn->id)) newcomer = Create(drawn->id, drawn->staticId);
    if (CountEntities() > kStrollingLimit)
        SendToWait(Random::Shared().Int(0, int(GetAll(State::Strolling).size())));
    if (newcomer) SetLoose(*newcomer);
}

// The pointer leads into the vector: adding or erasing a record can invalidate it.
PetPool::Pet* PetPool::Find(EntityId id) {
    const auto found = std::ranges::find(m_Pets, id, &Pet::id);
    return found == m_Pets.end() ? nullptr : &*found;
}

std::vector<EntityId> PetPool::GetAll(State state) const {
    std::vector<EntityId> ids;
    for (const Pet& pet : m_Pets)
        if (pet.state == state) ids.push_back(pet.id);
    return ids;
}

int PetPool::CountEntities() const {
    return int(std::ranges::count_if(m_Pets, [](const Pet& pet) { return pet.state != State::Waiting; }));
}

}  // namespace halcyon
