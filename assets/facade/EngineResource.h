#pragma once

#include "engine/core/OrderedMap.h"
#include "engine/render/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/script/ScriptObjects.h"

namespace halcyon {

/// Where the framework gets resources from. The game installs its own source at the start; until then it is
/// the built-in content. What a source cannot do is an Error.
class EngineResource : public Counted {
    HALCYON_CLASS(EngineResource, Counted)
public:
    using WhenCopied = Callback<void(Ref<SceneObject> window)>;
    using WhenLoaded = Callback<void(Ptr<Asset> asset)>;

    static Ptr<EngineResource> GetInstance();
    static void SetInstance(Ptr<EngineResource> source);

    virtual Ptr<Sprite> LoadSprite(const std::string& name);
    virtual void LoadUIPrefab(const std::string& windowName, const WhenCopied& then);
    virtual std::string GetLanguageStr(const std::string& id);
    virtual Ptr<ScriptTable> NewUIScript(const std::string& tableName);
    virtual Ptr<ScriptTable> NewUIComScript(const std::string& tableName);
    virtual Ptr<ScriptFunction> GetLuaFunction(const Ptr<ScriptTable>& table, const std::string& name);
    virtual Ptr<Asset> LoadExcelAsset(const std::string& path, const Type* type);
    /// Answers once, with nothing when there is no such asset.
    virtual void LoadSceneObjectAsync(const std::string& path, const WhenLoaded& then, const Type* type);

    void PrintResLoadTime() const;

protected:
    // For sources that want to know how long things take.
    void startRecordRes(const std::string& path);
    void completeRecordRes(const std::string& path);

private:
    struct ResTimeNode {
        double startTime = 0, endTime = 0;
    };
    OrderedMap<std::string, ResTimeNode> m_ResTimeMap;
};

/// The built-in content.
class DefaultEngineResource final : public EngineResource {
    HALCYON_CLASS(DefaultEngineResource, EngineResource)
public:
    void LoadUIPrefab(const std::string& windowName, const WhenCopied& then) override;
    void LoadSceneObjectAsync(const std::string& path, const WhenLoaded& then, const Type* type) override;
};

/// The game's: parts of scenes, from their bundles.
class CustomEngineResource final : public EngineResource {
    HALCYON_CLASS(CustomEngineResource, EngineResource)
public:
    /// Paths begin with "Assets/ResToClient/".
    void LoadSceneObjectAsync(const std::string& path, const WhenLoaded& then, const Type* type) override;
};

}  // namespace halcyon
