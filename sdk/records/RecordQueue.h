#pragma once

#include <algorithm>
#include <limits>

#include "sdk/records/DBItem.h"
#include "sdk/requests/BaseRequest.h"

namespace halcyon::pelican {

/// The upload of one batch.
class BatchRequest : public BaseRequest {
    HALCYON_CLASS(BatchRequest, BaseRequest)
public:
    HALCYON_LISTS_FIELDS(BatchRequest)
    void Fill(const std::string& project, std::string_view batch);

    PARAMETER(MaybeText, Porject);
    PARAMETER(MaybeText, DataList);
    PARAMETER(std::optional<int>, Crc);
    PARAMETER(std::optional<int>, Gzip);
};

class TrackRequest final : public BatchRequest {
    HALCYON_REQUEST(TrackRequest, BatchRequest)
};

class LogRequest final : public BatchRequest {
    HALCYON_REQUEST(LogRequest, BatchRequest)
    PARAMETER(std::string, file_path);
    PARAMETER(std::string, file_prefix);
    Ptr<HttpRequest> PackageRequest() override;
};

/// Records in memory that go up in batches. Those of a failed batch queue up again, a few times. It must
/// outlast its uploads.
class RecordQueue {
public:
    struct Kind {
        const char* uploadLine;   ///< {0}: how many
        const char* failureLine;  ///< the code follows
        void (*writeFailure)(std::string_view line);
        const int& maxReportCount;
    };
    explicit RecordQueue(Kind kind) : m_Kind(kind) {}

    int Count() const { return int(m_Items.size()); }
    void Add(const Json& record) { m_Items.push_back(Make<DBItem>(record)); }
    void AddAll(const DBItems& items) { m_Items.insert(m_Items.end(), items.begin(), items.end()); }
    DBItems TakeAll() { return std::exchange(m_Items, {}); }

    void Flush(const Ptr<BatchRequest>& request, const std::string& project);
    void FlushFail(const DBItems& items) { AddAll(DBModelUtil::ItemsCountAdd(items, m_Kind.maxReportCount)); }

private:
    const Kind m_Kind;
    DBItems m_Items;
};

/// The settings that both recorders have, each its own.
template <class Config, int reportCount>
struct RecorderConfig {
    static inline bool IsEnable = false;
    static inline int MaxReportCount = reportCount;  ///< how often a record is queued again
    static inline int MaxBulkCount = 500;            ///< with so many queued, new records are dropped
    static inline int FlushInterval = 5000;          ///< milliseconds

    static void SetFlushInterval(int seconds) {
        FlushInterval = std::clamp(seconds, 5, std::numeric_limits<int>::max() / 1000) * 1000;
    }
    static void SetReportCount(int count) { MaxReportCount = std::min(count, 5); }
    static void SetMaxBulkCount(int count) { MaxBulkCount = std::max(count, 50); }
    static int GetFlushInterval() { return FlushInterval; }
    static int GetReportCount() { return MaxReportCount; }
    static int GetMaxBulkCount() { return MaxBulkCount; }
    static bool IsUse() { return IsEnable; }

protected:
    static ClassBuilder<Config>& DescribeShared(ClassBuilder<Config>& type) {
        return type.Property("IsEnable", &IsEnable)
            .Property("MaxReportCount", &MaxReportCount)
            .Property("MaxBulkCount", &MaxBulkCount)
            .Property("FlushInterval", &FlushInterval)
            .Method("SetFlushInterval", &SetFlushInterval)
            .Method("SetReportCount", &SetReportCount)
            .Method("SetMaxBulkCount", &SetMaxBulkCount)
            .Method("GetFlushInterval", &GetFlushInterval)
            .Method("GetReportCount", &GetReportCount)
            .Method("GetMaxBulkCount", &GetMaxBulkCount)
            .Method("IsUse", &IsUse);
    }
};

}  // namespace halcyon::pelican
