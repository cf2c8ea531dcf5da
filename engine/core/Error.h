#pragma once

#include <exception>
#include <string>

namespace halcyon {

/// The base of everything we throw: a type name, a message and the stack as far as it is known.
/// Script errors bring the script's traceback as their stack.
class Error : public std::exception {
public:
    explicit Error(std::string message, std::string stack = {}, std::string typeName = "Error");

    const std::string& TypeName() const { return m_TypeName; }
    const std::string& Message() const { return m_Message; }
    const std::string& Stack() const { return m_Stack; }

    /// "TypeName: message", then the stack on the lines below.
    const char* what() const noexcept override { return m_FullText.c_str(); }

private:
    std::string m_TypeName, m_Message, m_Stack, m_FullText;
};

/// The full text of the exception being handled, whatever its type. Call it inside a catch block.
std::string CurrentExceptionText();

}  // namespace halcyon
