#pragma once

#include <cstdint>
#include <fstream>
#include <vector>

#include "engine/platform/WebRequest.h"

namespace halcyon {

/// Reads the pieces of a request's body one after the other, files from the disk.
class WebBody {
public:
    explicit WebBody(std::vector<WebRequest::Piece> pieces);  ///< an Error where a file is missing

    std::int64_t Size() const { return m_Size; }
    std::size_t Read(char* buffer, std::size_t room);  ///< 0 at the end; an Error where a file has shrunk
    void Restart();

private:
    std::vector<WebRequest::Piece> m_Pieces;
    std::int64_t m_Size = 0, m_Read = 0;
    std::size_t m_Piece = 0, m_TextPosition = 0;
    std::ifstream m_File;
};

}  // namespace halcyon
