/*
 * Builds a small scene for UI tests: an orthographic camera, a canvas bound to it, and helpers
 * that place boxes and graphics on that canvas. The constructor fits the screen and the camera to
 * each other, so that one world unit covers one pixel. The destructor clears the whole world, so
 * references into a stage should not be used after it.
 */
#pragma once

#include "engine/render/Camera.h"
#include "engine/render/FrameRenderer.h"
#include "engine/render/RecordingDevice.h"
#include "engine/render/Screen.h"
#include "engine/scene/World.h"
#include "engine/text/tests/TestFonts.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/FontSet.h"
#include "engine/ui/Graphic.h"

namespace halcyon {

/// An overlay canvas and its camera, whose world units are pixels from the lower left.
class UiStage {
public:
    explicit UiStage(int width = 100, int height = 100) {
        // Fonts are made only while there is no default set, so a later stage takes over the one
        // it finds.
        if (!FontSet::GetDefault()) FontSet::SetDefault(MakeFonts());
        camera = SceneObject::New("Camera")->AddComponent<Camera>();
        camera->SetOrthographic(true);
        // SetSize moves the camera, so the camera has to exist by now.
        SetSize(width, height);
        canvas = SceneObject::New("Canvas", RectTransform::StaticType())->AddComponent<Canvas>();
        canvas->SetCamera(camera);
    }
    ~UiStage() { World::Clear(); }

    void SetSize(int width, int height) {
        Screen::SetSize(width, height);
        // The orthographic size is half the visible height: for 100 pixels the view reaches 50
        // units up and down from a camera at height 50, which spans 0 to 100.
        camera->SetOrthographicSize(float(height) / 2);
        camera->GetTransform()->SetPosition({float(width) / 2, float(height) / 2});
    }

    static Ptr<FontSet> MakeFonts() {
        return Make<FontSet>(std::vector{
            Make<FontFile>(PackagedFont("truetype/noto/NotoSans-Regular.ttf")),
            Make<FontFile>(PackagedFont("opentype/noto/NotoSansCJK-Regular.ttc", 2)),
            Make<FontFile>(PackagedFont("truetype/noto/NotoSansThai-Regular.ttf")),
        });
    }

    /// A rectangle of UI units from the lower left of its parent; the canvas unless given.
    RectTransform& Box(Rect place, Transform* parent = nullptr) {
        const Ref<SceneObject> object = SceneObject::New("Box", RectTransform::StaticType());
        RectTransform& rect = *object->GetTransform()->AsRect();
        rect.SetParent(parent ? parent : canvas->GetTransform().Get(), false);
        // With anchors and pivot at zero, position and size are plain offsets from the parent's
        // lower left corner: a place at (10, 20) of size 30 by 40 ends at (40, 60).
        rect.SetAnchorMin({});
        rect.SetAnchorMax({});
        rect.SetPivot({});
        rect.SetAnchoredPosition(place.Min());
        rect.SetSizeDelta(place.Size());
        return rect;
    }
    template <class T>
    T& Add(Rect place, Transform* parent = nullptr) {
        return *Box(place, parent).GetObject()->AddComponent<T>();
    }
    /// A plain rectangle.
    Graphic& Add(Rect place, Color color, Transform* parent = nullptr) {
        Graphic& graphic = Add<Graphic>(place, parent);
        graphic.SetColor(color);
        return graphic;
    }

    Ref<Camera> camera;
    Ref<Canvas> canvas;
};

}  // namespace halcyon
