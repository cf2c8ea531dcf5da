/*
 * Carries bundle lists between C++ and scripts as tables from names to entries, and describes
 * which fields of an entry scripts can reach.
 */
#include "assets/BundleInfo.h"

#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

BundleDict ScriptConvert<BundleDict>::Read(ScriptStack& stack, int index) {
    BundleDict bundles;
    stack.ReadTable(index)->ForEach([&](const Value& name, const Value& info) {
        // The table's key names the entry in the list, whatever the entry's own name says.
        bundles.Add(name.ToText(), FromValue<Ptr<BundleInfo>>(info));
    });
    return bundles;
}

void ScriptConvert<BundleDict>::Push(ScriptStack& stack, const BundleDict& bundles) {
    stack.PushNewTable(0, int(bundles.Size()));
    for (const auto& [name, info] : bundles) {
        // SetField stores the object just pushed, so the two calls belong together.
        stack.PushObject(info.Get());
        stack.SetField(name);
    }
}

void BundleInfo::SetFileName(const std::string& name) {
    // Checked before the assignment, so a refused name leaves the old one in place.
    if (name.find('/') != std::string::npos) throw Error("A bundle's file has no folder: " + name);
    bundleFileName = name;
}

HALCYON_DESCRIBE(BundleInfo) {
    type.Constructor<>()
        .Property("name", &BundleInfo::name)
        .Property("md5", &BundleInfo::md5)
        .Property("fileSize", &BundleInfo::fileSize)
        .Property("buildCode", &BundleInfo::buildCode)
        .Property("originMd5", &BundleInfo::originMd5)
        .Property("bundleFileName", &BundleInfo::GetFileName, &BundleInfo::SetFileName)
        .Property("isBaseBundle", &BundleInfo::isBaseBundle);
}

}  // namespace halcyon
