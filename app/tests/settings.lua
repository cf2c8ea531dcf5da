-- The player's settings and files, in the client alone.

local Steps = dofile(Harness.folder .. "/support/Steps.lua")
local Storage, DATA = LocalStorageFacade, LocalStorageType.PersistentData

Steps.Window("UI_LoginIn")
assert(not pcall(ModuleFacade.InitModule), "modules are made once")
assert(SettingFacade.GetOtherPlayerPetShowState() and SettingFacade.GetFrame() == 60)

local heard = 0
local function watcher(isOn) heard = heard + (isOn and 1 or 100) end
SettingFacade.AddOtherPlayerPetStateSettingDataChangedEvent(watcher)
SettingFacade.SetOtherPlayerPetState(true)
SettingFacade.SetOtherPlayerTitleState(false)
ModuleFacade.GetModule("SettingModule").OtherPlayerPetState = false
SettingFacade.RemoveOtherPlayerPetStateSettingDataChangedEvent(watcher)
SettingFacade.SetOtherPlayerPetState(false)
assert(heard == 1, "the same value is told; other switches, the property and sets after the removal are not")

local camera = SceneObject.Find("UniqueCamera"):GetComponent("Camera")
SettingFacade.SetResolutionScale(0.5)
SettingFacade.SetFsrState(true)
SettingFacade.SetAntiAiasingState(true)
SettingFacade.SetSceneEffectState(false)
assert(RenderPipeline.renderScale == 0.5 and RenderPipeline.upscalesSharply and camera.smoothsEdges and camera.renderer == 1)
SettingFacade.SetResolutionScale(1)

GmUtil.SetSwitch(3, true)
GmUtil.SetSwitch(GmUtil.moveIgnoreDetection, false)
assert(not GmUtil.IsOn(1) and GmUtil.IsOn(3))

-- The language changes at once, and is kept.
require("Setting.Settings").Set("Language", 2)
Steps.ShowHud()
Steps.Menu("Settings")
Steps.Window("UI_Settings")
Steps.Tap("UI_Settings/Panel/Languages/Choice2")
assert(Steps.Text("UI_Main/Drawer/Panel/News/Text") == "News" and PPFacade.GetInt("LanguageTypePrefKey", 0) == 3)
local function marked() return Steps.Find("UI_Settings/Panel/Languages").object:GetComponent("XList"):GetSelectIndex() end
SettingFacade.SetLanguageType(2)
assert(marked() == 1, "the window marks what others choose")
SettingFacade.SetLanguageType(3)
assert(marked() == 2 and not AudioFacade.GetSoundMute())
Steps.Tap("UI_Settings/Panel/Mute/Off")
assert(AudioFacade.GetSoundMute() and PPFacade.GetInt("CsMusicVolumeStatePrefKey", 1) == 0)
Steps.Tap("UI_Settings/Panel/Mute/On")
Steps.Shot("settings")
Steps.Tap("UI_Settings/Panel/Done")

-- Files
Harness.AllowErrors({"Missing/file", "Chat/world", "on purpose"})
ChatSystemFacade.SaveChatInfo("Chat", "world", "one\0", true)
assert(not Storage.Save("Chat/world", "two", DATA, false) and not Storage.Save("Missing/file", "two", DATA, true))
assert(select(2, Storage.ReadStorageFile(Storage.GetFullLocalStoragePath("Chat/world", DATA), 2)) == "one\0")
local saved, read
Storage.SaveAsync("Chat/world", "three", DATA, true, function(ok) saved = ok end)
Storage.ReadStorageFileAsync("Chat/world", DATA, function(_, bytes) read = bytes end)
assert(Steps.Until("the file", function() return read end) == "three" and saved)
assert(Storage.DeleteLocalStorageFile("Chat/world", DATA) and Storage.DeleteLocalStorageFile("Chat/world", DATA))
local ok, bytes = ChatSystemFacade.ReadStorageFile("Chat", "world", DATA)
assert(not ok and bytes == "" and select(2, Storage.ReadStorageFile("Chat/world", DATA)) == nil)

-- One screenshot at a time, and a callback that fails does not block the next.
local width, second
ScreenShotFacade.GetScreenShot(function(_, picture)
    width = picture.width
    error("this callback fails on purpose")
end)
ScreenShotFacade.GetScreenShot(function(isTaken) second = isTaken end)
assert(second == false and Steps.Until("the picture", function() return width end) == 1280)

Steps.Menu("Shot")
local path = Steps.Text("UI_ErrorTips/Panel/Text"):match("ScreenShot/ScreenShot_ %d+%-[%d-]+%.jpg")
XUIManager.OpenWindow("UI_ErrorTips", "The next notice")
Steps.Frames()
assert(Steps.Text("UI_ErrorTips/Panel/Text"):find(path, 1, true), "it waits until this one has been read")
Steps.Tip("The next notice")
assert(select(2, Storage.ReadStorageFile(path, LocalStorageType.Picture)):sub(1, 2) == "\xFF\xD8")
assert(Storage.GetFullLocalStoragePath("", LocalStorageType.Picture):find(Storage.GetFullLocalStoragePath("", DATA), 1, true))
assert(Storage.DeleteLocalStorageFile(path, LocalStorageType.Picture))

-- Nothing can be written where the settings are.
Harness.AllowErrors({"The settings are not saved"})
assert(Storage.DeleteLocalStorageFile("Settings.json", DATA) and Storage.CreateDirectory("Settings.json/full", DATA))
Steps.Menu("Settings")
Steps.Tap("UI_Settings/Panel/Done")
Steps.Tip("Your settings could not be kept. Is the disk full?")
Harness.Quit(0)
