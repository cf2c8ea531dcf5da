/*
 * Checks what described types can do: be found by name, be filled from JSON, report values that do
 * not fit, and copy their stored fields. ReadInto packs the JSON and passes it to ReadFields with
 * a Reader, which resolves object paths from a map and gathers the problems. Vehicle and Truck
 * supply the fields, among them an enumeration, a reference, a list of structs and a member from a
 * second base.
 */
#include <gtest/gtest.h>
#include <map>

#include "engine/asset/PackJson.h"
#include "engine/core/Json.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {
namespace {

// Gas has a number that differs from its position, so a lookup that counted entries would be
// caught.
HALCYON_ENUM(Fuel, Oil, Gas = 4)
struct Part {
    int size = 1;
    std::string label;
};
HALCYON_DESCRIBED(Part)
HALCYON_DESCRIBE_PLAIN(Part) {
    type.Stored("size", &Part::size).Stored("label", &Part::label);
}

struct Movable {
    virtual ~Movable() = default;
    int wheels = 4;
};

class Vehicle : public Object {
    HALCYON_CLASS(Vehicle, Object)
public:
    std::int64_t id = 7;
    Fuel fuel = Fuel::Oil;
    Ref<Vehicle> trailer;
    int speed = 0;  // not stored
};
HALCYON_DESCRIBE(Vehicle) {
    // speed is left out on purpose: reading must refuse it as unknown and copying must pass over
    // it.
    type.Stored("id", &Vehicle::id).Stored("fuel", &Vehicle::fuel).Stored("trailer", &Vehicle::trailer);
}

/// Its fields do not stand where they would without the second base.
class Truck final : public Vehicle, public Movable {
    HALCYON_CLASS(Truck, Vehicle)
public:
    std::vector<Part> parts;
    Color paint;
    std::uint8_t gears = 5;
};
HALCYON_DESCRIBE(Truck) {
    // wheels is declared in Movable, so &Truck::wheels is a member pointer of that base and has to
    // be shifted to where Movable lies within a Truck.
    type.Stored("parts", &Truck::parts)
        .Stored("paint", &Truck::paint)
        .Stored("gears", &Truck::gears)
        .Stored("wheels", &Truck::wheels)
        .Implements<Movable>();
}

class Reader final : public FieldReader {
public:
    Object* FindInTemplate(std::string_view path, const Type&) override {
        // A path that is not in the map throws std::out_of_range, so a test must enter its objects
        // first.
        return objects.at(std::string(path));
    }
    // No field described here refers to an asset, so null is enough.
    Ptr<Counted> FindAsset(std::string_view, const Type&) override { return nullptr; }
    void Report(const std::string& problem) override { problems.push_back(problem); }

    std::map<std::string, Object*> objects;
    std::vector<std::string> problems;
};

// The reader is taken by value: the caller's own copy gathers no problems, which is why they are
// returned.
std::vector<std::string> ReadInto(Truck& truck, const char* json, Reader reader = {}) {
    const std::string packed = PackJson(Json::Parse(json));
    ReadFields(truck.GetType(), static_cast<Object*>(&truck), DataNode(packed), reader);
    return reader.problems;
}

}  // namespace

TEST(Descriptions, KnowNamesBasesAndInterfaces) {
    const Type* type = Type::Find("Truck");
    ASSERT_TRUE(type);
    EXPECT_EQ(type, &TypeOf<Truck>());
    EXPECT_EQ(Type::Find("Lorry"), nullptr);
    EXPECT_TRUE(type->IsA(TypeOf<Vehicle>()) && type->IsA(TypeOf<Object>()) && type->IsA(*type));
    // IsA looks only towards the bases: a Truck is a Vehicle, but a Vehicle is no Truck.
    EXPECT_FALSE(type->IsA(TypeOf<Counted>()) || TypeOf<Vehicle>().IsA(*type));
    EXPECT_TRUE(type->Implements(typeid(Movable)));
    EXPECT_FALSE(TypeOf<Vehicle>().Implements(typeid(Movable)));
    const std::unique_ptr<Object> made(type->Create());
    EXPECT_EQ(&made->GetType(), type);
    EXPECT_EQ(*TypeOf<Fuel>().FindNumberOf("Gas"), 4);
    EXPECT_EQ(*TypeOf<Fuel>().FindNameOf(4), "Gas");
}

