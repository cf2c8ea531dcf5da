#pragma once

#include "ui/resource/XUIResource.h"

namespace halcyon {

/// The game's source: windows and their scripts by the table of windows, widget scripts by
/// "Define.CustomLuaClass". What neither of them lists stands at its usual place, under its own name.
class XUIResourceImpl final : public XUIResource {
    HALCYON_CLASS(XUIResourceImpl, XUIResource)
public:
    static std::string PrefabPathOf(const std::string& windowName);

    Ptr<Sprite> LoadSprite(const std::string& name) override;
    void LoadUIPrefab(const std::string& windowName, const WhenLoaded& then) override;
    std::string GetLanguageStr(const std::string&) override { return {}; }  // LangFacade has the texts

    Ptr<ScriptTable> NewUIScript(const std::string& windowName) override;
    Ptr<ScriptTable> NewUIComScript(const std::string& className) override;
    Ptr<ScriptFunction> GetLuaFunction(const Ptr<ScriptTable>& script, const std::string& name) override;

private:
    Ptr<ScriptTable> m_CustomLuaClassTable;
};

}  // namespace halcyon
