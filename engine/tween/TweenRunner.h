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
    int CountRunning() const { return int(m_Tweens.size()) - m_Gaps; }
    void SetTargetId(Tween& tween, int id);
    std::vector<Ptr<Tween>> FindAllOf(const Ref<Object>& target) const;  ///< in the order of their creation

private:
    void Compact();
    void Unfile(const Tween& tween);

    std::vector<Ptr<Tween>> m_Tweens;  // removed ones leave a gap until the next pass
    int m_Gaps = 0;
    using ByTarget = std::map<std::pair<int, int>, Tween*>;  // by the instance ids of target and tween
    ByTarget m_ByTarget;
    std::vector<ByTarget::node_type> m_SpareNodes;
};

}  // namespace halcyon
