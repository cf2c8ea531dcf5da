/*
 * Reads and writes whole files in the background. Reads queue by path in PolledLoader: a
 * FileLoadNode starts the read, the callback fills the shared FileAsyncInfo, and polling finds it
 * finished and takes the bytes. Writes go past that queue and only log their errors.
 */
#include "assets/load/FileLoader.h"

#include <memory>

#include "engine/platform/Files.h"
#include "framework/storage/ScriptPath.h"

namespace halcyon {

class FileLoader::FileLoadNode final : public Node {
public:
    explicit FileLoadNode(std::string path) : m_Path(std::move(path)) {}

    void Start() override {
        const std::string file = ScriptPathToRead(m_Path);
        // The callback captures the shared state and not the node, so the node may go before the
        // read ends.
        Files::ReadInBackground(file, [read = m_Read](std::string bytes, const std::string& error) {
            read->isUnderWay = false;
            if (error.empty())
                read->bytes = Bytes{std::move(bytes)};
            else
                XLogger::LogError("FileLoader: StartLoad Error:\n" + error);
        });
        // Set after the call, so that a node whose start throws counts as done and yields nothing.
        m_Read->isUnderWay = true;
    }
    bool IsDone() const override { return !m_Read->isUnderWay; }
    float GetProgress() const override { return 1; }  // a file comes in one piece

    std::optional<Bytes> TakeResult() override {
        // An empty file still gives a Bytes value; only a failed read leaves none.
        if (!m_Read->bytes) XLogger::LogError("FileLoader: Load file error:" + m_Path);
        return std::move(m_Read->bytes);
    }

private:
    struct FileAsyncInfo {
        std::optional<Bytes> bytes;
        bool isUnderWay = false;
    };

    const std::string m_Path;
    // The worker holds it too.
    const std::shared_ptr<FileAsyncInfo> m_Read = std::make_shared<FileAsyncInfo>();
};

Ptr<FileRequest> FileLoader::LoadFileAsync(const std::string& path, const WhenDone& then,
                                           const WhenProgress& progress) {
    // Counts every call, also one that joins a read already queued or under way.
    ++StatLoadCount;
    return Join(path, Make<FileRequest>(path, then, progress), [&] { return Make<FileLoadNode>(path); });
}

void FileLoader::StopLoad(std::string_view path) {
    const auto* requests = FindRequests(path);
    if (!requests) return;
    // One request is stopped per call. With two waiting for a path, the first call stops the
    // earlier one and the second call the other; the file is still wanted until then.
    const auto first =
        std::ranges::find_if(*requests, [](const auto& request) { return !request->IsStopped(); });
    if (first != requests->end()) (*first)->StopRequest();
}

void FileLoader::WriteFileAsync(const std::string& path, const std::optional<Bytes>& bytes) {
    // Without a value the file is left as it is, whereas an empty value is written.
    if (!bytes) return;
    Files::WriteInBackground(ScriptPath(path), bytes->data, [](const std::string& error) {
        if (!error.empty()) XLogger::LogError("FileLoader: Write file Error:\n" + error);
    });
}

HALCYON_DESCRIBE(FileRequest) {
    DescribeRequest(type, "filePath");
}

HALCYON_DESCRIBE(FileLoader) {
    type.ReadOnly("StatLoadCount", &FileLoader::StatLoadCount);
}

}  // namespace halcyon
