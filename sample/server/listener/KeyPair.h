#pragma once

#include <string>

namespace halcyon {

/// What signs a bundle list, and tells that it was signed. Made anew each time.
struct KeyPair {
    KeyPair();
    std::string privateKey, publicKey;  ///< PEM texts
};

}  // namespace halcyon
