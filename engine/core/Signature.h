#pragma once

#include <string>
#include <string_view>

// Ed25519 signatures. A key is a PEM text, or only the Base64 line in it:
//
//     openssl genpkey -algorithm ed25519 -out private.pem
//     openssl pkey -in private.pem -pubout
namespace halcyon {

std::string Sign(std::string_view bytes, std::string_view privateKey);
bool IsSigned(std::string_view bytes, std::string_view signature, std::string_view publicKey);

}  // namespace halcyon
