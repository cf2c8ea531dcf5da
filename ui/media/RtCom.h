#pragma once

#include "engine/render/RenderTexture.h"
#include "framework/transform/ObjectOrComponent.h"

namespace halcyon {

class Camera;
class RawImage;

/// On a model: how large a rig's camera has to see it.
class ModelToUICameraParam final : public Component {
    HALCYON_CLASS(ModelToUICameraParam, Component)
public:
    float Size = 1.2f;  ///< half the height of the view
};

/// A rig: a little stage whose camera draws models into a texture for a window. RtFacade loads them. Without
/// a camera the setters do nothing.
class RtComBase : public Component {
    HALCYON_CLASS(RtComBase, Component)
public:
    Ptr<RenderTexture> GetRT() const;
    void SetRT(Ptr<RenderTexture> texture);
    void SetCameraData(Ref<ModelToUICameraParam> parameters);
    void SetCameraSize(float size);

protected:
    static constexpr const char* kNoModel = "模型为空！";

    /// Puts the model under the anchor, with its local values, and the rig's picture into the image.
    void Show(const Ref<SceneObject>& model, const Ref<Transform>& anchor, const Ref<RawImage>& image);

private:
    friend class RtFacade;
    Ref<Camera> m_Camera;
};

/// The rig for one model.
class RtCom final : public RtComBase {
    HALCYON_CLASS(RtCom, RtComBase)
public:
    /// The model is the rig's from now on; another one that it showed is destroyed.
    void setModel(ObjectOrComponent model, Ref<RawImage> image);
    void ClearModel() { m_Model = nullptr; }  ///< the caller has taken it back

    Vector3 GetOffset() const { return m_Offset; }  ///< where the model stands
    void SetOffset(Vector3 offset);

private:
    Ref<Transform> m_Container;
    Vector3 m_Offset;
    Ref<SceneObject> m_Model;
};

}  // namespace halcyon
