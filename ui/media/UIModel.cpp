#include <algorithm>

#include "engine/events/PointerEvent.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "framework/transform/Original.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {

/// A model that the player turns by dragging over this widget. Its camera runs as long as the widget does.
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

void UIModel::OnEnabled() {
    if (mModelCamera) mModelCamera->SetEnabled(true);
}

void UIModel::OnDisabled() {
    if (mModelCamera) mModelCamera->SetEnabled(false);
}

void UIModel::CreatModel(const Original& model) {
    if (!model || !mHeroContainer) throw Error(ToString() + " needs a model and a container for it");
    const Ref<Transform> container = mHeroContainer->GetTransform();
    const std::vector<Ref<Transform>> old(container->Children().begin(), container->Children().end());
    mModelTransform = model->Copy(container)->GetTransform();  // first: the original may be among the old
    for (const Ref<Transform>& child : old)
        child->GetObject()->DestroyNow();
}

void UIModel::OnDrag(PointerEvent& event) {
    if (!mModelTransform) return;
    Vector3 angles = mModelTransform->GetLocalEulerAngles();
    angles.y -= event.delta.x * mDragFactor;
    if (angles.y >= 180) angles.y -= 360;
    angles.y = std::max(minY, std::min(angles.y, maxY));
    mModelTransform->SetLocalEulerAngles(angles);
}

HALCYON_DESCRIBE(UIModel) {
    type.Implements<IDragHandler>()
        .Setting("mHeroContainer", &UIModel::mHeroContainer)
        .Setting("mModelCamera", &UIModel::mModelCamera)
        .Setting("mModelTransform", &UIModel::mModelTransform)
        .Setting("mDragFactor", &UIModel::mDragFactor)
        .Setting("minY", &UIModel::minY)
        .Setting("maxY", &UIModel::maxY)
        .Method("CreatModel", &UIModel::CreatModel);
}

}  // namespace halcyon
