/*
 * Checks how Value compares, converts, prints, counts holders and serves as a key. Equality and
 * sameness as a key are tested apart, because a value whose object has died equals nothing but
 * keeps its own place in a map. The tables mix kinds and widths so that each rule meets both a
 * match and a near miss.
 */
#include <gtest/gtest.h>
#include <unordered_map>
#include <unordered_set>

#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/World.h"

namespace halcyon {
namespace {

class Token : public Object {};

// Both are empty, so only identity can tell them apart.
const Ptr<ValueList> kList = Make<ValueList>(), kOtherList = Make<ValueList>();

}  // namespace

TEST(Values, AreEqualByValueContentOrIdentity) {
    Token token, other;
    auto gone = std::make_unique<Token>();
    // Taken while the token lives; afterwards it must equal nullptr.
    const Value ofGone = gone.get();
    gone.reset();
    const Callback<void()> callback = [] {};
    const Rect rect{1, 2, 3, 4};
    // As 64 bits this is the same pattern as -1, so comparing bits alone would wrongly make them
    // equal.
    const std::uint64_t huge = ~0ull;
    const struct {
        Value left, right;
        bool equal;
    } cases[] = {
        {1, std::int64_t(1), true},
        {1, 1.0, true},
        {1.5f, 1.5, true},
        {1, 2, false},
        {huge, -1, false},
        {huge, huge, true},
        {1, true, false},
        {1, "1", false},
        {"text", std::string("text"), true},
        {"text", Bytes{"text"}, false},
        {Bytes{std::string("a\0b", 3)}, Bytes{std::string("a\0c", 3)}, false},
        {Vector2{1, 2}, Vector2{1, 2}, true},
        {Vector2{1, 2}, Vector3(1, 2), false},
        {Color{1, 0, 0, 1}, Color{1, 0, 0, 0.5f}, false},
        {&token, &token, true},
        {&token, &other, false},
        {kList, kList, true},
        {kList, kOtherList, false},
        {callback, callback, true},
        {ToValue(rect), ToValue(rect), true},
        {nullptr, Value(), true},
        {ofGone, nullptr, true},
        {0, nullptr, false},
        {"", nullptr, false},
    };
    for (const auto& [left, right, equal] : cases) {
        EXPECT_EQ(left == right, equal) << left.ToString() << " and " << right.ToString();
        EXPECT_EQ(right == left, equal) << left.ToString() << " and " << right.ToString();
        // Equality is not enough to demand equal hashes: ofGone equals nullptr but is a different
        // key.
        EXPECT_TRUE(!left.IsSameKey(right) || left.Hash() == right.Hash()) << left.ToString();
    }
}

TEST(Values, ConvertWhenTheTargetHoldsThem) {
    // Fractions are cut towards zero, so -2.9 gives -2 and not -3.
    EXPECT_EQ(Value(2.9).ToInt(), 2);
    EXPECT_EQ(Value(-2.9f).ToInt64(), -2);
    EXPECT_EQ(Value(~0ull).ToUInt64(), ~0ull);
    EXPECT_EQ(Value(0x7FFFFFFFFFFFFFFF).ToInt64(), 0x7FFFFFFFFFFFFFFF);
    EXPECT_EQ(FromValue<std::string>("text"), "text");
    EXPECT_EQ(FromValue<Rect>(ToValue(Rect{1, 2, 3, 4})), (Rect{1, 2, 3, 4}));
    EXPECT_EQ(Value(1 << 20).ToFloat(), 1048576.0f);

    // Too large, far too small, not a number, then three kinds that are no numbers: text is not
    // parsed, and true does not count as 1.
    const Value wrong[] = {1ll << 40, -1e300, std::numeric_limits<double>::quiet_NaN(), "5", nullptr, true};
    for (const Value& value : wrong)
        EXPECT_THROW(value.ToInt(), Error) << value.ToString();
    EXPECT_THROW(Value(-1).ToUInt64(), Error);
    EXPECT_THROW(Value(~0ull).ToInt64(), Error);
    EXPECT_THROW(Value(5).ToText(), Error);
    EXPECT_THROW(Value(kList).ToObject(TypeOf<ScriptTable>()), Error);
    EXPECT_THROW(FromValue<Rect>(Vector2{}), Error);
}

TEST(Values, HaveATextForm) {
    // 0.1f must print as "0.1", without the digits that widening to a double would bring out.
    const std::pair<Value, const char*> cases[] = {
        {nullptr, ""},       {true, "True"}, {-5, "-5"},       {~0ull, "18446744073709551615"},
        {0.1f, "0.1"},       {5.0, "5"},     {"text", "text"}, {Vector2{1, 2.5f}, "(1.00, 2.50)"},
        {kList, "ValueList"}};
    for (const auto& [value, text] : cases)
        EXPECT_EQ(value.ToString(), text);
}

TEST(Values, HoldCountedObjectsOnly) {
    Ptr<ValueList> list = Make<ValueList>();
    Value held = list;
    EXPECT_EQ(held.GetKind(), Value::Kind::List);
    EXPECT_EQ(list->GetHolderCount(), 2);
    // The temporary makes a third holder for a moment; once the old content is released the count
    // is back at 2.
    held = Value(held);
    EXPECT_EQ(list->GetHolderCount(), 2);
    held = nullptr;
    EXPECT_EQ(list->GetHolderCount(), 1);
    EXPECT_THROW(list->At(0), Error);
}

TEST(Value, AKeyOutlivesItsObject) {
    const Value a = SceneObject::New("a"), b = SceneObject::New("b");
    // Nothing is a key as well. After the world is cleared, a and b must still find 1 and 2, not
    // the 3 stored under it.
    const std::unordered_map<Value, int> numbers{{a, 1}, {b, 2}, {Value(), 3}};
    World::Clear();
    EXPECT_EQ(numbers.at(a), 1);
    EXPECT_EQ(numbers.at(b), 2);
}

}  // namespace halcyon
