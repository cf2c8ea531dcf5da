#include "engine/platform/Files.h"

#include <atomic>
#include <cerrno>
#include <fcntl.h>
#include <filesystem>
#include <memory>
#include <sys/stat.h>
#include <unistd.h>
#include <utility>
#include <vector>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/platform/FileWorker.h"
#include "engine/platform/MainThread.h"

namespace halcyon {
namespace {

[[noreturn]] void ThrowSystemError(const char* action, const std::string& path, int code) {
    const bool isFull = code == ENOSPC || code == EDQUOT;
    throw Error(std::string("Cannot ") + action + " \"" + path +
                "\": " + (isFull ? "Disk full" : std::generic_category().message(code)));
}

std::string ReadNow(const std::string& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) ThrowSystemError("read", path, errno);
    struct stat facts {};
    fstat(file, &facts);
    std::string bytes(facts.st_size, '\0');
    char more[4096];  // where the file has grown, or its size is not known
    std::size_t filled = 0;
    ssize_t count = 0;
    int error = 0;
    do {
        const bool isFull = filled == bytes.size();
        count =
            isFull ? read(file, more, sizeof more) : read(file, bytes.data() + filled, bytes.size() - filled);
        if (count < 0) error = errno;
        if (count <= 0) continue;
        if (isFull) bytes.append(more, count);
        filled += count;
    } while (count > 0 || (count < 0 && error == EINTR));
    close(file);
    if (count < 0) ThrowSystemError("read", path, error);
    bytes.resize(filled);
    return bytes;
}

void WriteNow(const std::string& path, std::string_view bytes) {
    FileWriter writer(path);
    writer.Add(bytes);
    writer.Finish();
}

/// Does the work on the worker and hands its error to `then` on the main thread.
template <class Then>
void InBackground(const std::string& path, std::function<void()> work, Then then) {
    FileWorker::Add(path, [work = std::move(work), then = MainThread::Keep(std::move(then))] {
        std::string error;
        try {
            work();
        } catch (const Error& failure) {
            error = failure.Message();
        } catch (...) {
            error = CurrentExceptionText();
        }
        MainThread::Post([then, error] { (*then)(error); });
    });
}

}  // namespace

std::string Files::Read(const std::string& path) {
    FileWorker::WaitFor(path);
    return ReadNow(path);
}

std::string Files::ReadText(const std::string& path) {
    constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";
    std::string text = Read(path);
    if (text.starts_with(kByteOrderMark)) text.erase(0, kByteOrderMark.size());
    return text.find('\r') == text.npos ? text : Text::Replace(text, "\r\n", "\n");
}

void Files::Write(const std::string& path, std::string_view bytes) {
    FileWorker::WaitFor(path);
    WriteNow(path, bytes);
}

bool Files::Exists(const std::string& path) {
    FileWorker::WaitFor(path);
    std::error_code error;
    return std::filesystem::is_regular_file(path, error);
}

void Files::Delete(const std::string& path) {
    FileWorker::WaitFor(path);
    if (unlink(path.c_str()) == 0) return;
    const int code = errno;
    std::error_code error;
    if (code != ENOENT ||
        !std::filesystem::is_directory(std::filesystem::absolute(path).parent_path(), error))
        ThrowSystemError("delete", path, code);
}

void Files::MakeFolder(const std::string& path) {
    std::error_code error;
    std::filesystem::create_directories(path, error);
    if (error) ThrowSystemError("make the folder", path, error.value());
}

void Files::DeleteUnfinished(const std::string& folder) {
    std::vector<std::string> unfinished;
    std::error_code error;
    for (std::filesystem::recursive_directory_iterator file(folder, error), end; !error && file != end;
         file.increment(error)) {
        const std::string name = file->path().filename();
        const auto parts = Text::Split(name, ".");  // see FileWriter
        const std::size_t count = parts.size();
        if (count > 3 && parts[count - 1] == "part" && Text::TryParse<int>(parts[count - 2]) &&
            Text::TryParse<int>(parts[count - 3]))
            unfinished.push_back(file->path());
    }
    for (const std::string& file : unfinished)
        unlink(file.c_str());
}

void Files::ReadInBackground(std::string path, WhenRead then) {
    const auto bytes = std::make_shared<std::string>();
    InBackground(
        path, [path, bytes] { *bytes = ReadNow(path); },
        [bytes, then = std::move(then)](const std::string& error) { then(std::move(*bytes), error); });
}

void Files::WriteInBackground(std::string path, std::string bytes, WhenWritten then) {
    InBackground(
        path, [path, bytes = std::move(bytes)] { WriteNow(path, bytes); },
        [path, then = std::move(then)](const std::string& error) {
            if (then)
                then(error);
            else if (!error.empty())
                Log::Error(error);
        });
}

FileWriter::FileWriter(std::string path) : m_Path(std::move(path)) {
    static std::atomic<unsigned> lastNumber = 0;  // several may write to one path at a time
    m_TemporaryPath = m_Path + "." + std::to_string(getpid()) + "." + std::to_string(++lastNumber) + ".part";
    m_File = open(m_TemporaryPath.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    if (m_File < 0) ThrowSystemError("write", m_Path, errno);
}

FileWriter::~FileWriter() {
    if (m_File < 0) return;
    close(m_File);
    unlink(m_TemporaryPath.c_str());
}

void FileWriter::Add(std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t count = write(m_File, bytes.data(), bytes.size());
        if (count < 0 && errno != EINTR) ThrowSystemError("write", m_Path, errno);
        if (count > 0) bytes.remove_prefix(count);
    }
}

void FileWriter::Finish() {
    const int closed = close(std::exchange(m_File, -1));
    if (closed == 0 && rename(m_TemporaryPath.c_str(), m_Path.c_str()) == 0) return;
    const int code = errno;
    unlink(m_TemporaryPath.c_str());
    ThrowSystemError("write", m_Path, code);
}

}  // namespace halcyon
