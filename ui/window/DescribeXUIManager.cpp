/*
 * Registers for scripts which operations, properties and constants of the window manager exist and
 * under which names. Entries point straight at XUIManager or at the small functions here, which
 * adapt what does not fit: a class in place of a name, a notice fixed in advance, or a canvas that
 * may be missing. The names in quotes are what scripts use, so a C++ member can be renamed without
 * touching them, while changing a string breaks its callers.
 */
#include "engine/object/ClassBuilder.h"
#include "engine/platform/Files.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "framework/storage/ScriptPath.h"
#include "ui/window/XUIManager.h"

namespace halcyon {
namespace {

using Listener = XEventDispatcher::Listener;
// The notice is a template argument, so that each instance takes a listener alone and can be
// registered as it is. Add and Remove must get the same notice for a listener to come off again.
template <XUIManager::Notice notice>
void Add(const Listener& listener) {
    XUIManager::Events().AddListener(notice, listener);
}
template <XUIManager::Notice notice>
void Remove(const Listener& listener) {
    XUIManager::Events().RemoveListener(notice, listener);
}

/// The form of an operation that takes a window's class in place of its name.
template <auto operation, class... Rest>
auto ByClass(const Type* window, const Rest&... rest) {
    // A null class has no name to read, so it ends in an Error. Otherwise the name of the class is
    // passed on as the window's name, with the remaining arguments unchanged.
    if (!window) throw Error("A window's name or class is expected");
    return operation(std::string(window->GetName()), rest...);
}

// Null while there is no canvas, which GetCanvasArea turns into a default rectangle.
RectTransform* GetCanvasRect() {
    return XUIManager::GetCanvas() ? XUIManager::GetCanvas()->GetTransform()->AsRect() : nullptr;
}
Rect GetCanvasArea() {
    return GetCanvasRect() ? GetCanvasRect()->GetRect() : Rect();
}
float GetWidth() {
    return XUIManager::GetCanvasSize().x;
}
float GetHeight() {
    return XUIManager::GetCanvasSize().y;
}
float GetScaleFactor() {
    // Without a canvas the factor is 1, so that multiplying or dividing by it changes nothing.
    return XUIManager::GetCanvas() ? XUIManager::GetCanvas()->GetScaleFactor() : 1;
}

// UpdateCanvasDepth needs no manager; this form takes one because it is registered as an
// extension, like the two below.
void RestackLayer(XUIManager&, int layer) {
    XUIManager::UpdateCanvasDepth(layer);
}
void AddRefresh(XUIManager& manager, const Callback<void()>& callback) {
    manager.RefreshCallbacks.Add(callback);
}
void RemoveRefresh(XUIManager& manager, const Callback<void()>& callback) {
    manager.RefreshCallbacks.Remove(callback);
}

// The folder is made before the file is written into it. Folder "shots" and file "a.png" go to the
// ScriptPath of "shots/a.png", and the contents are PNG whatever ending the name has. The second
// log line appears only if nothing before it threw.
void SaveTexture(RenderTexture& texture, const std::string& folder, const std::string& file) {
    Log::Line("SaveTexture2D Star");
    Files::MakeFolder(ScriptPath(folder));
    Files::Write(ScriptPath(folder + "/" + file), EncodePng(texture.Read()));
    Log::Line("SaveTexture2D End");
}

}  // namespace

/// The cache of closed windows; scripts need only its numbers.
struct XUICache {
    HALCYON_PLAIN(XUICache)
};
HALCYON_DESCRIBE(XUICache) {
    using Cache = WindowCache<XUIWindow>;
    // Taken from the cache itself, so scripts see the numbers that it works with.
    type.Constant("CacheCount", Cache::CacheCount)
        .Constant("LongTime", Cache::LongTime)
        .Constant("LongCacheTime", Cache::LongCacheTime);
}

HALCYON_DESCRIBE(XUIManager) {
    type.Stored("mCacheRootGO", &XUIManager::mCacheRootGO)
        .Stored("mOverlayCanvas", &XUIManager::mOverlayCanvas)
        .Stored("mUICamera", &XUIManager::mUICamera)
        .Method("Init", &XUIManager::Init)
        .Method("TryGetInstance", &XUIManager::TryGetInstance)
        .Property("Instance", &XUIManager::TryGetInstance);

    type.Method("OpenWindow", &XUIManager::OpenWindow, nullptr)
        .Method("CloseWindow", &XUIManager::CloseWindow)
        .Method("TweenCloseWindow", &XUIManager::TweenCloseWindow)
        .Method("CloseAllWindow", &XUIManager::CloseAllWindow)
        .Method("CloseFloatWindow", &XUIManager::CloseFloatWindow)
        .Method("PreCacheWindow", &XUIManager::PreCacheWindow)
        .Method("JumpWindow", &XUIManager::JumpWindow, nullptr)
        .Method("GoBackWindow", &XUIManager::GoBackWindow)
        .Method("CloseWindowAndBack", &XUIManager::CloseWindowAndBack)
        .Method("CloseWindowAndBackToFirst", &XUIManager::CloseWindowAndBackToFirst)
        .Method("ClearHistory", &XUIManager::ClearHistory)
        .Method("ClearCache", &XUIManager::ClearCache);

    // These share their script names with the forms that take a window's name, and the type of the
    // first argument tells them apart.
    type.Method("OpenWindow", &ByClass<&XUIManager::OpenWindow, Value>, nullptr)
        .Method("JumpWindow", &ByClass<&XUIManager::JumpWindow, Value>, nullptr)
        .Method("CloseWindow", &ByClass<&XUIManager::CloseWindow>)
        .Method("IsWindowOpened", &ByClass<&XUIManager::IsWindowOpened>);

    type.Method("FindWindow", &XUIManager::FindWindow)
        .Method("IsWindowOpened", &XUIManager::IsWindowOpened)
        .Method("IsChildWindowOpened", &XUIManager::IsChildWindowOpened)
        .Method("FindGameObject", &XUIManager::FindGameObject)
        .Method("IsFullScreen", &XUIManager::IsFullScreen)
        .Method("IsBlockWorldEvent", &XUIManager::IsBlockWorldEvent)
        .Method("IsUILayerOpened", &XUIManager::IsUILayerOpened)
        .Method("HideAllUI", &XUIManager::HideAllUI);

    // Each Add stands with a Remove for the same notice; a crossed pair would leave the listener
    // registered.
    type.Method("AddOpenListener", &Add<XUIManager::WindowOpened>)
        .Method("RemoveOpenListener", &Remove<XUIManager::WindowOpened>)
        .Method("AddCloseListener", &Add<XUIManager::WindowClosed>)
        .Method("RemoveCloseListener", &Remove<XUIManager::WindowClosed>)
        .Method("AddOpenChildListener", &Add<XUIManager::ChildOpened>)
        .Method("RemoveOpenChildListener", &Remove<XUIManager::ChildOpened>)
        .Method("AddCloseChildListener", &Add<XUIManager::ChildClosed>)
        .Method("RemoveCloseChildListener", &Remove<XUIManager::ChildClosed>);

    // Width and SaveAreaWidth are the same function and give the same number. CanvasSize is the
    // canvas's rectangle, while Width and Height come from GetCanvasSize.
    type.Constant("PerfectWidth", XUIManager::PerfectWidth)
        .Constant("PerfectHeight", XUIManager::PerfectHeight)
        .Property("UICamera", &XUIManager::GetUICamera)
        .Property("cacheUIRoot", &XUIManager::GetRoot)
        .Property("cacheUICanvas", &XUIManager::GetCanvas)
        .Property("cacheUIRect", &GetCanvasRect)
        .Property("CanvasSize", &GetCanvasArea)
        .Property("Width", &GetWidth)
        .Property("Height", &GetHeight)
        .Property("SaveAreaWidth", &GetWidth)
        .Method("GetScaleFactor", &GetScaleFactor)
        .Method("GetLayer", &XUIManager::GetLayer)
        .Extension("UpdateCanvasDepth", &RestackLayer);

    type.Property("takeShot", &XUIManager::takeShot)
        .Property("UIBlurRT", &XUIManager::uiBlurRt)
        .Property("SceneBlurRt", &XUIManager::sceneBlurRt)
        .Extension("AddUIRefreshCallBack", &AddRefresh)
        .Extension("RemoveUIRefreshCallBack", &RemoveRefresh)
        .Method("UIRefreshCallback", &XUIManager::UIRefreshCallback)
        .Method("SaveTexture2D", &SaveTexture);
}

}  // namespace halcyon
