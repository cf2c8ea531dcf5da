#include "game/home/PetPool.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "framework/log/XLogger.h"
#include "game/home/HomePetEntity.h"
#include "game/home/MakePrepared.h"
#include "game/play/entity/EntityModule.h"
#include "game/play/entity/MoveComponent.h"

namespace halcyon {
namespace {

constexpr double kSwapSeconds = 120;

int DrawIndex(std::size_t count) {
    return Random::Shared().Int(0, int(count));
}

}  // namespace

PetPool::PetPool(Vector2 area) : m_Area(area) {}
PetPool::~PetPool() = default;

void PetPool::Add(EntityId id, int staticId) {
    if (Entities().ContainsEntity(id)) return;
    if (m_CreatedCount >= kStrollingLimit) return m_Waiting.push_back({id, staticId});
    SetLoose(*Create(id, staticId));
}

void PetPool::AddAt(EntityId id, int staticId, float x, float z) {
    if (Entities().ContainsEntity(id)) return;
    HomePetEntity* pet = Create(id, staticId);
    pet->Get<MoveComponent>()->TransferToPosition({x, 0, z});
    GiveBack(pet);
}

void PetPool::Remove(EntityId id) {
    if (std::erase_if(m_Waiting, [&](const HomePetInfo& pet) { return pet.id == id; }) > 0) return;
    const auto found = std::ranges::find_if(m_Strolling, [&](const auto& pet) { return pet->GetId() == id; });
    if (found != m_Strolling.end()) Dismiss(std::size_t(found - m_Strolling.begin()));
}

HomePetEntity* PetPool::Take(EntityId id, int staticId) {
    GameEntity* entity = Entities().GetEntity(id);
    if (!entity) return Create(id, staticId);
    std::erase_if(m_Strolling, [&](const auto& pet) { return pet.Get() == entity; });
    return entity->As<HomePetEntity>();
}

void PetPool::GiveBack(HomePetEntity* pet) {
    if (!pet) return XLogger::LogError("give back pet is null");
    if (std::ranges::none_of(m_Strolling, [&](const auto& other) { return other.Get() == pet; }))
        m_Strolling.emplace_back(pet);
    pet->SetBuilding(nullptr, -1, false);
}

void PetPool::Tick() {
    const double now = Clock::Time();
    if (m_LastSwapTime < 0) m_LastSwapTime = now;
    if (now - m_LastSwapTime <= kSwapSeconds) return;
    m_LastSwapTime = now;
    Swap();
}

void PetPool::Clear() {
    m_Waiting.clear();
    m_Strolling.clear();
    m_CreatedCount = 0;
}

HomePetEntity* PetPool::Create(EntityId id, int staticId) {
    const Ptr<HomePetEntity> pet = MakePrepared<HomePetEntity>(id, [&](HomePetEntity& made) {
        made.initWithConfig(staticId);
        Entities().AddEntity(made);
    });
    ++m_CreatedCount;
    return pet.Get();
}

void PetPool::PutAnywhere(HomePetEntity& pet) const {
    const float x = Random::Shared().Float(0.1f, 0.9f);
    const float z = Random::Shared().Float(0.1f, 0.9f);
    pet.Get<MoveComponent>()->TransferToPosition({x * m_Area.x, 0, z * m_Area.y});
}

void PetPool::SetLoose(HomePetEntity& pet) {
    PutAnywhere(pet);
    GiveBack(&pet);
}

void PetPool::SendToWait(int index) {
    if (index < 0 || index >= std::ssize(m_Strolling)) return;
    m_Waiting.push_back({m_Strolling[index]->GetId(), m_Strolling[index]->GetStaticID()});
    Dismiss(std::size_t(index));
}

void PetPool::Dismiss(std::size_t index) {
    const EntityId id = m_Strolling[index]->GetId();
    m_Strolling.erase(m_Strolling.begin() + std::ptrdiff_t(index));
    --m_CreatedCount;
    Entities().RemoveEntity(id);
}

void PetPool::Swap() {
    Ptr<HomePetEntity> newcomer;
    if (!m_Waiting.empty()) {
        const auto drawn = m_Waiting.begin() + DrawIndex(m_Waiting.size());
        const HomePetInfo info = *drawn;
        m_Waiting.erase(drawn);
        if (!Entities().ContainsEntity(info.id)) newcomer = Create(info.id, info.staticId);
    }
    if (m_CreatedCount > kStrollingLimit) SendToWait(DrawIndex(m_Strolling.size()));
    if (newcomer) SetLoose(*newcomer);
}

}  // namespace halcyon
