/*
 * Writes a whole bundle into one string: header, index, then the bytes of the assets in the order
 * of their names. The index holds positions that depend on its own length, so it is made twice.
 * Checksums and the digest are taken from plain text, encryption comes after them, and the
 * finished header goes in last.
 */
#include "engine/asset/BundleWriter.h"

#include <algorithm>
#include <charconv>
#include <cstring>

#include "engine/asset/BundleFormat.h"
#include "engine/core/Cipher.h"
#include "engine/core/Digest.h"
#include "engine/object/DataNode.h"

namespace halcyon {
namespace {

// Positions run on from the given one: with 200 and assets of 50 and 30 bytes they are 200 and
// 250.
std::string IndexOf(const std::string& root, const std::vector<const BundleWriter::Asset*>& assets,
                    std::uint64_t position) {
    DataWriter index;
    index.Begin(DataNode::Kind::Map);
    index.Name("root");
    index.Text(root);
    index.Name("assets");
    index.Begin(DataNode::Kind::List);
    for (const BundleWriter::Asset* asset : assets) {
        index.Begin(DataNode::Kind::List);
        index.Text(asset->name);
        index.Text(asset->kind);
        index.Integer(std::int64_t(position));
        index.Integer(std::int64_t(asset->bytes.size()));
        index.Integer(BundleChecksum(asset->bytes));
        index.Begin(DataNode::Kind::List);
        for (const std::string& reference : asset->references)
            index.Text(reference);
        index.End();
        index.End();
        position += asset->bytes.size();
    }
    index.End();
    index.End();
    return index.Take();
}

}  // namespace

std::string BundleWriter::Write(std::string_view key) const {
    std::vector<const Asset*> assets;
    for (const Asset& asset : m_Assets)
        assets.push_back(&asset);
    // Makes the file independent of the order in which assets were added, except for equal names,
    // which keep that order.
    std::ranges::stable_sort(assets, {}, [](const Asset* asset) -> std::string_view { return asset->name; });

    // Numbers have a fixed width, so the index is as long with the true positions.
    const std::size_t indexSize = IndexOf(m_Root, assets, 0).size();
    std::string file(sizeof(BundleHeader), '\0');
    // The first asset follows the index, and positions count from the start of the body, hence
    // indexSize.
    file += IndexOf(m_Root, assets, indexSize);
    BundleHeader header;
    header.indexSize = indexSize;
    // Taken before the assets are appended, while everything behind the header is the index.
    header.indexChecksum = BundleChecksum(std::string_view(file).substr(sizeof header));
    for (const Asset* asset : assets)
        file += asset->bytes;

    // Made after the last append, as a growing string may move and leave the span pointing at
    // freed memory.
    const std::span body(file.data() + sizeof header, file.size() - sizeof header);
    header.bodySize = body.size();
    if (!key.empty()) {
        header.flags |= BundleHeader::Encrypted;
        // Must come before the encryption, since the digest is that of the plain body.
        const std::string digest = Digest::Of(DigestKind::Sha256, {body.data(), body.size()});
        for (std::size_t i = 0; i < header.nonce.size(); ++i) {
            unsigned char byte = 0;
            // The digest is text of hexadecimal digits, two for a byte: "ff" gives 255. The 16
            // bytes of the nonce take its first 32 digits.
            std::from_chars(&digest[i * 2], &digest[i * 2 + 2], byte, 16);
            header.nonce[i] = char(byte);
        }
        ApplyCipher(body, key, {header.nonce.data(), header.nonce.size()});
    }
    std::memcpy(file.data(), &header, sizeof header);
    return file;
}

}  // namespace halcyon
