/*
 * Holds the service that windows and widgets ask for their resources, with a built-in one to fall
 * back on. The built-in one loads a window's template, copies it and hands the copy to the
 * callback before it returns. Its other operations throw, so they need an installed service that
 * overrides them.
 */
#include "ui/resource/XUIResource.h"

#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "framework/objectpool/TemplateSource.h"

namespace halcyon {
namespace {

// Has to stand above s_Installed: statics of one file are set up from top to bottom, and the other
// copies this pointer.
const Ptr<XUIResource> s_Default = Make<XUIResource>();
Ptr<XUIResource> s_Installed = s_Default;

// As it never returns, the functions below can end with it and need no result.
[[noreturn]] void ThrowNotImplemented(const char* operation) {
    throw Error(std::string("No UI resource service is installed that could do ") + operation);
}

}  // namespace

const Ptr<XUIResource>& XUIResource::GetInstance() {
    return s_Installed;
}
void XUIResource::SetInstance(Ptr<XUIResource> service) {
    s_Installed = service ? std::move(service) : s_Default;
}

void XUIResource::LoadUIPrefab(const std::string& windowName, const WhenLoaded& then) {
    // "UI_A" becomes "UI/Prefab/UI_A.prefab". The callback runs for a missing template, too, with
    // nothing.
    then(CopyTemplate("UI/Prefab/" + windowName + ".prefab"));
}

Ref<SceneObject> XUIResource::CopyTemplate(const std::string& path) {
    if (const Ptr<ObjectTemplate> source = TemplateSource::Get().Load(path)) return source->Instantiate();
    XLogger::LogError("can not find ui prefab:" + path);
    return nullptr;
}

Ptr<Sprite> XUIResource::LoadSprite(const std::string&) {
    ThrowNotImplemented("LoadSprite");
}
std::string XUIResource::GetLanguageStr(const std::string&) {
    ThrowNotImplemented("GetLanguageStr");
}
Ptr<ScriptTable> XUIResource::NewUIScript(const std::string&) {
    ThrowNotImplemented("NewUIScript");
}
Ptr<ScriptTable> XUIResource::NewUIComScript(const std::string&) {
    ThrowNotImplemented("NewUIComScript");
}
Ptr<ScriptFunction> XUIResource::GetLuaFunction(const Ptr<ScriptTable>&, const std::string&) {
    ThrowNotImplemented("GetLuaFunction");
}

HALCYON_DESCRIBE(XUIResource) {
    type.Method("GetInstance", &XUIResource::GetInstance)
        .Method("SetInstance", &XUIResource::SetInstance)
        .Method("LoadSprite", &XUIResource::LoadSprite)
        .Method("LoadUIPrefab", &XUIResource::LoadUIPrefab)
        .Method("GetLanguageStr", &XUIResource::GetLanguageStr)
        .Method("NewUIScript", &XUIResource::NewUIScript)
        .Method("NewUIComScript", &XUIResource::NewUIComScript)
        .Method("GetLuaFunction", &XUIResource::GetLuaFunction);
}

}  // namespace halcyon
