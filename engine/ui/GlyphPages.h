#pragma once

#include "engine/render/Texture.h"
#include "engine/text/GlyphAtlas.h"

namespace halcyon {

/// The letters of all texts, as textures.
namespace GlyphPages {

GlyphAtlas& Atlas();
/// Takes over new letters when it is drawn.
Texture* GetTexture(int page);
/// Throws old letters away when there are too many; texts of an older Atlas().Generation() are placed again.
void NewFrame();

}  // namespace GlyphPages
}  // namespace halcyon
