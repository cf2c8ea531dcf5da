#pragma once

#include "engine/events/PointerEvent.h"
#include "framework/transform/Original.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

class Camera;

/// A model that the player turns by dragging over this widget. Its camera runs for as long as the widget
/// does.
class UIModel final : public XBaseComponent, public IDragHandler {
    HALCYON_CLASS(UIModel, XBaseComponent)
public:
    void CreatModel(const Original& model);  ///< a copy, in place of all that the container holds
    void OnDrag(PointerEvent& event) override;

    Ref<SceneObject> mHeroContainer;
    Ref<Camera> mModelCamera;
    Ref<Transform> mModelTransform;
    float mDragFactor = 0.5f;       ///< degrees for a pixel
    float minY = -180, maxY = 180;  ///< how far it turns

protected:
    void OnCreated() override { InitComponent(); }
    void OnEnabled() override;
    void OnDisabled() override;
};

}  // namespace halcyon
