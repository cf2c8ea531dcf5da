#pragma once

#include <optional>
#include <vector>

#include "config/avatar/AvatarSkinData.h"
#include "game/stage/avatar/portrait/HeadUtil.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// A player's portrait. Its children are its layers: images that are named like the attachments of the head.
class XUIHead : public XBaseComponent {
    HALCYON_CLASS(XUIHead, XBaseComponent)
public:
    /// A list or table of fashion ids, or a skin record. Anything else changes nothing.
    void SetData(const Value& data) override;
    void SetFashions(const std::optional<std::vector<int>>& fashionIds);  ///< only faces count
    void SetAvatarSkinData(const Ptr<AvatarSkinData>& skin);
    /// From the next look on, it is one texture, which is kept on disk.
    void SetSpriteCombine(bool combines) { m_IsSpriteCombine = combines; }

private:
    void Render();
    void DrawFromParts();
    void DrawFromCache(const std::vector<HeadUtil::HeadSpriteInfo>& pieces);
    Ref<Image> FindLayer(const std::string& name) const;

    std::vector<Ref<Image>> m_Layers;
    Ptr<AvatarSkinData> m_Skin;  // its own, never the caller's
    bool m_IsSpriteCombine = false;
    unsigned m_LookCount = 0;  // tells the cache's answer for an earlier look from that for this one
};

}  // namespace halcyon
