#pragma once

#include "engine/render/Sprite.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// Assets that the template gives a widget, for code to pick from.
class XResourceContainer final : public XBaseComponent {
    HALCYON_CLASS(XResourceContainer, XBaseComponent)
public:
    /// Nothing outside the list and for an asset of another kind.
    template <class T>
    Ptr<T> Get(int index) const {
        return index >= 0 && index < int(m_Assets.size()) ? m_Assets[index].template As<T>() : nullptr;
    }

private:
    std::vector<Ptr<Asset>> m_Assets;
};

}  // namespace halcyon
