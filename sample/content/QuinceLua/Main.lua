-- Runs once, before any other script but Core.Base.Class. What all scripts need from the start belongs here.

-- Errors are shown as well as uploaded.
XLogger.SetLogLevel(XLogger.LEVEL_ERROR)

-- Texts go on in the language that the launch had.
for id = 1, 7 do
    if LangFacade.GetLanguageSuffixById(id) == UpdateLangUtil.GetCurrentLangKey() then
        LangFacade.SetLanguageSuffix(id)
        LogToServerUtils.SetLanguage(LangFacade.GetLanguageSuffixById(id))
    end
end
