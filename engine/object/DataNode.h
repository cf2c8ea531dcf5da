#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace halcyon {

/// One value of packed content, read in place: the JSON that people write, as the bundle builder packs it.
/// Every access is checked against the bytes at hand, so damaged content raises an Error and nothing worse.
class DataNode {
public:
    enum class Kind : std::uint8_t { Null, Bool, Integer, Number, Text, List, Map };

    DataNode() = default;
    explicit DataNode(std::string_view bytes);

    Kind GetKind() const { return m_Kind; }
    explicit operator bool() const { return m_Kind != Kind::Null; }

    /// Walks all that is inside, so that damage is an Error here and not halfway through its use. So is
    /// content nested deeper than anybody would write: walks may recurse.
    void Check() const;

    // Another kind than the one asked for is an Error that names both.
    bool ToBool() const;
    std::int64_t ToInteger() const;
    double ToNumber() const;
    std::string_view ToText() const;

    int GetCount() const { return m_Count; }     ///< of a list or map, else 0
    DataNode Find(std::string_view name) const;  ///< Null when the map has none

    /// Walks a list (with empty names) or a map in its order.
    template <class Visit>  // void(std::string_view name, const DataNode& value)
    void ForEach(const Visit& visit) const {
        std::string_view rest = m_Items;
        for (int i = 0; i < m_Count; ++i) {
            std::string_view name = m_Kind == Kind::Map ? TakeText(rest) : std::string_view();
            visit(name, Take(rest));
        }
    }

private:
    void Check(int depth) const;
    static DataNode Take(std::string_view& rest);
    static std::string_view TakeText(std::string_view& rest);

    Kind m_Kind = Kind::Null;
    int m_Count = 0;
    union {
        bool boolean;
        std::int64_t integer;
        double number;
    } m_Plain{.integer = 0};
    std::string_view m_Items;  // a text, or the packed items
};

/// Writes what DataNode reads, in document order. Inside a map each value follows its `Name`.
class DataWriter {
public:
    void Null();
    void Bool(bool value);
    void Integer(std::int64_t value);
    void Number(double value);
    void Text(std::string_view value);
    void Begin(DataNode::Kind listOrMap);
    void Name(std::string_view name);
    void End();

    std::string Take() { return std::move(m_Bytes); }

private:
    struct Open {
        std::size_t start;
        std::uint32_t count;
    };
    void Tag(DataNode::Kind kind);
    template <class T>
    void Raw(T value);

    std::string m_Bytes;
    std::vector<Open> m_Open;
};

}  // namespace halcyon
