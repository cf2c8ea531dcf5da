#pragma once

#include "engine/object/Type.h"
#include "engine/object/Value.h"

namespace halcyon {

/// Numbers at the start of some bytes. Bytes that are too short grow when they are written; reading them is
/// an Error. Scripts get the written bytes as the last result.
class EncodeUtils {
    HALCYON_PLAIN(EncodeUtils)
    /// The largest lengths for a prefix of so many bytes.
    static constexpr int oneByte = 127, twoByte = 16383, threeByte = 2097151;
    static constexpr int kLongestPrefix = 4;

    /// The length prefix of a frame: seven bits a byte, the lowest first, 28 at most. Answers its size.
    static int WriteVarInt32(int byteLength, Bytes& bytes);
    /// False when the first `totalLength` bytes end before the prefix does.
    static bool ReadVarInt32(std::string_view bytes, int totalLength, int* result, int* byteCount);

    static void WriteInt32(int value, Bytes& bytes);  ///< the low byte first
    static int ReadInt32(std::string_view bytes);
    static void WriteInt16(int value, Bytes& bytes);  ///< the high byte first
    static int ReadInt16(std::string_view bytes);
};

}  // namespace halcyon
