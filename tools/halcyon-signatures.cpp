#include <cstdio>

#include "tools/signatures/Signatures.h"

// halcyon-signatures > halcyon.lua: what scripts may call, for an editor that knows Lua.
int main() {
    const std::string text = halcyon::WriteSignatures();
    return std::fwrite(text.data(), 1, text.size(), stdout) != text.size();
}
