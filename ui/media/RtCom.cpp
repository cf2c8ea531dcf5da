/*
 * Puts a model in front of a rig's camera and hands the camera's texture to a window's image. The
 * camera itself holds the texture, so GetRT and SetRT go through it and the rig keeps no reference
 * of its own. Order matters in setModel: the old model goes first, then the new one is placed and
 * moved to the stored offset.
 */
#include "ui/media/RtCom.h"

#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/ui/RawImage.h"
#include "framework/log/XLogger.h"

namespace halcyon {

HALCYON_DESCRIBE(ModelToUICameraParam) {
    type.Setting("Size", &ModelToUICameraParam::Size);
}

Ptr<RenderTexture> RtComBase::GetRT() const {
    return m_Camera ? m_Camera->GetTarget() : nullptr;
}

void RtComBase::SetRT(Ptr<RenderTexture> texture) {
    if (m_Camera) m_Camera->SetTarget(std::move(texture));
}

void RtComBase::SetCameraData(Ref<ModelToUICameraParam> parameters) {
    if (parameters) SetCameraSize(parameters->Size);
}

void RtComBase::SetCameraSize(float size) {
    // With a size of 1.2 the view is 2.4 units high.
    if (m_Camera) m_Camera->SetOrthographicSize(size);
}

void RtComBase::Show(const Ref<SceneObject>& model, const Ref<Transform>& anchor,
                     const Ref<RawImage>& image) {
    model->GetTransform()->SetParent(anchor, false);
    if (image) image->SetTexture(GetRT());
}

HALCYON_DESCRIBE(RtComBase) {
    type.Setting("m_Camera", &RtComBase::m_Camera)
        .Method("GetRT", &RtComBase::GetRT)
        .Method("SetRT", &RtComBase::SetRT)
        .Method("SetCameraData", &RtComBase::SetCameraData)
        .Method("SetCameraSize", &RtComBase::SetCameraSize);
}

void RtCom::setModel(ObjectOrComponent model, Ref<RawImage> image) {
    // Setting the same model again keeps it. An empty one still removes the old: with A shown, A
    // is destroyed, the field becomes empty and the error is logged.
    if (m_Model && m_Model.Get() != model.Get()) m_Model->DestroyNow();  // both would be seen
    m_Model = model;
    if (!model) return XLogger::LogError(kNoModel);
    Show(model, m_Container, image);
    // After Show, since it replaces the local position that the model brought along.
    SetOffset(m_Offset);
}

void RtCom::SetOffset(Vector3 offset) {
    m_Offset = offset;
    if (m_Model) m_Model->GetTransform()->SetLocalPosition(offset);
}

HALCYON_DESCRIBE(RtCom) {
    type.Setting("m_Container", &RtCom::m_Container)
        .Stored("m_Offset", &RtCom::m_Offset)
        .Property("offset", &RtCom::GetOffset, &RtCom::SetOffset)
        .Method("setModel", &RtCom::setModel)
        .Method("ClearModel", &RtCom::ClearModel);
}

}  // namespace halcyon
