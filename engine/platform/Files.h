#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace halcyon {

/// Where the client keeps its files, without a separator at the end.
struct Folders {
    std::string persistentData;   ///< settings, downloads, whatever has to last
    std::string streamingAssets;  ///< shipped with the program, read only
    std::string applicationData;  ///< of the program itself
    std::string pictures;         ///< the player's

    static const Folders& Get();
    static void Set(Folders folders);  ///< by the application at its start, and by tests
};

/// Whole files. Failures are Errors with the system's reason. A file is replaced at once: nobody ever finds
/// half of it. What is done to one path happens in the order it was asked for, in the background too.
namespace Files {

std::string Read(const std::string& path);
/// What people have written, whatever their editor makes of it: without a byte-order mark, with plain line
/// ends.
std::string ReadText(const std::string& path);
void Write(const std::string& path, std::string_view bytes);
bool Exists(const std::string& path);
void Delete(const std::string& path);  ///< a missing file is deleted already, a missing folder is an Error
void MakeFolder(const std::string& path);  ///< with its parents; it may exist
/// Files that somebody who was killed has only begun to write, also in folders below. For whoever has the
/// folder alone.
void DeleteUnfinished(const std::string& folder);

/// The same on a worker. The callback, if any, runs on the main thread later; `error` is empty on success.
using WhenRead = std::function<void(std::string bytes, const std::string& error)>;
using WhenWritten = std::function<void(const std::string& error)>;
void ReadInBackground(std::string path, WhenRead then);
void WriteInBackground(std::string path, std::string bytes, WhenWritten then = {});

}  // namespace Files

/// Writes a file piece by piece; it appears under its name when all of it is there.
class FileWriter {
public:
    explicit FileWriter(std::string path);
    ~FileWriter();  ///< without Finish, nothing is left of it
    FileWriter(const FileWriter&) = delete;
    FileWriter& operator=(const FileWriter&) = delete;

    void Add(std::string_view bytes);  ///< the Error of a full disk says "Disk full"
    void Finish();

private:
    std::string m_Path, m_TemporaryPath;
    int m_File;
};

}  // namespace halcyon
