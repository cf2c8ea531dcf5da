#pragma once

#include "engine/render/Camera.h"
#include "engine/render/RenderPipeline.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

namespace halcyon {

/// A camera that sees x and y from -5 to 5. Leaves scene and pipeline as it found them.
struct WorldStage {
    WorldStage() { camera = AddCamera(); }
    ~WorldStage() {
        World::Clear();
        RenderPipeline::Use(nullptr);
        RenderPipeline::SetRenderScale(1);
        RenderPipeline::upscalesSharply = false;
    }

    template <class T>
    static Ref<T> Add(Vector3 place = {}) {
        const Ref<SceneObject> object = SceneObject::New("thing");
        object->GetTransform()->SetPosition(place);
        return object->AddComponent<T>();
    }
    static Ref<Camera> AddCamera() {
        const Ref<Camera> added = Add<Camera>({0, 0, -10});
        added->SetOrthographic(true);
        return added;
    }

    Ref<Camera> camera;
};

}  // namespace halcyon
