-- Fixture: ConfigScripts

function Registry()
    local tables = ConfigFacade.getTables
    assert(tables == ConfigFacade.getTables and tables.SceneCTable == tables.SceneCTable)
    assert(tables.SceneCTable ~= tables.MountCTable and tables.MountCTable.count == 0)
    assert(tables.MountCTable:getByID(1) == nil and tables.MountCTable:getListByIndex(1) == nil)
end

function ResourceNames()
    same(ResFacade.GetAssetPathByName("Coin"), "UI/Coin.png")
    same(logged(), "The table sourceList has the name Coin twice\n")
    assert(ResFacade.GetAssetPathByName("Gem") == nil and logged() == "找不到resCvo resName: Gem\n")
    assert(ResFacade.LoadSpriteByName("Gem") == nil and logged() == "找不到resCvo resName: Sprite:Gem\n")
end

function Rows()
    local scenes = ConfigFacade.getTables.SceneCTable
    assert(scenes.tableName == "scene" and scenes.hasMainKey and scenes.count == 2)
    local scene = scenes:getByID(11)
    assert(scene == scenes:Get(11) and scene == scenes:getByID("11") and scene == scenes:getItemAt(0) and scenes:getItemAt(-1) == nil)
    assert(scene.Key == 11 and scene.IsSplit == true and scene.SceneRange[1] == 20 and scene:getIndex() == 1)
    assert(scene:getInt("sceneSource") == 7 and scene:getListInt("dynamicObjectGroup").Count == 0)
    assert(scene:GetSceneMinimumCorner() == Vector2(10, 20) and scene:GetSceneSize() == Vector2(100, 200))
    same(scenes:Get(12):GetSceneSize(), Vector2())
    assert(scenes:getByID(13) == nil and logged():find("scene 找不到CVO by Id:13\r\n", 1, true))
    assert(scene:getBool("sceneName") == false and logged() == "找不到属性：sceneName,index:-1,totalPropCount:9\n")
    fails("which has 2", function() scenes:getItemAt(2) end)
end

function Groups()
    local scenes = ConfigFacade.getTables.SceneCTable
    local group = scenes:getListByIndex(1)
    assert(group.Count == 2 and group[1].LineId == 2 and group == scenes:getListByIndex(1))
    same(scenes:getListByIndex(2), nil)
    fails("ICVO getType2 must be override", function() scenes:getListByIndex2(1) end)
    fails("The list is read-only", function() group:Add(1) end)
end

function NobodyChangesARow()
    local scene = ConfigFacade.getTables.SceneCTable:getByID(12)
    fails("SceneCVO has no member LineId to write to", function() scene.LineId = 5 end)
    fails("The list is read-only", function() scene.DynamicObjectGroup[0] = 5 end)
    fails("The list is read-only", function() Helper_Parse.ToListInt("5", scene.DynamicObjectGroup) end)
    assert(scene.DynamicObjectGroup == scene.DynamicObjectGroup and scene.DynamicObjectGroup[1] == 4)
end

function EmptyCellsShareOneList()
    local indicators = ConfigFacade.getTables.SkillIndicatorCTable
    same(indicators:Get(2).TargetType, indicators:Get(3).TargetType)
    assert(indicators:Get(2).TargetType == ConfigUtil.emptyListInt and ConfigUtil.emptyListInt.Count == 0)
    assert(ConfigUtil.emptyListInt ~= ConfigUtil.emptyPairInt)
    same(ConfigUtil.ParseListPairInt("1:2|-1")[1], ConfigUtil.emptyPairInt)
end

