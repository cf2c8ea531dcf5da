#include <algorithm>
#include <utility>
#include <vector>

#include "engine/object/ClassBuilder.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Transform.h"
#include "framework/constants/GameConsts.h"
#include "framework/modules/ModuleManager.h"
#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/world/HouseEnterModule.h"
#include "game/stage/camera/CameraManager.h"

namespace halcyon {

/// Keeps its entity in sight: scenery between the camera and it fades, and comes back when it has moved on.
///
/// A cover is a box on the layer TransparentCtrl. All below the box's parent fades, and the child "Effect" of
/// that parent is switched off; a box that is tagged as a hall opens the view into its house instead.
class CoverDetectorComponent final : public AbstractEntityComponent {
    HALCYON_PART(CoverDetectorComponent, AbstractEntityComponent)
public:
    using Super::Super;

    void Check();  ///< in each tick: scenery comes and goes around one who stands still, too

private:
    /// A renderer that draws with copies of its materials for as long as it is not whole.
    struct Fade {
        explicit Fade(Renderer& faded);
        void Step(float seconds);
        bool IsOver() const { return !renderer || (!isCovering && amount <= 0); }
        void Restore() const;

        Ref<Renderer> renderer;
        std::vector<Ptr<Material>> shared, own;
        float amount = 0;  // to 1, in a second
        bool isCovering = true;
    };
    struct Cover {
        Ref<SceneObject> box;
        bool isHall;  // its box may be destroyed before it is uncovered
    };

    void OnTick(float deltaTime) override;
    void OnRelease() override;
    void FadeAround(SceneObject& box);
    static void SetCovering(const Cover& cover, bool isCovering);

    std::vector<Cover> m_Covers;
    std::vector<Fade> m_Fades;
};

namespace {

constexpr int kDetectLayers = 1 << int(Layer::TransparentCtrl);
constexpr std::size_t kMostCovers = 4;
constexpr float kFadedAlpha = 0.4f;
constexpr int kBlendedQueue = 3000;

Ref<Transform> SceneryOf(const SceneObject& box) {
    const Ref<Transform> parent = box.GetTransform()->GetParent();
    return parent ? parent : box.GetTransform();
}

}  // namespace

CoverDetectorComponent::Fade::Fade(Renderer& faded) : renderer(&faded), shared(faded.GetSharedMaterials()) {
    for (const Ptr<Material>& material : shared)
        own.push_back(Make<Material>(material ? material.Get() : Material::Standard()));
    faded.SetSharedMaterials(own);
}

void CoverDetectorComponent::Fade::Step(float seconds) {
    static const int colorId = Material::PropertyToID("_ColorBlend"),
                     ditherId = Material::PropertyToID("_DitherActive");
    const float next = MoveToward(amount, isCovering ? 1.0f : 0.0f, seconds);
    if (std::exchange(amount, next) == next) return;
    for (const Ptr<Material>& material : own) {
        Color color = material->GetColor(colorId);
        color.a = Lerp(1.0f, kFadedAlpha, amount);
        material->SetColor(colorId, color);
        material->SetFloat(ditherId, amount);
        material->SetRenderQueue(kBlendedQueue);
    }
}

void CoverDetectorComponent::Fade::Restore() const {
    if (renderer) renderer->SetSharedMaterials(shared);
}

void CoverDetectorComponent::Check() {
    const Ref<Camera> camera = CameraManager::GetInstance()->GetCamera();
    if (!camera || IsRelease()) return;
    const Vector3 eye = camera->GetTransform()->GetPosition(), sight = GetEntity().GetDisplayPosition() - eye;
    // Nothing needs to fade for one who is hidden, or while the home is arranged and no figure is drawn.
    const DisplayComponent* display = GetEntity().Get<DisplayComponent>();
    const bool isDrawn =
        (!display || display->IsShow()) && camera->GetCullingMask() & 1 << GameConsts::PlayerLayer;
    RayHit buffer[kMostCovers];
    Ref<SceneObject> boxes[kMostCovers];
    std::ranges::transform(
        Physics::RaycastAll(eye, sight.Normalized(), sight.Length(), isDrawn ? kDetectLayers : 0, buffer),
        boxes, [](const RayHit& hit) { return hit.collider->GetObject(); });

    // Switching an effect or a hall runs hooks, which may come back here.
    for (std::size_t i = m_Covers.size(); i-- > 0;) {
        if (i >= m_Covers.size()) continue;
        const Cover cover = m_Covers[i];
        if (cover.box && std::find(std::begin(boxes), std::end(boxes), cover.box) != std::end(boxes))
            continue;
        m_Covers.erase(m_Covers.begin() + i);
        SetCovering(cover, false);
    }
    for (Fade& fade : m_Fades)
        fade.isCovering = false;
    for (const Ref<SceneObject>& box : boxes) {
        if (!box || IsRelease()) continue;
        if (std::ranges::none_of(m_Covers, [&](const Cover& known) { return known.box == box; }))
            SetCovering(Cover(m_Covers.emplace_back(Cover{box, box->GetTag() == GameConsts::HallTag})), true);
        if (box && !IsRelease()) FadeAround(*box);
    }
}

void CoverDetectorComponent::SetCovering(const Cover& cover, bool isCovering) {
    if (cover.isHall) {
        if (const auto houses = Module<HouseEnterModule>()) houses->TriggerHouseHall(isCovering);
    } else if (cover.box) {
        if (const Ref<Transform> effect = SceneryOf(*cover.box)->Find("Effect"))
            effect->GetObject()->SetActive(!isCovering);
    }
}

void CoverDetectorComponent::FadeAround(SceneObject& box) {
    SceneryOf(box)->Walk([this](Transform& node) {
        if (!node.Owner()->IsActiveInHierarchy()) return false;
        for (Component* component : node.Owner()->Components()) {
            Renderer* renderer = ComponentAs<Renderer>(component);
            if (!renderer) continue;
            const auto known = std::ranges::find_if(
                m_Fades, [&](const Fade& fade) { return fade.renderer.Get() == renderer; });
            (known != m_Fades.end() ? *known : m_Fades.emplace_back(*renderer)).isCovering = true;
        }
        return true;
    });
}

void CoverDetectorComponent::OnTick(float deltaTime) {
    Check();
    for (Fade& fade : m_Fades) {
        fade.Step(deltaTime);
        if (fade.IsOver()) fade.Restore();
    }
    std::erase_if(m_Fades, [](const Fade& fade) { return fade.IsOver(); });
}

void CoverDetectorComponent::OnRelease() {
    for (const Fade& fade : std::exchange(m_Fades, {}))
        fade.Restore();
    for (const Cover& cover : std::exchange(m_Covers, {}))
        SetCovering(cover, false);
}

HALCYON_DESCRIBE(CoverDetectorComponent) {
    type.Constructor<GameEntity&>()
        .Constant("DetectLayer", kDetectLayers)
        .Method("Check", &CoverDetectorComponent::Check);
}

}  // namespace halcyon
