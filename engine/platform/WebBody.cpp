/*
 * Turns a list of texts and files into one stream whose total size is fixed at the start, since it
 * is announced before the body is sent. Read works through the pieces from a position that it
 * keeps between calls, and Restart sets that position back to the beginning.
 */
#include "engine/platform/WebBody.h"

#include <algorithm>
#include <cstring>
#include <filesystem>

#include "engine/core/Error.h"

namespace halcyon {

WebBody::WebBody(std::vector<WebRequest::Piece> pieces) : m_Pieces(std::move(pieces)) {
    for (const auto& piece : m_Pieces) {
        std::error_code error;
        const auto fileSize = piece.file.empty() ? 0 : std::filesystem::file_size(piece.file, error);
        if (error) throw Error("Cannot send \"" + piece.file + "\": " + error.message());
        m_Size += std::int64_t(piece.text.size() + fileSize);
    }
}

std::size_t WebBody::Read(char* buffer, std::size_t room) {
    for (; m_Piece < m_Pieces.size(); ++m_Piece, m_TextPosition = 0, m_File.close()) {
        const auto& [text, file] = m_Pieces[m_Piece];
        std::size_t count = std::min(room, text.size() - m_TextPosition);
        std::memcpy(buffer, text.data() + m_TextPosition, count);
        m_TextPosition += count;
        // Within a piece the text goes first; count is 0 once it is used up, and then the file's
        // turn comes.
        if (count == 0 && !file.empty()) {
            if (!m_File.is_open()) m_File.open(file, std::ios::binary);
            // Asks for no more than the announced size has left, so a file at the very end that
            // has grown is cut there.
            m_File.read(buffer, std::streamsize(std::min<std::int64_t>(room, m_Size - m_Read)));
            count = m_File.gcount();
        }
        m_Read += std::int64_t(count);
        if (count > 0) return count;
    }
    if (m_Read != m_Size) throw Error("A file has changed while it was sent");
    return 0;
}

void WebBody::Restart() {
    m_Read = 0;
    m_Piece = m_TextPosition = 0;
    m_File = {};
}

}  // namespace halcyon
