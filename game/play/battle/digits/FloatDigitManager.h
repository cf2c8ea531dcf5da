#pragma once

#include <unordered_map>

#include "framework/modules/XSingletonBehavior.h"
#include "game/play/battle/digits/FloatDigitUtil.h"
#include "game/play/entity/GameEntity.h"

namespace halcyon {

class Canvas;
class RectTransform;
class SimplePool;
class TextGraphic;

/// The numbers that jump out of those who are hit or healed. Each entity has a queue, of which one number
/// starts in a frame, so a burst fans out. A number goes with its owner and drifts away from the attacker;
/// one that would start off the screen is dropped.
class FloatDigitManager final : public XSingletonBehavior<FloatDigitManager> {
    HALCYON_CLASS(FloatDigitManager, Component)
public:
    FloatDigitManager();
    ~FloatDigitManager() override;

    /// `position` counts from the owner, if there is one. Where the skill's row asks for it, the hits of one
    /// sequence also add up to a total at the owner's feet.
    void ShowDamage(std::int64_t damage, Vector3 position, FloatDigitType type, std::uint64_t queueId,
                    GameEntity* owner, GameEntity* attacker, int skillId, std::int64_t skillSeq);
    void ShowSpecialState(FloatSpecialType type, Vector3 position, std::uint64_t queueId, GameEntity* owner,
                          GameEntity* attacker);
    void ShowExp(std::int64_t, Vector3, FloatExpType, std::uint64_t, GameEntity*) {}  ///< it is not shown
    /// Over its head, a little scattered: what is healed or gained.
    void ShowGain(std::int64_t amount, FloatDigitType type, GameEntity& owner, GameEntity* giver = nullptr);
    static Vector3 GetOverHead(const GameEntity& owner);

    void ClearQueue(std::uint64_t queueId);  ///< those that are shown finish
    void Clear();

    Vector3 WorldToCanvasPosition(Vector3 position) const;  ///< from its centre; z is the depth
    Ref<SceneObject> GetNodeGameObject();
    void ReleaseNodeGameObject(Ref<SceneObject> object);
    void AddToContainer(Ref<SceneObject> object, bool isNormal);  ///< the others lie above the normal ones

protected:
    void Init() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    struct Number {
        std::int64_t damage = 0, skillSeq = 0;
        FloatDigitType type = FloatDigitType::Damage;
        FloatSpecialType special = FloatSpecialType::Miss;
        int totalLine = -1;  // of a total: totals that show together stand one below the other
        Ref<GameEntity> owner;
        Vector3 ownerPosition, start;  // the first as it was last seen
        float drift = 1, currentTime = 0, totalTime = 0;
        // While it is shown
        Ref<RectTransform> rect;
        Ref<TextGraphic> text, burst;
    };
    struct Queue {
        std::vector<Number> waiting, shown;
        float pause = 0;  // until the next one may start
    };

    bool Enqueue(Number& number, std::uint64_t queueId, GameEntity* attacker);
    Queue& GetQueue(std::uint64_t id);
    void AddToTotal(const Number& hit, GameEntity& owner, float seconds);
    void Tick(Queue& queue, float deltaTime);
    void Start(Number& number);
    static void Write(const Number& number);
    void Place(Number& number) const;
    void End(const Number& number);

    Ref<Canvas> m_Root;
    Ref<Transform> m_NormalContainer, m_TopContainer;
    Ptr<FloatDigitData> m_Data;
    Ptr<SimplePool> m_Pool;
    using Queues = std::unordered_map<std::uint64_t, Queue>;
    Queues m_Queues;
    std::vector<Queues::node_type> m_SpareQueues;  // empty, with their memory
};

}  // namespace halcyon
