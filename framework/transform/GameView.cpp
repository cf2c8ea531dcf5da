/*
 * Finds the UI canvas and the world camera by object name on first request and keeps them in two
 * statics for later calls. A search that finds nothing is repeated at the next call, because just
 * a filled static ends it.
 */
#include "framework/transform/GameView.h"

#include "engine/render/Camera.h"

namespace halcyon {

static Ref<Canvas> s_Canvas;
static Ref<Camera> s_WorldCamera;

Ref<Canvas> GameView::GetCanvas() {
    if (!s_Canvas)
        if (Ref<SceneObject> root = SceneObject::Find("UIRoot")) s_Canvas = root->GetComponent<Canvas>();
    return s_Canvas;
}
void GameView::SetCanvas(Ref<Canvas> canvas) {
    s_Canvas = canvas;
}
Vector2 GameView::GetSize() {
    const Ref<Canvas> canvas = GetCanvas();
    return canvas ? canvas->GetSize() : Vector2{1920, 1080};
}

Ref<Camera> GameView::GetWorldCamera() {
    if (!s_WorldCamera)
        if (Ref<SceneObject> camera = SceneObject::Find("Main/UniqueCamera"))
            s_WorldCamera = camera->GetComponent<Camera>();
    return s_WorldCamera;
}

}  // namespace halcyon
