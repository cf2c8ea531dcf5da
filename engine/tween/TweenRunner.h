#pragma once

#include <map>
#include <vector>

#include "engine/tween/Tween.h"

namespace halcyon {

/// Holds the tweens that run by themselves, in the order of their creation, and steps them once a frame.
class TweenRunner {
public:
    static TweenRunner& Get();

    void Add(Tween& tween);
    void Remove(Tween& tween);
    void Run();  ///< a tween that throws is killed, and the others go on
    void SetTargetId(Tween& tween, int id);
    std::vector<Ptr<Tween>> FindAllOf(const Ref<Object>& target) const;  ///< in the order of their creation

private:
    void Compact();

    std::vector<Ptr<Tween>> m_Tweens;  // removed ones leave a gap until the next pass
    int m_Gaps = 0;
    std::map<std::pair<int, int>, Tween*> m_ByTarget;  // by the instance ids of target and tween
};

}  // namespace halcyon
