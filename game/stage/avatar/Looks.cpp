/*
 * Combines the reasons for a figure's look into one property block for a renderer. Setters store a
 * reason and call for a repaint, which computes the result afresh. A flinch hides a flash, and a
 * flash hides the glow.
 */
#include "game/stage/avatar/Looks.h"

#include "config/ConfigFacade.h"
#include "config/catalogue/SettingTables.h"
#include "engine/render/Renderer.h"
#include "framework/time/TimeFacade.h"
#include "game/stage/avatar/AvatarUtil.h"

namespace halcyon {

static constexpr float kBuffPictureAmount = 0.5f;

void Looks::SetPicture(float amount, Ptr<Texture> picture) {
    m_PictureAmount = amount;
    m_Picture = std::move(picture);
    // Both values are stored before the one repaint, so it never sees a new amount with an old
    // picture.
    m_Paint();
}

void Looks::PaintOn(Renderer& renderer, bool hasAlpha) const {
    PropertyBlock block;
    renderer.GetPropertyBlock(block);
    // Clearing our own properties lets the material's values show again, while others in the block
    // stay.
    for (const int id : {AvatarUtil::ALPHA_ID, AvatarUtil::COLOR_ID, AvatarUtil::ADDCOLOR_ID,
                         AvatarUtil::BLENDAMOUNT_ID, AvatarUtil::BLENDTEX_ID})
        block.Remove(id);
    // Only what is not plain: a template may be tinted.
    const Color glow = m_Flinch > 0 ? Color{1, 1, 1, m_Flinch} : m_Flash.a > 0 ? m_Flash : m_Glow;
    // Without a separate alpha it goes into the tint: a tint alpha of 0.5 at a figure alpha of 0.5
    // gives 0.25.
    Color tint = m_Tint;
    if (!hasAlpha)
        tint.a *= GetAlpha();
    else if (GetAlpha() != 1)
        block.SetFloat(AvatarUtil::ALPHA_ID, GetAlpha());
    if (tint != kNoTint) block.SetColor(AvatarUtil::COLOR_ID, tint);
    if (glow.a > 0) block.SetColor(AvatarUtil::ADDCOLOR_ID, glow);
    if (const float amount = m_BuffPicture ? kBuffPictureAmount : m_PictureAmount; amount > 0) {
        block.SetFloat(AvatarUtil::BLENDAMOUNT_ID, amount);
        block.SetTexture(AvatarUtil::BLENDTEX_ID, m_BuffPicture ? m_BuffPicture : m_Picture);
    }
    renderer.SetPropertyBlock(&block);
}

void Looks::Flash(Color color, float seconds) {
    if (m_FlashTimer != -1) return;
    m_FlashTimer = TimeFacade::CallLater(seconds, {this, &Looks::StopFlash});
    Change(m_Flash, color);
}

void Looks::FlashWhite() {
    Flash({1, 1, 1, 1}, GetTable<FightBaseCTable>().getFlashWhiteTime());
}

void Looks::StopFlash() {
    // Serves as the timer's callback too; clearing the id lets the next Flash begin.
    if (m_FlashTimer != -1) TimeFacade::StopTimer(std::exchange(m_FlashTimer, -1));
    Change(m_Flash, kNoGlow);
}

}  // namespace halcyon
