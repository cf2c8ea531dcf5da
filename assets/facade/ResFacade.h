#pragma once

#include "assets/load/XResourceLoader.h"

namespace halcyon {

class AnimationClip;
class AudioClip;
class DataAsset;
class FontSet;
class Material;
class ObjectTemplate;
class Shader;
class Sprite;
class TextAsset;
class Texture;
class VideoClip;

/// How the game and its scripts load things: one call for each kind, by asset path. A missing asset is logged
/// and gives nothing.
class ResFacade {
    HALCYON_PLAIN(ResFacade)

    // ---- At once ----

    static Ptr<Sprite> LoadSpriteByPath(const std::string& path);
    static Ptr<ObjectTemplate> LoadPrefabByPath(const std::string& path);
    static Ref<SceneObject> LoadGameObjectByPath(const std::string& path);  ///< a new copy of the template
    static Ptr<DataAsset> LoadDataAssetByPath(const std::string& path);
    static Ptr<TextAsset> LoadTextAssetByPath(const std::string& path);  ///< ".bytes" unless it has a "."
    static Ptr<Material> LoadMaterialByPath(const std::string& path);
    static Ptr<Texture> LoadTexture2DByPath(const std::string& path);
    static Ptr<AnimationClip> LoadAnimationClipByPath(const std::string& path);  ///< always ".anim"
    static Ptr<AudioClip> LoadAudioClipByPath(const std::string& path);
    static Ptr<VideoClip> LoadVideoClipByPath(const std::string& path);
    static Ptr<FontSet> LoadFont(const std::string& path);  ///< ".fontsettings" if it has no extension
    static Ptr<Shader> LoadShader(const std::string& path);
    static std::optional<Bytes> LoadLuaBytes(const std::string& scriptPath);

    // ---- In the background. No request where the callback has run already. ----

    // Templates are ".prefab" where the path has no extension. Their callbacks don't run when there is none.
    static Ptr<AssetRequest> LoadGameObjectAsyncByPath(const std::string& path,
                                                       const Callback<void(Ref<SceneObject> copy)>& then);
    static Ptr<AssetRequest> LoadPrefabAsyncByPath(const std::string& path,
                                                   const Callback<void(Ptr<ObjectTemplate>)>& then);
    /// Always answers.
    static void LoadDataAssetByPathAsync(const std::string& path, const Callback<void(Ptr<Asset>)>& then,
                                         const Type* type);
    /// The bytes of a picture on the web; nothing when that fails.
    static void LoadTexture2DAsyncByPath(const std::string& address,
                                         const Callback<void(const std::optional<Bytes>&)>& then);

    // ---- Scenes; see SceneLoader ----

    static void LoadLevel(const std::string& name);
    static void LoadLevelAsyncMax(const std::string& name, const SceneLoader::WhenProgress& progress,
                                  const SceneLoader::WhenDone& then);
    static void LoadSceneAsync(const std::string& name, const SceneLoader::WhenProgress& progress,
                               const SceneLoader::WhenDone& then, SceneMode mode = SceneMode::Single);
    /// See SceneSplitLoader.
    static void LoadSplitSceneAsync(const std::string& shell, const SceneLoader::WhenProgress& progress,
                                    const SceneLoader::WhenDone& shellComplete,
                                    const SceneLoader::WhenDone& complete);
    static void UpdateLoader();  ///< once a frame
};

}  // namespace halcyon
