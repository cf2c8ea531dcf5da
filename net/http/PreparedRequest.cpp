/*
 * Collects script values as text fields of a form and registers both request classes for scripts.
 */
#include "net/http/PreparedRequest.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

void HttpForm::AddField(const std::string& name, const Value& value) {
    // Appends without looking for the name, so a repeated name gives two fields.
    fields.emplace_back(name, value.ToString());
}

HALCYON_DESCRIBE(HttpForm) {
    type.Constructor<>().Method("AddField", &HttpForm::AddField);
}
HALCYON_DESCRIBE(PreparedRequest) {}

}  // namespace halcyon
