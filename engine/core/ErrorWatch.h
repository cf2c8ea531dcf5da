#pragma once

#include <string>
#include <vector>

namespace halcyon {

/// While it lives, it keeps the errors and worse that any thread logs, whatever becomes of them in the log.
/// One at a time.
class ErrorWatch {
public:
    ErrorWatch();
    ~ErrorWatch();
    ErrorWatch(const ErrorWatch&) = delete;
    ErrorWatch& operator=(const ErrorWatch&) = delete;

    std::vector<std::string> GetErrors() const;

private:
    std::vector<std::string> m_Errors;
};

}  // namespace halcyon
