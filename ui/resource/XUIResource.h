#pragma once

#include "engine/render/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/script/ScriptObjects.h"

namespace halcyon {

/// Where windows and widgets get all that they don't make themselves. Everybody asks `GetInstance` when the
/// need arises, so a service that is installed later serves the windows of before, too.
///
/// This one finds the templates of windows at their usual place, and fails at everything else.
class XUIResource : public Counted {
    HALCYON_CLASS(XUIResource, Counted)
public:
    static const Ptr<XUIResource>& GetInstance();
    static void SetInstance(Ptr<XUIResource> service);  ///< nothing: this one

    /// Nothing when there is none of that name.
    virtual Ptr<Sprite> LoadSprite(const std::string& name);

    /// Answers once, on the main thread: a new copy of the window's template, or nothing when there is none.
    using WhenLoaded = Callback<void(Ref<SceneObject> window)>;
    virtual void LoadUIPrefab(const std::string& windowName, const WhenLoaded& then);

    virtual std::string GetLanguageStr(const std::string& key);

    // Scripts: a new object for a (child) window or a widget's class, and a function of one, or nothing.
    virtual Ptr<ScriptTable> NewUIScript(const std::string& windowName);
    virtual Ptr<ScriptTable> NewUIComScript(const std::string& className);
    virtual Ptr<ScriptFunction> GetLuaFunction(const Ptr<ScriptTable>& script, const std::string& name);

protected:
    /// A copy of the template at that path; a missing one is logged.
    static Ref<SceneObject> CopyTemplate(const std::string& path);
};

}  // namespace halcyon
