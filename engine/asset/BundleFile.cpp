/*
 * Reads a bundle from a mapped file or from memory: the constructor checks the header, decrypts
 * and checks the index and builds the entries, and throws at the first thing that does not fit.
 * Later reads take an entry's range of the body, decrypt it if there is a key and compare its
 * checksum. After construction just the atomic read flag changes, so reads from several threads
 * share no other changing state.
 */
#include "engine/asset/BundleFile.h"

#include <cstring>
#include <zlib.h>

#include "engine/asset/BundleFormat.h"
#include "engine/core/Cipher.h"
#include "engine/platform/MappedFile.h"

namespace halcyon {
namespace {

void CheckBytes(std::string_view bytes, const BundleFile::Entry& entry) {
    if (BundleChecksum(bytes) != entry.checksum) throw DamagedBytes("its bytes are damaged");
}

}  // namespace

std::shared_ptr<const BundleFile> BundleFile::Open(const std::string& path, std::uint64_t offset,
                                                   std::string key) {
    // Nobody changes a bundle in place: files are replaced as a whole.
    const auto file = std::make_shared<const MappedFile>(path);
    // Keeps substr from throwing its own exception; an offset equal to the size passes here and
    // fails at the header check.
    if (offset > file->Bytes().size()) throw Error("it is cut off");
    return std::shared_ptr<const BundleFile>(
        new BundleFile(file, file->Bytes().substr(offset), std::move(key), file.get()));
}

std::shared_ptr<const BundleFile> BundleFile::FromBytes(std::string bytes, std::string key) {
    const auto owner = std::make_shared<const std::string>(std::move(bytes));
    // The view is taken from the string at its final place, after the move. There is no mapped
    // file, so LetGo has nothing to do.
    return std::shared_ptr<const BundleFile>(new BundleFile(owner, *owner, std::move(key), nullptr));
}

BundleFile::BundleFile(std::shared_ptr<const void> owner, std::string_view bytes, std::string key,
                       const MappedFile* file)
    : m_Owner(std::move(owner)), m_File(file) {
    BundleHeader header;
    if (bytes.size() < sizeof header) throw Error("it is no bundle");
    std::memcpy(&header, bytes.data(), sizeof header);
    m_Body = bytes.substr(sizeof header);
    // Encrypted is 1 and the one flag known, so the values 0 and 1 pass. The mark includes the
    // version.
    if (header.mark != BundleHeader::kMark || header.flags > BundleHeader::Encrypted)
        throw Error("it is no bundle, or one of another version");
    // The body size must match exactly, so extra bytes at the end are refused as well as missing
    // ones.
    if (header.bodySize != m_Body.size() || header.indexSize > m_Body.size()) throw Error("it is cut off");
    if (header.flags & BundleHeader::Encrypted) {
        if (key.empty()) throw Error("it is encrypted, and no key is set");
        m_Key = std::move(key);
        m_Nonce.assign(header.nonce.begin(), header.nonce.end());
    } else if (!key.empty()) {
        throw Error("it is not encrypted");
    }

    // Kept as a member because the root, the names and the references are views into it.
    m_Index = Decrypt(0, header.indexSize);
    // The checksum is of the plain text, so this also tells a wrong key, which decrypts to other
    // bytes.
    if (BundleChecksum(m_Index) != header.indexChecksum)
        throw Error("its index is damaged, or the key is another one");
    const DataNode index(m_Index);
    index.Check();
    m_Root = index.Find("root").ToText();
    const DataNode assets = index.Find("assets");
    m_Entries.reserve(std::size_t(assets.GetCount()));
    assets.ForEach([this](std::string_view, const DataNode& asset) {
        // Checked before the loop below, which would otherwise write past the array of six.
        if (asset.GetCount() != 6) throw Error("its index is damaged");
        DataNode fields[6];
        int next = 0;
        asset.ForEach([&](std::string_view, const DataNode& field) { fields[next++] = field; });
        const auto position = std::uint64_t(fields[2].ToInteger()),
                   size = std::uint64_t(fields[3].ToInteger());
        // Compares without adding, since position + size could overflow. In a body of 100 bytes,
        // position 90 leaves 10, so size 20 is refused. A negative number becomes huge in the cast
        // and is refused too.
        if (position > m_Body.size() || size > m_Body.size() - position) throw Error("its index is damaged");
        // They have to be texts.
        fields[5].ForEach([](std::string_view, const DataNode& reference) { reference.ToText(); });
        m_Entries.push_back({.name = fields[0].ToText(),
                             .kind = fields[1].ToText(),
                             .nameHash = HashName(fields[0].ToText()),
                             .position = position,
                             .size = size,
                             .checksum = std::uint32_t(fields[4].ToInteger()),
                             .references = fields[5]});
    });
}

std::string BundleFile::Decrypt(std::uint64_t position, std::uint64_t size) const {
    std::string bytes(m_Body.substr(position, size));
    // The body is encrypted as one text, so the cipher needs the position to decrypt a part from
    // its middle.
    if (!m_Key.empty()) ApplyCipher(bytes, m_Key, m_Nonce, position);
    return bytes;
}

std::string BundleFile::Read(const Entry& entry) const {
    std::string bytes = Decrypt(entry.position, entry.size);
    CheckBytes(bytes, entry);
    m_WasRead = true;
    return bytes;
}

SharedBytes BundleFile::Share(const Entry& entry) const {
    // Encrypted bytes have to be decrypted into a copy of their own; plain ones are shared where
    // they lie.
    if (!m_Key.empty()) return SharedBytes::Own(Read(entry));
    const std::string_view bytes = m_Body.substr(entry.position, entry.size);
    CheckBytes(bytes, entry);
    m_WasRead = true;
    // The owner goes along with the view, so the bytes can outlive this object.
    return {m_Owner, bytes};
}

void BundleFile::LetGo() const {
    // The flag starts as true because opening has read the index. The exchange clears it before
    // letting go, so a read that comes in meanwhile sets it again for the next call.
    if (m_WasRead.exchange(false) && m_File) m_File->LetGo();
}

std::uint64_t BundleFile::HashName(std::string_view name) {
    std::uint64_t hash = 0xCBF29CE484222325;  // FNV-1a
    for (const char c : name) {
        // Folds the letters A to Z and leaves other bytes as they are: "Coin" and "coin" hash
        // alike. The unsigned type keeps bytes above 127 from setting the upper bits of the hash.
        const auto letter = static_cast<unsigned char>(c >= 'A' && c <= 'Z' ? c + ('a' - 'A') : c);
        hash = (hash ^ letter) * 0x100000001B3;
    }
    return hash;
}

std::uint32_t BundleChecksum(std::string_view bytes) {
    return std::uint32_t(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

}  // namespace halcyon
