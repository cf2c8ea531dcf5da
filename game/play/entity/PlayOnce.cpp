/*
 * Runs one animation and calls a continuation when it is over. TryPlay cancels the running Wait
 * and starts a new one, which ends in one of three ways: the model reports completion, the
 * per-frame Watch finds the animation replaced or its time up, or the owner calls Finish or
 * Cancel. All of them meet in End, which lets only the first one through.
 */
#include "game/play/entity/PlayOnce.h"

#include "config/table/ConfigUtil.h"
#include "engine/core/Clock.h"
#include "engine/skeleton/SkeletonRenderer.h"
#include "framework/time/TimeFacade.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/stage/avatar/Actor.h"

namespace halcyon {

/// A model keeps a completion for just as long as it may still call it. So whether it will, and whether the
/// animation was replaced, shows in the life of an object that only the completion holds.
class PlayOnce::Wait final : public Counted {
public:
    Wait(PlayOnce& owner, GameEntity& entity, Callback<void()> then)
        : m_Owner(owner), m_Entity(&entity), m_Then(std::move(then)) {}

    bool Start(DisplayComponent& display, const std::string& animation) {
        // On a refusal nobody else holds this Wait, so it goes away with the Ptr in TryPlay, and
        // the continuation is not called.
        if (!display.PlayAnimationWeak({.aniName = animation, .callback = MakeCompletion()})) return false;
        const Ref<Actor> actor = display.GetActor();
        if (const Ref<SceneObject> model = actor ? actor->GetModel() : nullptr)
            m_Skeleton = model->GetComponentInChildren<SkeletonRenderer>();
        m_EndTime = Clock::Time() + GetLength(actor, animation);
        // m_Completion does not own its object. If it is still alive here, the model has kept the
        // completion and can report; otherwise only the clock counts.
        m_IsReported = bool(m_Completion);
        m_Owner.m_Wait = this;
        TimeFacade::CallFrame({this, &Wait::Watch});
        return true;
    }

    void End(bool goesOn) {
        if (m_Owner.m_Wait.Get() != this) return;
        // StopFrame drops the list's hold on this object, and m_Owner lives inside the entity, so
        // both are held until the continuation has returned. m_Wait is cleared before that, so the
        // continuation may start the next animation on the same owner.
        const Ptr<Wait> self(this);
        const Ptr<GameEntity> entity = std::move(m_Entity);
        const Callback<void()> then = std::exchange(m_Then, nullptr);
        m_Owner.m_Wait = nullptr;
        TimeFacade::StopFrame({this, &Wait::Watch});
        if (goesOn) then();
    }

private:
    static constexpr float kUnknownLength = 0.5f;

    struct Completion final : Counted {
        void Report() {
            // m_Entity is tested before End touches m_Owner: once the entity has been given up,
            // its parts may be gone, too.
            if (wait && wait.Get()->m_Entity) wait.Get()->End(true);
        }
        Ref<Wait> wait;
    };

    Callback<void()> MakeCompletion() {
        const Ptr<Completion> completion = Make<Completion>();
        completion->wait = this;
        m_Completion = completion.Get();
        return {completion.Get(), &Completion::Report};
    }

    // Asks the actor first, then the skeleton's clip of that name, and settles for half a second
    // when neither knows a length.
    float GetLength(const Ref<Actor>& actor, const std::string& animation) const {
        if (const float length = actor ? actor->getAnimationLength(animation) : 0; length > 0) return length;
        const bool hasClips = m_Skeleton && m_Skeleton->HasData();
        const Ptr<SkeletonClip> clip = hasClips ? m_Skeleton->GetAsset()->FindAnimation(animation) : nullptr;
        return clip ? clip->GetLength() : kUnknownLength;
    }

    bool StandsStill() const {
        if (!m_Entity->Get<DisplayComponent>()->IsShow()) return true;
        return m_Skeleton && m_Skeleton->GetUpdateMode() == SkeletonUpdateMode::Nothing &&
               !m_Skeleton->WasSeen();
    }

    void Watch() {
        if (!m_Entity) return;
        // The completion was kept at the start and is gone now, so no report can come any more.
        const bool isReplaced = m_IsReported && !m_Completion;
        // A clip of 1.2 seconds started at 10 has its end at 11.2. A visible model that reports
        // may run past that; one that stands still goes on in the first frame at or after 11.2.
        const bool willComplete = m_IsReported && !StandsStill();
        if (isReplaced || (!willComplete && Clock::Time() >= m_EndTime)) End(true);
    }

    PlayOnce& m_Owner;  // a part of the entity
    Ptr<GameEntity> m_Entity;
    Callback<void()> m_Then;
    Ref<Completion> m_Completion;
    Ref<SkeletonRenderer> m_Skeleton;
    bool m_IsReported = false;
    double m_EndTime = 0;
};

bool PlayOnce::TryPlay(GameEntity& entity, const std::string& animation, const Callback<void()>& then) {
    // Comes before the checks, so even a refused animation cancels the earlier one.
    Cancel();
    DisplayComponent* display = entity.Get<DisplayComponent>();
    return display && !TableUtil::isEmptyString(animation) &&
           Make<Wait>(*this, entity, then)->Start(*display, animation);
}

void PlayOnce::Finish() {
    if (m_Wait) static_cast<Wait*>(m_Wait.Get())->End(true);
}

void PlayOnce::Cancel() {
    if (m_Wait) static_cast<Wait*>(m_Wait.Get())->End(false);
}

void PlayLoop(GameEntity& entity, const std::string& animation) {
    if (DisplayComponent* display = entity.Get<DisplayComponent>();
        display && !TableUtil::isEmptyString(animation))
        display->PlayAnimationWeak({animation, true});
}

}  // namespace halcyon
