/*
 * Writes and reads integers at the start of a byte buffer, in a variable-length form and in fixed
 * forms of four and two bytes. The writers go through Put, which grows the buffer, and the readers
 * through At, which throws when a byte is absent.
 */
#include "net/connection/EncodeUtils.h"

#include <algorithm>

#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {
namespace {

constexpr int kMoreFollows = 0x80, kSevenBits = 0x7F;

void Put(Bytes& bytes, std::size_t position, int byte) {
    if (position >= bytes.data.size()) bytes.data.resize(position + 1);
    bytes.data[position] = char(byte);
}

// The cast to an unsigned byte matters: a negative char would otherwise spread its sign over the
// higher bits when combined.
std::uint32_t At(std::string_view bytes, std::size_t position) {
    if (position >= bytes.size()) throw Error("The bytes end inside the number");
    return std::uint8_t(bytes[position]);
}

}  // namespace

// 300 becomes 0xAC, 0x02 and the answer is 2: the low seven bits, 44, carry the 0x80 flag, then
// 300 >> 7 is 2.
int EncodeUtils::WriteVarInt32(int byteLength, Bytes& bytes) {
    for (int count = 1;; ++count, byteLength >>= 7) {
        const bool isLast = byteLength <= kSevenBits || count == kLongestPrefix;
        Put(bytes, count - 1, (byteLength & kSevenBits) | (isLast ? 0 : kMoreFollows));
        if (isLast) return count;
    }
}

bool EncodeUtils::ReadVarInt32(std::string_view bytes, int totalLength, int* result, int* byteCount) {
    *result = *byteCount = 0;
    while (*byteCount < totalLength) {
        const std::uint32_t byte = At(bytes, *byteCount);
        *result |= int(byte & kSevenBits) << 7 * *byteCount;
        // The fourth byte ends the number whatever its top bit says.
        if (++*byteCount == kLongestPrefix || !(byte & kMoreFollows)) return true;
    }
    return false;
}

void EncodeUtils::WriteInt32(int value, Bytes& bytes) {
    for (int i = 0; i < 4; ++i)
        Put(bytes, i, value >> 8 * i);
}
int EncodeUtils::ReadInt32(std::string_view bytes) {
    return int(At(bytes, 0) | At(bytes, 1) << 8 | At(bytes, 2) << 16 | At(bytes, 3) << 24);
}
void EncodeUtils::WriteInt16(int value, Bytes& bytes) {
    Put(bytes, 0, value >> 8);
    Put(bytes, 1, value);
}
int EncodeUtils::ReadInt16(std::string_view bytes) {
    // The narrowing restores the sign: 0xFF, 0xFE is 65534, which becomes -2.
    return std::int16_t(At(bytes, 0) << 8 | At(bytes, 1));
}

HALCYON_DESCRIBE(EncodeUtils) {
    type.Constant("oneByte", oneByte)
        .Constant("twoByte", twoByte)
        .Constant("threeByte", threeByte)
        .Method("WriteVarInt32", &EncodeUtils::WriteVarInt32)
        .Method("ReadVarInt32", &EncodeUtils::ReadVarInt32)
        .Method("WriteInt32", &EncodeUtils::WriteInt32)
        .Method("ReadInt32", &EncodeUtils::ReadInt32)
        .Method("WriteInt16", &EncodeUtils::WriteInt16)
        .Method("ReadInt16", &EncodeUtils::ReadInt16);
}

}  // namespace halcyon
