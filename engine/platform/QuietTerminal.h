#pragma once

#include <array>

namespace halcyon {

/// While it lives, nothing reaches the terminal. For calls into system libraries and programs that write a
/// dozen lines there for each way that they try in vain.
class QuietTerminal {
public:
    QuietTerminal();
    ~QuietTerminal();
    QuietTerminal(const QuietTerminal&) = delete;
    QuietTerminal& operator=(const QuietTerminal&) = delete;

private:
    std::array<int, 2> m_Kept;  // its streams for output and errors
};

}  // namespace halcyon
