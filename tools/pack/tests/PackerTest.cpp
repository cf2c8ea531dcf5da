/*
 * Runs the packer on small source trees in a temporary folder and reads the result back by the
 * client's own classes. The fixture writes the rules and assets that the tests start from; a test
 * then changes some files, runs the packer, takes the bundle list out of the built-in file and
 * opens bundles by the file names in it. Open bundles and the key are state of the whole process,
 * so the fixture's destructor clears both.
 */
#include <algorithm>
#include <filesystem>
#include <set>

#include "assets/ABEncryption.h"
#include "assets/ListSignature.h"
#include "assets/XBundleUtils.h"
#include "config/table/TableWriter.h"
#include "engine/asset/Assets.h"
#include "engine/asset/BundleManifest.h"
#include "engine/asset/TextAsset.h"
#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/platform/Files.h"
#include "engine/platform/tests/TemporaryFolder.h"
#include "engine/render/Sprite.h"
#include "engine/scene/ObjectTemplate.h"
#include "sample/server/listener/KeyPair.h"
#include "tools/pack/Packer.h"

namespace halcyon {
namespace {

class PackerTest : public testing::Test {
protected:
    PackerTest() {
        m_Packer.sources = {m_Folder.path + "/sample", m_Folder.path + "/made"};
        m_Packer.output = m_Folder.path + "/out";
        m_Packer.builtInFile = m_Folder.path + "/builtin";
        m_Packer.key = "abcdefghijklmnop";
        m_Packer.signKey = m_Keys.privateKey;
        m_Packer.resVersion = "8";
        // Gold.mat lies under UI/Icon here and also under UI in the next rule file; it belongs to
        // the bundle of UI/Icon. Raw has the strategy NoBundle, so Notes.doc is left out without a
        // complaint, though a .doc file in UI is refused.
        Write("bundles/a.asset", R"({"class": "XBundleConfig", "bundleProjectType": "art_bundle",
            "dirBundleList": [{"dir": "UI/Icon"}, {"dir": "Raw", "mainStrategy": "NoBundle"}]})");
        // First.txt gets the bundle that names it, not that of its folder UI. Files in Config get
        // a bundle each, which lets a test change Item.bytes and leave the other bundles alone.
        Write("bundles/c.asset", R"({"class": "XBundleConfig",
            "bundleNameList": [{"bundleName": "c_first.bundle", "assetPathList": ["UI/First.txt"]}],
            "dirBundleList": [{"dir": "UI"}, {"dir": "Config", "mainStrategy": "OneFileOneBundle"}]})");
        Write("builtin/Hello.txt", "hello");
        Write("content/UI/Menu.prefab",
              R"({"name": "Menu", "components": [{"class": "Image", "material": "UI/Icon/Gold.mat"}]})");
        Write("content/UI/Icon/Gold.mat", R"({"properties": {"_MainTex": "UI/Icon/Gold.png"}})");
        Files::MakeFolder(m_Folder.path + "/made/content/UI/Icon");
        Files::Write(m_Folder.path + "/made/content/UI/Icon/Gold.png", EncodePng(Picture(2, 2)));
        Write("content/Config/Item.bytes", "1");
        Write("content/Config/Skill.bytes", "2");
        Write("content/UI/First.txt", "first");
        // What is listed here, and what it depends on, becomes a base bundle. The other case of
        // letters, the empty line and the missing file must pass without a word, as the first test
        // compares the whole answer of Run.
        Write("splay_sload.txt", "ui/menu.prefab\n\nMissing.txt\n");
        Write("content/Raw/Notes.doc", "not for players");
    }
    ~PackerTest() override {
        while (!Bundle::AllOpen().empty())
            Bundle::AllOpen().back()->Unload(true);
        Bundle::SetKey({});
    }

    // Paths begin at the first source; one with ../made in front reaches the second.
    void Write(const std::string& path, std::string_view text) {
        const std::string file = m_Packer.sources[0] + "/" + path;
        Files::MakeFolder(std::filesystem::path(file).parent_path());
        Files::Write(file, text);
    }
    void Remove(const std::string& path) { Files::Delete(m_Packer.sources[0] + "/" + path); }

