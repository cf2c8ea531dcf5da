#pragma once

#include <string>

#include "framework/objectpool/GameObjectRequest.h"

namespace halcyon {

class Actor;
class AvatarSkinData;
class Mount;
class SkelAvatarObject;

/// Where actors and their models come from.
class ActorFacade {
    HALCYON_PLAIN(ActorFacade)

    static Ref<Actor> loadActor();
    static Ptr<Mount> loadMount(Ref<Actor> rider, int mountId);
    static void DestroyObject(Ref<SceneObject> object);  ///< back to its pool

    // ---- Models from the pool, by the keys of their rows. With `async` they answer a request and complete
    // in a later frame. Where the tables name no model, they complete at once with nothing. ----

    using Completion = GameObjectRequest::Completion;
    using Request = Ptr<GameObjectRequest>;

    static Request LoadPlayerObject(const Completion& then, bool async);
    static Request LoadMonsterObject(int fightObjectId, const Completion& then, bool async);
    static Request LoadNpcObject(int showId, const Completion& then, bool async);
    static Request LoadPetObject(int petId, const Completion& then, bool async);
    /// The states: 0 standing, 1 to be repaired, 2 laid out, 3 picked up.
    static Request LoadBuildlingObject(int levelId, int variantId, int skinId, int state,
                                       const Completion& then, bool async);
    /// From state 1 on it is being built.
    static Request LoadYardBuildingObject(int buildingId, int state, const Completion& then, bool async);
    static Request LoadOtherObject(const std::string& resName, const Completion& then, bool async);

    // ---- Skins ----

    static void setupPlayerObject(SkelAvatarObject& doll, const AvatarSkinData& skin);
    /// Fills the record with the standard face, and the clothes and the weapon of the job.
    static void GetSkinDataByJob(int jobId, int sex, AvatarSkinData* skin);
    static void GetBeginnerSkinData(int sex, AvatarSkinData* skin);
};

}  // namespace halcyon
