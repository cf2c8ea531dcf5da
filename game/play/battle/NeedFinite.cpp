/*
 * Walks a protobuf message by reflection, nested messages included, and throws an Error naming
 * type and field at the first singular float that is NaN or infinite.
 */
#include "game/play/battle/NeedFinite.h"

#include <cmath>
#include <google/protobuf/message.h>

#include "engine/core/Error.h"

namespace halcyon {

void NeedFinite(const google::protobuf::Message& message) {
    using Field = google::protobuf::FieldDescriptor;
    const auto& reader = *message.GetReflection();
    const auto& schema = *message.GetDescriptor();
    for (int i = 0; i < schema.field_count(); ++i) {
        const Field* field = schema.field(i);
        if (field->cpp_type() == Field::CPPTYPE_FLOAT && !field->is_repeated()) {
            if (!std::isfinite(reader.GetFloat(message, field)))
                throw Error(schema.name() + "." + field->name() + " is not finite");
        } else if (field->cpp_type() != Field::CPPTYPE_MESSAGE) {
            continue;
        } else if (field->is_repeated()) {
            for (int item = 0; item < reader.FieldSize(message, field); ++item)
                NeedFinite(reader.GetRepeatedMessage(message, field, item));
        } else if (reader.HasField(message, field)) {
            // Only submessages that are set are entered. An unset one would yield its default
            // instance, and a type that contains itself would then recurse without end.
            NeedFinite(reader.GetMessage(message, field));
        }
    }
}

}  // namespace halcyon