function Indicators()
    local indicators = ConfigFacade.getTables.SkillIndicatorCTable
    local first = indicators:Get(1)
    assert(first:getAttackRange() == 4 and first:getAreaRange() == 0 and first:isNeedTarget())
    assert(first:isSearchTarget() and first:isCanFill() and first:getFillTime() == 1500)
    assert(first:getFillMaxTime() == 3000 and first:getFillMinPercent() == 20)
    assert(first:getFillMaxPercent() == 0 and first:getFillMaxOperation() == 0)
    assert(first.ConditionFilter[0].count == 5 and first.ConditionFilter[1] == nil and first.ConditionFilter.Count == 3)
    assert(indicators:Get(2):getAreaRange() == 2 and indicators:Get(3):getAreaRange() == 0)
    assert(not indicators:Get(4):isNeedTarget() and not indicators:Get(4):isCanFill())
    for _ = 1, 2 do fails('"x" is not a whole number', function() indicators:Get(5) end) end
end

function Home()
    local tables = ConfigFacade.getTables
    local variant = tables.BuildingVariantCTable:getDefaultVariant(1)
    assert(variant.key == 12 and variant.OccupySpaceWidth == 3 and variant.HasUnwalkableArea)
    assert(variant.UnwalkableEndX == 2 and not variant.HasWalkableArea)
    same(tables.BuildingVariantCTable:getDefaultVariant(2), nil)
    local range, upward = tables.HomeRangeCTable:Get(1), tables.HomeRangeCTable:Get(2)
    assert(range.MinX == 2 and range.MinY == 3 and range.Width == 4 and range.Height == 7)
    assert(range.MaxX == 5 and range.MaxY == 9 and upward.Width == 1 and upward.Height == 7)
    local barn, shed = tables.YardBuildingCTable:Get(1), tables.YardBuildingCTable:Get(2)
    assert(barn:getPosition() == Vector3(4, 0, 3.5) and shed:getPosition() == Vector3())
    assert(tostring(barn:getInteractionCenter()) == "(1.50, 0.00, -0.50)" and barn:getInteractionRect() == Vector2())
    assert(shed:getInteractionCenter() == Vector3() and tostring(shed:getInteractionRect()) == "(2.00, 3.00)")
end

function Sounds()
    local tables = ConfigFacade.getTables
    local found, sound = tables.UiAudioCTable:GetAudioName("UI_Main", "Bag")
    assert(found and sound == "Zip")
    found, sound = tables.UiAudioCTable:GetAudioName("UI_Main", "Quit")
    assert(found == false and sound == nil and not tables.UiAudioCTable:GetAudioName("UI_Bag", "Bag"))
    assert(tables.UiMusicCTable:GetMusicName("UI_Main") == "Noon" and tables.UiMusicCTable:GetMusicName("") == nil)
    assert(tables.AudioPathCTable:GetAudioName(5) == "Click" and tables.AudioPathCTable:GetAudioName(6) == nil)
    assert(logged():find("audioPath 找不到CVO by Id:6", 1, true))
end

