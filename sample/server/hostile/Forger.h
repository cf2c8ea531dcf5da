#pragma once

#include <cstdint>
#include <iterator>
#include <string>

#include "engine/core/Random.h"

namespace google::protobuf {
class FieldDescriptor;
class Message;
}  // namespace google::protobuf

namespace halcyon::practice {

/// Fills one message of any type from its descriptor: well-formed, and hostile in some of its fields. The
/// others hold what their names suggest (an entity that is there, a key that has a row, a place nearby), or
/// no handler would get beyond its first question.
class Forger {
public:
    Forger(Random random, std::uint64_t ownId);

    void Fill(google::protobuf::Message& message);

private:
    using Field = google::protobuf::FieldDescriptor;

    void Put(google::protobuf::Message& message, const Field& field);  ///< sets it, or adds an entry
    int ChooseKind(int count);
    int CountEntries();
    std::int64_t Integer(const Field& field);
    std::uint64_t Entity();
    int Enumerator(const Field& field);
    double Decimal(const Field& field);
    std::string Text(const google::protobuf::Message& owner, const Field& field);

    bool OneIn(int count) { return m_Random.Int(0, count) == 0; }
    bool IsHostile() { return OneIn(m_Fairness); }
    template <class List>
    auto Pick(const List& list) -> decltype(list[0]) {
        return list[std::size_t(m_Random.Int(0, int(std::size(list))))];
    }

    Random m_Random;
    const std::uint64_t m_OwnId;
    const int m_Fairness;  // one field in so many is hostile
    bool m_MayFlood;       // its next list has 10,000 entries
    bool m_IsFlooding = false;
    std::uint64_t m_LastEntity = 0;
};

}  // namespace halcyon::practice
