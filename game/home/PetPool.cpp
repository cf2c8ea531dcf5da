#include "game/home/PetPool.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "framework/log/XLogger.h"
#include "game/home/HomePetEntity.h"
#include "game/play/entity/EntityModule.h"
#include "game/play/entity/MoveComponent.h"

namespace halcyon {
namespace {

constexpr double kSwapSeconds = 120;

std::size_t DrawIndex(std::size_t count) {
    return std::size_t(Random::Shared().Int(0, int(count)));
}

}  // namespace

PetPool::PetPool(Vector2 area) : m_Area(area) {}
PetPool::~PetPool() = default;

void PetPool::Add(EntityId id, int staticId) {
    if (Entities().ContainsEntity(id)) return;
    if (m_CreatedCount >= kStrollingLimit) return m_Waiting.push_back({id, staticId});
    const Ptr<HomePetEntity> pet = Create({id, staticId});
    SetLoose(*pet, DrawPlace());
}

void PetPool::AddAt(EntityId id, int staticId, float x, float z) {
    if (!Entities().ContainsEntity(id)) SetLoose(*Create({id, staticId}), {x, z});
}

void PetPool::Remove(EntityId id) {
    if (std::erase_if(m_Waiting, [&](const HomePetInfo& pet) { return pet.id == id; }) > 0) return;
    const auto found = std::ranges::find_if(m_Strolling, [&](const auto& pet) { return pet->GetId() == id; });
    if (found != m_Strolling.end()) Dismiss(std::size_t(found - m_Strolling.begin()));
}

HomePetEntity* PetPool::Take(EntityId id, int staticId) {
    GameEntity* entity = Entities().GetEntity(id);
    if (!entity) return Create({id, staticId}).Get();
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

Ptr<HomePetEntity> PetPool::Create(HomePetInfo info) {
    const Ptr<HomePetEntity> pet = MakeEntity<HomePetEntity>(info.id);
    try {
        pet->initWithConfig(info.staticId);
        Entities().AddEntity(*pet);
    } catch (...) {
        pet->Release();
        throw;
    }
    ++m_CreatedCount;
    return pet;
}

void PetPool::SetLoose(HomePetEntity& pet, Vector2 place) {
    pet.GetMoveComponent()->TransferToPosition({place.x, 0, place.y});
    GiveBack(&pet);
}

Vector2 PetPool::DrawPlace() const {
    const float x = Random::Shared().Float(0.1f, 0.9f);
    const float z = Random::Shared().Float(0.1f, 0.9f);
    return {x * m_Area.x, z * m_Area.y};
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
        const auto drawn = m_Waiting.begin() + std::ptrdiff_t(DrawIndex(m_Waiting.size()));
        const HomePetInfo info = *drawn;
        m_Waiting.erase(drawn);
        if (!Entities().ContainsEntity(info.id)) newcomer = Create(info);
    }
    if (m_CreatedCount > kStrollingLimit && !m_Strolling.empty()) {
        const std::size_t index = DrawIndex(m_Strolling.size());
        m_Waiting.push_back({m_Strolling[index]->GetId(), m_Strolling[index]->GetStaticID()});
        Dismiss(index);
    }
    if (newcomer) SetLoose(*newcomer, DrawPlace());
}

}  // namespace halcyon
