/*
 * Supplies the fixture under which scripts test tables, rows and settings. For the whole suite the
 * facade's tables are exchanged for a fresh set that reads the texts below, and afterwards the
 * former ones come back. The tests of the suite share that set, so what one of them loads is still
 * loaded for the next.
 */
#include "config/ConfigFacade.h"
#include "config/tests/OpenTables.h"
#include "framework/tests/ScriptTest.h"

// What scripts do with tables, rows and settings.
namespace halcyon::test {
namespace {

// No text has a tab, so each blank separates two cells and no cell can contain one; a row with a
// cell too many makes OpenTables throw. Odd values such as the x in roleFace, "here" and "soon"
// get through, because the writer is given no row class and sees plain strings. Some names come
// twice on purpose of lookup: Coin in sourceList, UI_Main with Bag in uiAudio.
const std::map<std::string, std::string> kTables{
    {"scene",
     "id key sceneID lineId sceneType sceneSource dynamicObjectGroup sceneRange isSplit\n"
     "int int int int int int string string bool\n"
     "1 11 1 1 1 7 -1 10|20|110|220 true\n"
     "2 12 1 2 1 7 3|4 10|20|110 false\n"},
    {"skillIndicator",
     "id key indicatorType indicatorParameter fillParameter targetType targetSurviveType "
     "conditionFilter isAttack isShowAttackRange searchEnemyRange\n"
     "int int int string string string int string bool bool float\n"
     "0 1 0 4|1 1500|3000|20 1 0 3:5|-1|4:1 true true 2.5\n"
     "0 2 3 4|2 -1 -1 0 -1 false false 0\n"
     "0 3 5 4|2 -1 -1 0 -1 false false 0\n"
     "0 4 0 4 -1|5 -1 0 -1 false false 0\n"
     "0 5 0 -1 -1 x 0 -1 false false 0\n"},
    {"buildingVariant",
     "key areaSize unwalkableSize walkableSize variant buildingGroup\n"
     "int string string string int int\n"
     "12 3:2 0:1|2:1 0:0 1 1\n"
     "11 2:2 -1 -1 0 1\n"},
    {"homeRange", "key sceneId wallObj range\nint int string string\n1 4 -1 2:3|5:9\n2 4 -1 5:9|5:3\n"},
    {"yardBuilding",
     "key buildingType buildingPosition stationNum constructionRes buildingRes constructionEffects "
     "constructionCompletedEffects constructionSkel interactionCenter interactionRadius\n"
     "int int string int string string string string string string string\n"
     "1 1 4|3.5 2 - - - - - 1500|-500 -1\n"
     "2 1 4 2 - - - - - -1 2000|3000\n"},
    {"uiAudio",
     "key uiInterface uiButton audioName\nint string string string\n"
     "1 UI_Main Bag Click\n2 UI_Main Bag Zip\n3 UI_Main Map Click\n"},
    {"uiMusic", "key uiInterface musicName\nint string string\n1 UI_Main Dawn\n2 UI_Main Noon\n"},
    {"audioPath", "key audioName\nint string\n5 Click\n"},
    {"emote",
     "key emoteId emoteUseType emoteUseParameter\nint int string string\n"
     "1 7 2|3 3000,200|1500,25000\n2 8 1 -\n3 9 3|3 500,100000|1,1\n"},
    {"emoteRes",
     "key emoteId isEyesEmoteUniversal eyesId eyesEmoteId isMouseEmoteUniversal mouseId mouseEmoteId\n"
     "int int bool int int string int int\n1 7 true 3 4 yes 5 6\n2 8 true 3 4 no 0 0\n3 8 true 4 4 no 0 0\n"},
    {"fashionObject",
     "id key fashionSource fashionMainType\nint int string int\n"
     "1 1 2:15|5:7 2\n2 2 9:301 6\n3 3 -1 2\n4 4 2:16 2\n5 5 1:3 1\n"},
    {"condition",
     "id key sexCondition baseLevelCondition jobLevelOrCondition\nint int int string string\n1 1 0 5|6 "
     "1,2|3\n"},
    {"fightBase",
     "key value\nstring string\nglobalCoolDown 500\nflashWhiteTime 150\nselectRange 12.5\n"
     "damageBloodBarsReduceParam 200|800\nroleVolumeRadius 0.5\ndodgeAudio Whoosh\n"},
    {"petBase", "key value\nstring string\nfavoriteLimit 1:10|2:20\npetMonsterLastMills 9000\n"},
    {"roleBase",
     "key value\nstring string\nroleFace 1|5|x|6\nmaleDeathAudio Oh\nfemaleDeathAudio Ah\nwalkAudio Step\n"},
    {"homeBase",
     "key value\nstring string\nhomeIndoorExtendSize 1|2|3|4\nhomeSceneExtendSize 1\nhomeIndoorSceneId here\n"
     "buildAction A\nbuildFinishEffect B\nrepairBuildingEffect C\npresetBuildingEffect -1\n"},
    {"skillBase", "key value\nstring string\nsearchEnemyMinExecuteTime soon\n"},
    {"sourceList",
     "id key sourceName sourcePath\nint int string string\n1 1 Coin UI/Coin.png\n2 2 Coin UI/Other.png\n"},
};

/// The tables above, in place of those that other tests use.
struct OwnTables {
    // The members are complete before this runs, so the files are already open when the facade
    // receives the fresh tables.
    OwnTables() { ConfigFacade::getTables().Swap(others); }
    // Runs before the members are destroyed: the facade has its former tables back before the
    // files are unloaded.
    ~OwnTables() { ConfigFacade::getTables().Swap(others); }

    // Holds the fresh tables at first, the facade's former ones while the suite runs, and the used
    // ones after the second swap.
    Tables others;
    OpenTables files{kTables};
};

class ConfigScripts : public ScriptTest {
protected:
    // Called once before the first test of the suite, not before each, so the files are written
    // and opened a single time.
    static void SetUpTestSuite() { s_Tables = new OwnTables; }
    static void TearDownTestSuite() { delete s_Tables; }
    static inline OwnTables* s_Tables;
};

}  // namespace

HALCYON_LUA_FIXTURE(ConfigScripts);

}  // namespace halcyon::test
