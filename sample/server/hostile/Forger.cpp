#include "sample/server/hostile/Forger.h"

#include <algorithm>
#include <limits>
#include <map>
#include <memory>
#include <utility>
#include <vector>

#include "api/client/data.pb.h"
#include "api/client/error_id.pb.h"
#include "api/client/scene_battle.pb.h"
#include "api/client/table.pb.h"
#include "engine/core/Clock.h"
#include "protocol/Protocol.h"
#include "sample/server/game/Tables.h"

namespace halcyon::practice {
namespace {

using google::protobuf::Message;
using Field = google::protobuf::FieldDescriptor;
using Limits = std::numeric_limits<std::int64_t>;
using FloatLimits = std::numeric_limits<float>;

constexpr int kFlood = 10'000, kOneFloodIn = 400;
constexpr int kStrangers = 18;  // ids under which anything may enter
constexpr int kFairnesses[] = {3, 10, 40};

/// The errors to which a client rightly hangs up. It would hear no more.
constexpr int kEndings[] = {
    api::client::INVALID_AUTH_TOKEN,         api::client::SERVER_UNDER_MAINTENANCE,
    api::client::KICK_BY_OTHER_SESSION,      api::client::AUTH_FAILED_SERVER_UNDER_MAINTENANCE,
    api::client::AUTH_FAILED_ACCOUNT_FROZEN, api::client::AUTH_FAILED_ACCOUNT_IN_BLACK_LIST,
    api::client::AUTH_FAILED_FCM_PERIOD,     api::client::KICK_BY_FCM_PERIOD};

// ---- Hostile values ---------------------------------------------------------------------------------------

// clang-format off
constexpr std::int64_t kIntegers[] = {
    0, -1, -2, -1000, 31, 32, 64, 255, 4096, 46'341, 65'536, 1'000'000, INT32_MAX, INT32_MAX - 1, INT32_MIN, INT32_MIN + 1};
constexpr std::int64_t kWideIntegers[] = {
    Limits::max(), Limits::max() - 1, Limits::min(), Limits::min() + 1, Limits::max() / 2, UINT32_MAX, std::int64_t(1) << 53};
constexpr float kDecimals[] = {
    FloatLimits::quiet_NaN(), FloatLimits::infinity(), -FloatLimits::infinity(), FloatLimits::max(), FloatLimits::lowest(),
    FloatLimits::denorm_min(), 0, -1, 1e-20f, 500, -9e3f, 9e4f, -9e5f, 3e9f, -1e19f, 1e30f};
constexpr std::string_view kTexts[] = {
    "", "{0}{9}{", "%s%n", "<color=#f><size=99999999999><b>", "</b><size=-1>x", "../../x", "\n\n\t", {"a\0b", 3}, "名字😀"};
// clang-format on
constexpr std::string_view kBrokenText = "\xff\xc3(\xf0\x9f";

// ---- What the names of fields suggest ---------------------------------------------------------------------

constexpr std::string_view kStages[] = {"SingStage", "FillStage", "ChannelStage", "CastStage"};

/// By the ends of their names; the first that fits. Fields that are not here get small numbers, which serve
/// as keys of most other tables.
constexpr struct {
    std::string_view ending;
    const char* table;
    const char* column = "key";
} kKeys[] = {
    {"elementid", "skillElementLv"},
    {"skillid", "skillLv"},
    {"chargepointdata.key", "skillLv"},
    {"mainshowid", "skillMainShow"},
    {"addshowid", "skillAddShow"},
    {"dynamicobjectid", "sceneDynamicObject"},
    {"dynamicobjectnotify.id", "sceneDynamicObject"},
    {"dynamicobjectnotify.groupid", "sceneDynamicObject", "dynamicObjectGroup"},
    {"vehicleid", "sceneDynamicObject"},
    {"scenegroupid", "scene", "sceneID"},
    {"scenestaticid", "scene"},
    {"sceneid", "scene"},
    {"npcsummary.staticid", "fightObject"},
    {"monsterid", "fightObject"},
    {"showinfo.id", "item"},
    {"jobid", "job"},
    {"weapon", "equipment"},
    {"homebuildinginfo.staticid", "buildingLevel"},
    {"variantid", "buildingVariant"},
    {"producestaticid", "produce"},
    {"yardbuildingstaticid", "yardBuilding"},
};

/// The body of an effect, by the effect's type.
const Message& BodyOf(const api::scene::EffectDetail& effect) {
    using namespace api::scene;
    static const std::map<int, const Message*> bodies = {
        {EFFECT_DETAIL_HEAL_NOTIFY, &HealActionNotify::default_instance()},
        {EFFECT_DETAIL_REVIVE_CREATURE, &ReviveEntityActionNotify::default_instance()},
        {EFFECT_DETAIL_CHANGE_SP_NOTIFY, &ChangeSpActionNotify::default_instance()},
        {EFFECT_DETAIL_SKILL_CD_NOTIFY, &SkillCDNotify::default_instance()},
        {EFFECT_DETAIL_CHANGE_MAX_HP_NOTIFY, &ChangeMaxHpNotify::default_instance()},
        {EFFECT_DETAIL_CHANGE_MAX_SP_NOTIFY, &ChangeMaxSpNotify::default_instance()},
        {EFFECT_DETAIL_CHANGE_SKILL_CHARGE_POINT_NOTIFY, &SkillChargePointNotify::default_instance()},
    };
    const auto found = bodies.find(effect.type());
    return found == bodies.end() ? DamageActionNotify::default_instance() : *found->second;
}

/// The messages that the field may carry as bytes; none for a text.
std::vector<const Message*> FindBodies(const Message& owner, const Field& field) {
    using namespace api::scene;
    if (owner.GetDescriptor() == EffectDetail::descriptor())
        return {&BodyOf(static_cast<const EffectDetail&>(owner))};
    if (field.name() == "bytes_val") return {&api::data::NpcFavourPack::default_instance()};
    if (field.name() != "bin") return {};
    return {&SpChangeElement::default_instance(), &PosChangeElement::default_instance(),
            &SkillReplaceElement::default_instance()};
}

/// "aoinpcsummary.staticid": the schemas spell names in more than one way.
const std::string& PlainName(const Field& field) {
    thread_local std::map<const Field*, std::string> names;
    std::string& name = names[&field];
    if (name.empty())
        for (const char letter : field.containing_type()->name() + "." + field.name())
            if (letter != '_') name += letter >= 'A' && letter <= 'Z' ? char(letter - 'A' + 'a') : letter;
    return name;
}

}  // namespace

Forger::Forger(Random random, std::uint64_t ownId)
    : m_Random(random), m_OwnId(ownId), m_Fairness(Pick(kFairnesses)), m_MayFlood(OneIn(kOneFloodIn)) {}

// ---- The shape --------------------------------------------------------------------------------------------

void Forger::Fill(Message& message) {
    const auto& type = *message.GetDescriptor();
    for (int i = 0; i < type.field_count(); ++i) {
        const Field& field = *type.field(i);
        if (const auto* choice = field.real_containing_oneof()) {
            if (&field == choice->field(0) && !IsHostile())
                Put(message, *choice->field(ChooseKind(choice->field_count())));
        } else if (field.is_repeated()) {
            const bool wasFlooding = m_IsFlooding;
            for (int count = CountEntries(); count > 0; --count)
                Put(message, field);
            m_IsFlooding = wasFlooding;
        } else if (!field.message_type() || !IsHostile()) {
            Put(message, field);
        }
    }
}

/// Mostly the same for one entity, so that a second summary changes what the first has made. The first two
/// kinds, players and monsters, can do most and come more often.
int Forger::ChooseKind(int count) {
    if (OneIn(4)) return m_Random.Int(0, count);
    const auto kind = int(m_LastEntity % kStrangers);
    return m_LastEntity == m_OwnId ? 0 : kind < count ? kind : kind % 2;
}

int Forger::CountEntries() {
    if (m_IsFlooding) return 1;
    if (m_MayFlood && OneIn(2)) {
        m_MayFlood = false;
        m_IsFlooding = true;
        return kFlood;
    }
    return IsHostile() ? 0 : m_Random.Int(1, 4);
}

void Forger::Put(Message& message, const Field& field) {
    using Writer = google::protobuf::Reflection;
    const Writer& writer = *message.GetReflection();
    const auto put = [&](auto set, auto add, auto value) {
        (writer.*(field.is_repeated() ? add : set))(&message, &field, std::move(value));
    };
    switch (field.cpp_type()) {
        case Field::CPPTYPE_INT32:
            return put(&Writer::SetInt32, &Writer::AddInt32, std::int32_t(Integer(field)));
        case Field::CPPTYPE_UINT32:
            return put(&Writer::SetUInt32, &Writer::AddUInt32, std::uint32_t(Integer(field)));
        case Field::CPPTYPE_INT64:
            return put(&Writer::SetInt64, &Writer::AddInt64, Integer(field));
        case Field::CPPTYPE_UINT64:
            return put(&Writer::SetUInt64, &Writer::AddUInt64, std::uint64_t(Integer(field)));
        case Field::CPPTYPE_FLOAT:
            return put(&Writer::SetFloat, &Writer::AddFloat, float(Decimal(field)));
        case Field::CPPTYPE_DOUBLE:
            return put(&Writer::SetDouble, &Writer::AddDouble, Decimal(field));
        case Field::CPPTYPE_BOOL:
            return put(&Writer::SetBool, &Writer::AddBool,
                       field.name() == "is_monster" ? !IsHostile() : OneIn(2));
        case Field::CPPTYPE_ENUM:
            return put(&Writer::SetEnumValue, &Writer::AddEnumValue, Enumerator(field));
        case Field::CPPTYPE_STRING:
            return put(&Writer::SetString, &Writer::AddString, Text(message, field));
        case Field::CPPTYPE_MESSAGE:
            return Fill(field.is_repeated() ? *writer.AddMessage(&message, &field)
                                            : *writer.MutableMessage(&message, &field));
    }
}

// ---- The values -------------------------------------------------------------------------------------------

std::int64_t Forger::Integer(const Field& field) {
    const bool isWide = field.cpp_type() == Field::CPPTYPE_INT64 || field.cpp_type() == Field::CPPTYPE_UINT64;
    if (IsHostile()) return isWide && OneIn(2) ? Pick(kWideIntegers) : Pick(kIntegers);

    const std::string& name = PlainName(field);
    for (const auto& [ending, table, column] : kKeys)
        if (name.ends_with(ending)) return Pick(GetRows(table)).Int(column);
    if (name.ends_with("tableid")) return api::client::PLAYER_NPC_FAVOUR;
    if (m_IsFlooding && isWide && name.ends_with("id") && OneIn(2)) return m_Random.Int(1, 100 * kFlood);
    if (name.ends_with("buffid") || name.ends_with("bulletid")) return OneIn(2) ? 0 : m_Random.Int(1, 9);
    const bool isTime = name.find("time") != std::string::npos || name.ends_with("last");
    if (isTime) return (isWide ? Clock::UtcMilliseconds() : 0) + m_Random.Int(-500, 3000);
    if (isWide && (name.ends_with("id") || name.ends_with(".key") || name == "int64wrapper.val"))
        return std::int64_t(m_LastEntity = Entity());
    return m_Random.Int(0, OneIn(4) ? 70 : 5);
}

std::uint64_t Forger::Entity() {
    constexpr std::uint64_t kFirstStranger = 7001, kFirstCreature = 9'000'001, kFirstBuilding = 0x1'0000'0001;
    const int lot = m_Random.Int(0, 20);
    if (lot < 4) return m_OwnId;
    if (lot < 13) return kFirstStranger + unsigned(m_Random.Int(0, kStrangers));
    if (lot < 16) return kFirstCreature + unsigned(m_Random.Int(0, 5));
    if (lot < 18) return kFirstBuilding + unsigned(m_Random.Int(0, 4));
    return lot < 19 ? unsigned(Pick(GetRows("sceneDynamicObject")).Int("key")) : 0;
}

int Forger::Enumerator(const Field& field) {
    const auto& type = *field.enum_type();
    if (IsHostile()) return int(Pick(kIntegers));
    const int value = type.value(m_Random.Int(0, type.value_count()))->number();
    const bool endsSession =
        &type == api::client::ErrorId_descriptor() && std::ranges::count(kEndings, value) > 0;
    return endsSession ? 0 : value;
}

double Forger::Decimal(const Field& field) {
    if (IsHostile()) return Pick(kDecimals);
    const std::string& name = PlainName(field);
    return m_Random.Float(name.ends_with('x') || name.ends_with('y') ? -8 : 0, 10);
}

std::string Forger::Text(const Message& owner, const Field& field) {
    if (!IsHostile()) {
        const std::vector<const Message*> bodies = FindBodies(owner, field);
        if (bodies.empty()) return std::string(field.name() == "stage" ? Pick(kStages) : "Crow");
        const std::unique_ptr<Message> body(Pick(bodies)->New());
        Fill(*body);
        return body->SerializeAsString();
    }
    if (field.type() == Field::TYPE_BYTES && OneIn(5)) return std::string(kBrokenText);
    return !m_IsFlooding && OneIn(40) ? std::string(kFlood, 'W') : std::string(Pick(kTexts));
}

}  // namespace halcyon::practice
