#pragma once

#include <vector>

#include "engine/tween/Tween.h"

namespace halcyon {

/// Holds the tweens that run by themselves, in the order of their creation, and steps them once a frame.
class TweenRunner {
public:
    static TweenRunner& Get();

    void Add(Tween& tween);
    void Remove(Tween& tween);
    void Run();
    /// Calls `action` for each tween with this target.
    template <class Action>
    void ForEachOf(const Ref<Object>& target, const Action& action) {
        for (std::size_t i = 0; i < m_Tweens.size(); ++i)
            if (Ptr<Tween> tween = m_Tweens[i]; tween && tween->GetTarget() == target) action(*tween);
    }

private:
    void Compact();

    std::vector<Ptr<Tween>> m_Tweens;  // removed ones leave a gap until the next pass
    int m_Gaps = 0;
};

}  // namespace halcyon
