#pragma once

#include <map>

#include "engine/core/Math.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

class BoneFollower;
class SkeletonGraphic;

/// A skeleton in a window, with places on its bones for other elements. Without a graphic it does nothing.
class XUISkelAnimation final : public XBaseComponent {
    HALCYON_CLASS(XUISkelAnimation, XBaseComponent)
public:
    /// From its start; `completed` runs at the end of every loop.
    void PlayAnimation(const std::string& name, bool loop, Callback<void()> completed);
    void StopAnimation();
    void ClearTracks();
    void SetColor(Color color);

    Ref<Transform> GetBoneTf(const std::string& bone);  ///< "root" is the widget itself
    /// One for each name. That of an unknown bone is switched off, at the skeleton's origin.
    Ref<BoneFollower> GetBoneFollower(const std::string& bone);

protected:
    void OnCreated() override;

private:
    Ref<SkeletonGraphic> m_SkeletonGraphic;
    std::map<std::string, Ref<BoneFollower>> m_BonePoints;
    Callback<void()> m_Completed;
};

}  // namespace halcyon
