#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace google::protobuf {
class MessageLite;
}

// The stream to and from the game server is a row of frames: a length prefix (see EncodeUtils), then a body
// of that many bytes.
namespace halcyon {

/// One outgoing frame.
class SendPacket {
public:
    explicit SendPacket(const google::protobuf::MessageLite& body);
    const std::string& getBytes() const { return m_Bytes; }

private:
    std::string m_Bytes;
};

/// The body of one incoming frame.
using RevPacket = std::string;

/// Finds the frames of a stream, wherever its reads end.
class FrameDecoder {
public:
    /// Appends the frames that these bytes complete.
    void Feed(std::string_view bytes, std::vector<RevPacket>& frames);

private:
    void ReadPrefix(char byte);

    std::string m_Prefix;
    std::optional<std::size_t> m_BodyLength;  // once the prefix is complete
    RevPacket m_Body;
};

}  // namespace halcyon
