/*
 * Draws a portrait by giving each child image the sprite that bears its name. SetData, SetFashions
 * and SetAvatarSkinData each end in Render with a skin record that belongs to the portrait. Render
 * hides the old look, then draws from the avatar parts, or from the stored texture if combining is
 * on and an entry exists. Drawing from parts with combining on also writes that entry, so the next
 * portrait with the same skin can use it.
 */
#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

#include "config/avatar/AvatarSkinData.h"
#include "config/catalogue/CharacterTables.h"
#include "engine/object/ClassBuilder.h"
#include "engine/object/ValueList.h"
#include "engine/scene/Transform.h"
#include "framework/log/XLogger.h"
#include "game/stage/avatar/AvatarPartData.h"
#include "game/stage/avatar/AvatarUtil.h"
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
    void Render(Ptr<AvatarSkinData> skin);
    void DrawFromParts();
    void DrawFromCache(const std::vector<HeadUtil::HeadSpriteInfo>& pieces);
    Ref<Image> FindLayer(const std::string& name) const;

    // Filled by the first Render that finds images, so children added later are not picked up. An
    // entry may be empty, which is why each use tests it.
    std::vector<Ref<Image>> m_Layers;
    Ptr<AvatarSkinData> m_Skin;  // its own, never the caller's
    bool m_IsSpriteCombine = false;
    unsigned m_LookCount = 0;  // tells the cache's answer for an earlier look from that for this one
};

void XUIHead::SetData(const Value& data) {
    if (AvatarSkinData* skin = data.As<AvatarSkinData>()) return SetAvatarSkinData(skin);
    ScriptTable* table = data.As<ScriptTable>();
    const ValueList* list = data.As<ValueList>();
    // Leaves the present look alone for any other kind of value, whereas an empty list goes on and
    // renders a record without fashions.
    if (!table && !list) return;
    std::vector<int> ids;
    for (const Value& id : table ? table->GetItems() : list->items)
        ids.push_back(id.ToInt());
    SetFashions(ids);
}

void XUIHead::SetFashions(const std::optional<std::vector<int>>& fashionIds) {
    if (!fashionIds) return;
    // A new record each time, so nothing worn in an earlier call remains.
    auto worn = Make<AvatarSkinData>();
    for (const int id : *fashionIds)
        FashionObjectCTable::UpdateHeadSkinData(id, worn.Get());
    Render(worn);
}

void XUIHead::SetAvatarSkinData(const Ptr<AvatarSkinData>& skin) {
    if (!skin) return;
    // Render compares the next skin with the one it keeps. If that were the caller's own record, a
    // change made there would make the new look pass for the old one.
    auto copy = Make<AvatarSkinData>();
    skin->CopyTo(*copy);
    Render(copy);
}

void XUIHead::Render(Ptr<AvatarSkinData> skin) {
    if (m_Layers.empty())
        for (const Transform* child : GetTransform()->Children())
            if (const Ref<Image> layer = child->GetComponent<Image>()) m_Layers.push_back(layer);

    // The same look stays to be seen while it is read anew.
    const std::string key = skin->ToData();
    // The text of the skin serves both for this comparison and as the key of the stored entry, so
    // equal skins share one entry.
    const bool isSame = m_Skin && m_Skin->ToData() == key;
    m_Skin = std::move(skin);
    // The drawing methods only switch on the layers they fill, so the rest of a former look has to
    // be hidden here.
    for (const Ref<Image>& layer : m_Layers)
        if (layer && !isSame) layer->GetObject()->SetActive(false);

    // Counted up even when no read follows, so that an answer still on its way for an earlier look
    // is dropped.
    const unsigned look = ++m_LookCount;
    if (!m_IsSpriteCombine || !HeadUtil::HasCache(key)) return DrawFromParts();
    // An entry that cannot be read arrives as nothing and leads to DrawFromParts, which packs and
    // writes it anew while combining is on.
    HeadUtil::GetHeadSprite(key, {this, [this, look, key](const HeadUtil::Pieces& pieces) {
                                      if (look != m_LookCount) return;
                                      XLogger::Guard(
                                          [&] { pieces ? DrawFromCache(*pieces) : DrawFromParts(); },
                                          "头像数据" + key + "加载异常: ");
                                  }});
}

void XUIHead::DrawFromParts() {
    std::vector<Ref<Image>> shown;
    for (int part = 0; part < int(AvatarPart::Max); ++part) {
        const Ptr<AvatarPartData> data = AvatarUtil::getAvatarPartData(m_Skin->GetPartId(AvatarPart(part)));
        if (!data) continue;
        for (const Ref<Image>& layer : m_Layers) {
            const Ptr<Sprite> sprite = layer ? data->getSpriteByName(layer->GetObject()->GetName()) : nullptr;
            if (!sprite) continue;
            // Its scale is 1, which undoes what a shrunk piece left behind: a layer scaled by 2
            // for a piece at 0.5 goes back to 1.
            HeadUtil::HeadSpriteInfo whole;
            whole.sprite = sprite;
            whole.ShowIn(*layer);
            layer->GetObject()->SetActive(true);
            // Two parts can have a sprite for the same layer. The later one is shown, and the
            // layer must be packed only once.
            if (std::ranges::find(shown, layer) == shown.end()) shown.push_back(layer);
        }
    }
    // Comes after all parts, when each layer has its final sprite. If packing throws, that is
    // logged and the portrait stays visible.
    if (m_IsSpriteCombine)
        XLogger::Guard([&] { HeadUtil::CombineSprites(shown, m_Skin->ToData()); },
                       "Combine Head Sprites Error:");
}

void XUIHead::DrawFromCache(const std::vector<HeadUtil::HeadSpriteInfo>& pieces) {
    for (const HeadUtil::HeadSpriteInfo& piece : pieces) {
        // A piece without a layer is logged and passed over, and the others still appear.
        if (const Ref<Image> layer = FindLayer(piece.partName)) {
            piece.ShowIn(*layer);
            layer->GetObject()->SetActive(true);
        } else {
            Log::Warning("部件" + piece.partName + "加载失败");
        }
    }
}

Ref<Image> XUIHead::FindLayer(const std::string& name) const {
    for (const Ref<Image>& layer : m_Layers)
        if (layer && layer->GetObject()->GetName() == name) return layer;
    return nullptr;
}

HALCYON_DESCRIBE(XUIHead) {
    using Self = XUIHead;
    type.Stored("m_isSpriteCombine", &Self::m_IsSpriteCombine)
        .Method("SetFashions", &Self::SetFashions)
        .Method("SetAvatarSkinData", &Self::SetAvatarSkinData)
        .Method("SetSpriteCombine", &Self::SetSpriteCombine);
}

}  // namespace halcyon
