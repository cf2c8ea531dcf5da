#pragma once

#include <optional>

#include "game/play/entity/AbstractEntityComponent.h"

namespace halcyon {

/// Hit points and skill points as the server reports them. Every report of less than 1 hit point is announced
/// as a death, but only the first one fells, and the first one above that raises who has fallen.
class HPComponent final : public AbstractEntityComponent {
    HALCYON_PART(HPComponent, AbstractEntityComponent)
public:
    using Super::Super;

    std::int64_t GetHp() const { return m_Hp.value_or(0); }
    std::int64_t GetMaxHp() const { return m_MaxHp; }
    void SetHp(std::int64_t hp);
    void SetMaxHp(std::int64_t maxHp);
    void SetHp(std::int64_t hp, std::int64_t maxHp);
    void setHpChangeCallback(Callback<void()> callback);
    void Revive();  ///< before its new hit points are known
    /// It was told of less than one hit point. Objects and pets of the home are told none, and live.
    bool IsDead() const { return m_Hp.value_or(1) < 1; }

    std::int64_t GetSp() const { return m_Sp; }
    std::int64_t GetMaxSp() const { return m_MaxSp; }
    void SetSp(std::int64_t sp);
    void SetMaxSp(std::int64_t maxSp) { m_MaxSp = maxSp; }
    void SetSp(std::int64_t sp, std::int64_t maxSp);

    EntityId attackerId = 0;  ///< the last one

private:
    void OnRelease() override { m_HpChangeCallback = nullptr; }
    void Die();
    void GetUp();

    std::optional<std::int64_t> m_Hp;
    std::int64_t m_MaxHp = 0, m_Sp = 0, m_MaxSp = 0;
    Callback<void()> m_HpChangeCallback;
};

}  // namespace halcyon
