#include "engine/platform/Settings.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/platform/Files.h"

namespace halcyon::Settings {
namespace {

struct Store {
    std::string path;
    Json values;
};

/// The store of the current folder, read when it is first needed.
Store& GetStore() {
    static Store store;
    std::string path = Folders::Get().persistentData + "/Settings.json";
    if (store.path == path) return store;
    store = {std::move(path), Json::EmptyObject()};
    try {
        if (!Files::Exists(store.path)) return store;
        Json values = Json::Parse(Files::Read(store.path), store.path);
        values.Members();  // an object, or an Error
        store.values = std::move(values);
    } catch (...) {
        Log::CurrentException("The settings are lost");
    }
    return store;
}

const Json& Find(const std::string& key) {
    return std::as_const(GetStore().values)[key];
}

}  // namespace

bool Has(const std::string& key) {
    return bool(Find(key));
}

int GetInt(const std::string& key, int byDefault) {
    const Json& value = Find(key);
    if (value.GetKind() == Json::Kind::Text) return Text::TryParse<int>(value.Text()).value_or(byDefault);
    return value.GetKind() == Json::Kind::Integer ? int(value.Integer()) : byDefault;
}

std::string GetText(const std::string& key, const std::string& byDefault) {
    const Json& value = Find(key);
    return value.GetKind() == Json::Kind::Text ? value.Text() : byDefault;
}

void SetInt(const std::string& key, int value) {
    GetStore().values[key] = value;
}
void SetText(const std::string& key, const std::string& value) {
    GetStore().values[key] = value;
}

bool Save() {
    const Store& store = GetStore();
    try {
        Files::Write(store.path, store.values.Write());
        return true;
    } catch (...) {
        Log::CurrentException("The settings are not saved");
        return false;
    }
}

}  // namespace halcyon::Settings
