/*
 * Walks a Json tree depth first and hands each value to a DataWriter, whose bytes are taken at the
 * end.
 */
#include "engine/asset/PackJson.h"

#include "engine/core/Json.h"
#include "engine/object/DataNode.h"

namespace halcyon {

static void Pack(const Json& json, DataWriter& writer) {
    switch (json.GetKind()) {
        case Json::Kind::Null:
            return writer.Null();
        case Json::Kind::Bool:
            return writer.Bool(json.Bool());
        case Json::Kind::Integer:
            return writer.Integer(json.Integer());
        case Json::Kind::Number:
            return writer.Number(json.Number());
        case Json::Kind::Text:
            return writer.Text(json.Text());
        case Json::Kind::List:
            writer.Begin(DataNode::Kind::List);
            for (const Json& element : json.Elements())
                Pack(element, writer);
            return writer.End();
        case Json::Kind::Object:
            writer.Begin(DataNode::Kind::Map);
            // The name goes directly before its value, and a nested value is ended before the next
            // member starts: {"a": [1]} becomes Begin, Name a, Begin, Integer 1, End, End.
            for (const JsonMember& member : json.Members()) {
                writer.Name(member.name);
                Pack(member.value, writer);
            }
            return writer.End();
    }
}

std::string PackJson(const Json& json) {
    DataWriter writer;
    Pack(json, writer);
    return writer.Take();
}

}  // namespace halcyon
