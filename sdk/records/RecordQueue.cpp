#include "sdk/records/RecordQueue.h"

#include "engine/core/Format.h"
#include "sdk/http/HttpRequest.h"

namespace halcyon::pelican {

void BatchRequest::Fill(const std::string& project, std::string_view batch) {
    Porject = project.empty() ? "test" : project;
    Crc = DBModelUtil::Checksum(batch);
    Gzip = 1;
    DataList = HttpGlobalConfig::StrGzip(batch);
}

HALCYON_ENDPOINT(TrackRequest) {
    return {.method = "POST",
            .path = "/account/sensor/",
            .form = {{"project", Porject}, {"crc", Crc}, {"gzip", Gzip}, {"data_list", DataList}}};
}

HALCYON_ENDPOINT(LogRequest) {
    return {.method = "POST",
            .path = "/account/log/sdk",
            .form = {{"project", Porject},
                     {"file_path", file_path},
                     {"file_prefix", file_prefix},
                     {"crc", Crc},
                     {"gzip", Gzip},
                     {"data_list", DataList}}};
}
Ptr<HttpRequest> LogRequest::PackageRequest() {
    return BatchRequest::PackageRequest()->Print(LogModeIsDebug);
}

void RecordQueue::Flush(const Ptr<BatchRequest>& request, const std::string& project) {
    const DBItems items = TakeAll();
    if (items.empty()) return;
    SdkLine(Format(m_Kind.uploadLine, items.size()));
    const std::string batch = DBModelUtil::ConvertToJsonStringOfDBItemList(items);
    if (batch.empty()) return;

    const auto fail = [this, items](const std::string& reason) {
        m_Kind.writeFailure(m_Kind.failureLine + reason);
        FlushFail(items);
    };
    request->Fill(project, batch);
    request->ErrorCodeCallback = [fail](int code) { fail(Text::From(code)); };
    request->ExCallback = [fail](int code, const std::string& text) { fail(Text::From(code) + "," + text); };
    request->Execute();
}

HALCYON_DESCRIBE(BatchRequest) {
    DescribeParameters(type);
}

}  // namespace halcyon::pelican
