#pragma once

#include "engine/core/Json.h"
#include "engine/object/Type.h"

namespace halcyon::pelican {

/// What records and requests tell of the device and the application. Nothing here follows later changes.
class PublicAttrbuteManager {
    HALCYON_PLAIN(PublicAttrbuteManager)

    static void GetSystemInfo();  ///< fills these:
    static inline std::string AppVersion, OsVersion, BundleId, ProductName;
    static inline int ScreenWidth = 0, ScreenHeight = 0;
    static inline bool IsWifi = false;
    static inline float SystemMemorySize = 0;  ///< megabytes

    static inline float BatteryLevel = 0;  ///< never measured

    // Asked of the platform until it has an answer.
    static std::string DeviceId();
    static std::string Model();
    static std::string NetworkType();
    static std::string Manufacturer();
    static std::string Carrier();

    static std::string Os() { return "Android"; }  ///< the only one that the service knows
    static std::string AnonymousId() { return DeviceId(); }
    static int RandomNum();  ///< 1 to 9998
    static void PrintSystemInfoTest();
};

/// The attributes as they are now, under their keys in records: "$os" and the rest.
Json EnvironmentAttrbuteModel();

}  // namespace halcyon::pelican