    /// As the client learns of them.
    BundleDict ReadList() {
        // Opened anew at each call, so the list is that of the latest run.
        Assets::OpenBuiltIn(m_Packer.builtInFile);
        return XBundleUtils::toBundleDict(Assets::LoadBuiltIn<TextAsset>("BundleList")->GetBytes());
    }
    // The list gives the file's name, which need not be the bundle's own, so name must be in the
    // list. The key has to be set before.
    Ptr<Bundle> Open(const BundleDict& list, const std::string& name) {
        const std::string folder = m_Packer.output + "/sorrel_bundle/releasebundle/";
        return ABEncryption::LoadFromFile(folder + (*list.Find(name))->bundleFileName, name);
    }

    TemporaryFolder m_Folder;
    KeyPair m_Keys;
    Packer m_Packer;
};

TEST_F(PackerTest, TheClientFindsEverything) {
    EXPECT_EQ(m_Packer.Run(), "Packed 9 of 9 bundles");
    const BundleDict list = ReadList();
    std::string names;
    // A minus marks what is not a base bundle. c_ui holds the listed menu, and a_ui_icon comes
    // with it for the material.
    for (const auto& [name, info] : list)
        names += name + (info->isBaseBundle ? " " : "- ");
    EXPECT_EQ(names,
              "a_ui_icon.bundle c_config_item.bundle- c_config_skill.bundle- c_first.bundle- c_ui.bundle "
              "client_assetmap.bundle client_bundle art_assetmap.bundle art_bundle ");
    EXPECT_EQ(Assets::LoadBuiltIn<TextAsset>("Hello")->GetBytes(), "hello");
    EXPECT_TRUE(IsListSigned(Files::Read(m_Packer.output + "/sorrel_bundle/releasebundle/BundleList.txt"),
                             "8", m_Keys.publicKey));

    ABEncryption::SetAssetBundleDecryptKey(m_Packer.key);
    const auto map = Open(list, "client_assetmap.bundle")->Load<XAssetConfig>("XAssetMap.asset");
    // Two files of Config, First.txt and the menu. Gold.mat and Gold.png are not among them, since
    // their rule file is of the type art_bundle, which has a map of its own.
    ASSERT_EQ(map->assetList.size(), 4u);
    EXPECT_EQ(map->assetList[3].assetPath, "ui/menu.prefab");
    EXPECT_EQ(map->assetList[3].bundleName, "c_ui.bundle");
    const auto manifest = Open(list, "client_bundle")->Load<BundleManifest>("AssetBundleManifest");
    EXPECT_EQ(manifest->GetAllDependencies("c_ui.bundle"), std::vector<std::string>{"a_ui_icon.bundle"});
    EXPECT_TRUE(manifest->GetAllDependencies("c_first.bundle").empty());
    const auto types = Assets::LoadBuiltIn<XAssetLoadTypeConfig>("XAssetLoadTypeConfig");
    EXPECT_EQ(types->dirList.back().dir, "UI/First.txt");

    // The menu's material is in this bundle, so it is opened before the menu is loaded.
    Open(list, "a_ui_icon.bundle");
    const auto menu = Open(list, "c_ui.bundle")->Load<ObjectTemplate>("assets/restoclient/ui/menu.prefab");
    EXPECT_EQ(menu->GetPrototype()->GetName(), "Menu");
}

TEST_F(PackerTest, PacksWhatHasChanged) {
    m_Packer.Run();
    const BundleDict before = ReadList();
    // Nothing has been touched since, and the answer is an empty string, not a count of 0.
    EXPECT_EQ(m_Packer.Run(), "");
    Write("content/Config/Item.bytes", "10");
    EXPECT_EQ(m_Packer.Run(), "Packed 1 of 9 bundles");
    const BundleDict after = ReadList();
    for (const auto& [name, info] : before) {
        const bool isChanged = name == "c_config_item.bundle";
        // Item.bytes moves its own bundle from build 1 to 2; the other eight keep their number and
        // md5, the asset maps among them.
        EXPECT_EQ((*after.Find(name))->buildCode, isChanged ? 2 : 1) << name;
        EXPECT_EQ((*after.Find(name))->md5 != info->md5, isChanged) << name;
    }
}

