#pragma once

#include <vector>

#include "engine/render/Renderer.h"
#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Observers.h"

namespace halcyon {

/// Keeps its entity in sight: scenery between the camera and it fades, and comes back when it has moved on.
///
/// A cover is a box on the layer TransparentCtrl. All below the box's parent fades, and the child "Effect" of
/// that parent is switched off; a box that is tagged as a hall opens the view into its house instead.
class CoverDetectorComponent final : public AbstractEntityComponent, public IMoveObserver {
    HALCYON_PART(CoverDetectorComponent, AbstractEntityComponent)
public:
    using Super::Super;

    void Check();  ///< whenever the entity moves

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

    void OnAdd() override;
    void OnMoving() override { Check(); }
    void OnSyncDisplayPos() override { Check(); }
    void OnTick(float deltaTime) override;
    void OnRelease() override;
    void FadeAround(SceneObject& box);
    static void SetCovering(const Cover& cover, bool isCovering);

    std::vector<Cover> m_Covers;
    std::vector<Fade> m_Fades;
};

}  // namespace halcyon
