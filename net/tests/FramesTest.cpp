/*
 * Checks the byte formats of the connection: length prefixes of variable size, numbers of fixed
 * size, and the decoder that cuts a stream into frames. The first two tests call EncodeUtils
 * directly; the last feeds FrameDecoder one stream in pieces of many sizes and expects the same
 * frames each time.
 */
#include <gtest/gtest.h>

#include "net/connection/EncodeUtils.h"
#include "net/connection/Frames.h"

namespace halcyon {

using namespace std::string_literals;

TEST(Frames, PrefixesHoldSevenBitsAByte) {
    // Values lie on both sides of each change in size. 128 has seven low bits of zero, written as
    // 80 with the continuation bit, then 01 for the rest.
    const std::pair<int, std::string> cases[] = {{0, "\0"s},
                                                 {127, "\x7F"},
                                                 {128, "\x80\x01"},
                                                 {16383, "\xFF\x7F"},
                                                 {16384, "\x80\x80\x01"},
                                                 {2097152, "\x80\x80\x80\x01"},
                                                 {268435455, "\xFF\xFF\xFF\x7F"}};
    int length, size;
    for (const auto& [value, prefix] : cases) {
        Bytes written;
        EXPECT_EQ(EncodeUtils::WriteVarInt32(value, written), int(prefix.size()));
        EXPECT_EQ(written.data, prefix);
        // With its last byte held back, a prefix must count as incomplete.
        EXPECT_FALSE(EncodeUtils::ReadVarInt32(prefix, int(prefix.size()) - 1, &length, &size));
        // Bytes behind the prefix must not be taken into the number or its size.
        EXPECT_TRUE(EncodeUtils::ReadVarInt32(prefix + "more", 5, &length, &size));
        EXPECT_EQ(std::pair(length, size), std::pair(value, int(prefix.size())));
    }
}

TEST(Frames, FixedNumbersHaveTheirByteOrders) {
    Bytes bytes;
    EncodeUtils::WriteInt32(-2, bytes);
    EXPECT_EQ(EncodeUtils::ReadInt32(bytes.data), -2);
    EncodeUtils::WriteInt16(0x0102, bytes);
    // The 16-bit number goes over the first two bytes, high byte first. The FF FF left behind
    // shows that the 32-bit -2 was stored low byte first, as FE FF FF FF.
    EXPECT_EQ(bytes.data, "\x01\x02\xFF\xFF");
    EXPECT_EQ(EncodeUtils::ReadInt16("\xFF\xFE"), -2);
    EXPECT_ANY_THROW(EncodeUtils::ReadInt32("abc"));
}

TEST(Frames, ReadsMayEndAnywhere) {
    const std::vector<RevPacket> bodies{"a", "", std::string(128, '\x80'), std::string(70000, 'b'), ""};
    // 70000 is 4 * 16384 + 34 * 128 + 112, hence F0 A2 04. The four bytes at the end all ask for
    // continuation, yet the prefix stops at the fourth with length 0, which gives the last empty
    // body.
    const std::string stream = "\1a\0\x80\x01"s + bodies[2] + "\xF0\xA2\x04" + bodies[3] + "\x80\x80\x80\x80";
    // A first read of 133 bytes ends exactly behind the third frame; 100000 takes the whole stream
    // at once.
    for (const std::size_t size : {1, 2, 3, 4, 5, 133, 65535, 100000}) {
        FrameDecoder decoder;
        std::vector<RevPacket> frames;
        for (std::size_t start = 0; start < stream.size(); start += size)
            decoder.Feed(std::string_view(stream).substr(start, size), frames);
        EXPECT_TRUE(frames == bodies) << "reads of " << size;
    }
}

}  // namespace halcyon
