/*
 * Builds the text of an error once, when it is created, and describes whatever exception is being
 * handled.
 */
#include "engine/core/Error.h"

#include <cxxabi.h>

#include "engine/core/Demangle.h"

namespace halcyon {

Error::Error(std::string message, std::string stack, std::string typeName)
    : m_TypeName(std::move(typeName)), m_Message(std::move(message)), m_Stack(std::move(stack)) {
    // Reads the members, as the parameters have been moved from.
    m_FullText = m_TypeName + ": " + m_Message;
    if (!m_Stack.empty()) m_FullText += "\n" + m_Stack;
}

static std::string CurrentExceptionTypeName() {
    const std::type_info* const type = abi::__cxa_current_exception_type();
    return type ? Demangle(type->name()) : "unknown exception";
}

std::string CurrentExceptionText() {
    try {
        // Throws the current exception again to sort it by type; without one the program would
        // terminate. Error must be caught before its base class, because its text already begins
        // with the type name.
        throw;
    } catch (const Error& error) {
        return error.what();
    } catch (const std::exception& error) {
        return CurrentExceptionTypeName() + ": " + error.what();
    } catch (...) {
        return CurrentExceptionTypeName();
    }
}

}  // namespace halcyon
