#pragma once

#include <optional>

#include "assets/load/PolledLoader.h"

namespace halcyon {

class FileRequest final : public LoadRequest<std::optional<Bytes>> {
    HALCYON_CLASS(FileRequest, Counted)
public:
    using LoadRequest::LoadRequest;

private:
    std::string_view GetErrorPrefix() const override { return "File LoadComplete Callback Error:\n"; }
};

/// Reads and writes whole files in the background.
class FileLoader final : public PolledLoader<FileRequest> {
    HALCYON_PLAIN(FileLoader)

    static inline int StatLoadCount = 0;  ///< loads since the start

    FileLoader() : PolledLoader(1) {}

    Ptr<FileRequest> LoadFileAsync(const std::string& path, const WhenDone& then,
                                   const WhenProgress& progress);
    using PolledLoader::StopLoad;
    void StopLoad(std::string_view path);  ///< the first one who waits for that file

    /// Files that are written to one path replace each other in the order of the calls.
    static void WriteFileAsync(const std::string& path, const std::optional<Bytes>& bytes);

private:
    class FileLoadNode;
};

}  // namespace halcyon
