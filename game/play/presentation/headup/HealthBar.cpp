/*
 * Shows hit points as a share from 0 to 1 on a slider, and the share just lost as a trail next to
 * it. Bind takes both from a plate, and Unbind has to let go of them before that plate is given
 * back. Update also works between the two, where it only remembers the share.
 */
#include "game/play/presentation/headup/HealthBar.h"

#include <algorithm>

#include "config/ConfigFacade.h"
#include "config/catalogue/SettingTables.h"
#include "engine/controls/Slider.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"
#include "game/play/parts/HPComponent.h"
#include "game/play/presentation/headup/TitlePlate.h"

namespace halcyon {

namespace {

constexpr float kNarrowestTrail = 0.1f;  // in units of the bar
constexpr float kScratch = 0.01f;

}  // namespace

void HealthBar::Bind(const TitlePlate& plate) {
    m_Slider = plate.FindPicture("Bg/HpBar")->GetComponent<Slider>();
    m_Trail = plate.FindPicture("Bg/HpBar/Damage")->GetComponent<Image>();
    if (m_Slider) m_Slider->SetValue(1);  // not the last user's, until the hit points are known
    if (m_Trail) m_Trail->SetFillAmount(0);
    plate.ShowPicture("Bg/HpBar/Damage", true);
}

void HealthBar::Unbind() {
    // The tween works on the trail's image and would go on changing it after another title has
    // taken it from the pool.
    if (m_Shrinking) std::exchange(m_Shrinking, nullptr)->Kill();
    m_Slider = nullptr;
    m_Trail = nullptr;
}

void HealthBar::Update(const HPComponent& health) {
    if (health.GetMaxHp() < 1) return;
    const float share = std::clamp(float(health.GetHp()) / float(health.GetMaxHp()), 0.0f, 1.0f);
    // The share starts at 0, so a first update to 1 gives a loss of -1 and no trail.
    const float lost = std::exchange(m_Share, share) - share;
    if (!m_Slider) return;
    m_Slider->SetValue(share);
    if (lost > 0 && !(m_HidesScratches && 1 - share < kScratch)) ShowTrail(lost);
}

void HealthBar::ShowTrail(float lost) {
    const RectTransform* track = m_Slider->GetFill() ? m_Slider->GetFill()->GetParent()->AsRect() : nullptr;
    const float width = track ? track->GetSize().x : 0;
    if (!m_Trail || width * lost < kNarrowestTrail) return;
    RectTransform& trail = m_Trail->GetRectTransform();
    // At a width of 2, a fall from 0.8 to 0.5 makes a trail 0.6 wide and places it at 1.0, the new
    // end of the bar.
    trail.SetSizeWithCurrentAnchors(RectTransform::Horizontal, width * lost);
    trail.SetAnchoredPosition({width * m_Share, 0});
    m_Trail->SetFillAmount(1);

    // A trail that is already shrinking is replaced, and the new one shrinks without the delay.
    // The delay applies only when no tween is under way.
    const bool isUnderWay = m_Shrinking && m_Shrinking->IsPlaying();
    if (isUnderWay && m_Shrinking->GetElapsed() <= 0) return;  // it still waits, now for this trail
    const FightBaseCTable& rules = GetTable<FightBaseCTable>();
    if (isUnderWay) m_Shrinking->Kill();
    m_Shrinking = Tweens::Fill(m_Trail, 0, rules.getDamageBarEffectDuration());
    if (!isUnderWay) m_Shrinking->SetDelay(rules.getDamageBarEffectDelay());
}

}  // namespace halcyon
