#include "assets/facade/EngineResource.h"

#include "assets/XBundleUtils.h"
#include "assets/load/XResourceLoader.h"
#include "engine/asset/Assets.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Text.h"
#include "engine/scene/ObjectTemplate.h"

namespace halcyon {
namespace {

Ptr<EngineResource>& Installed() {
    static auto& source = *new Ptr<EngineResource>;
    return source;
}

[[noreturn]] void ThrowNotImplemented(const char* operation) {
    throw Error(std::string("EngineResource.") + operation + " is not implemented");
}

}  // namespace

Ptr<EngineResource> EngineResource::GetInstance() {
    static auto& builtIn = *new Ptr<EngineResource>(new DefaultEngineResource);
    return Installed() ? Installed() : builtIn;
}
void EngineResource::SetInstance(Ptr<EngineResource> source) {
    Installed() = std::move(source);
}

Ptr<Sprite> EngineResource::LoadSprite(const std::string&) {
    ThrowNotImplemented("LoadSprite");
}
void EngineResource::LoadUIPrefab(const std::string&, const WhenCopied&) {
    ThrowNotImplemented("LoadUIPrefab");
}
std::string EngineResource::GetLanguageStr(const std::string&) {
    ThrowNotImplemented("GetLanguageStr");
}
Ptr<ScriptTable> EngineResource::NewUIScript(const std::string&) {
    ThrowNotImplemented("NewUIScript");
}
Ptr<ScriptTable> EngineResource::NewUIComScript(const std::string&) {
    ThrowNotImplemented("NewUIComScript");
}
Ptr<ScriptFunction> EngineResource::GetLuaFunction(const Ptr<ScriptTable>&, const std::string&) {
    ThrowNotImplemented("GetLuaFunction");
}
Ptr<Asset> EngineResource::LoadExcelAsset(const std::string&, const Type*) {
    ThrowNotImplemented("LoadExcelAsset");
}
void EngineResource::LoadSceneObjectAsync(const std::string&, const WhenLoaded&, const Type*) {
    ThrowNotImplemented("LoadSceneObjectAsync");
}

void EngineResource::startRecordRes(const std::string& path) {
    m_ResTimeMap.Add(path, {Clock::Time(), 0});
}
void EngineResource::completeRecordRes(const std::string& path) {
    if (ResTimeNode* node = m_ResTimeMap.Find(path)) node->endTime = Clock::Time();
}
void EngineResource::PrintResLoadTime() const {
    int number = 0;
    for (const auto& [path, node] : m_ResTimeMap)
        Log::Error(Format("{0}、加载时间{1}：{2}", ++number, path, float(node.endTime - node.startTime)));
}

// ---- Sources ----

void DefaultEngineResource::LoadUIPrefab(const std::string& windowName, const WhenCopied& then) {
    const std::string path = "UI/Prefab/" + windowName;
    const auto source = Assets::LoadBuiltIn<ObjectTemplate>(path);
    if (!source) XLogger::LogError("can not find ui prefab:" + path + ".prefab");
    then(source ? source->Instantiate() : nullptr);
}
void DefaultEngineResource::LoadSceneObjectAsync(const std::string& path, const WhenLoaded& then,
                                                 const Type* type) {
    then(Assets::LoadBuiltIn(path, *type));
}

void CustomEngineResource::LoadSceneObjectAsync(const std::string& path, const WhenLoaded& then,
                                                const Type* type) {
    constexpr std::string_view prefix = "Assets/ResToClient/";
    if (!path.starts_with(prefix)) {
        XLogger::LogError("Not a path of the content: " + path);
        return then(nullptr);
    }
    std::string assetPath = Text::ToLower(std::string_view(path).substr(prefix.size()));
    if (XBundleUtils::GetFileExt(assetPath).empty()) assetPath += ".prefab";
    XResourceLoader::GetInstance()->LoadAssetAsync(assetPath, type, [then, type](const Ptr<Asset>& asset) {
        then(asset && asset->GetType().IsA(*type) ? asset : nullptr);
    });
}

HALCYON_DESCRIBE(EngineResource) {
    type.Method("GetInstance", &EngineResource::GetInstance)
        .Method("SetInstance", &EngineResource::SetInstance)
        .Method("LoadSprite", &EngineResource::LoadSprite)
        .Method("LoadUIPrefab", &EngineResource::LoadUIPrefab)
        .Method("GetLanguageStr", &EngineResource::GetLanguageStr)
        .Method("NewUIScript", &EngineResource::NewUIScript)
        .Method("NewUIComScript", &EngineResource::NewUIComScript)
        .Method("GetLuaFunction", &EngineResource::GetLuaFunction)
        .Method("LoadExcelAsset", &EngineResource::LoadExcelAsset)
        .Method("LoadSceneObjectAsync", &EngineResource::LoadSceneObjectAsync)
        .Method("PrintResLoadTime", &EngineResource::PrintResLoadTime);
}
HALCYON_DESCRIBE(DefaultEngineResource) {
    type.Constructor<>();
}
HALCYON_DESCRIBE(CustomEngineResource) {
    type.Constructor<>();
}

}  // namespace halcyon
