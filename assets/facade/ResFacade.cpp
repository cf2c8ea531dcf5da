#include "assets/facade/ResFacade.h"

#include "assets/XBundleUtils.h"
#include "assets/split/SceneSplitLoader.h"
#include "engine/animation/AnimationClip.h"
#include "engine/asset/TextAsset.h"
#include "engine/audio/AudioClip.h"
#include "engine/media/VideoClip.h"
#include "engine/render/Material.h"
#include "engine/render/Shader.h"
#include "engine/render/Sprite.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/ui/FontSet.h"
#include "net/http/XHttpLoader.h"

namespace halcyon {
namespace {

template <class T>
Ptr<T> Load(const std::string& path) {
    return XResourceLoader::GetInstance()->LoadAsset<T>(path);
}

std::string WithExtension(const std::string& path, std::string_view extension) {
    return XBundleUtils::GetFileExt(path).empty() ? path + std::string(extension) : path;
}

}  // namespace

// ---- At once ----

Ptr<Sprite> ResFacade::LoadSpriteByPath(const std::string& path) {
    return Load<Sprite>(path);
}
Ptr<ObjectTemplate> ResFacade::LoadPrefabByPath(const std::string& path) {
    return Load<ObjectTemplate>(path);
}
Ref<SceneObject> ResFacade::LoadGameObjectByPath(const std::string& path) {
    const Ptr<ObjectTemplate> source = Load<ObjectTemplate>(path);
    return source ? source->Instantiate() : nullptr;
}
Ptr<DataAsset> ResFacade::LoadDataAssetByPath(const std::string& path) {
    return Load<DataAsset>(path);
}
Ptr<TextAsset> ResFacade::LoadTextAssetByPath(const std::string& path) {
    return Load<TextAsset>(path.find('.') == std::string::npos ? path + ".bytes" : path);
}
Ptr<Material> ResFacade::LoadMaterialByPath(const std::string& path) {
    return Load<Material>(path);
}
Ptr<Texture> ResFacade::LoadTexture2DByPath(const std::string& path) {
    return Load<Texture>(path);
}
Ptr<AnimationClip> ResFacade::LoadAnimationClipByPath(const std::string& path) {
    const std::size_t extension = XBundleUtils::GetFileExt(path).size();
    return Load<AnimationClip>(path.substr(0, path.size() - extension) + ".anim");
}
Ptr<AudioClip> ResFacade::LoadAudioClipByPath(const std::string& path) {
    return Load<AudioClip>(path);
}
Ptr<VideoClip> ResFacade::LoadVideoClipByPath(const std::string& path) {
    return Load<VideoClip>(path);
}
Ptr<FontSet> ResFacade::LoadFont(const std::string& path) {
    return Load<FontSet>(WithExtension(path, ".fontsettings"));
}
Ptr<Shader> ResFacade::LoadShader(const std::string& path) {
    return Load<Shader>(path);
}

std::optional<Bytes> ResFacade::LoadLuaBytes(const std::string& scriptPath) {
    const std::string path = "QuinceLua/" + scriptPath;
    const Ptr<TextAsset> script = Load<TextAsset>(path);
    if (script && !script->GetBytes().empty()) return Bytes{script->GetBytes()};
    XLogger::LogError("LoadLuaBytes Error:" + path);
    return std::nullopt;
}

// ---- In the background ----

Ptr<AssetRequest> ResFacade::LoadGameObjectAsyncByPath(const std::string& path,
                                                       const Callback<void(Ref<SceneObject>)>& then) {
    return LoadPrefabAsyncByPath(
        path, [then](const Ptr<ObjectTemplate>& source) { then(source ? source->Instantiate() : nullptr); });
}

Ptr<AssetRequest> ResFacade::LoadPrefabAsyncByPath(const std::string& path,
                                                   const Callback<void(Ptr<ObjectTemplate>)>& then) {
    return XResourceLoader::GetInstance()->LoadAssetAsync(
        WithExtension(path, ".prefab"), &TypeOf<ObjectTemplate>(), [then](const Ptr<Asset>& asset) {
            if (asset) then(asset.As<ObjectTemplate>());
        });
}

void ResFacade::LoadDataAssetByPathAsync(const std::string& path, const Callback<void(Ptr<Asset>)>& then,
                                         const Type* type) {
    XResourceLoader::GetInstance()->LoadAssetAsync(path, type, [then, type](const Ptr<Asset>& asset) {
        then(asset && asset->GetType().IsA(*type) ? asset : nullptr);
    });
}

void ResFacade::LoadTexture2DAsyncByPath(const std::string& address,
                                         const Callback<void(const std::optional<Bytes>&)>& then) {
    XHttpLoader::GetInstance()->Send(
        WebRequest::Get(address),
        [then](const WebAnswer& answer) { then(answer ? std::optional(Bytes{answer.body}) : std::nullopt); },
        true);
}

// ---- Scenes ----

void ResFacade::LoadLevel(const std::string& name) {
    XResourceLoader::GetInstance()->LoadScene(name);
}
void ResFacade::LoadLevelAsyncMax(const std::string& name, const SceneLoader::WhenProgress& progress,
                                  const SceneLoader::WhenDone& then) {
    XResourceLoader::GetInstance()->LoadSceneAsyncMax(name, progress, then);
}
void ResFacade::LoadSceneAsync(const std::string& name, const SceneLoader::WhenProgress& progress,
                               const SceneLoader::WhenDone& then, SceneMode mode) {
    XResourceLoader::GetInstance()->LoadSceneAsync(name, progress, then, mode);
}

static SceneSplitLoader& SplitLoader() {
    static auto& loader = *new Ptr<SceneSplitLoader>(new SceneSplitLoader);
    return *loader;
}
void ResFacade::LoadSplitSceneAsync(const std::string& shell, const SceneLoader::WhenProgress& progress,
                                    const SceneLoader::WhenDone& shellComplete,
                                    const SceneLoader::WhenDone& complete) {
    SplitLoader().LoadSplitScene(shell, progress, shellComplete, complete);
}
void ResFacade::UpdateLoader() {
    SplitLoader().UpdateLoader();
}

HALCYON_DESCRIBE(ResFacade) {
    type.Method("LoadSpriteByPath", &ResFacade::LoadSpriteByPath)
        .Method("LoadPrefabByPath", &ResFacade::LoadPrefabByPath)
        .Method("LoadGameObjectByPath", &ResFacade::LoadGameObjectByPath)
        .Method("LoadDataAssetByPath", &ResFacade::LoadDataAssetByPath)
        .Method("LoadTextAssetByPath", &ResFacade::LoadTextAssetByPath)
        .Method("LoadMaterialByPath", &ResFacade::LoadMaterialByPath)
        .Method("LoadTexture2DByPath", &ResFacade::LoadTexture2DByPath)
        .Method("LoadAnimationClipByPath", &ResFacade::LoadAnimationClipByPath)
        .Method("LoadAudioClipByPath", &ResFacade::LoadAudioClipByPath)
        .Method("LoadVideoClipByPath", &ResFacade::LoadVideoClipByPath)
        .Method("LoadFont", &ResFacade::LoadFont)
        .Method("LoadShader", &ResFacade::LoadShader)
        .Method("LoadLuaBytes", &ResFacade::LoadLuaBytes)
        .Method("LoadGameObjectAsyncByPath", &ResFacade::LoadGameObjectAsyncByPath)
        .Method("LoadPrefabAsyncByPath", &ResFacade::LoadPrefabAsyncByPath)
        .Method("LoadDataAssetByPathAsync", &ResFacade::LoadDataAssetByPathAsync, "DataAsset")
        .Method("LoadTexture2DAsyncByPath", &ResFacade::LoadTexture2DAsyncByPath)
        .Method("LoadSplitSceneAsync", &ResFacade::LoadSplitSceneAsync)
        .Method("UpdateLoader", &ResFacade::UpdateLoader)
        .Method("LoadLevel", &ResFacade::LoadLevel)
        .Method("LoadLevelAsyncMax", &ResFacade::LoadLevelAsyncMax)
        .Method("LoadSceneAsync", &ResFacade::LoadSceneAsync, SceneMode::Single);
}

}  // namespace halcyon
