#include "sample/server/hostile/Hostile.h"

#include <cstdio>
#include <memory>
#include <utility>
#include <vector>

#include "api/client/chat.pb.h"
#include "api/client/gate.pb.h"
#include "api/client/home.pb.h"
#include "api/client/scene.pb.h"
#include "api/client/scene_aoi.pb.h"
#include "api/client/scene_battle.pb.h"
#include "api/client/team.pb.h"
#include "sample/server/game/Session.h"
#include "sample/server/hostile/Forger.h"

namespace halcyon::practice {
namespace {

using namespace api::client;
using namespace api::home;
using namespace api::scene;
using google::protobuf::Message;

constexpr std::uint32_t kDeckSize = 1000;

struct Kind {
    MessageId id;
    Message* (*make)();
    std::uint32_t share;  // of a deck
};

template <class Content>
constexpr Kind Of(MessageId id, std::uint32_t share) {
    return {id, []() -> Message* { return new Content; }, share};
}

// Those that take the scene or the player away are rare: little reaches a handler afterwards.
constexpr Kind kKinds[] = {
    Of<AOICreatureDetail>(TO_CLIENT_AOI_ENTER_NOTIFY, 0),  // the rest of the deck
    Of<AOIMoveNotify>(TO_CLIENT_AOI_MOVE_NOTIFY, 70),
    Of<api::Int64Wrapper>(TO_CLIENT_AOI_LEAVE_NOTIFY, 20),
    Of<api::Int64Wrapper>(TO_CLIENT_TELEPORTED_NOTIFY, 15),
    Of<ChangeSceneNotify>(TO_CLIENT_CHANGE_SCENE_NOTIFY, 1),
    Of<ScenePrepareResponse>(TO_CLIENT_SCENE_PREPARE_RESPONSE, 15),
    Of<EmptyEffectNotify>(TO_CLIENT_EMPTY_EFFECT_NOTIFY, 80),
    Of<MonsterAiStateNotify>(TO_CLIENT_MONSTER_AI_STATE_NOTIFY, 15),
    Of<MapFilterFlags>(TO_CLIENT_MAP_FILTER_FLAGS_NOTIFY, 5),
    Of<ShowDynamicObjectNotify>(SHOW_DYNAMIC_OBJECT_NOTIFY, 10),
    Of<PetCatchNotify>(PET_CATCH_NOTIFY, 20),
    Of<DropAoiShowNotify>(TO_CLIENT_DROP_AOI_SHOW_NOTIFY, 15),
    Of<api::team::TeamFollowInfoResponse>(TEAM_GET_FOLLOW_INFO_RESPONSE, 10),

    Of<CastSkillNotify>(TO_CLIENT_CAST_SKILL_NOTIFY, 80),
    Of<CastSkillFailedResponse>(TO_CLIENT_CAST_SKILL_FAILED_RESPONSE, 5),
    Of<SkillInterruptNotify>(TO_CLIENT_SKILL_INTERRUPT_NOTIFY, 20),
    Of<SkillStageCompleteNotify>(TO_CLIENT_SKILL_STAGE_COMPLETE_NOTIFY, 30),
    Of<SkillAddShowNotify>(TO_CLIENT_SKILL_ADD_SHOW_NOTIFY, 40),
    Of<SkillElementNotify>(TO_CLIENT_SKILL_ELEMENT_NOTIFY, 60),
    Of<BuffRemoveNotify>(TO_CLIENT_BUFF_REMOVE_NOTIFY, 40),
    Of<CreateBulletNotify>(TO_CLIENT_CREATE_BULLET_NOTIFY, 50),
    Of<EndBulletNotify>(TO_CLIENT_END_BULLET_NOTIFY, 15),
    Of<AoiTrapStatusChangeNotify>(TO_CLIENT_AOI_TRAP_STATUS_CHANGE_NOTIFY, 20),
    Of<PosChangeNotify>(TO_CLIENT_POS_CHANGE_NOTIFY, 40),
    Of<ReboundLineNotify>(TO_CLIENT_REBOUND_LINE_NOTIFY, 15),
    Of<SkillReplaceElement>(TO_CLIENT_SKILL_REPLACE_NOTIFY, 10),
    Of<CastSwitchSkillNotify>(TO_CLIENT_CAST_SWITCH_SKILL_NOTIFY, 5),
    Of<BattleAttrNotify>(TO_CLIENT_BATTLE_ATTR_NOTIFY, 10),

    Of<RequestCompletedMessage>(TO_CLIENT_REQUEST_COMPLETED, 5),
    Of<TableChangeNotify>(TO_CLIENT_TABLE_CHANGE_NOTIFY, 10),
    Of<api::gate::AuthenticationResponse>(TO_CLIENT_AUTH_SUCCEED, 3),
    Of<api::gate::PingResponse>(TO_CLIENT_PING_RESPONSE, 10),

    // Scripts read these, and pass on what is in them. Those of the home and the yard count only there.
    Of<api::gate::RoleList>(TO_CLIENT_ROLE_LIST_NOTIFY, 1),
    Of<api::gate::AddItemTipsNotify>(TO_CLIENT_ADD_ITEM_TIPS_NOTIFY, 5),
    Of<EmptyMsg>(TO_CLIENT_ROLE_INIT_DATA_DONE, 1),
    Of<api::chat::ReceiverChatMessage>(CHAT_MESSAGE_NOTIFY, 5),
    Of<HomeSceneInfoNotify>(HOME_SCENE_INFO_NOTIFY, 15),
    Of<HomeSceneInfoUpdateNotify>(HOME_SCENE_INFO_UPDATE_NOTIFY, 60),
    Of<YardSceneInfoNotify>(YARD_SCENE_INFO_NOTIFY, 15),
    Of<YardSceneInfoUpdateNotify>(YARD_SCENE_INFO_UPDATE_NOTIFY, 60),
};

const Kind& Deal(std::uint32_t seed, std::uint32_t number) {
    std::vector<const Kind*> deck;
    for (const Kind& kind : kKinds)
        deck.insert(deck.end(), kind.share, &kind);
    deck.resize(kDeckSize, &kKinds[0]);

    Random random(~(std::uint64_t(seed) << 32 | number / kDeckSize));
    const std::uint32_t place = number % kDeckSize;
    for (std::uint32_t i = 0; i <= place; ++i)
        std::swap(deck[i], deck[std::size_t(random.Int(int(i), kDeckSize))]);
    return *deck[place];
}

}  // namespace

int SendHostile(Session& session, std::uint32_t seed, std::uint32_t number, bool tells) {
    const Kind& kind = Deal(seed, number);
    const std::unique_ptr<Message> message(kind.make());
    Forger(Random(std::uint64_t(seed) << 32 | number), session.role->uid).Fill(*message);
    if (tells)
        std::fprintf(stderr, "%u: %s %.2000s\n", number, MessageId_Name(kind.id).c_str(),
                     message->ShortDebugString().c_str());
    session.Send(kind.id, message->SerializeAsString());
    return kind.id;
}

}  // namespace halcyon::practice
