/*
 * Tests bundles from file to object: opening, damage, loading now or over frames, references
 * between bundles, unloading, and built-in assets. Most tests pack small files in memory, open
 * them and compare the objects that come out, often by identity, since an asset must have one
 * shared object. The Shelf class gives them data assets that refer to others. Bundles and the key
 * are shared by the process, so tests clear the key at the end.
 */
#include "engine/asset/Bundle.h"
#include "engine/asset/DataAsset.h"
#include "engine/asset/TextAsset.h"
#include "engine/asset/tests/TestContent.h"
#include "engine/core/Log.h"
#include "engine/object/ClassBuilder.h"
#include "engine/platform/Files.h"
#include "engine/platform/tests/TemporaryFolder.h"
#include "engine/render/Picture.h"
#include "engine/render/Sprite.h"

namespace halcyon {
namespace {

/// Settings that may name others.
class Shelf : public DataAsset {
    HALCYON_CLASS(Shelf, DataAsset)
public:
    int m_Width = 1;
    Ptr<Shelf> m_Next;
    std::vector<Ptr<Asset>> m_Things;
};
HALCYON_DESCRIBE(Shelf) {
    type.Stored("width", &Shelf::m_Width).Stored("next", &Shelf::m_Next).Stored("things", &Shelf::m_Things);
}
// Has no fields; it is there to be the wrong class in a load.
class OtherShelf : public DataAsset {
    HALCYON_CLASS(OtherShelf, DataAsset)
};
HALCYON_DESCRIBE(OtherShelf) {}

constexpr const char* kKey = "abcdefghijklmnop";

class BundleTest : public ContentTest {
protected:
    // The key is static and would otherwise reach the next test.
    void TearDown() override {
        Bundle::SetKey({});
        ContentTest::TearDown();
    }
    /// Behind a few filler bytes.
    std::string Write(const std::vector<TestFile>& files, std::string_view key = {}) {
        // The filler is 4 bytes long, hence the offset 4 wherever this file is opened.
        Files::Write(m_Path, "fill" + PackTestFiles(files, key));
        return m_Path;
    }
    TemporaryFolder m_Folder;
    const std::string m_Path = m_Folder.path + "/a.bundle";
};

TEST_F(BundleTest, OpensAtAnOffsetEncryptedOrPlain) {
    for (const char* key : {"", kKey}) {
        Bundle::SetKey(key);
        const Ptr<Bundle> bundle =
            Bundle::Open(Write({{"Text/Hello.txt", "Hello"}, {"Empty.bytes", ""}}, key), 4);
        ASSERT_TRUE(bundle);
        EXPECT_EQ(bundle->Load<TextAsset>("Text/Hello.txt")->GetBytes(), "Hello");
        // Finding a name ignores case and the leading Assets/Content/, and GetName leaves out
        // folder and extension.
        EXPECT_EQ(bundle->Load<TextAsset>("ASSETS/Content/text/HELLO.TXT")->GetName(), "Hello");
        EXPECT_EQ(bundle->Load<TextAsset>("Empty.bytes")->GetBytes(), "");
        // The folder is part of the name.
        EXPECT_FALSE(bundle->Load<TextAsset>("Hello.txt"));
        EXPECT_EQ(bundle->LoadAll(TextAsset::StaticType()).size(), 2u);
        const std::string file = Files::Read(m_Path);
        // Only the encrypted file must hide the text.
        EXPECT_EQ(file.find("Hello") == std::string::npos, *key != 0);
        // Writing the same files again must give the same bytes, also when encrypted.
        EXPECT_EQ(file, Files::Read(Write({{"Text/Hello.txt", "Hello"}, {"Empty.bytes", ""}}, key)));
    }
}

TEST_F(BundleTest, DamagedFilesGiveNothing) {
    // Each refused file may log an error, and the loops below try hundreds.
    Log::SetShown(LogKind::Error, false);
    const std::vector<TestFile> files{{"Hello.txt", std::string(100, 'x')}};
    Bundle::SetKey(kKey);
    const std::string good = Files::Read(Write(files, kKey));
    EXPECT_FALSE(Bundle::Open(m_Folder.path + "/missing"));
    EXPECT_FALSE(Bundle::Open(m_Folder.path));
    // Offset 3 begins on the last filler byte, and 100000 lies behind the end of the file.
    EXPECT_FALSE(Bundle::Open(m_Path, 3));
    EXPECT_FALSE(Bundle::Open(m_Path, 100000));

    // Every length short of the whole, including those that end before offset 4.
    for (std::size_t size = 0; size < good.size(); ++size) {
        Files::Write(m_Path, good.substr(0, size));
        EXPECT_FALSE(Bundle::Open(m_Path, 4)) << "cut to " << size;
    }
    // One bit is flipped in each byte behind the filler. The bundle may still open when the flip
    // hits an asset's bytes, but then loading must fail.
    for (std::size_t i = 4; i < good.size(); ++i) {
        std::string bad = good;
        bad[i] ^= 0x10;
        Files::Write(m_Path, bad);
        const Ptr<Bundle> bundle = Bundle::Open(m_Path, 4);
        EXPECT_FALSE(bundle && bundle->Load<TextAsset>("Hello.txt")) << "flipped at " << i;
        if (bundle) bundle->Unload();
    }

    // This overwrites the file with a plain one while a key is set, so the encrypted bytes are put
    // back before the wrong key and the missing key are tried.
    EXPECT_FALSE(Bundle::Open(Write(files), 4)) << "not encrypted";
    Files::Write(m_Path, good);
    Bundle::SetKey("ponmlkjihgfedcba");
    EXPECT_FALSE(Bundle::Open(m_Path, 4));
    Bundle::SetKey({});
    EXPECT_FALSE(Bundle::Open(m_Path, 4));
    Log::SetShown(LogKind::Error, true);
}

TEST_F(BundleTest, OperationsEndInALaterFrameOrWhenTheResultIsRead) {
    Write({{"Hello.txt", "Hello"}});
    const Ptr<BundleOpening> opening = Bundle::OpenAsync(m_Path, 4), other = Bundle::OpenAsync(m_Path, 4);
    EXPECT_FALSE(opening->IsDone());
    // Asking for the result finishes the opening at once, without a frame passing. The other one
    // is left to end by itself in RunUntil.
    const Ptr<Bundle> bundle = opening->GetBundle();
    ASSERT_TRUE(bundle);
    EXPECT_TRUE(opening->IsDone());
    RunUntil([&] { return other->IsDone(); });
    // Opening the same file twice gives two bundles.
    EXPECT_NE(other->GetBundle(), bundle);

    const Ptr<AssetLoading> loading = bundle->LoadAsync("Hello.txt", TextAsset::StaticType());
    // Two loadings of one asset under way together must end with the same object.
    const Ptr<AssetLoading> twin = bundle->LoadAsync("Hello.txt", TextAsset::StaticType());
    EXPECT_FALSE(loading->IsDone());
    RunUntil([&] { return loading->IsDone() && twin->IsDone(); });
    EXPECT_EQ(twin->GetAsset(), loading->GetAsset());
    EXPECT_EQ(loading->GetProgress(), 1);
    EXPECT_EQ(loading->GetAsset(), bundle->Load<TextAsset>("Hello.txt"));
    // A name that is not there gives no operation at all, not one that fails later.
    EXPECT_FALSE(bundle->LoadAsync("Other.txt", TextAsset::StaticType()));
}

TEST_F(BundleTest, AssetsAreSharedAndFindEachOtherInAllOpenBundles) {
    // A is in one bundle and names B, in other letter case, in another. B is not open yet, which
    // is fine because references are looked up when A is loaded.
    const Ptr<Bundle> first =
        OpenTestFiles({{"A.asset", R"({"class": "Shelf", "width": 7, "next": "b.Asset"})"}});
    const Ptr<Bundle> second =
        OpenTestFiles({{"B.asset", R"({"class": "Shelf", "things": ["C.txt", null]})"}, {"C.txt", "c"}});
    const auto shelf = first->Load<Shelf>("A.asset");
    ASSERT_TRUE(shelf);
    EXPECT_EQ(shelf->m_Width, 7);
    EXPECT_EQ(shelf->m_Next, second->Load<Shelf>("B.asset"));
    // A null in the content keeps its place in the list.
    EXPECT_EQ(shelf->m_Next->m_Things, (std::vector<Ptr<Asset>>{second->Load<TextAsset>("C.txt"), nullptr}));
    EXPECT_EQ(Assets::Load<Shelf>("A.asset"), shelf);
    // Wrong class, wrong kind and wrong bundle: a bundle's Load looks in itself alone, while
    // Assets::Load looks in all.
    EXPECT_FALSE(first->Load<OtherShelf>("A.asset"));
    EXPECT_FALSE(first->Load<TextAsset>("A.asset"));
    EXPECT_FALSE(first->Load<Shelf>("B.asset"));
}

TEST_F(BundleTest, UnloadsWhatNobodyHolds) {
    const Ptr<Bundle> bundle = OpenTestFiles({{"A.asset", R"({"class": "Shelf", "next": "B.asset"})"},
                                              {"B.asset", R"({"class": "Shelf"})"},
                                              {"C.asset", R"({"class": "Shelf"})"}});
    auto a = bundle->Load<Shelf>("A.asset");
    // A Ref does not count as a holder. B is held by A's m_Next, C by nobody but the bundle.
    const Ref<Shelf> b = bundle->Load<Shelf>("B.asset").Get(), c = bundle->Load<Shelf>("C.asset").Get();
    Assets::UnloadUnreferenced();
    EXPECT_TRUE(b);
    EXPECT_FALSE(c);
    a = nullptr;
    // One call must free A and also B, which was held by A.
    Assets::UnloadUnreferenced();
    EXPECT_FALSE(b);

    const auto kept = bundle->Load<Shelf>("A.asset");
    const Ptr<Bundle> again = OpenTestFiles({{"D.asset", R"({"class": "Shelf"})"}});
    const auto destroyed = again->Load<Shelf>("D.asset");
    // Without destroying, A and the B it names live on for their holder. With it, the object is
    // gone although `destroyed` still points to it.
    bundle->Unload(false);
    again->Unload(true);
    EXPECT_TRUE(kept && kept->m_Next);
    EXPECT_FALSE(destroyed);
    EXPECT_FALSE(bundle->Load<Shelf>("A.asset"));
    EXPECT_FALSE(Assets::Load<Shelf>("A.asset"));
}

TEST_F(BundleTest, APictureIsATextureAndASprite) {
    const Ptr<Bundle> bundle = OpenTestFiles(
        {{"P.png", EncodePng(Picture(3, 2))}, {"P.sprite", R"({"texture": "P.png", "rect": [1, 0, 2, 2]})"}});
    const auto texture = bundle->Load<Texture>("P.png");
    const auto sprite = bundle->Load<Sprite>("P.png"), part = bundle->Load<Sprite>("P.sprite");
    ASSERT_TRUE(texture && sprite && part);
    EXPECT_EQ(texture->GetWidth(), 3);
    EXPECT_EQ(sprite->GetRect(), (Rect{0, 0, 3, 2}));
    // The sprite of a picture is made once and then kept.
    EXPECT_EQ(sprite, bundle->Load<Sprite>("P.png"));
    EXPECT_EQ(part->GetTexture(), texture);
    EXPECT_EQ(part->GetRect(), (Rect{1, 0, 2, 2}));
    // Asked for a texture, a sprite gives one of its own part: 2 wide like its rect, not 3 like
    // the picture.
    EXPECT_EQ(bundle->Load<Texture>("P.sprite")->GetWidth(), 2);
}

TEST_F(BundleTest, BuiltInAssetsHaveNoExtension) {
    // Written without the filler, as OpenBuiltIn takes no offset.
    Files::Write(m_Path, PackTestFiles({{"BundleList.txt", "BundleList"},
                                        {"UI/A.txt", ""},
                                        {"UI/B.png", EncodePng(Picture(3, 2))},
                                        {"UI/B.sprite", R"({"texture": "UI/B.png", "border": [1, 1, 1, 1]})"},
                                        {"UI2.txt", ""}}));
    Assets::OpenBuiltIn(m_Path);
    EXPECT_EQ(Assets::LoadBuiltIn<TextAsset>("BundleList")->GetBytes(), "BundleList");
    EXPECT_FALSE(Assets::LoadBuiltIn<Texture>("BundleList"));
    // Both files are called UI/B without their extension, and each could give either class. The
    // one that is of the class itself wins over the one that merely gives it.
    EXPECT_EQ(Assets::LoadBuiltIn<Sprite>("UI/B"), Assets::Load<Sprite>("UI/B.sprite"));
    EXPECT_EQ(Assets::LoadBuiltIn<Texture>("UI/B"), Assets::Load<Texture>("UI/B.png"));
    EXPECT_TRUE(Assets::LoadBuiltIn<TextAsset>("ui/a"));
    EXPECT_EQ(Assets::Load<TextAsset>("UI/A.txt"), Assets::LoadBuiltIn<TextAsset>("UI/A"));
    // A missing built-in bundle throws, where Bundle::Open would give null.
    EXPECT_THROW(Assets::OpenBuiltIn("missing"), Error);
}

}  // namespace
}  // namespace halcyon
