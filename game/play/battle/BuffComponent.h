#pragma once

#include "engine/render/Texture.h"
#include "game/play/battle/BuffContainer.h"
#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Observers.h"

namespace halcyon {

/// An entity's buffs, and what they mean for it. Changes of the flags go through the hub of the buff status.
class BuffComponent final : public AbstractEntityComponent, public IDisplayObserver {
    HALCYON_PART(BuffComponent, AbstractEntityComponent)
public:
    using ChangeCallback = Callback<void(int elementType, int layer)>;  ///< layer 0: it has gone

    explicit BuffComponent(GameEntity& entity)
        : Super(entity), m_BuffContainer(Make<BuffContainer>(entity)) {}

    Ptr<BuffEntity> addBuff(const api::scene::SkillElement& element);
    Ptr<BuffEntity> removeBuff(std::uint64_t buffId);
    void setBuffChangeCallback(ChangeCallback callback);

    BuffEntity* getBuff(std::uint64_t buffId) const { return m_BuffContainer->getBuff(buffId); }
    BuffEntity* getBuffAt(int index) const { return m_BuffContainer->getBuffAt(index); }
    int getBuffCount() const { return m_BuffContainer->GetCount(); }
    BuffEntity* GetBuffByGroupId(int groupId) const;
    template <class Test>
    BuffEntity* FindBuff(const Test& test) const {
        return m_BuffContainer->Find(test);
    }
    bool hasBuffByGroupId(int groupId) const { return GetBuffByGroupId(groupId); }
    bool hasBuffByType(int elementType) const;
    bool hasBuffByType(int elementType, EntityId source) const;

    bool isForbidMove() const { return m_IsHitFly || m_IsForbidMove; }
    bool isForbidSkill() const { return m_IsHitFly || m_IsForbidSkill; }
    bool isFreeze() const { return m_IsFreeze; }
    bool IsHeld() const { return isForbidMove() || isFreeze(); }  ///< to its place
    bool isHitFly() const { return m_IsHitFly; }
    bool isStealth() const { return m_IsStealth; }
    bool isConfusion() const { return m_IsConfusion; }
    bool isImprison() const { return m_IsImprison; }
    bool isBlackScreen() const { return m_IsDark; }
    std::uint64_t GetVolumeBigBuffId() const { return m_VolumeBigBuffId; }
    float getBuffVolume() const;  ///< the factor of the entity's size

    /// The element whose animation plays, else the last one that has one, else nothing.
    const SkillElementCVO* getBuffContinueAnimation() const;
    int PlayingAnimationElement = 0;  ///< the key of its row, kept by BuffAnimationState

    // For the looks of buffs: a picture that is blended into the model. The newest one shows.
    void addBuffTexture(BuffEntity* buff, const std::string& textureName);
    void removeBuffTexture(BuffEntity* buff);
    Ptr<Texture> GetPicture() const { return m_Pictures.empty() ? nullptr : m_Pictures.back().second; }

private:
    void OnTick(float deltaTime) override;
    void OnRelease() override;
    void OnDisplayVisibleUpdate(bool isShow) override;
    void UpdateFlags();
    void UpdateLooks() const;

    const Ptr<BuffContainer> m_BuffContainer;
    bool m_IsFreeze = false, m_IsForbidMove = false, m_IsForbidSkill = false, m_IsHitFly = false;
    bool m_IsStealth = false, m_IsConfusion = false, m_IsDark = false, m_IsImprison = false;
    std::uint64_t m_VolumeBigBuffId = 0;
    std::vector<std::pair<Ref<BuffEntity>, Ptr<Texture>>> m_Pictures;
    ChangeCallback m_BuffChangeCallback;
};

}  // namespace halcyon