TEST(Descriptions, ReadStoredFields) {
    Truck truck, trailer;
    Reader reader;
    reader.objects["Trailer"] = &trailer;
    // The id is 2^53 + 1, which a double cannot hold, so it would come out changed if it passed
    // through one.
    const auto problems = ReadInto(truck, R"json({
        "id": 9007199254740993, "fuel": "Gas", "trailer": "Trailer", "wheels": 6, "gears": 12,
        "paint": "#FF000080", "parts": [{"size": 2}, {"label": "door"}]})json",
                                   reader);
    EXPECT_EQ(problems, std::vector<std::string>());
    EXPECT_EQ(truck.id, 9007199254740993);
    EXPECT_EQ(truck.fuel, Fuel::Gas);
    EXPECT_TRUE(truck.trailer == &trailer);
    EXPECT_EQ(truck.wheels, 6);
    EXPECT_EQ(truck.gears, 12);
    EXPECT_EQ(truck.paint.r, 1);
    // 0x80 is 128 of 255, about 0.502, hence the tolerance.
    EXPECT_NEAR(truck.paint.a, 0.5, 0.01);
    ASSERT_EQ(truck.parts.size(), 2u);
    EXPECT_EQ(truck.parts[0].size, 2);
    // The second part names no size and keeps the default of 1.
    EXPECT_EQ(truck.parts[1].size, 1);
    EXPECT_EQ(truck.parts[1].label, "door");
}

TEST(Descriptions, ReportWhatDoesNotFit) {
    // 256 and -1 lie just outside the 0 to 255 of gears on either side.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"doors": 2})", "Truck has no field doors"},
        {R"({"speed": 2})", "Truck has no field speed"},
        {R"({"gears": 256})", "Truck.gears: the number is out of range"},
        {R"({"gears": -1})", "Truck.gears: the number is out of range"},
        {R"({"gears": "many"})", "Truck.gears: integer expected, got text"},
        {R"({"fuel": "Coal"})", "Truck.fuel: Fuel has no Coal"},
        {R"({"paint": "red"})", "Truck.paint: a colour such as #FFCC00 or #FFCC0080 expected"},
        {R"({"parts": 5})", "Truck.parts: list expected"},
    };
    for (const auto& [json, problem] : cases) {
        Truck truck;
        EXPECT_EQ(ReadInto(truck, json), std::vector<std::string>{problem});
        // A refused value must leave the field at its default.
        EXPECT_EQ(truck.gears, 5);
    }
}

TEST(Descriptions, CopyStoredFieldsOnly) {
    struct : FieldCopier {
        // Stands for copying a whole object: references to the source turn to the copy, and others
        // stay as they are.
        Object* Translate(Object* target) override { return target == from ? to : target; }
        Object *from, *to;
    } copier;
    Truck source, copy, other;
    source.parts = {{3, "roof"}};
    source.speed = 90;
    source.wheels = 8;
    source.trailer = &source;
    copier.from = &source, copier.to = &copy;
    auto copyFields = [&] {
        CopyFields(copy.GetType(), static_cast<Object*>(&copy), static_cast<Object*>(&source), copier);
    };
    copyFields();
    EXPECT_EQ(copy.parts.at(0).label, "roof");
    EXPECT_EQ(copy.wheels, 8);
    EXPECT_EQ(copy.speed, 0);
    // The source was its own trailer, so the copy must become its own trailer too.
    EXPECT_TRUE(copy.trailer == &copy);
    source.trailer = &other;
    copyFields();
    EXPECT_TRUE(copy.trailer == &other);
}

}  // namespace halcyon
