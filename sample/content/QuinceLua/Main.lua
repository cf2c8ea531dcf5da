-- Runs once, before any other script but Core.Base.Class. What all scripts need from the start belongs here.

-- Texts go on in the language that the launch had.
for id = 1, 7 do
    if LangFacade.GetLanguageSuffixById(id) == UpdateLangUtil.GetCurrentLangKey() then
        LangFacade.SetLanguageSuffix(id)
    end
end
