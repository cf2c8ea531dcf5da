#pragma once

#include "framework/modules/Forwarding.h"
#include "game/stage/avatar/Looks.h"

namespace halcyon {

/// Describes the operations of its looks as a figure's own, which is how scripts know them.
template <class Figure, class Builder>
void DescribeLooks(Builder& type) {
    type.Extension("setColor", kPartOf<Figure, &Looks::SetTint>)
        .Extension("resetColor", kPartOf<Figure, &Looks::ResetTint>)
        .Extension("setAddColor", kPartOf<Figure, &Looks::SetGlow>)
        .Extension("resetAddColor", kPartOf<Figure, &Looks::ResetGlow>)
        .Extension("setBlendTexture", kPartOf<Figure, &Looks::SetPicture>)
        .Extension("SetRendererAlpha", kPartOf<Figure, &Looks::SetAlpha>)
        .Extension("setSortOrder", kPartOf<Figure, &Looks::SetOrder>)
        .Extension("playColorBlink", kPartOf<Figure, &Looks::Flash>)
        .Extension("playWhiteBlink", kPartOf<Figure, &Looks::FlashWhite>);
}

}  // namespace halcyon
