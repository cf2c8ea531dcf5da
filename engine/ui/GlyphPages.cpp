/*
 * Shows each page of the one glyph atlas as a texture, which uploads the rows that have changed
 * when it is prepared for drawing.
 */
#include "engine/ui/GlyphPages.h"

namespace halcyon {
namespace {

class GlyphPage final : public Texture {
public:
    explicit GlyphPage(int page) : m_Page(page) {
        const int size = GlyphAtlas::PageSize(page);
        m_Info = {.width = size, .height = size, .format = TexelFormat::Alpha8};
    }

    GpuTexture Prepare(GpuDevice& device) override {
        // Must be asked before the base class prepares the texture.
        const bool isNew = !m_Gpu;
        Texture::Prepare(device);
        GlyphAtlas::Rows rows = GlyphPages::Atlas().TakeChanges(m_Page);
        // A new texture needs every row, whatever has changed.
        if (isNew) rows = {0, m_Info.height};
        if (rows.count > 0)
            Write({0, rows.first, m_Info.width, rows.count},
                  GlyphPages::Atlas().Texels(m_Page) + std::size_t(rows.first) * std::size_t(m_Info.width));
        return m_Gpu.Get();
    }

private:
    int m_Page;
};

}  // namespace

GlyphAtlas& GlyphPages::Atlas() {
    static auto& atlas = *new GlyphAtlas;
    return atlas;
}

Texture* GlyphPages::GetTexture(int page) {
    static auto& pages = *new std::vector<Ptr<GlyphPage>>;
    // Pages are made in order, so that position equals number: asking for page 2 first makes 0, 1
    // and 2.
    while (int(pages.size()) <= page)
        pages.push_back(Make<GlyphPage>(int(pages.size())));
    return pages[std::size_t(page)].Get();
}

void GlyphPages::NewFrame() {
    Atlas().Trim();
}

}  // namespace halcyon
