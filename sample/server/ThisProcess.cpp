/*
 * Passes the settings through a temporary file to VersionConfig, then copies what it loaded into
 * the web client and the global configuration.
 */
#include "sample/server/ThisProcess.h"

#include "engine/platform/WebClient.h"
#include "framework/constants/VersionConfig.h"
#include "sample/server/PrivateFile.h"
#include "sdk/http/HttpGlobalConfig.h"

namespace halcyon::practice {

void UseSettings(const Json& settings) {
    // The temporary closes its file only at the end of this statement, so the path holds
    // throughout Load.
    VersionConfig::Load(PrivateFile(settings.Write()).Path());
    WebClient::Trust(VersionConfig::CertificateFile);
    pelican::PelicanConfig::Host = VersionConfig::EntryURL;
    pelican::PelicanConfig::AppId = VersionConfig::PlatformAppid;
    pelican::PelicanConfig::Secret = VersionConfig::PlatformSignKey;
    LengthenWebTimeOut();
}

void LengthenWebTimeOut() {
    pelican::HttpGlobalConfig::Timeout = 30'000;
}

}  // namespace halcyon::practice