function Emotions()
    local tables, rows = ConfigFacade.getTables, ValueList()
    rows:Add("old")
    tables.EmoteCTable:GetEmoteListByType(EEmoteUseType.Hurt, rows)
    assert(rows.Count == 2 and rows[0].emoteId == 7 and rows[1].emoteId == 9)
    tables.EmoteCTable:GetEmoteListByType(EEmoteUseType.Hurt, nil)
    local plain = {"old", "old", "old"}
    tables.EmoteCTable:GetEmoteListByType(EEmoteUseType.Hurt, plain)
    assert(#plain == 2 and plain[1] == rows[0] and plain[2] == rows[1])
    local ids = {}
    for row in tables.EmoteCTable:GetEmoteEnumeratorByType(EEmoteUseType.Hurt) do ids[#ids + 1] = row.emoteId end
    assert(#ids == 2 and ids[2] == 9 and rows[0]:GetParamIndex(3) == 1 and rows[0]:GetParamIndex(1) == -1)
    local hurt = tables.EmoteCTable:GetHurtEmotionInfoList()
    assert(hurt.Count == 2 and hurt[0].EmoteId == 7 and hurt[0].PersistTime == 1.5 and hurt[0].TriggerPercent == 0.25)
    same(tables.EmoteResCTable:getEmoteResCvo(7, 99).mouthEmoteId, 6)
    assert(tables.EmoteResCTable:getEmoteResCvo(8, 4).key == 3 and tables.EmoteResCTable:getEmoteResCvo(8, 99) == nil)
    same(tables.EmoteResCTable:getEmoteResCvo(9, 4), nil)
end

function Fashion()
    local skin = AvatarSkinData()
    FashionObjectCTable.UpdateAvatarSkinDataByFashionObjIds({1, 2, 3, 4}, false, skin)
    assert(skin.hair == 16 and skin.coat == 7 and skin.weapon == 0)
    FashionObjectCTable.UpdateAvatarSkinDataByFashionObjId(2, true, skin)
    FashionObjectCTable.UpdateHeadSkinData(1, skin)
    FashionObjectCTable.UpdateHeadSkinData(5, skin)
    assert(skin.weapon == 301 and skin.hair == 16 and skin.head == 3)
    FashionObjectCTable.UpdateHeadSkinData(5, nil)
    same(logged(), "皮肤数据未初始化\n")
end

function SkinData()
    local skin, other = AvatarSkinData(), AvatarSkinData()
    assert(skin:ToData() == "Sex-1" and skin.jobId == -1 and skin:GetPartId(AvatarPart.Hair) == 0)
    skin.sex, skin.hair, skin.weapon, skin.coat = 2, 12, 0, 7
    assert(skin:ToData() == "Sex-2|12|7" and not skin:HasPart(AvatarPart.Weapon))
    skin:SetData("1|2-15|9-301")
    assert(skin.sex == 1 and skin.hair == 15 and skin.weapon == 301 and skin.coat == 7)
    other.boots, other.hair = 5, 1
    skin:CopyTo(other)
    assert(other.boots == 5 and other.hair == 15)
    fails("no part with its skin", function() skin:SetData("2|1-4|x") end)
    fails("no part with its skin", function() skin:SetData("2|32768-4") end)
    assert(skin.sex == 2 and skin.head == 4)
    skin:Clear()
    same(skin:ToData(), "Sex-2")
end

function TablesOfScripts()
    local conditions = ConditionCTable()
    assert(conditions:getByID(1).JobLevelOrCondition[0][1] == 2 and conditions.count == 1)
end

function Settings()
    local tables, face = ConfigFacade.getTables, ValueList()
    local fight = tables.FightBaseCTable
    assert(fight:getGlobalCoolDown() == 500 and math.abs(fight:getFlashWhiteTime() - 0.15) < 1e-6)
    assert(math.abs(fight:getDamageBarEffectDelay() - 0.2) < 1e-6 and fight.roleVolumeRadius == 0.5)
    assert(fight:getValue("dodgeAudio") == "Whoosh" and fight:getRow("dodgeAudio"):getKey() == "dodgeAudio")
    assert(fight:getByID(1) == nil and not fight.hasMainKey and fight:getItemAt(0):getValue() == "500")
    assert(tables.PetBaseCTable:getCatchMvpPetLastMills() == 9000 and tables.PetBaseCTable:getFavoriteLimit()[1].id == 2)
    local roles = tables.RoleBaseCTable
    face:Add(99)
    roles:getRoleFace(face)
    assert(face.Count == 2 and face[1] == 5 and logged() == "配表数据解析失败，value:1|5|x|6\n")
    assert(roles:GetDeathAudio(1) == "Oh" and roles:GetDeathAudio(0) == "Ah" and roles:GetWalkAudio() == "Step")
    assert(tables.HomeBaseCTable.homeIndoorSceneId == 0 and logged() == "配表数据解析失败，value:here\n")
    same(tables.HomeBaseCTable.homeIndoorExtendSize[3], 4)
    for _ = 1, 2 do fails('"soon" is not a whole number', function() return tables.SkillBaseCTable end) end
end

function WhatIsSharedStaysSo()
    local fight, row = ConfigFacade.getTables.FightBaseCTable, ConfigFacade.getTables.SkillIndicatorCTable:getByID(1)
    fight.roleVolumeRadius = 2
    same(ConfigFacade.getTables.FightBaseCTable.roleVolumeRadius, 2)
    fight.roleVolumeRadius = 0.5
    assert(row:getConfigValue("indicatorParameter").string_val == "4|1" and row:getMatirxFloat("indicatorParameter")[1][0] == 1)
    local list = row:getListInt("indicatorParameter")
    fails("read-only", function() ListPool.Release(list) end)
    assert(list.Count == 2 and ListPool.Get() ~= list)

    FacadeDTable.InitAllDTable()
    local favours = FacadeDTable.GetTable(33)
    local all, favour = favours:getAll(), favours:newDVO()
    favour:setProValue(0, {long_val = 7})
    favours:add(favour)
    assert(all.Count == 1 and all[0]:getId() == 7)
    FacadeDTable.ClearXTable()
end

function Parsers()
    fails("is not a whole number", function() ConfigUtil.ParseListInt("") end)
    assert(ConfigUtil.ParseListInt("1|+2|-3")[1] == 2 and ConfigUtil.ParseListString("")[0] == "")
    assert(ConfigUtil.ParseIdCount("3") == nil and ConfigUtil.ParseIdCount("3:5").count == 5)
    same(ConfigUtil.ParseIdCount("3:5"), IdCount(3, 5))
    assert(ConfigUtil.ParseMatrixFloat("1.5,2|3")[0][0] == 1.5 and ConfigUtil.ParsePairInt("1:2:3").Count == 3)
    assert(ConfigUtil.ParseVector3("1.5,2,3,9") == Vector3(1.5, 2, 3) and ConfigUtil.ParseVector3("-1") == Vector3())
    fails("not a vector", function() ConfigUtil.ParseVector3("1,2") end)
    assert(TableUtil.isEmptyString() and TableUtil.isEmptyString("") and TableUtil.isEmptyString("-1"))
    assert(not TableUtil.isEmptyString(" ") and not TableUtil.isEmptyString("0"))
end

function TolerantParsers()
    same(Helper_Parse.ToVector3("1；2；3", "；"), Vector3(1, 2, 3))
    local list = ValueList()
    Helper_Parse.ToListInt("1|x|3", list)
    assert(list.Count == 1 and logged() == "配表数据解析失败，value:1|x|3\n")
    Helper_Parse.ToListInt("1|x|3", nil)
    Helper_Parse.ToListBool("TRUE|false", list)
    assert(list[0] == true and list[1] == false)
    assert(Helper_Parse.ToInt("") == 0 and logged() == "配表数据解析失败，value:\n")
    assert(Helper_Parse.ToVector3("", ",") == Vector3() and logged() == "字符串不能为空！\n")
    same(Helper_Parse.ToVector3("1;2", ";"), Vector3(1, 2, 0))
    assert(Helper_Parse.StrToEnum(FashionMainType, "Weapon") == 6 and Helper_Parse.IntStrToEnum("AvatarPart", "2") == 2)
    fails("数据无法转成枚举，请检查数据！value:weapon", function() Helper_Parse.StrToEnum(FashionMainType, "weapon") end)
    fails("数据超出枚举定义！", function() Helper_Parse.IntStrToEnum(FashionMainType, "7") end)
end

function Names()
    assert(ModuleName.EntityModule == "ActorModule" and ModuleName.YardModule == "YardModule")
    same(ResPathConfig.BattleBuffTextureTemplate, "Effect/BuffTexture/{0}.png")
    assert(CTableID.Equipment == "EquipmentCTable" and CTableID.ResourceList == "sourceListCTable")
end
