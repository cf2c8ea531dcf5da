/*
 * Signs a bundle list and checks the signature. What is signed is the version, a line break and
 * all lines but the first; the result stands in Base64 behind "//" in that first line. Both
 * directions build the signed text with WithVersion and have to change together.
 */
#include "assets/ListSignature.h"

#include <algorithm>

#include "engine/core/Encoding.h"
#include "engine/core/Error.h"
#include "engine/core/Signature.h"

namespace halcyon {
namespace {

constexpr std::string_view kMark = "//";

struct Parts {
    // Without a line break the whole text is the first line. For "abc" the offset 4 is then cut to
    // 3, which leaves the others empty. Needs first to be declared before others.
    explicit Parts(std::string_view text)
        : first(text.substr(0, text.find('\n'))),
          others(text.substr(std::min(first.size() + 1, text.size()))) {}
    std::string_view first, others;
};

std::string WithVersion(std::string_view lines, std::string_view resVersion) {
    return std::string(resVersion) + "\n" + std::string(lines);
}

}  // namespace

std::string SignList(std::string_view text, std::string_view resVersion, std::string_view privateKey) {
    // The old first line is dropped, so signing a list again replaces its signature.
    const std::string_view lines = Parts(text).others;
    return std::string(kMark) + ToBase64(Sign(WithVersion(lines, resVersion), privateKey)) + "\n" +
           std::string(lines);
}

bool IsListSigned(std::string_view text, std::string_view resVersion, std::string_view publicKey) {
    const Parts parts(text);
    // Stays empty without the mark or with broken Base64, and goes to IsSigned like that.
    std::string signature;
    try {
        if (parts.first.starts_with(kMark)) signature = FromBase64(parts.first.substr(kMark.size()));
    } catch (const Error&) {
        // Any other first line.
    }
    return IsSigned(WithVersion(parts.others, resVersion), signature, publicKey);
}

}  // namespace halcyon
