#include <deque>

#include "assets/facade/ResFacade.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "framework/extensions/FindOrCreate.h"
#include "ui/media/RtCom.h"

namespace halcyon {

/// Keeps the rigs in a row far outside the world, each with a texture. Textures are reused and never freed.
class RtFacade {
    HALCYON_PLAIN(RtFacade)

    static Ref<RtComBase> LoadRt(const std::string& path);  ///< an Error when that is no template of a rig
    static void UnLoadRt(Ref<RtComBase> rig);               ///< with its models
};

namespace {

constexpr Vector3 kFarAway{3000, 3000, 3000};
constexpr float kRigSpacing = 50;
/// See-through figures need its stencil.
constexpr RenderTextureInfo kRigTexture{.width = 1024, .height = 1024, .depthBits = 24};

Ref<Transform> Container() {
    static Ref<Transform> container;
    if (!container) {
        container = FindOrCreate("RtContainer")->GetTransform();
        container->SetLocalPosition(kFarAway);
    }
    return container;
}

std::deque<Ptr<RenderTexture>>& IdleTextures() {
    static std::deque<Ptr<RenderTexture>> textures;
    return textures;
}

Ptr<RenderTexture> TakeTexture() {
    Ptr<RenderTexture> texture;
    for (auto& idle = IdleTextures(); !texture && !idle.empty(); idle.pop_front())
        texture = idle.front();
    return texture ? texture : Make<RenderTexture>(kRigTexture);
}

}  // namespace

Ref<RtComBase> RtFacade::LoadRt(const std::string& path) {
    const Ref<Transform> container = Container();
    const Ref<SceneObject> object = ResFacade::LoadGameObjectByPath(path);
    const Ref<RtComBase> rig = object ? object->GetComponent<RtComBase>() : nullptr;
    if (!rig) {
        if (object) object->DestroyNow();
        throw Error("there is no rig at " + path);
    }
    object->GetTransform()->SetParent(container, false);
    if (rig->m_Camera) rig->SetRT(TakeTexture());
    for (int i = 0; i < container->GetChildCount(); ++i)
        container->GetChild(i)->SetLocalPosition({float(i) * kRigSpacing, 0, 0});
    return rig;
}

void RtFacade::UnLoadRt(Ref<RtComBase> rig) {
    if (!rig) return;
    if (Ptr<RenderTexture> texture = rig->GetRT()) IdleTextures().push_back(std::move(texture));
    rig->SetRT(nullptr);
    // It lives to the end of the frame, and would draw to the screen.
    if (rig->m_Camera) rig->m_Camera->SetEnabled(false);
    rig->GetObject()->Destroy();
}

HALCYON_DESCRIBE(RtFacade) {
    type.Method("LoadRt", &RtFacade::LoadRt).Method("UnLoadRt", &RtFacade::UnLoadRt);
}

}  // namespace halcyon