TEST_F(PackerTest, KeepsTheFilesOfOneFormerRelease) {
    const auto hasAll = [this](const BundleDict& release) {
        return std::ranges::all_of(release, [this](const auto& entry) {
            return Files::Exists(m_Packer.output + "/sorrel_bundle/releasebundle/" +
                                 entry.second->bundleFileName);
        });
    };
    m_Packer.Run();
    const BundleDict first = ReadList();
    Write("content/Config/Item.bytes", "10");
    m_Packer.Run();
    const BundleDict second = ReadList();
    Write("content/Config/Item.bytes", "10");  // another time stamp, and that is no release
    // The new time makes the packer look again, hence 0 of 9 and no empty string, but the first
    // release is not pushed out by it.
    EXPECT_EQ(m_Packer.Run(), "Packed 0 of 9 bundles");
    EXPECT_TRUE(hasAll(first) && hasAll(second));
    Write("content/Config/Item.bytes", "100");
    m_Packer.Run();
    // The third release pushes out the first, whose file for c_config_item is gone, while those of
    // the second remain. This needs a new file name for changed content, or the first would look
    // whole too.
    EXPECT_TRUE(!hasAll(first) && hasAll(second) && hasAll(ReadList()));
}

TEST_F(PackerTest, PicturesThatShareATextureStayWhatTheyWere) {
    Write("bundles/s.asset", R"({"class": "XBundleConfig", "sheetList": ["UI/Icon"]})");
    Write("content/UI/Gold.sprite",
          R"({"texture": "UI/Icon/Gold.png", "rect": [1, 0, 1, 2], "pivot": [0, 0]})");
    const auto paint = [](int width, int height, std::uint8_t red) {
        Picture picture(width, height, {red, 0, 0, 255});
        picture.At(width - 1, 0) = {0, red, 0, 100};
        return picture;
    };
    // The two wide ones are large enough that the four pictures need two sheets.
    const std::pair<const char*, Picture> cases[] = {{"Silver", paint(3, 5, 10)},
                                                     {"Gold", paint(2, 2, 20)},
                                                     {"Wide1", paint(2046, 1100, 30)},
                                                     {"Wide2", paint(2046, 1100, 40)}};
    for (const auto& [name, picture] : cases)
        Write(std::string("content/UI/Icon/") + name + ".png", EncodePng(picture));
    // Gold.png is now written to the first source, and two files of one name are refused.
    Remove("../made/content/UI/Icon/Gold.png");
    m_Packer.Run();
    const BundleDict list = ReadList();
    ABEncryption::SetAssetBundleDecryptKey(m_Packer.key);
    const Ptr<Bundle> icons = Open(list, "a_ui_icon.bundle"), others = Open(list, "c_ui.bundle");

    std::set<Texture*> sheets;
    for (const auto& [name, picture] : cases) {
        const std::string path = std::string("UI/Icon/") + name + ".png";
        const auto sprite = icons->Load<Sprite>(path);
        EXPECT_EQ(sprite->GetName(), name);
        EXPECT_EQ(sprite->GetPicture().texels, picture.texels) << name;
        EXPECT_EQ(icons->Load<Texture>(path)->GetPicture().texels, picture.texels) << name;
        const Rect rect = sprite->GetRect();  // smoothing finds the edge again beyond it
        const Texture& sheet = **sheets.insert(sprite->GetTexture().Get()).first;
        // Right() is the first column beyond the picture and y - 1 the row before it, so this
        // texel is diagonal to the corner and has to repeat it.
        EXPECT_EQ(sheet.GetTexel(int(rect.Right()), int(rect.y) - 1), picture.At(picture.width - 1, 0));
    }
    EXPECT_EQ(sheets.size(), 2u);
    const auto part = others->Load<Sprite>("UI/Gold.sprite");
    EXPECT_EQ(part->GetPivot(), Vector2());
    // Column 1 of the 2 by 2 picture, beginning with row 0: paint put (0, 20, 0, 100) into that
    // corner and left (20, 0, 0, 255) in row 1.
    EXPECT_EQ(part->GetPicture().texels, (std::vector<Color32>{{0, 20, 0, 100}, {20, 0, 0, 255}}));
}

