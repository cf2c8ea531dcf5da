/*
 * Lets a plot take over how an entity looks: its visibility, effects, animation and emotion.
 * Effects are kept in a list and released when the plot state changes or on Clear, which also
 * hands the looks back to the entity's own logic. The parts it acts on are looked up at each call,
 * and a missing one is passed over.
 */
#include "game/play/parts/PlotStateComponent.h"

#include "config/table/ConfigUtil.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/fx/XEffect.h"
#include "game/play/kinds/DynamicEntity.h"
#include "game/play/parts/ActorStateComponent.h"
#include "game/play/parts/states/BasicStates.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/presentation/headup/EmotionComponent.h"

namespace halcyon {

PlotStateComponent::PlotStateComponent(GameEntity& entity) : Super(entity) {}
PlotStateComponent::~PlotStateComponent() = default;

void PlotStateComponent::SetState(int state) {
    // Effects belong to the state they were played in. Setting the same number again keeps them.
    if (std::exchange(m_State, state) != state) ReleaseEffects();
}

void PlotStateComponent::SetVisible(bool visible, bool ignoreCondition) {
    m_IgnoresCondition = ignoreCondition;
    if (DisplayComponent* display = GetEntity().Get<DisplayComponent>()) display->SetVisibleByPlot(visible);
}

Ptr<XEffect> PlotStateComponent::PlayEffect(const std::string& effectPath, bool autoDestroy) {
    // Nothing is created after the release or for an empty path, and the caller gets null.
    if (IsRelease() || TableUtil::isEmptyString(effectPath)) return nullptr;
    const Ptr<XEffect> effect = EffectResFacade::CreateEffectOn(GetEntity(), effectPath, autoDestroy);
    // Effects that have ended on their own are dropped here, so the list does not grow with each
    // one played.
    std::erase_if(m_Effects, [](const Ptr<XEffect>& kept) { return kept->IsReleased(); });
    m_Effects.push_back(effect);
    return effect;
}

void PlotStateComponent::PlayAnimation(const std::string& animationName, bool isLoop, float mixDuration,
                                       float startPosition) {
    // An empty name changes nothing: the animation noted before stays noted and goes on.
    if (TableUtil::isEmptyString(animationName)) return;
    m_PlayingAnimation = animationName;
    m_IsLoop = isLoop;
    if (DisplayComponent* display = GetEntity().Get<DisplayComponent>())
        display->PlayAnimationWeak({animationName, isLoop, mixDuration, startPosition});
}

void PlotStateComponent::PlayEmotion(int emoteId, float delayTime, float lastTime) {
    if (EmotionComponent* emotion = GetEntity().Get<EmotionComponent>())
        emotion->playEmotion(emoteId, delayTime, lastTime);
}

// The state number stays as it is, so setting that same number afterwards does not count as a
// change.
void PlotStateComponent::Clear() {
    ReleaseEffects();
    m_PlayingAnimation.clear();
    GameEntity& entity = GetEntity();
    // A released entity only loses its effects and the noted name; its looks are not restored.
    if (entity.IsRelease()) return;
    if (DynamicEntity* object = entity.As<DynamicEntity>()) object->ShowRowLook();
    // The idle state, where there is one, chooses what to play now; otherwise the display resumes
    // its own animation.
    if (IdleState* idle = FindState<IdleState>(entity))
        idle->tryPlayCurrentAnimation();
    else if (DisplayComponent* display = entity.Get<DisplayComponent>())
        display->resumeCurrentAnimation();
    if (EmotionComponent* emotion = entity.Get<EmotionComponent>()) emotion->stopEmotion();
    SetVisible(true, false);
}

void PlotStateComponent::ReleaseEffects() {
    // The list is emptied before the first release, so whatever a release sets off cannot disturb
    // the loop.
    for (const Ptr<XEffect>& effect : std::exchange(m_Effects, {}))
        effect->Release();
}

HALCYON_DESCRIBE(PlotStateComponent) {
    using Self = PlotStateComponent;
    type.Constructor<GameEntity&>()
        .Property("PlayingAnimation", &Self::GetPlayingAnimation)
        .Method("SetState", &Self::SetState)
        .Method("GetState", &Self::GetState)
        .Method("SetVisible", &Self::SetVisible, false)
        .Method("PlayEffect", &Self::PlayEffect)
        .Method("PlayAnimation", &Self::PlayAnimation, 0.0f, 0.0f)
        .Method("PlayEmotion", &Self::PlayEmotion)
        .Method("Clear", &Self::Clear);
}

}  // namespace halcyon
