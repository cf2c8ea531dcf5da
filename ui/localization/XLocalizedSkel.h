#pragma once

#include <string>

#include "ui/widget/XBaseComponent.h"

namespace halcyon {

class SkeletonGraphic;

/// Shows the animated skeleton of the present language. A refresh replaces it by one that plays nothing of
/// what was asked before.
class XLocalizedSkel final : public XBaseComponent {
    HALCYON_CLASS(XLocalizedSkel, XBaseComponent)
public:
    void Refresh() override;

    /// `onCompleted` runs at the end of every loop. An Error for an unknown name.
    void PlayAnimation(std::string_view name, bool loop, Callback<void()> onCompleted = nullptr);
    void StopAnimation();

protected:
    void OnCreated() override { Refresh(); }

private:
    std::string m_Path;  // without extension
    Ref<SceneObject> m_Instance;
    Ref<SkeletonGraphic> m_Graphic;
};

}  // namespace halcyon