TEST_F(PackerTest, RefusesWhatTheClientWouldNotUnderstand) {
    m_Packer.Run();
    const std::string before = Files::Read(m_Packer.builtInFile);
    // A file that is wrong, its text, and a part of the message expected. Names that differ in
    // case alone count as the same, also across two sources, as with UI/Icon/gold.png.
    const struct {
        const char *path, *text, *problem;
    } cases[] = {
        {"content/UI/A.prefab", "{\"name\": }", "JSON: parse error at line 1"},
        {"content/UI/A.prefab", R"({"components": [{"class": "XMenu"}]})", "there is no component XMenu"},
        {"content/UI/A.prefab", R"({"components": [{"class": "Image", "colour": 1}]})",
         "Image has no field colour"},
        {"content/UI/A.prefab", R"({"components": [{"class": "Image", "sprite": "UI/B.png"}]})",
         "there is no Sprite UI/B.png"},
        {"content/UI/A.asset", R"({"class": "Image"})", "there is no DataAsset of the class Image"},
        {"content/UI/A.png", "no picture", "not a PNG or JPEG picture"},
        {"content/UI/A.mp3", "ID3 and then no sound", "this is no mp3 sound"},
        {"content/UI/A.mp4", "no video", "this is no mp4 video"},
        {"content/UI/A.lua", "local a = 1\na +", "line 2: syntax error near '+'"},
        {"content/Config/A,b.txt", "text", "a comma ends a name in their list"},
        {"content/Config/skillBase.tsv", "key\tvalue\nstring\tstring\nsearchEnemyMinExecuteTime\tsoon",
         "key searchEnemyMinExecuteTime: \"soon\" is not a whole number in range"},
        {"content/UI/A.doc", "text", "no kind of asset has the extension \".doc\""},
        {"content/UI/MENU.prefab", "{}", "it has the same name as"},
        {"content/UI/Icon/gold.png", "", "it has the same name as"},
        {"content/New/A.txt", "text", "no rule in the folder \"bundles\" tells its bundle"},
        {"builtin/HELLO.txt", "again", "it has the same name as"},
        {"builtin/A.mat", R"({"properties": {"_MainTex": "UI/Icon/Gold.png"}})",
         "UI/Icon/Gold.png is not built in"},
        {"bundles/a2.asset", R"({"class": "XBundleConfig", "dirs": []})", "XBundleConfig has no field dirs"},
        {"bundles/a2.asset", R"({"class": "XBundleConfig", "bundleNameList": [{"bundleName": "x"}]})",
         "does not begin with c_"},
    };
    // The file is taken away again after its row, so that the next row meets its own problem
    // alone; a message without a line break holds one problem.
    for (const auto& [path, text, problem] : cases) {
        Write(path, text);
        try {
            m_Packer.Run();
            ADD_FAILURE() << path << " is packed: " << text;
        } catch (const Error& error) {
            EXPECT_NE(error.Message().find(problem), std::string::npos) << error.Message();
            EXPECT_NE(error.Message().find(path), std::string::npos) << error.Message();
            EXPECT_EQ(error.Message().find('\n'), std::string::npos) << error.Message();
        }
        Remove(path);
    }
    // A run that fails leaves the built-in file as it was.
    EXPECT_EQ(Files::Read(m_Packer.builtInFile), before);
}

// Files that merely need a broken one are not told of: B.prefab needs Word, the menu needs
// Gold.mat. Nor is the missing rule for content/New, while a rule file that might have held it
// cannot be read.
TEST_F(PackerTest, TellsAllProblemsAtOnceAndEachOnlyOnce) {
    const std::string broken = "{\"name\": }";
    Write("bundles/b.asset", broken);
    Write("pieces/Word.piece", broken);
    Write("content/UI/Icon/Gold.mat", broken);  // which "Menu" needs
    Write("content/UI/B.prefab", R"({"from": "Word"})");
    Write("content/UI/C.prefab", R"({"components": [{"class": "Image", "sprite": "UI/B.png"}]})");
    Write("content/New/A.prefab", R"({"components": [{"class": "XMenu"}]})");
    Write("content/Config/petItem.tsv", "key\tcaptureProbability\tadd\nint\tstring\tint\n1\t4:4o1\ttwo");
    std::set<std::string> told;
    try {
        m_Packer.Run();
    } catch (const Error& error) {
        for (const std::string_view line : Text::Split(error.Message(), "\n")) {
            // Cuts off the temporary folder. The parser's own words from ": JSON" on go too; a
            // line without them stays whole, as substr takes npos for the rest.
            const std::string_view path = line.substr(line.find("/sample/") + 1);
            EXPECT_TRUE(told.emplace(path.substr(0, path.find(": JSON"))).second) << line;
        }
    }
    const std::set<std::string> expected{
        "sample/bundles/b.asset",
        "sample/pieces/Word.piece",
        "sample/content/UI/Icon/Gold.mat",
        "sample/content/UI/C.prefab: .: Image.sprite: there is no Sprite UI/B.png",
        "sample/content/New/A.prefab: .: there is no component XMenu",
        "sample/content/Config/petItem.tsv: line 1: there is no column \"addProbability\"",
        "sample/content/Config/petItem.tsv: line 3, column captureProbability: \"4o1\" is not a whole number "
        "in range",
        "sample/content/Config/petItem.tsv: line 3, column add: \"two\" is not a whole number in range",
    };
    // Had Run not thrown, told would be empty and fail here.
    EXPECT_EQ(told, expected);
}

