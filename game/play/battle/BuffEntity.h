#pragma once

#include "game/play/entity/GameEntity.h"

namespace halcyon {

/// One skill element that lasts on an entity: the server's word of it and its rows. One whose rows
/// are missing has the element type 0 and shows nothing.
class BuffEntity final : public Counted {
    HALCYON_CLASS(BuffEntity, Counted)
public:
    BuffEntity();
    ~BuffEntity() override;

    void InitBuff(GameEntity& owner, const api::scene::SkillElement& element);
    void Add();      ///< its visual, animation and emotion start
    void Remove();   ///< it ends: back to idle, its end effect, then Release
    void Release();  ///< it forgets owner and rows
    // Scripts may call these two; a buff itself has nothing to do then.
    void Modify() {}
    void Tick(float deltaTime) {}

    void Complete() { m_Completed = true; }  ///< the next tick of its store removes it
    bool IsCompleted() const { return m_Completed; }

    std::uint64_t GetId() const { return m_Id; }
    int GetStaticId() const { return m_StaticId; }
    int GetElementType() const { return m_ElementType; }  ///< a SkillElementType
    int GetLayer() const { return m_Layer; }
    bool IsActive() const { return m_Active; }
    std::int64_t GetExpireTime() const { return m_ExpireTime; }
    EntityId GetBuffSourceId() const { return m_BuffSourceId; }
    GameEntity* GetOwner() const { return m_Owner.Get(); }
    const SkillElementCVO* GetSkillElementCvo() const { return m_SkillElementCvo; }
    const SkillElementLvCVO* GetSkillElementLvCvo() const { return m_SkillElementLvCvo; }
    BuffEffect* getBuffEffect() const;  ///< none where effects were hidden

private:
    Ptr<BuffEffect> m_Effect;
    Ref<GameEntity> m_Owner;
    const SkillElementCVO* m_SkillElementCvo = nullptr;
    const SkillElementLvCVO* m_SkillElementLvCvo = nullptr;
    std::uint64_t m_Id = 0;
    EntityId m_BuffSourceId = 0;
    std::int64_t m_ExpireTime = 0;
    int m_StaticId = 0, m_ElementType = 0, m_Layer = 0;
    bool m_Active = false, m_Completed = false;
};

}  // namespace halcyon
