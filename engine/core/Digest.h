#pragma once

#include <string>
#include <string_view>

namespace halcyon {

enum class DigestKind { Md5, Sha256 };

/// A digest of bytes that arrive in pieces.
class Digest {
public:
    explicit Digest(DigestKind kind);
    ~Digest();
    Digest(const Digest&) = delete;
    Digest& operator=(const Digest&) = delete;

    void Add(std::string_view bytes);
    /// In lower-case hexadecimal digits. Starts anew.
    std::string Finish();

    static std::string Of(DigestKind kind, std::string_view bytes);

private:
    DigestKind m_Kind;
    void* m_Context;
    void Start();
};

}  // namespace halcyon
