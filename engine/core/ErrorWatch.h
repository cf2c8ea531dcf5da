#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace halcyon {

/// While it lives, it keeps the errors and worse that any thread logs, whatever the log's hook is. One at a
/// time.
class ErrorWatch {
public:
    ErrorWatch();
    ~ErrorWatch();
    ErrorWatch(const ErrorWatch&) = delete;
    ErrorWatch& operator=(const ErrorWatch&) = delete;

    std::vector<std::string> GetErrors() const;
    static void Note(std::string_view error);  ///< one that is reported elsewhere than in the log

private:
    std::vector<std::string> m_Errors;
};

}  // namespace halcyon
