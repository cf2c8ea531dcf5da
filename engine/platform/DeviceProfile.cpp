#include "engine/platform/DeviceProfile.h"

#include <algorithm>
#include <utility>
#include <variant>

#include "engine/core/Error.h"

namespace halcyon {
namespace {

void Read(std::string& fact, const Json& value) {
    fact = value.Text();
}
void Read(int& fact, const Json& value) {
    if (!std::in_range<int>(value.Integer())) throw Error("the number is out of range");
    fact = int(value.Integer());
}
void Read(float& fact, const Json& value) {
    fact = float(value.Number());
}
void Read(bool& fact, const Json& value) {
    fact = value.Bool();
}
void Read(NetworkReach& fact, const Json& value) {
    constexpr std::string_view kNames[]{"None", "Carrier", "LocalNetwork"};
    const auto found = std::ranges::find(kNames, value.Text());
    if (found == std::end(kNames)) throw Error("None, Carrier or LocalNetwork expected");
    fact = NetworkReach(found - kNames);
}

}  // namespace

DeviceFacts WithProfile(DeviceFacts facts, const Json& profile) {
    const struct Fact {
        std::string_view name;
        std::variant<std::string*, int*, float*, bool*, NetworkReach*> field;
    } known[]{
        {"id", &facts.id},
        {"model", &facts.model},
        {"manufacturer", &facts.manufacturer},
        {"carrier", &facts.carrier},
        {"networkType", &facts.networkType},
        {"system", &facts.system},
        {"graphicsVendor", &facts.graphicsVendor},
        {"processor", &facts.processor},
        {"memoryMegabytes", &facts.memoryMegabytes},
        {"processorCount", &facts.processorCount},
        {"processorMegahertz", &facts.processorMegahertz},
        {"battery", &facts.battery},
        {"isCharging", &facts.isCharging},
        {"reach", &facts.reach},
    };
    for (const JsonMember& member : profile.Members()) {
        const auto fact = std::ranges::find(known, member.name, &Fact::name);
        if (fact == std::end(known)) throw Error("A device profile has no " + member.name);
        try {
            std::visit([&](auto* field) { Read(*field, member.value); }, fact->field);
        } catch (const Error& error) {
            throw Error(member.name + ": " + error.Message());
        }
    }
    return facts;
}

}  // namespace halcyon
