/*
 * Packs values into bytes and reads them in place. A DataNode holds a plain value or a view of
 * packed bytes, so those bytes must outlive it and the nodes and texts taken from it. Take decodes
 * one value and moves the view past it; the items of a list or map stay packed until ForEach or
 * Find walks them. DataWriter appends to one string and keeps a stack of open lists and maps,
 * whose heads End fills in, so each Begin needs its End before the bytes are taken.
 */
#include "engine/object/DataNode.h"

#include <cstring>

#include "engine/core/Error.h"

namespace halcyon {
namespace {

// Indexed by DataNode::Kind, so the order must follow that enumeration.
constexpr const char* kKindNames[] = {"nothing", "bool", "integer", "number", "text", "list", "map"};

template <class T>
T TakeRaw(std::string_view& rest) {
    if (rest.size() < sizeof(T)) throw Error("Damaged content: a value is cut off");
    T value;
    std::memcpy(&value, rest.data(), sizeof value);
    rest.remove_prefix(sizeof value);
    return value;
}

std::string_view TakeBytes(std::string_view& rest, std::size_t size) {
    if (rest.size() < size) throw Error("Damaged content: a value reaches past the end");
    std::string_view bytes = rest.substr(0, size);
    rest.remove_prefix(size);
    return bytes;
}

[[noreturn]] void ThrowWrongKind(const char* wanted, DataNode::Kind found) {
    throw Error(std::string(wanted) + " expected, got " + kKindNames[int(found)]);
}

}  // namespace

// Little-endian, unaligned: a kind byte, then the plain value; a text has its length first; a list or map has
// the size of its items in bytes, their count, and the items; in a map each follows its name, a bare text.

DataNode::DataNode(std::string_view bytes) {
    *this = Take(bytes);
}

DataNode DataNode::Take(std::string_view& rest) {
    DataNode node;
    auto kind = TakeRaw<std::uint8_t>(rest);
    if (kind > std::uint8_t(Kind::Map)) throw Error("Damaged content: an unknown kind of value");
    node.m_Kind = Kind(kind);
    switch (node.m_Kind) {
        case Kind::Null:
            break;
        case Kind::Bool:
            node.m_Plain.boolean = TakeRaw<std::uint8_t>(rest) != 0;
            break;
        case Kind::Integer:
            node.m_Plain.integer = TakeRaw<std::int64_t>(rest);
            break;
        case Kind::Number:
            node.m_Plain.number = TakeRaw<double>(rest);
            break;
        case Kind::Text:
            node.m_Items = TakeText(rest);
            break;
        case Kind::List:
        case Kind::Map: {
            auto size = TakeRaw<std::uint32_t>(rest);
            auto count = TakeRaw<std::uint32_t>(rest);
            node.m_Items = TakeBytes(rest, size);
            // Each item takes at least its kind byte: three nulls have size 3 and count 3, and a
            // greater count cannot be true.
            if (count > size) throw Error("Damaged content: a list is shorter than its count");
            node.m_Count = int(count);
            break;
        }
    }
    return node;
}

std::string_view DataNode::TakeText(std::string_view& rest) {
    auto size = TakeRaw<std::uint32_t>(rest);
    return TakeBytes(rest, size);
}

void DataNode::Check() const {
    Check(0);
}
void DataNode::Check(int depth) const {
    constexpr int mostLevels = 200;
    if (depth > mostLevels) throw Error("Damaged content: it is nested too deeply");
    // Plain values and texts have a count of 0, which ends the recursion. The root is level 0:
    // level 200 passes, 201 throws.
    ForEach([depth](std::string_view, const DataNode& value) { value.Check(depth + 1); });
}

bool DataNode::ToBool() const {
    if (m_Kind != Kind::Bool) ThrowWrongKind("bool", m_Kind);
    return m_Plain.boolean;
}
std::int64_t DataNode::ToInteger() const {
    if (m_Kind != Kind::Integer) ThrowWrongKind("integer", m_Kind);
    return m_Plain.integer;
}
double DataNode::ToNumber() const {
    // An integer serves as a number, but not the reverse: ToInteger refuses even a 3.0 packed as
    // Number.
    if (m_Kind == Kind::Integer) return double(m_Plain.integer);
    if (m_Kind != Kind::Number) ThrowWrongKind("number", m_Kind);
    return m_Plain.number;
}
std::string_view DataNode::ToText() const {
    if (m_Kind != Kind::Text) ThrowWrongKind("text", m_Kind);
    return m_Items;
}

// Goes through the items from the front, so the first of duplicate names wins. Anything but a map
// gives Null, so lookups can be chained; a stored Null looks like a missing name.
DataNode DataNode::Find(std::string_view wanted) const {
    if (m_Kind != Kind::Map) return {};
    std::string_view rest = m_Items;
    for (int i = 0; i < m_Count; ++i) {
        std::string_view name = TakeText(rest);
        DataNode value = Take(rest);
        if (name == wanted) return value;
    }
    return {};
}

template <class T>
void DataWriter::Raw(T value) {
    m_Bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
}
void DataWriter::Tag(DataNode::Kind kind) {
    // Begin gets here before it opens its own entry, so a nested list counts as one item of its
    // parent. Names are not counted.
    if (!m_Open.empty()) ++m_Open.back().count;
    m_Bytes.push_back(char(kind));
}
void DataWriter::Null() {
    Tag(DataNode::Kind::Null);
}
void DataWriter::Bool(bool value) {
    Tag(DataNode::Kind::Bool);
    m_Bytes.push_back(char(value));
}
void DataWriter::Integer(std::int64_t value) {
    Tag(DataNode::Kind::Integer);
    Raw(value);
}
void DataWriter::Number(double value) {
    Tag(DataNode::Kind::Number);
    Raw(value);
}
void DataWriter::Text(std::string_view value) {
    Tag(DataNode::Kind::Text);
    Name(value);
}
void DataWriter::Name(std::string_view name) {
    Raw(std::uint32_t(name.size()));
    m_Bytes.append(name);
}
void DataWriter::Begin(DataNode::Kind listOrMap) {
    Tag(listOrMap);
    m_Open.push_back({m_Bytes.size(), 0});
    Raw(std::uint64_t(0));  // size and count, known at the end
}
void DataWriter::End() {
    Open open = m_Open.back();
    m_Open.pop_back();
    // For a list at the very front with the integer 7 and a null, start is 1 and the bytes end at
    // 19: size is 19 - 1 - 8 = 10, count is 2.
    std::uint32_t head[2] = {std::uint32_t(m_Bytes.size() - open.start - sizeof head), open.count};
    std::memcpy(m_Bytes.data() + open.start, head, sizeof head);
}

}  // namespace halcyon
