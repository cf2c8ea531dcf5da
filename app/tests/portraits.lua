-- Portraits from parts, combined and from the cache, on the role screen's slots.
local Steps = dofile(Harness.folder .. "/support/Steps.lua")
local Figures = dofile(Harness.folder .. "/support/Figures.lua")

local DATA = LocalStorageType.PersistentData
local KEY, FILE = "Sex-1|101|202|301|401", "SpriteCache/Sex-1,101,202,301,401"
local GIRL, BOY = {1, 3, 5}, {1, 2}

Steps.Window("UI_LoginIn")
local expectErrors = Figures.WatchErrors()
local screen = ResFacade.LoadGameObjectByPath("UI/Prefab/UI_Roles.prefab").transform
local object = screen:Find("Panel/Slot1/Role/Portrait").object
object.transform:SetParent(XUIManager.FindWindow("UI_LoginIn").transform, false)
screen.object:DestroyNow()
object.transform.anchoredPosition = Vector2(-600, 0)
local head = object.transform:Find("Head").object:GetComponent("XUIHead")
local hair = head.transform:Find("hair_front").object

local function read(path) return select(2, LocalStorageFacade.ReadStorageFile(path, DATA)) end
local function shownWidth() return hair.transform.rect.width * hair.transform.localScale.x end
local function texture() return hair:GetComponent("Image").sprite.texture end
local function forget()
    if not HeadUtil.HasCache(KEY) then return end
    for _, ending in ipairs {".png", "_rects.config"} do LocalStorageFacade.DeleteLocalStorageFile(FILE .. ending, DATA) end
end

for quality, side in pairs {[1] = 256, [2] = 512} do
    forget()
    HeadUtil.SetHeadQuality(quality)
    head:SetSpriteCombine(true)
    head:SetData(GIRL)
    assert(texture().width == side and math.abs(shownWidth() - 192) < 0.01)
    Steps.Until("the entry", function() return HeadUtil.HasCache(KEY) end)
    assert(select(2, read(FILE .. "_rects.config"):gsub("\n", "")) == 4, "five lines, and no end to the last")
    Steps.Frames(2)
    local combined = Figures.Picture()
    Steps.Shot("portrait" .. side)

    local drawn = texture()
    head:SetData(GIRL)
    assert(hair.activeSelf, "the same look stays while it is read anew")
    Steps.Until("the picture from the cache", function() return texture() ~= drawn end)
    assert(Figures.Picture() == combined)

    head:SetSpriteCombine(false)
    head:SetData(GIRL)
    assert(hair.transform.localScale.x == 1 and shownWidth() == 192)
end

-- The cache's answer for an earlier look is dropped, and the caller's record is left alone.
local skin = Figures.Skin(1)
local worn = skin:ToData()
head:SetData(skin)
head:SetSpriteCombine(true)
head:SetData(GIRL)
head:SetSpriteCombine(false)
head:SetData(BOY)
local own, isAnswered = texture(), false
HeadUtil.GetHeadSprite(KEY, function(pieces) isAnswered = pieces.Count == 5 end)
Steps.Until("the answer", function() return isAnswered end)
Steps.Frames()
assert(texture() == own and skin:ToData() == worn)

-- A damaged entry is drawn from the parts and written anew.
head:SetSpriteCombine(true)
for _, line in ipairs {"head,400,0,192,192,1", "head,0,0,192,192,0", "head,0,0,nan,192,1", "head,0"} do
    LocalStorageFacade.Save(FILE .. "_rects.config", line, DATA, true)
    head:SetData(GIRL)
    Steps.Until("a new entry", function() return read(FILE .. "_rects.config") ~= line end)
    expectErrors("")
end
expectErrors()
Harness.Quit(0)
