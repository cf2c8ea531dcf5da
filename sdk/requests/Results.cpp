/*
 * Describes, as compile-time tables, how the JSON data of the service's answers is read: which
 * members a record has and of which type. Small tables are nested into larger ones through kRecord
 * and kListOf, so a table has to stand above those that use it. The tables stay private to this
 * file; the constants at its end give them out as the shapes that the header declares.
 */
#include "sdk/requests/Results.h"

namespace halcyon::pelican {
namespace {

using enum JsonShape::Plain;

// Taking the table by reference gives each one a single shape object of static lifetime, which the
// constant expressions below can use by name.
template <const auto& fields>
constexpr JsonShape kRecord = fields;
template <const auto& fields>
constexpr JsonShape kListOf = JsonShape::ListOf(kRecord<fields>);

constexpr JsonShape kAny = Any, kText = Text, kInt32 = Int32;
constexpr JsonShape kNumbers = JsonShape::ListOf(kInt32), kTexts = JsonShape::MapOf(kText),
                    kValues = JsonShape::MapOf(kAny);
// For members whose text itself holds JSON: the text "{\"a\":1}" is read as the object {"a":1}. A
// member that already is an object does not fit this shape, and the answer is refused.
constexpr JsonShape kTextsInText = JsonShape::InText(kTexts), kValuesInText = JsonShape::InText(kValues);

// A member without a shape is a text.
// clang-format off
constexpr JsonField kLogin[] = {
    {"token"}, {"serverTime", Int64}, {"profileId"}, {"accountProfileStatus", Int32}, {"channelId"},
    {"channelUserId"}, {"channelUsername"}, {"channelNickname"}, {"channelExtraInfo", kValuesInText},
    {"loginType"}, {"loginErrorCode"}, {"loginErrorMessage"}};
constexpr JsonField kVerifyIdentity[] = {{"verifyStatus", Int32}};

constexpr JsonField kSubInformation[] = {{"subtitle"}, {"subContent"}};
constexpr JsonField kNoticeLogin[] = {
    {"title"}, {"content"}, {"subtitle"}, {"subContent"}, {"sort", Int32}, {"isLabel", Bool},
    {"labelType", Int32}, {"iconType", Int32}, {"startTime", Int64}, {"endTime", Int64},
    {"labelTypes", kNumbers}, {"SubInformations", kListOf<kSubInformation>}};
constexpr JsonField kLabelType[] = {{"labelType", Int32}, {"displayName"}, {"languageConfig", kTextsInText}};
constexpr JsonField kNotice[] = {
    {"region"}, {"title"}, {"content"}, {"imgUrl"}, {"subList", kListOf<kSubInformation>}};
constexpr JsonField kListedNotice[] = {
    {"id", Int64}, {"noticeType"}, {"longTerm", Bool}, {"labelType", Int32}, {"startTime", Int64},
    {"endTime", Int64}, {"sort", Int32}, {"dataMap", JsonShape::MapOf(kRecord<kNotice>)}};
constexpr JsonField kNotices[] = {
    {"labelTypeList", kListOf<kLabelType>}, {"noticeList", kListOf<kListedNotice>}};

// The configuration is parsed out of its text here, while the one in kServer stays plain text.
constexpr JsonField kVersionDetail[] = {{"configuration", kValuesInText}, {"auditFlag", Bool}};

constexpr JsonField kServer[] = {
    {"id", Int32}, {"gameAreaId", Int32}, {"title"}, {"internationalTitle", kTextsInText},
    {"maintenanceInfo"}, {"requestUrl"}, {"gatewayUrl"}, {"queueUrl"}, {"openTime"}, {"serverStatus", Int32},
    {"newServerFlag", Bool}, {"recommendFlag", Bool}, {"visibleVersion"}, {"enterableVersion"},
    {"configuration"}, {"queueNum", Int32}, {"suggestFactor", kNumbers}, {"weight", Int32}};
constexpr JsonField kMyServer[] = {{"serverId", Int32}, {"lastLoginTime"}, {"roles"}};
constexpr JsonField kArea[] = {
    {"id", Int32}, {"title"}, {"internationTitle"}, {"description"}, {"servers", kListOf<kServer>}};
constexpr JsonField kAreaServers[] = {
    {"myServers", kListOf<kMyServer>}, {"areas", kListOf<kArea>}, {"verifyStatus", Int32}};

constexpr JsonField kTranslation[] = {{"text"}, {"source"}};
constexpr JsonField kVoiceFile[] = {{"filePath"}, {"fileId"}};
// clang-format on

}  // namespace

// The header has to be included above: its extern declarations give these constants external
// linkage, which a const at namespace scope lacks by default.
const JsonShape kMap = kValues;
const JsonShape kLoginResult = kLogin;
const JsonShape kVerifyIdentityResult = kVerifyIdentity;
const JsonShape kNoticeLoginResults = kListOf<kNoticeLogin>;
const JsonShape kNoticesResult = kNotices;
const JsonShape kVersionDetailResult = kVersionDetail;
const JsonShape kAreaServerResult = kAreaServers;
const JsonShape kServerResults = kListOf<kServer>;
const JsonShape kTranslateResult = kTranslation;
const JsonShape kTranslateResults = kListOf<kTranslation>;
const JsonShape kRecordResult = kVoiceFile;

}  // namespace halcyon::pelican
