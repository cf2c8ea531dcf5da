#include "sdk/device/PelicanPlatformCallback.h"

#include "engine/object/ClassBuilder.h"
#include "sdk/PelicanSDK.h"
#include "sdk/base/CustomTimer.h"
#include "sdk/records/PelicanAnalytics.h"

namespace halcyon::pelican {

Ref<PelicanPlatformCallback> PelicanPlatformCallback::InitCallback() {
    constexpr const char* kName = "SYSTEM_INFO_SDK";
    SdkLine("Callback->InitCallback");
    Ref<SceneObject> object = SceneObject::Find(kName);
    if (!object) {
        object = SceneObject::New(kName);
        object->SurviveSceneLoads();
    }
    return object->GetOrAddComponent<PelicanPlatformCallback>();
}

void PelicanPlatformCallback::OnGetUGInfo(const std::string& ugInfo) {
    SdkLine("ugInfo: " + ugInfo);
    try {
        const Json info = Json::Parse(ugInfo);
        for (const auto& [name, value] : info.Members()) {
            SdkLine("开始设置: " + name + ",value:" + value.Write());
            AnalyticsConfig::AnalyticsGlobalAttrDict[name] = value;
        }
    } catch (const Error& error) {
        SdkLine("OnGetUGInfo error: " + error.Message());
        throw;
    }
}

void PelicanPlatformCallback::OnFocused(bool isFocused) {
    CustomTimer::Application_focusChanged(isFocused);
}

// The application can end without having asked.
void PelicanPlatformCallback::OnQuit() {
    PelicanSDK::GetInstance()->StopTimer();
}

HALCYON_DESCRIBE(PelicanPlatformCallback) {
    type.Method("InitCallback", &InitCallback).Method("OnGetUGInfo", &PelicanPlatformCallback::OnGetUGInfo);
}

}  // namespace halcyon::pelican
