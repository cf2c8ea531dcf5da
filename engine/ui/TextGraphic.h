#pragma once

#include "engine/text/TextLayout.h"
#include "engine/ui/FontSet.h"
#include "engine/ui/Graphic.h"

namespace halcyon {

HALCYON_DESCRIBED(TextStyle)

/// What Label and MeshText have in common: a text in a box, wrapped and marked up, in any language.
class TextGraphic : public Graphic {
    HALCYON_CLASS(TextGraphic, Graphic)
public:
    TextGraphic() { m_KeepsSize = true; }

    const std::string& GetText() const { return m_Text; }
    void SetText(std::string text);
    void SetColor(Color color) override;

    const Ptr<FontSet>& GetFont() const;  ///< FontSet::GetDefault unless set
    void SetFont(Ptr<FontSet> font);
    /// Its colour does not count: the graphic has one.
    const TextStyle& GetStyle() const { return m_Style; }
    void SetStyle(const TextStyle& style);
    float GetFontSize() const { return m_Style.size; }
    void SetFontSize(float size);
    bool HasMarkup() const { return m_Style.markup; }
    void SetMarkup(bool markup);  ///< off for names that players typed

    float GetPreferredWidth() const override;   ///< of the longest line, unwrapped
    float GetPreferredHeight() const override;  ///< at the present width
    int GetLineCount() const { return int(GetLayout().Lines().size()); }

    /// The text in the present rectangle, laid out now if need be. Carets and links are found in it.
    const TextLayout& GetLayout() const;

protected:
    void BuildMesh(GraphicMesh& mesh) override;
    Texture* GetDrawnTexture() const override;
    void OnDrawing(float pixelsPerUnit, bool isAtRest) override;
    void BecomeNothing() override;
    virtual void OnTextChanged() {}             ///< the text or its look
    virtual float GetRim() const { return 0; }  ///< see TextLayout::Place

private:
    void Change();
    const SpriteGlyphs* GetSprites() const { return m_Font ? m_Font->GetSprites() : nullptr; }
    unsigned GetFontVersion() const { return GetFont() ? GetFont()->GetVersion() : 0; }
    const TextLayout& GetShapedLayout() const;

    std::string m_Text;
    Ptr<FontSet> m_Font;
    TextStyle m_Style;
    float m_PixelsPerUnit = 1;
    /// What the letters on the screen are from. The layout may be newer: others ask for it, too.
    struct Letters {
        unsigned fonts = 0, atlas = 0;
        bool operator==(const Letters&) const = default;
    };
    Letters m_Drawn;

    mutable TextLayout m_Layout;
    mutable bool m_IsShaped = false, m_IsPlaced = false;
    mutable Rect m_PlacedRect;
    /// With which it was shaped; good as long as their version is the present one.
    mutable const FontStack* m_Fonts = nullptr;
    mutable unsigned m_FontVersion = 0, m_AtlasGeneration = 0;
};

}  // namespace halcyon
