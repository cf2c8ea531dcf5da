#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace halcyon {

/// An element of an XML text, with all below it in the order written. Comments and declarations are left out.
struct XmlElement {
    /// Answers the root element; what is wrong is thrown as an Error behind `source`. It reads that text
    /// alone: entities of a document type stay as they are written.
    static XmlElement Parse(std::string_view text, std::string_view source = "XML");

    std::optional<std::string> Attribute(std::string_view attribute) const;

    std::string name;
    std::vector<std::pair<std::string, std::string>> attributes;
    std::vector<XmlElement> children;
    std::string text;  ///< the first that stands directly in it
};

}  // namespace halcyon
