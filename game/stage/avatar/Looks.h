#pragma once

#include <optional>

#include "engine/object/Callback.h"
#include "engine/render/Texture.h"

namespace halcyon {

class Renderer;

/// How a figure is painted, from model to model and with every new part. What is seen follows from all
/// reasons together, so nobody has to put back what was there before.
class Looks final : public Counted {
public:
    /// It calls for `paint` after every change but that of the order, which has a call of its own: in a crowd
    /// that changes at every step.
    Looks(Callback<void()> paint, Callback<void()> arrange)
        : m_Arrange(std::move(arrange)), m_Paint(std::move(paint)) {}

    void SetTint(Color tint) { Change(m_Tint, tint); }
    void ResetTint() { SetTint(kNoTint); }
    void SetGlow(Color glow) { Change(m_Glow, glow); }
    void ResetGlow() { SetGlow(kNoGlow); }
    void SetPicture(float amount, Ptr<Texture> picture);  ///< laid over it; an amount of 1 covers it
    /// In place of that, while there is one.
    void SetBuffPicture(const Ptr<Texture>& picture) { Change(m_BuffPicture, picture); }
    void SetAlpha(float alpha) { Change(m_Alpha, alpha); }
    void SetStealthAlpha(float alpha) { Change(m_StealthAlpha, alpha); }
    void SetOrder(int order) {
        if (std::exchange(m_Order, order) != order) m_Arrange();
    }

    // For moments, in place of the glow: a flinch before a flash.
    void SetFlinch(float white) { Change(m_Flinch, white); }
    void Flash(Color color, float seconds);  ///< unless one is under way
    void FlashWhite();
    void StopFlash();

    /// All but the order, over its materials, which others may share. Some keep alpha apart from the tint.
    void PaintOn(Renderer& renderer, bool hasAlpha = false) const;
    float GetAlpha() const { return m_Alpha * m_StealthAlpha; }
    std::optional<int> GetOrder() const { return m_Order; }  ///< none: as its template has it

private:
    static constexpr Color kNoTint{1, 1, 1, 1}, kNoGlow{0, 0, 0, 0};

    template <class T>
    void Change(T& reason, const T& value) {
        if (std::exchange(reason, value) != value) m_Paint();
    }

    std::optional<int> m_Order;
    const Callback<void()> m_Arrange, m_Paint;
    Color m_Tint = kNoTint, m_Glow = kNoGlow, m_Flash = kNoGlow;
    float m_Alpha = 1, m_StealthAlpha = 1, m_PictureAmount = 0, m_Flinch = 0;
    Ptr<Texture> m_Picture, m_BuffPicture;
    int m_FlashTimer = -1;
};

}  // namespace halcyon
