#pragma once

#include <string_view>

#include "engine/scene/Transform.h"
#include "ui/widget/XUIGroup.h"

namespace halcyon {

/// A group of widgets that floats over a building. Until it is made, it takes every call harmlessly.
class StatusBubble {
public:
    /// From a template in UI/Prefab/worldUI/, unless it is made already. False when there is none.
    bool Make(std::string_view name, Ref<Transform> container);
    void Destroy();
    explicit operator bool() const { return bool(m_Group); }

    Ref<XUIGroup> GetGroup() const { return m_Group; }
    Ref<Transform> GetTransform() const { return m_Group ? m_Group->GetTransform() : nullptr; }
    void SetActive(bool active) const;
    void ShowElement(int index, bool isShown) const;
    void SetElement(int index, const Value& value) const;

private:
    Ref<XUIGroup> m_Group;
};

}  // namespace halcyon
