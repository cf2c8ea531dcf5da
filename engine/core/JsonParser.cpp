/*
 * Builds a Json value straight from the events of the library's parser, without a tree of the
 * library's own in between. Scalars and finished containers alike pass through Put, which hands
 * them to the innermost open container or, when none is open, makes them the result. Malformed
 * text and too deep nesting end as an Error that starts with the source.
 */
#include <nlohmann/json.hpp>

#include "engine/core/Error.h"
#include "engine/core/Json.h"
#include "engine/core/OrderedMap.h"

namespace halcyon {
namespace {

constexpr std::size_t kDeepestNesting = 256;  // values are walked recursively

/// Hears the parser's events and builds the value.
class Builder {
public:
    Builder(std::string_view source) : m_Source(source) {}
    Json TakeResult() { return std::move(m_Result); }

    bool null() { return Put(nullptr); }
    bool boolean(bool value) { return Put(value); }
    bool number_integer(std::int64_t value) { return Put(value); }
    bool number_unsigned(std::uint64_t value) { return Put(value); }
    bool number_float(double value, const std::string&) { return Put(value); }
    bool string(std::string& value) { return Put(std::move(value)); }
    bool binary(std::vector<std::uint8_t>&) { return false; }
    bool start_object(std::size_t) { return Open(nullptr); }
    bool start_array(std::size_t) { return Open(Json::EmptyList()); }
    bool end_object() { return Close(); }
    bool end_array() { return Close(); }
    bool key(std::string& name) {
        // The name waits here until its value is complete. Containers opened meanwhile have their
        // own slot, so they don't disturb it.
        m_Open.back().name = std::move(name);
        return true;
    }

    bool parse_error(std::size_t, const std::string&, const nlohmann::json::exception& error) {
        // "[json.exception.parse_error.101] parse error at line 1, column 2: …"
        std::string_view text = error.what();
        text.remove_prefix(std::min(text.find("] ") + 2, text.size()));
        throw Error(m_Source + ": " + std::string(text));
    }

private:
    struct Container {
        Json list;  // null for an object
        OrderedMap<std::string, Json> members;
        std::string name;  // of the next member
    };

    // A name that occurs twice in an object keeps the later value: {"a":1,"a":2} gives a = 2.
    bool Put(Json value) {
        if (m_Open.empty())
            m_Result = std::move(value);
        else if (m_Open.back().list)
            m_Open.back().list.Add(std::move(value));
        else
            m_Open.back().members[m_Open.back().name] = std::move(value);
        return true;
    }
    bool Open(Json list) {
        // Checked before the push, so 256 open containers pass and the 257th throws.
        if (m_Open.size() == kDeepestNesting) throw Error(m_Source + ": nested too deeply");
        m_Open.push_back({std::move(list), {}, {}});
        return true;
    }
    bool Close() {
        // The container has to leave the stack before Put runs, or it would be added to itself
        // instead of its parent.
        Container closed = std::move(m_Open.back());
        m_Open.pop_back();
        if (closed.list) return Put(std::move(closed.list));
        std::vector<JsonMember> members;
        members.reserve(closed.members.Size());
        for (auto& [name, value] : closed.members)
            members.push_back({name, std::move(value)});
        return Put(Json::OfMembers(std::move(members)));
    }

    std::string m_Source;
    std::vector<Container> m_Open;
    Json m_Result;
};

}  // namespace

Json Json::Parse(std::string_view text, std::string_view source) {
    Builder builder(source);
    // The returned flag can be ignored, as a parse error has thrown by then.
    nlohmann::json::sax_parse(text, &builder);
    return builder.TakeResult();
}

}  // namespace halcyon
