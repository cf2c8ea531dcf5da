/*
 * Registers the fields of the bundle builder's settings as stored data, without properties or
 * methods for scripts. The strings are the names by which the data finds a member, so changing one
 * cuts off values stored under the old name.
 */
#include "assets/XBundleConfig.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

HALCYON_DESCRIBE(XBundleNameConfig) {
    type.Stored("bundleName", &XBundleNameConfig::bundleName)
        .Stored("assetPathList", &XBundleNameConfig::assetPathList);
}
HALCYON_DESCRIBE(XBundleDirConfig) {
    type.Stored("dir", &XBundleDirConfig::dir)
        .Stored("mainStrategy", &XBundleDirConfig::mainStrategy)
        .Stored("SplitCount", &XBundleDirConfig::SplitCount);
}
HALCYON_DESCRIBE(XBundleConfig) {
    type.Stored("bundleProjectType", &XBundleConfig::bundleProjectType)
        .Stored("bundleNameList", &XBundleConfig::bundleNameList)
        .Stored("dirBundleList", &XBundleConfig::dirBundleList)
        .Stored("sheetList", &XBundleConfig::sheetList);
}

}  // namespace halcyon
