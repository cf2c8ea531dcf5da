#pragma once

#include "engine/core/OrderedMap.h"
#include "engine/script/Convert.h"

namespace halcyon {

/// One line of a bundle list.
struct BundleInfo final : Counted {
    HALCYON_CLASS(BundleInfo, Counted)
public:
    std::string name;
    std::string md5;  ///< of the file as it lies on disk; also its name there, with ".bundle"
    int fileSize = 0;
    int buildCode = 0;  ///< the build that produced the file
    std::string originMd5;
    std::string bundleFileName;
    bool isBaseBundle = true;

    // For scripts, who may not lead the store to another folder.
    const std::string& GetFileName() const { return bundleFileName; }
    void SetFileName(const std::string& name);
};

using BundleDict = OrderedMap<std::string, Ptr<BundleInfo>>;  ///< by name

/// Nothing where the list has no such bundle.
inline Ptr<BundleInfo> FindBundle(const BundleDict& bundles, std::string_view name) {
    const Ptr<BundleInfo>* info = bundles.Find(name);
    return info ? *info : nullptr;
}

/// Scripts have a list as a table of their own, from names to entries.
template <>
struct ScriptConvert<BundleDict> {
    static constexpr ParameterKinds kKinds{ParameterKinds::Set(ArgumentKind::Table)};
    static BundleDict Read(ScriptStack& stack, int index);
    static void Push(ScriptStack& stack, const BundleDict& bundles);
};

}  // namespace halcyon