TEST_F(PackerTest, EditorsMayAddAMarkAndOtherLineEnds) {
    const auto write = [this](const std::string& path, const std::string& text) {
        Write(path, "\xEF\xBB\xBF" + Text::Replace(text, "\n", "\r\n"));
    };
    write("bundles/d.asset", "{\"class\": \"XBundleConfig\",\n\"dirBundleList\": [{\"dir\": \"New\"}]}");
    write("pieces/Word.piece", "{\n}");
    write("content/New/A.prefab", "{\n\"from\": \"Word\"}");
    write("content/New/A.lua", "return 1\n");
    write("content/New/names.tsv", "key\tname\nint\tstring\n5\tabc\n");
    write("splay_sload.txt", "New/A.lua\n");
    m_Packer.Run();
    const BundleDict list = ReadList();
    // With the byte order mark stuck to it, the first name in splay_sload.txt would not be found
    // and this would be no base bundle.
    EXPECT_TRUE((*list.Find("c_new.bundle"))->isBaseBundle);
    ABEncryption::SetAssetBundleDecryptKey(m_Packer.key);
    const Ptr<Bundle> opened = Open(list, "c_new.bundle");
    EXPECT_EQ(opened->Load<TextAsset>("New/A.lua")->GetBytes(), "return 1\n");
    EXPECT_EQ(opened->Load<TextAsset>("New/names.bytes")->GetBytes(),
              TableWriter("key\tname\nint\tstring\n5\tabc\n").data);
}

TEST_F(PackerTest, NamesInTablesThatNothingHasAreDoubts) {
    const auto table = [](const std::string& titles, const std::string& types, const std::string& rows) {
        return Text::Replace(titles + "\n" + types + "\n" + rows, " ", "\t");
    };
    Write("content/Config/langs_en.tsv", table("key value", "string string", "hello Hello\nbye Bye"));
    Write("content/Config/langs_kr.tsv", table("key value", "string string", "hello 안녕"));
    // Asks for the keys 7 and 8; skinSourceList below has 7 alone, so 8 is the doubt.
    Write("content/Config/fashionObject.tsv",
          table("id key fashionSource fashionMainType", "int int string int", "1 1 1:7|2:8 1"));
    Write("content/Config/skinSourceList.tsv", table("id key partResPath", "int int string", "1 7 -1"));
    Write(
        "content/UI/Greeting.prefab",
        R"({"children": [{"name": "Word", "components": [{"class": "XStaticText", "languageId": "helo"}]}]})");
    Write("content/Config/bubble.tsv",
          table("id key bubbleSource dialogue", "int int int string", "1 1 1 hello\n2 2 1 -1\n3 3 1 helo"));
    // ui/menu.prefab is found in spite of its case, but there is a Gold.png and no Gold.jpg.
    Write("content/Config/sourceList.tsv", table("id key sourceName sourcePath", "int int string string",
                                                 "1 1 Menu ui/menu.prefab\n2 2 Gold UI/Icon/Gold.jpg"));
    std::string problems;
    for (const char* problem : {
             "Config/bubble.tsv: line 5, column dialogue: there is no langs:helo",
             "Config/fashionObject.tsv: line 3, column fashionSource: there is no skinSourceList:8",
             "Config/sourceList.tsv: line 4, column sourcePath: there is no UI/Icon/Gold.jpg",
             "Config/langs_kr.tsv: there is no text bye, as in another language",
             "UI/Greeting.prefab: Word: there is no langs:helo",
         })
        problems += (problems.empty() ? "" : "\n") + m_Packer.sources[0] + "/content/" + problem;
    // Doubts do not stop the packing. Six tables in Config give six bundles beside the nine; the
    // greeting goes into c_ui.
    EXPECT_EQ(m_Packer.Run(), problems + "\nPacked 15 of 15 bundles");
    // Nothing has changed since the last run, yet a strict run has to stop at the same doubts and
    // not answer that there is nothing to do.
    m_Packer.isStrict = true;
    try {
        m_Packer.Run();
        ADD_FAILURE();
    } catch (const Error& error) {
        EXPECT_EQ(error.Message(), problems);
    }
}

}  // namespace
}  // namespace halcyon
