/*
 * Turns the name of a window or widget class into the path of its template or script and passes
 * that path on to the asset loader or LuaFacade. Window paths go through Listed, which prefers the
 * window's row and falls back to a path built from the name. Widget classes go through a script
 * table that is fetched once and then kept.
 */
#include "scripted/XUIResourceImpl.h"

#include "config/ConfigFacade.h"
#include "config/NamedResources.h"
#include "config/catalogue/MediaTables.h"
#include "config/table/ConfigUtil.h"
#include "engine/object/ClassBuilder.h"
#include "scripted/LuaFacade.h"

namespace halcyon {

/// What the window's row says, if it has one and that says something.
static std::string Listed(const std::string& windowName, std::string UiSourceListCVO::*column,
                          const std::string& usual) {
    const UiSourceListCVO* row = GetTable<UiSourceListCTable>().FindByName(windowName);
    // UI_Listed with Special/Listed in LuaPath gives UI/Special/Listed; without a row it would
    // give UI/UI_Listed.
    return row && !TableUtil::isEmptyString(row->*column) ? row->*column : usual;
}

std::string XUIResourceImpl::PrefabPathOf(const std::string& windowName) {
    return "UI/Prefab/" + Listed(windowName, &UiSourceListCVO::PrefabPath, windowName + ".prefab");
}

Ptr<Sprite> XUIResourceImpl::LoadSprite(const std::string& name) {
    return NamedResources::LoadSpriteByName(name);
}

void XUIResourceImpl::LoadUIPrefab(const std::string& windowName, const WhenLoaded& then) {
    // The callback runs before this returns, so the caller must have its own state ready
    // beforehand.
    then(CopyTemplate(PrefabPathOf(windowName)));
}

Ptr<ScriptTable> XUIResourceImpl::NewUIScript(const std::string& windowName) {
    return LuaFacade::NewTable("UI/" + Listed(windowName, &UiSourceListCVO::LuaPath, windowName));
}

Ptr<ScriptTable> XUIResourceImpl::NewUIComScript(const std::string& className) {
    if (!m_CustomLuaClassTable) m_CustomLuaClassTable = LuaFacade::GetTable("Define.CustomLuaClass");
    // A listed path is used whole, while the fallback gets UICom/ in front: Cell becomes
    // UICom/Cell when its entry is missing, empty or not text.
    const Value path = m_CustomLuaClassTable->Get(className);
    return LuaFacade::NewTable(path.IsText() && !path.ToText().empty() ? path.ToText()
                                                                       : "UICom/" + className);
}

Ptr<ScriptFunction> XUIResourceImpl::GetLuaFunction(const Ptr<ScriptTable>& script, const std::string& name) {
    return LuaFacade::GetFunction(script, name);
}

HALCYON_DESCRIBE(XUIResourceImpl) {}

}  // namespace halcyon
