/*
 * Checks digests, the cipher, Base64, gzip and the escaping of addresses. Fixed pairs of input and
 * output pin the formats, so that other programs can read them, and gzip is unpacked with zlib
 * itself. Round trips and bad inputs cover the edges.
 */
#include <gtest/gtest.h>
#include <zlib.h>

#include "engine/core/Cipher.h"
#include "engine/core/Digest.h"
#include "engine/core/Encoding.h"
#include "engine/core/Error.h"

namespace halcyon {
namespace {

TEST(Digest, GivesThePublishedDigests) {
    EXPECT_EQ(Digest::Of(DigestKind::Md5, "abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(Digest::Of(DigestKind::Sha256, "abc"),
              "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    Digest digest(DigestKind::Md5);
    // The second round shows that Finish leaves the digest ready for a new text. The empty piece
    // in the middle must change nothing.
    for (int round = 0; round < 2; ++round) {
        digest.Add("a");
        digest.Add("");
        digest.Add("bc");
        EXPECT_EQ(digest.Finish(), "900150983cd24fb0d6963f7d28e17f72");
    }
}

TEST(Cipher, ReadsAnyPartOfTheWhole) {
    const std::string key = "\x2b\x7e\x15\x16\x28\xae\xd2\xa6\xab\xf7\x15\x88\x09\xcf\x4f\x3c";
    const std::string nonce = "\xf0\xf1\xf2\xf3\xf4\xf5\xf6\xf7\xf8\xf9\xfa\xfb\xfc\xfd\xfe\xff";
    std::string text = "\x6b\xc1\xbe\xe2\x2e\x40\x9f\x96\xe9\x3d\x7e\x11\x73\x93\x17\x2a";
    ApplyCipher(text, key, nonce);  // the example of the standard
    EXPECT_EQ(text, "\x87\x4d\x61\x91\xb6\x20\xe3\x26\x1b\xef\x68\x64\x99\x0d\xb6\xce");

    // With all bits set, the counter overflows after the first block of 16 bytes, and the carry
    // has to run through the whole of it.
    const std::string counterOverflow(16, '\xFF');
    std::string whole;
    for (int i = 0; i < 100; ++i)
        whole += char(i);
    std::string encrypted = whole;
    // Applying the cipher again with the same key and nonce undoes it, so one function serves both
    // ways.
    ApplyCipher(encrypted, key, counterOverflow);
    // Chosen around the block edge: 15 is the last byte of the first block, 16 starts the second,
    // 17 lies inside it. Position 50 is byte 2 of block 3, counted from zero.
    for (const std::size_t position : {0, 1, 15, 16, 17, 50, 99}) {
        std::string part = encrypted.substr(position);
        ApplyCipher(part, key, counterOverflow, position);
        EXPECT_EQ(part, whole.substr(position));
    }
    // A key of the wrong length is refused.
    EXPECT_THROW(ApplyCipher(text, "short", nonce), Error);
}

TEST(Encoding, Base64) {
    // One, two and three bytes give two, one and no padding signs. The bytes FB FF FE bring out
    // both + and /, and the zero bytes show that a text does not end at a null.
    const std::pair<std::string, std::string> cases[]{{"", ""},
                                                      {"f", "Zg=="},
                                                      {"fo", "Zm8="},
                                                      {"foo", "Zm9v"},
                                                      {"\xFB\xFF\xFE", "+//+"},
                                                      {std::string(4, '\0'), "AAAAAA=="}};
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(ToBase64(bytes), text);
        EXPECT_EQ(FromBase64(text), bytes);
    }
    // Missing, surplus or misplaced padding fails, and so does a blank inside: reading is strict.
    for (const char* bad : {"Zg=", "Zg", "Z===", "Zm9v=", "Zm 9v", "====", "A"})
        EXPECT_THROW(FromBase64(bad), Error) << bad;
}

TEST(Encoding, GzipIsReadByOthers) {
    std::string text;
    // Varied digits, "0", "919", "838" and so on, so the text is not one plain repetition.
    for (int i = 0; i < 5000; ++i)
        text += std::to_string(i * 7919 % 1000);
    for (const std::string& original : {text, std::string()}) {
        // One byte more than needed gives zlib room even for the empty text, and a result that is
        // too long would show in total_out.
        std::string packed = Gzip(original), unpacked(original.size() + 1, '\0');
        z_stream stream{};
        // Adding 16 makes zlib expect the gzip header and trailer.
        ASSERT_EQ(inflateInit2(&stream, MAX_WBITS + 16), Z_OK);
        stream.next_in = reinterpret_cast<Bytef*>(packed.data());
        stream.avail_in = uInt(packed.size());
        stream.next_out = reinterpret_cast<Bytef*>(unpacked.data());
        stream.avail_out = uInt(unpacked.size());
        // Z_STREAM_END means the stream was read to its end, with its checksum matching.
        EXPECT_EQ(inflate(&stream, Z_FINISH), Z_STREAM_END);
        unpacked.resize(stream.total_out);
        inflateEnd(&stream);
        EXPECT_EQ(unpacked, original);
    }
}

TEST(Encoding, Addresses) {
    // In a query a blank becomes %20 and ~ stays; in a form a blank becomes +, ~ is escaped and
    // !*() stay. A real + must be escaped there, or it would read as a blank. The ü is escaped as
    // its two UTF-8 bytes.
    EXPECT_EQ(EncodeQuery("a b&c-._~!*()/ü"), "a%20b%26c-._~%21%2A%28%29%2F%C3%BC");
    EXPECT_EQ(EncodeForm("a b&c-._~!*()+"), "a+b%26c-._%7E!*()%2B");
}

}  // namespace
}  // namespace halcyon
