/*
 * Checks the layout, glyphs, colours and links of text components against a recording device,
 * whose draws and buffers the tests can read back. Some answers must be right before a frame is
 * drawn; others depend on how many frames have passed, so the number and order of Draw calls
 * matter. Forget is called before a frame whose draws are to be looked at alone.
 */
#include <gtest/gtest.h>

#include "engine/ui/Label.h"
#include "engine/ui/MeshText.h"
#include "engine/ui/tests/UiStage.h"

namespace halcyon {

class TextGraphicTest : public testing::Test {
protected:
    void Draw() { m_Renderer.DrawFrame(); }

    RecordingDevice m_Device;
    // Built from the device, so it has to be declared after it.
    FrameRenderer m_Renderer{m_Device};
    UiStage m_Stage{200, 200};
};

TEST_F(TextGraphicTest, MeasuresWithoutWaitingForAFrame) {
    Label& label = m_Stage.Add<Label>({0, 0, 100, 50});
    label.SetText("one two three four five six");
    EXPECT_GT(label.GetLineCount(), 2);
    label.SetText("one\ntwo");
    EXPECT_EQ(label.GetLineCount(), 2);
    const float width = label.GetPreferredWidth();
    label.SetFontSize(48);
    EXPECT_NEAR(label.GetPreferredWidth(), width * 2, 0.1f);

    label.SetText("<b>Ann</b>");
    const float bold = label.GetPreferredWidth();
    label.SetMarkup(false);
    EXPECT_GT(label.GetPreferredWidth(), bold * 2);
    // Without markup the tags count as text: 3 + 3 + 4 = 10 characters.
    EXPECT_EQ(label.GetLayout().Characters().size(), 10u);
}

TEST_F(TextGraphicTest, FollowsARectangleThatChangedWhileItWasInactive) {
    Label& label = m_Stage.Add<Label>({0, 0, 100, 50});
    label.SetText("one two three four five six");
    // Lays the text out for a width of 100, a result that must not survive the change of size
    // below.
    Draw();
    label.GetObject()->SetActive(false);
    label.GetRectTransform().SetSizeDelta({1000, 50});
    label.GetObject()->SetActive(true);
    EXPECT_EQ(label.GetLineCount(), 1);
}

TEST_F(TextGraphicTest, AnotherLanguageLaysTextsOutAnew) {
    const Ptr<FontSet> fonts = UiStage::MakeFonts();
    Label& label = m_Stage.Add<Label>({0, 0, 100, 50});
    label.SetFont(fonts);
    label.SetText("直");  // written differently in Japan
    Draw();
    const Rect before = label.GetLayout().Quads().at(0).texture;
    fonts->SetLanguage("ja");
    // Measuring already lays the text out anew. The next frame must still replace the vertices, or
    // they would point at the old glyph.
    label.GetPreferredWidth();  // layouts ask before it is drawn
    m_Device.Forget();
    Draw();
    const Rect now = label.GetLayout().Quads().at(0).texture;
    EXPECT_NE(now, before);
    const std::span<const std::byte> drawn = m_Device.Content(m_Device.Draws().at(0).vertices);
    EXPECT_EQ(reinterpret_cast<const Vertex*>(drawn.data())->uv, now.Min());
}

TEST_F(TextGraphicTest, LettersFitTheScaleOnceItRests) {
    Label& label = m_Stage.Add<Label>({0, 0, 100, 50});
    label.SetText("a");
    const auto drawnSize = [&] {  // in texels
        Draw();
        // The quad's texture rectangle is a fraction of its atlas page, so the page size turns it
        // into texels.
        return label.GetLayout().Quads().at(0).texture.height * float(GlyphAtlas::PageSize(0));
    };
    const float small = drawnSize();
    label.GetTransform()->SetLocalScale({1.5f, 1.5f, 1});
    // The first frame after the change keeps the old letters; the second finds the scale at rest
    // and gets larger ones. This spares new glyphs for every step of an animation.
    EXPECT_EQ(drawnSize(), small);
    EXPECT_GT(drawnSize(), small * 1.2f);

    m_Stage.canvas->SetKind(CanvasKind::World);
    const float far = drawnSize();
    // Seeing 1.5 times less makes the text 1.5 times larger on the screen, though its own
    // transform stays as it was.
    m_Stage.camera->SetOrthographicSize(m_Stage.camera->GetOrthographicSize() / 1.5f);
    EXPECT_EQ(drawnSize(), far);
    drawnSize();
    EXPECT_GT(drawnSize(), far * 1.2f) << "the camera has zoomed";
}

TEST_F(TextGraphicTest, CharactersAreRevealedAndFadedOneByOne) {
    MeshText& text = m_Stage.Add<MeshText>({0, 0, 200, 50});
    text.SetText("<color=#FF0000>ab</color> c");
    ASSERT_EQ(text.GetCharacterCount(), 4);
    EXPECT_TRUE(text.GetCharacterInfo(0).isVisible);
    EXPECT_FALSE(text.GetCharacterInfo(2).isVisible);
    // The space has no quad, so the last letter follows two quads of 4 vertices.
    EXPECT_EQ(text.GetCharacterInfo(3).vertexIndex, 8);
    EXPECT_THROW(text.GetCharacterInfo(4), Error);

    const auto drawnIndices = [&] {
        m_Device.Forget();
        Draw();
        // Text without visible letters may lead to no draw at all.
        return m_Device.Draws().empty() ? 0u : m_Device.Draws()[0].indexCount;
    };
    text.SetMaxVisibleCharacters(1);
    EXPECT_EQ(drawnIndices(), 6u);
    text.SetMaxVisibleCharacters(99);
    // A limit above the length shows everything: three letters of 6 indices.
    EXPECT_EQ(drawnIndices(), 18u);

    std::vector<Color32>& colors = text.GetVertexColors();
    ASSERT_EQ(colors.size(), 12u);
    EXPECT_EQ(colors[0], Color32(255, 0, 0));
    colors[0].a = 7;
    text.PushVertexColors();
    text.GetRectTransform().SetSizeDelta({190, 50});  // built anew, with the colours that were pushed
    Draw();
    EXPECT_EQ(text.GetVertexColors()[0].a, 7);
    // Starts again from the text and its markup, which drops the pushed colours.
    text.ForceMeshUpdate();
    EXPECT_EQ(text.GetVertexColors()[0].a, 255);
}

TEST_F(TextGraphicTest, LinksAreFoundUnderAPointer) {
    MeshText& text = m_Stage.Add<MeshText>({0, 0, 200, 50});
    text.SetText("<link=shop><b>X</b>Y</link>zzzzz");
    // The text hangs from the top of a rectangle 50 high, so y = 38 meets its line and y = 5 lies
    // below it. At x = 60 the pointer is past the link.
    const MeshText::Link link = text.FindLinkAt({5, 38}, m_Stage.camera.Get());
    EXPECT_EQ(link.id, "shop");
    EXPECT_EQ(link.text, "XY");
    EXPECT_FALSE(text.FindLinkAt({60, 38}, m_Stage.camera.Get()));
    EXPECT_FALSE(text.FindLinkAt({5, 5}, m_Stage.camera.Get()));
}

}  // namespace halcyon
