/*
 * Takes an actor from one model to the next. The public loads differ in the ActorFacade function
 * they give to LoadWith, which clears the old model away, notes type, skin and completion, and
 * starts the load. The model arrives in OnLoadComplete, perhaps before LoadWith has returned;
 * there it gets a fitting avatar, and facing, looks and animation are put back from the actor's
 * own fields. ReleaseOldAvatar is the way out, for a new load as for Unload.
 */
#include "engine/skeleton/SkeletonRenderer.h"
#include "game/stage/avatar/Actor.h"
#include "game/stage/avatar/ActorFacade.h"
#include "game/stage/avatar/AnimatorAvatar.h"
#include "game/stage/avatar/EmptyAvatar.h"
#include "game/stage/avatar/MultipleAnimation.h"
#include "game/stage/avatar/baked/GPUAnimationAvatar.h"
#include "game/stage/avatar/skeletal/SkelAvatarObject.h"

namespace halcyon {

// The old load is stopped first, so that its model cannot arrive under the new type. All fields
// are set before `start`, because that may run OnLoadComplete at once, which reads them.
template <class Start>
void Actor::LoadWith(ActorType type, Ptr<AvatarSkinData> skin, Completion onComplete, const Start& start) {
    // An actor that is back in its pool must not take a model along, so the call is dropped and
    // its completion with it. One without the pool's component counts as in use.
    const Ref<ReuseGameObject> pooled = GetComponent<ReuseGameObject>();
    if (!m_ModelNode || (pooled && pooled->IsReleased())) return;
    ReleaseOldAvatar();
    m_ActorType = type;
    m_Skin = std::move(skin);
    m_OnComplete = std::move(onComplete);
    ApplyPlace();
    // Without a request it has completed, and the completion may have started the next load.
    if (Ptr<GameObjectRequest> request = start(ActorFacade::Completion(this, &Actor::OnLoadComplete)))
        m_LoadRequest = request;
}

// The lambda may capture by reference, since LoadWith calls it before returning. For another type
// the old model is gone all the same, and the completion lies unused until the next load or Unload
// replaces it.
void Actor::Load(ActorType type, int staticId, Ptr<AvatarSkinData> skin, Completion onComplete, bool async) {
    LoadWith(type, std::move(skin), std::move(onComplete), [&](const auto& then) -> Ptr<GameObjectRequest> {
        switch (type) {
            case ActorType::Player:
                return ActorFacade::LoadPlayerObject(then, async);
            case ActorType::Monster:
                return ActorFacade::LoadMonsterObject(staticId, then, async);
            case ActorType::Npc:
                return ActorFacade::LoadNpcObject(staticId, then, async);
            case ActorType::Pet:
                return ActorFacade::LoadPetObject(staticId, then, async);
            default:
                return nullptr;
        }
    });
}

void Actor::LoadBuilding(int staticId, int variantId, int skinId, int state, Completion onComplete,
                         bool async) {
    LoadWith(ActorType::Building, nullptr, std::move(onComplete), [&](const auto& then) {
        return ActorFacade::LoadBuildlingObject(staticId, variantId, skinId, state, then, async);
    });
}

// Has the same actor type as LoadBuilding, so the type alone does not tell which table the model
// came from.
void Actor::LoadYardBuilding(int staticId, int state, Completion onComplete, bool async) {
    LoadWith(ActorType::Building, nullptr, std::move(onComplete), [&](const auto& then) {
        return ActorFacade::LoadYardBuildingObject(staticId, state, then, async);
    });
}

void Actor::LoadOther(const std::string& resName, Completion onComplete, bool async) {
    LoadWith(ActorType::Other, nullptr, std::move(onComplete),
             [&](const auto& then) { return ActorFacade::LoadOtherObject(resName, then, async); });
}

// Says that no load is awaited, not that there is a model: it is also true before the first load
// and after one that found nothing.
bool Actor::LoadComplete() const {
    return !m_LoadRequest || m_LoadRequest->IsDone();
}

// The request is forgotten first, so LoadComplete is already true for whatever runs from here. A
// null model skips to the completion.
void Actor::OnLoadComplete(Ref<SceneObject> model) {
    m_LoadRequest = nullptr;
    if (model) {
        // Now, while it is active: it is about to hang below an actor that may be hidden.
        const Ref<MultipleAnimation> multiple = model->GetComponentInChildren<MultipleAnimation>();
        InitAvatarObject(model);
        if (const Ptr<SkelAvatarObject> doll = m_Avatar.As<SkelAvatarObject>();
            doll && m_Skin && m_ActorType == ActorType::Player)
            ActorFacade::setupPlayerObject(*doll, *m_Skin);
        // Npc and Other keep the update mode their avatar starts with.
        if (m_ActorType != ActorType::Npc && m_ActorType != ActorType::Other)
            Avatar().setUpdateMode(SkeletonUpdateMode::Full);
        Avatar().ChangeDir(m_Place.facing);
        Avatar().SetLooks(m_Looks);

        m_MultipleAnimation = multiple;
        if (multiple) multiple->SetActorType(m_ActorType);
        PlayWaiting();
        // A loop that this model does not know is not played but stays noted, so a later model can
        // take it up. A player's is played without asking for its length.
        if (m_UpperLoop &&
            (m_ActorType == ActorType::Player || FindAnimationSeconds(m_UpperLoop->aniName) > 0))
            PlayUpper(*m_UpperLoop);
        // Last, because an avatar may refuse to play while paused, as AnimatorAvatar does, and the
        // new one knows nothing of the hold yet.
        if (IsHeld()) HoldModel();
    }
    // Taken out before it is called, so that a completion which starts another load does not have
    // the new one wiped.
    std::exchange(m_OnComplete, nullptr)();
}

// The first match decides: a model with both a GPUAnimation and a SkeletonRenderer gets the baked
// avatar. The last line sees to it that a loaded model is never without an avatar.
static Ptr<AvatarObject> AvatarFor(const SceneObject& model) {
    if (model.GetComponentInChildren<GPUAnimation>()) return Make<GPUAnimationAvatar>();
    if (model.GetComponentInChildren<SkeletonRenderer>()) return Make<SkelAvatarObject>();
    if (model.GetComponentInChildren<AnimatorAnimation>()) return Make<AnimatorAvatar>();
    return Make<EmptyAvatar>();
}

// The parent is set before SetDirSkeleton, since that is where an AnimatorAvatar hangs the model
// below it.
void Actor::InitAvatarObject(Ref<SceneObject> model) {
    const Ptr<AvatarObject> avatar = m_Avatar = AvatarFor(*model);
    // Passed on through the actor's own chain, so that listeners need not follow each change of
    // model.
    if (const Ptr<SkelAvatarObject> doll = avatar.As<SkelAvatarObject>())
        doll->EventOnSkelEventEnter.Add(
            {this, [this](const std::string& name) { EventOnSkelEventEnter(name); }});

    const bool isPlayer = m_ActorType == ActorType::Player;
    avatar->setAvatarParent(m_ModelNode);
    avatar->setAnimationConfig(isPlayer, isPlayer);
    avatar->setupComponent(true, isPlayer, isPlayer);
    // Right is how the models are drawn; OnLoadComplete turns the avatar to the actor's facing
    // afterwards.
    avatar->SetDirSkeleton(FacingDir::Right, model);
    ApplyFlyHeight();
    for (const auto& [bone, node] : m_Bones) {
        // The new model may lack that bone.
        node->SetLocalPosition({});
        node->SetLocalRotation({});
        node->SetLocalScale({1, 1, 1});
        avatar->AttachBone(bone, node);
    }
}

// The field is emptied before the request is stopped, so anything that sets off finds no load
// under way.
void Actor::StopLoading() {
    if (const Ptr<GameObjectRequest> request = std::exchange(m_LoadRequest, nullptr)) request->StopRequest();
}

// Only here is the completion dropped; LoadWith overwrites it anyway.
void Actor::Unload() {
    ReleaseOldAvatar();
    m_OnComplete = nullptr;
}

// The animation ends while the old avatar is still in place, and passengers leave before the model
// goes back.
void Actor::ReleaseOldAvatar() {
    StopLoading();
    EndAnimation();
    // The list is made before anyone moves, so each is checked again. With A in the model and B in
    // A, moving A takes B out too; B then fails the check and stays with A.
    if (const Ref<SceneObject> model = GetModel()) {
        // The pool would take those who sit in it along. Whoever sits in one of them goes with that.
        for (const Ref<Actor>& passenger : model->GetComponentsInChildren<Actor>(true))
            if (passenger->GetTransform()->IsChildOf(model->GetTransform()))
                passenger->SetParent(GetTransform()->GetParent());
        if (m_MultipleAnimation) m_MultipleAnimation->Renew();
    }
    m_MultipleAnimation = nullptr;
    // Emptied before the release, so a call that comes back meanwhile finds no model.
    if (const Ptr<AvatarObject> avatar = std::exchange(m_Avatar, nullptr)) avatar->Release();
    m_Shadow.GiveBack();
}

}  // namespace halcyon
