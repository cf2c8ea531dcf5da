/*
 * Checks that the XML reader keeps children in order, leaves external entities unread and answers
 * broken input with an Error, and that new GUIDs have the usual form.
 */
#include <gtest/gtest.h>

#include "engine/core/Error.h"
#include "engine/core/Random.h"
#include "engine/core/Xml.h"

namespace halcyon {

TEST(Xml, KeepsOrderAndReadsNoOtherFile) {
    // The declared entity stays in the text as "&e;", while the built-in "&lt;" is decoded. The
    // comment adds no child.
    const XmlElement root = XmlElement::Parse(R"(<!DOCTYPE a [<!ENTITY e SYSTEM "file:///etc/passwd">]>
        <a version="1 &lt; 2"><!-- no element --><z>&e;</z><b empty=""/></a>)");
    EXPECT_EQ(root.Attribute("version"), "1 < 2");
    ASSERT_EQ(root.children.size(), 2u);
    EXPECT_EQ(root.children[0].name + root.children[0].text, "z&e;");
    EXPECT_EQ(root.children[1].Attribute("empty"), "");
    EXPECT_EQ(root.children[1].Attribute("missing"), std::nullopt);
}

TEST(Xml, RefusesWhatIsBroken) {
    // Every tag here is closed, but 100000 levels must end in an Error instead of using up the
    // stack.
    std::string deep;
    for (const char* tag : {"<a>", "</a>"})
        for (int i = 0; i < 100000; ++i)
            deep += tag;
    for (const std::string& text : {std::string(), std::string("<a><b></a>"), deep})
        EXPECT_THROW(XmlElement::Parse(text), Error);
}

TEST(Guids, HaveTheirFormAndDiffer) {
    std::string form = NewGuid();
    EXPECT_NE(form, NewGuid());
    // Only lowercase hex digits turn into "x", so an uppercase one would fail the comparison.
    for (char& letter : form)
        if (std::string_view("0123456789abcdef").find(letter) != std::string_view::npos) letter = 'x';
    EXPECT_EQ(form, "xxxxxxxx-xxxx-xxxx-xxxx-xxxxxxxxxxxx");
}

}  // namespace halcyon
