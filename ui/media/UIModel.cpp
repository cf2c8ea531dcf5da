#include "ui/media/UIModel.h"

#include <algorithm>

#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"

namespace halcyon {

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
