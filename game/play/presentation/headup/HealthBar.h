#pragma once

#include "engine/tween/Tween.h"
#include "game/play/Forward.h"

namespace halcyon {

class Image;
class Slider;
class TitlePlate;

/// The bar of a title. What a hit has taken stays as a trail for a moment, and then shrinks away.
///
/// It follows the hit points also without a bar to show them on, so that an old hit leaves no trail.
class HealthBar {
public:
    /// With `hidesScratches` a bar that is still as good as full gets no trail.
    explicit HealthBar(bool hidesScratches = false) : m_HidesScratches(hidesScratches) {}

    void Bind(const TitlePlate& plate);
    void Unbind();
    void Update(const HPComponent& health);

private:
    void ShowTrail(float lost);

    const bool m_HidesScratches;
    float m_Share = 0;
    Ref<Slider> m_Slider;
    Ref<Image> m_Trail;
    Ptr<Tween> m_Shrinking;
};

}  // namespace halcyon
