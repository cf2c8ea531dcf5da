/*
 * Carries the compiled schemas in the program's read-only data, parses them on request, and tells
 * the type system of the enumerations declared at the top level of a schema file. That last step
 * runs while the program initializes its globals, so no caller has to ask for it.
 */
#include <google/protobuf/descriptor.pb.h>

#include "engine/core/Text.h"
#include "engine/object/Type.h"
#include "protocol/Protocol.h"

__asm__(
    ".pushsection .rodata\n"
    "halcyon_schemas: .incbin \"" HALCYON_MESSAGE_DESCRIPTORS
    "\"\n"
    "halcyon_schemas_end:\n"
    ".popsection\n");
// Declared as arrays, so that the names stand for the addresses of the two labels and their
// difference for the length in bytes.
extern "C" const char halcyon_schemas[], halcyon_schemas_end[];

namespace halcyon {
namespace Protocol {

google::protobuf::FileDescriptorSet ReadSchemas() {
    google::protobuf::FileDescriptorSet files;
    files.ParseFromArray(halcyon_schemas, int(halcyon_schemas_end - halcyon_schemas));
    return files;
}

}  // namespace Protocol

namespace {

/// Scripts know the enumerations that stand outside messages: CurrencyType.Gold, MessageId.ClientRoleLogin.
bool DescribeEnumerations() {
    const google::protobuf::FileDescriptorSet files = Protocol::ReadSchemas();
    for (const google::protobuf::FileDescriptorProto& file : files.file())
        for (const google::protobuf::EnumDescriptorProto& enumeration : file.enum_type()) {
            // Grows by "Name=number," for each value, so a comma stands behind the last one too.
            std::string ids;
            for (const google::protobuf::EnumValueDescriptorProto& value : enumeration.value())
                ids += Protocol::MemberName(value.name()) + '=' + Text::From(value.number()) + ',';
            Type::OfIds(enumeration.name().c_str(), typeid(enumeration), ids);
        }
    return true;
}
[[maybe_unused]] const bool g_Described = DescribeEnumerations();

}  // namespace
}  // namespace halcyon
