#pragma once

#include "engine/scene/Transform.h"
#include "framework/events/CallOwner.h"
#include "game/play/Forward.h"

namespace halcyon {

struct SkillIndicatorCVO;

/// A copy of "SkillIndicators/Indicator_NAME.prefab", hidden. Without the template: an Error.
Ref<Transform> LoadIndicatorObject(const char* name);

/// How far a skill that charges reaches by now, as a share of its range.
class IndicatorGrowth final : public Counted, CallOwner {
public:
    static float GetStartShare(const SkillIndicatorCVO* row);  ///< 1 for a skill that does not charge

    /// Tells the share twenty times a second, up to the row's final one. Nothing for such a skill.
    void Start(const SkillIndicatorCVO* row, Callback<void(float share)> onGrown);
    void Update();  ///< tells it now, if it grows
    void Stop();

private:
    const SkillIndicatorCVO* m_Row = nullptr;  // while it grows
    Callback<void(float)> m_OnGrown;
    double m_StartTime = 0;
};

/// An aid for aiming, on the ground at its owner's feet. It has an object that turns toward the aim, one that
/// moves to the aim's point, or both. Their templates have a reach of 1, along +z.
class SkillIndicator : public Counted {
    HALCYON_CLASS(SkillIndicator, Counted)
public:
    /// By the names of their templates; null for none.
    explicit SkillIndicator(const char* turning = nullptr, const char* moving = nullptr);

    void Init();  ///< loads the objects that it lacks
    void SetOwner(GameEntity& owner);
    void SetIndicatorId(int id);
    virtual void SetRange(float attackRange, float areaRange);
    void SetAim(Vector3 direction, bool immediately);  ///< a length of 1 is the attack range
    void Update();                                     ///< glides toward the aim
    virtual void Show();
    virtual void Hide();
    virtual void Release();

protected:
    void SetShown(bool isShown);
    static void Scale(Ref<Transform> object, Vector3 scale);

    Ref<Transform> m_Turning, m_Moving;
    const SkillIndicatorCVO* m_Row = nullptr;
    float m_AttackRange = 1, m_AreaRange = 1;

private:
    void Approach(float share);

    const char *const m_TurningName, *const m_MovingName;
    Vector3 m_TargetArea;
    Quaternion m_TargetRotation;
    float m_Velocity = 0;
};

class TargetSkillIndicator final : public SkillIndicator {
    HALCYON_CLASS(TargetSkillIndicator, SkillIndicator)
public:
    TargetSkillIndicator() : Super("TargetLine", "Target") {}
    void SetRange(float attackRange, float areaRange) override;
};

/// As wide as the area range. That of a skill that charges grows in length.
class RectSkillIndicator final : public SkillIndicator {
    HALCYON_CLASS(RectSkillIndicator, SkillIndicator)
public:
    RectSkillIndicator() : Super("Rect", nullptr) {}
    void SetRange(float attackRange, float areaRange) override;
    void Show() override;
    void Hide() override;

private:
    void SetLength(float share);
    const Ptr<IndicatorGrowth> m_Growth = Make<IndicatorGrowth>();
};

/// The area range is its angle in degrees.
class FanSkillIndicator final : public SkillIndicator {
    HALCYON_CLASS(FanSkillIndicator, SkillIndicator)
public:
    FanSkillIndicator() : Super("Fan", nullptr) {}
    void SetRange(float attackRange, float areaRange) override;
    void SetFanIndicator(float angle);
};

/// The area range is its radius.
class AreaSkillIndicator final : public SkillIndicator {
    HALCYON_CLASS(AreaSkillIndicator, SkillIndicator)
public:
    AreaSkillIndicator() : Super(nullptr, "Circle") {}
    void SetRange(float attackRange, float areaRange) override;
};

class IndicatorFactory {
    HALCYON_PLAIN(IndicatorFactory)
    static Ptr<SkillIndicator> CreateIndicator(int selectionType);  ///< nothing for types that need no aid
};

}  // namespace halcyon
