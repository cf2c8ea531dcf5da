/*
 * Parses a text with pugixml and copies the result into a tree of XmlElement that owns its
 * strings. The pugixml document lives only as long as Parse runs, so Convert copies each name and
 * value while it descends from the root.
 */
#include "engine/core/Xml.h"

#include <pugixml.hpp>

#include "engine/core/Error.h"

namespace halcyon {

static XmlElement Convert(const pugi::xml_node& node, std::string_view source, int depth) {
    constexpr int kDeepest = 256;  // elements are walked recursively
    // The root has depth 0, so 257 levels pass and the next one throws before the recursion can
    // use up the stack.
    if (depth > kDeepest) throw Error(std::string(source) + ": nested too deeply");
    XmlElement element{.name = node.name(), .text = node.text().get()};
    for (const pugi::xml_attribute& attribute : node.attributes())
        element.attributes.emplace_back(attribute.name(), attribute.value());
    for (const pugi::xml_node& child : node.children())
        if (child.type() == pugi::node_element) element.children.push_back(Convert(child, source, depth + 1));
    return element;
}

XmlElement XmlElement::Parse(std::string_view text, std::string_view source) {
    pugi::xml_document document;
    if (const pugi::xml_parse_result result = document.load_buffer(text.data(), text.size()); !result)
        throw Error(std::string(source) + ": " + result.description() + " at byte " +
                    std::to_string(result.offset));
    // A text without a root element has already failed in load_buffer.
    return Convert(document.document_element(), source, 0);
}

std::optional<std::string> XmlElement::Attribute(std::string_view attribute) const {
    // A linear search in written order; the first match wins.
    for (const auto& [key, value] : attributes)
        if (key == attribute) return value;
    return std::nullopt;
}

}  // namespace halcyon
