/*
 * Builds outgoing frames and cuts an incoming byte stream back into bodies. The decoder keeps a
 * partial prefix or body between calls of Feed, so each stream needs its own decoder and its bytes
 * in order.
 */
#include "net/connection/Frames.h"

#include <algorithm>
#include <google/protobuf/message_lite.h>
#include <utility>

#include "net/connection/EncodeUtils.h"

namespace halcyon {
namespace {

/// What a prefix alone may cost. A longer body grows with the bytes that really come.
constexpr std::size_t kTrustedLength = 64 * 1024;

}  // namespace

SendPacket::SendPacket(const google::protobuf::MessageLite& body) {
    // This call also caches the sizes that the serialization below relies on, so the body must not
    // change in between.
    const std::size_t length = body.ByteSizeLong();
    Bytes frame;
    const int start = EncodeUtils::WriteVarInt32(int(length), frame);
    m_Bytes = std::move(frame.data);
    m_Bytes.resize(start + length);
    body.SerializeWithCachedSizesToArray(reinterpret_cast<std::uint8_t*>(m_Bytes.data() + start));
}

void FrameDecoder::Feed(std::string_view bytes, std::vector<RevPacket>& frames) {
    while (!bytes.empty()) {
        std::size_t taken = 1;
        if (m_BodyLength) {
            taken = std::min(bytes.size(), *m_BodyLength - m_Body.size());
            m_Body.append(bytes.data(), taken);
        } else {
            ReadPrefix(bytes.front());
        }
        bytes.remove_prefix(taken);
        // True as well while the prefix is incomplete. A length of 0 matches at once and yields an
        // empty frame.
        if (m_BodyLength != m_Body.size()) continue;
        frames.push_back(std::exchange(m_Body, {}));
        m_BodyLength.reset();
    }
}

void FrameDecoder::ReadPrefix(char byte) {
    m_Prefix += byte;
    int length, size;
    if (!EncodeUtils::ReadVarInt32(m_Prefix, int(m_Prefix.size()), &length, &size)) return;
    m_Prefix.clear();
    m_BodyLength = length;
    m_Body.reserve(std::min(*m_BodyLength, kTrustedLength));
}

}  // namespace halcyon
