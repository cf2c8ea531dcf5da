#include <utility>

#include "engine/object/ClassBuilder.h"
#include "game/graph/plot/PlotModule.h"
#include "game/graph/plot/PlotNode.h"
#include "game/play/fx/XEffect.h"
#include "game/play/parts/PlotStateComponent.h"
#include "game/play/world/EntityModule.h"

namespace halcyon {

// The nodes of a story that change how an entity looks, until the plot ends.

/// Shows something on an entity, and waits for its duration if it has one.
class LookNode : public PlotNode {
    HALCYON_CLASS(LookNode, PlotNode)
protected:
    virtual void Show(PlotStateComponent& state) = 0;
    void OnDurationEnd() override { complete(); }

    EntityId m_EntityId = 0;

private:
    void OnStart() override {
        GameEntity* entity = FindActor(m_EntityId);
        if (entity) Plots().AddPlotEntity(*entity);
        if (PlotStateComponent* state = FindPlotState(entity)) Show(*state);
        if (!entity || !HasDuration()) complete();
    }
};

class AnimationNode final : public LookNode {
    HALCYON_CLASS(AnimationNode, LookNode)

    void ReadSettings() override {
        Require("entityId", m_EntityId);
        Require("name", m_AnimationName);
        Require("isLoop", m_IsLoop);
    }
    void Show(PlotStateComponent& state) override { state.PlayAnimation(m_AnimationName, m_IsLoop, 0, 0); }

    std::string m_AnimationName;
    bool m_IsLoop = false;
};

class EmotionNode final : public LookNode {
    HALCYON_CLASS(EmotionNode, LookNode)

    void ReadSettings() override {
        Require("entityId", m_EntityId);
        Require("emotionId", m_EmotionId);
        Require("lastTime", m_LastTime);
    }
    void Show(PlotStateComponent& state) override { state.PlayEmotion(m_EmotionId, 0, m_LastTime); }

    int m_EmotionId = 0;
    float m_LastTime = 0;
};

/// With a duration the effect lasts just so long; without one it plays once while the plot goes on.
class EffectNode final : public LookNode {
    HALCYON_CLASS(EffectNode, LookNode)

    void ReadSettings() override {
        Require("entityId", m_EntityId);
        Require("name", m_EffectName);
    }
    void Show(PlotStateComponent& state) override {
        m_Effect = state.PlayEffect(m_EffectName, !HasDuration()).Get();
    }
    void OnDurationEnd() override {
        OnCancel();
        complete();
    }
    void OnCancel() override {
        if (const Ptr<XEffect> effect = std::exchange(m_Effect, nullptr).Get()) effect->Release();
    }

    std::string m_EffectName;
    Ref<XEffect> m_Effect;  // the entity's plot state holds it
};

/// Here the id 0 is nobody.
class DisplayVisibleNode final : public PlotNode {
    HALCYON_CLASS(DisplayVisibleNode, PlotNode)

    void ReadSettings() override {
        Require("entityId", m_EntityId);
        Require("visible", m_Visible);
        Require("ignoreCondition", m_IgnoreCondition);
    }
    void OnStart() override {
        GameEntity* entity = Entities().GetEntity(m_EntityId);
        if (PlotStateComponent* state = FindPlotState(entity)) {
            Plots().AddPlotEntity(*entity);
            state->SetVisible(m_Visible, m_IgnoreCondition);
        }
        complete();
    }

    EntityId m_EntityId = 0;
    bool m_Visible = false, m_IgnoreCondition = false;
};

HALCYON_DESCRIBE(LookNode) {}
HALCYON_DESCRIBE(AnimationNode) {}
HALCYON_DESCRIBE(EmotionNode) {}
HALCYON_DESCRIBE(EffectNode) {}
HALCYON_DESCRIBE(DisplayVisibleNode) {}

}  // namespace halcyon
