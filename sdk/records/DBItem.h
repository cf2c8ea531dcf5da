#pragma once

#include "engine/object/Type.h"
#include "sdk/base/SdkLine.h"

namespace halcyon::pelican {

/// A record that waits for its upload.
class DBItem final : public Counted {
    HALCYON_CLASS(DBItem, Counted)
public:
    explicit DBItem(const Json& record);
    DBItem(int rowId, MaybeText content, int reportCount)
        : RowId(rowId), reportCount(reportCount), m_Content(std::move(content)) {}

    MaybeText GetJsonContent() const;  ///< the record's JSON text in Base64
    void SetJsonContent(MaybeText content);

    /// The record's JSON text with that "_flush_time"; empty without content. An Error where the content is
    /// no record.
    std::string Stamp(std::int64_t flushTime) const;

    int RowId = 0;
    int reportCount = 0;  ///< how often it was queued again

private:
    // Our own records stay plain texts, so that a batch need not decode and parse them again.
    enum class Form { Base64, EndsWithFlushTime, LacksFlushTime };
    Form m_Form = Form::Base64;
    MaybeText m_Content;
};

using DBItems = std::vector<Ptr<DBItem>>;

struct DBModelUtil {
    /// Later members replace earlier ones of their name, in place. Each of the three may be null.
    static Json ConvertObjectAddDictionary(Json object, const Json& first, const Json& second);
    static Json CreateLogDict(const std::string& message, const std::string& level,
                              const Json& globalAttributes, const Json& attributes);

    /// The batch, a JSON list. What is no record is left out; empty when nothing is left.
    static std::string ConvertToJsonStringOfDBItemList(const DBItems& items);
    static int Checksum(std::string_view batch);
    /// Counts a failed upload, and answers the items that get another try.
    static DBItems ItemsCountAdd(const DBItems& items, int maxReportCount);
};

}  // namespace halcyon::pelican
