/*
 * Makes random secrets and files each issued token under its account.
 */
#include "sample/server/web/Web.h"

#include <random>

#include "engine/core/Digest.h"

namespace halcyon::practice {

std::string MakeSecret() {
    std::random_device random;
    std::string bytes(32, '\0');
    for (char& byte : bytes)
        byte = char(random());
    // Only the first 32 characters of the digest are kept.
    return Digest::Of(DigestKind::Sha256, bytes).substr(0, 32);
}

std::string Web::IssueToken(const std::string& account) {
    return accounts.emplace(MakeSecret(), account).first->first;
}

}  // namespace halcyon::practice
