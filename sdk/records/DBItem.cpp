#include "sdk/records/DBItem.h"

#include <algorithm>

#include "engine/core/Encoding.h"
#include "engine/core/JsonShape.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "engine/script/ConvertJson.h"
#include "sdk/device/PublicAttrbuteManager.h"
#include "sdk/http/HttpGlobalConfig.h"

namespace halcyon::pelican {

constexpr std::string_view kFlushTime = "_flush_time";

DBItem::DBItem(const Json& record) : m_Content(record.Write()) {
    const bool isRecord = record.GetKind() == Json::Kind::Object && !record.Members().empty();
    if (isRecord && record.Members().back() == JsonMember{std::string(kFlushTime), 0})
        m_Form = Form::EndsWithFlushTime;
    else if (isRecord && std::ranges::count(record.Members(), kFlushTime, &JsonMember::name) == 0)
        m_Form = Form::LacksFlushTime;
    else
        m_Content = ToBase64(*m_Content);
}

MaybeText DBItem::GetJsonContent() const {
    return m_Form == Form::Base64 ? m_Content : ToBase64(*m_Content);
}

void DBItem::SetJsonContent(MaybeText content) {
    m_Form = Form::Base64;
    m_Content = std::move(content);
}

std::string DBItem::Stamp(std::int64_t flushTime) const {
    if (!m_Content || m_Content->empty()) return {};
    if (m_Form == Form::Base64) {
        Json record = ParseDiscreetly(FromBase64(*m_Content));
        if (!record) throw Error("The record is null");
        record[kFlushTime] = flushTime;
        return record.Write();
    }
    const std::string end = Text::From(flushTime) + "}";
    if (m_Form == Form::EndsWithFlushTime) return m_Content->substr(0, m_Content->rfind(':') + 1) + end;
    return m_Content->substr(0, m_Content->size() - 1) + ",\"" + std::string(kFlushTime) + "\":" + end;
}

HALCYON_DESCRIBE(DBItem) {
    type.Constructor<Json>()
        .Constructor<int, MaybeText, int>()
        .Property("RowId", &DBItem::RowId)
        .Property("jsonContent", &DBItem::GetJsonContent, &DBItem::SetJsonContent)
        .Property("reportCount", &DBItem::reportCount);
}

Json DBModelUtil::ConvertObjectAddDictionary(Json object, const Json& first, const Json& second) {
    if (!object) object = Json::EmptyObject();
    for (const Json* added : {&first, &second})
        if (*added)
            for (const auto& [name, value] : added->Members())
                object[name] = value;
    return object;
}

Json DBModelUtil::CreateLogDict(const std::string& message, const std::string& level,
                                const Json& globalAttributes, const Json& attributes) {
    const Json environment = EnvironmentAttrbuteModel();
    Json record;
    for (const char* key : {"$device_id", "$app_version", "$manufacturer", "$model", "$os", "$os_version",
                            "$screen_width", "$screen_height", "$carrier", "$wifi"})
        record[key] = environment[key];
    record["message"] = message;
    record["LogLevel"] = level;
    record["time"] = HttpGlobalConfig::TsGeneratorDiffed();
    return ConvertObjectAddDictionary(
        std::move(record), ConvertObjectAddDictionary(environment, globalAttributes, attributes), {});
}

std::string DBModelUtil::ConvertToJsonStringOfDBItemList(const DBItems& items) {
    std::string batch;
    for (const Ptr<DBItem>& item : items) {
        try {
            const std::string record = item->Stamp(HttpGlobalConfig::TsGeneratorDiffed());
            if (!record.empty()) batch.append(batch.empty() ? "[" : ",").append(record);
        } catch (const Error& error) {
            SdkLine("ConvertToJsonStringOfDBItemList error:" + error.Message());
        }
    }
    if (!batch.empty()) batch += ']';
    return batch;
}

int DBModelUtil::Checksum(std::string_view batch) {
    std::uint32_t hashes[] = {5381, 5381};  // of the even and the odd code units
    std::size_t turn = 0;
    for (const char16_t unit : Text::ToUtf16(batch)) {
        if (unit == 0) break;
        hashes[turn] = hashes[turn] * 33 ^ unit;
        turn ^= 1;
    }
    return int(hashes[0] + hashes[1] * 1566083941u);
}

DBItems DBModelUtil::ItemsCountAdd(const DBItems& items, int maxReportCount) {
    DBItems kept;
    for (const Ptr<DBItem>& item : items) {
        if (!item || item->reportCount >= maxReportCount) continue;
        ++item->reportCount;
        kept.push_back(item);
    }
    return kept;
}

}  // namespace halcyon::pelican
