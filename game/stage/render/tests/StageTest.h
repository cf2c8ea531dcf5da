#pragma once

#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/asset/tests/TestContent.h"
#include "engine/core/tests/LogRecorder.h"
#include "engine/render/FrameRenderer.h"
#include "engine/render/RecordingDevice.h"
#include "engine/render/Screen.h"
#include "engine/render/tests/WorldStage.h"
#include "engine/scene/ObjectTemplate.h"
#include "tools/pack/Pieces.h"

namespace halcyon::test {

/// A camera whose frames are recorded, on a screen of 640 × 360.
class StageTest : public ContentTest {
protected:
    StageTest() { Screen::SetSize(640, 360); }

    /// The device remembers the last one.
    void Frames(int count = 1, double seconds = 0.125) {
        for (int i = 0; i < count; ++i) {
            device.Forget();
            FrameLoop::RunFrame(seconds, &renderer);
        }
    }
    /// A template's text becomes an object.
    static Ref<SceneObject> Build(const std::string& text) {
        static int count = 0;
        const std::string path = "Thing" + std::to_string(++count) + ".prefab";
        OpenTestFiles({{path, Pieces().Expand(Json::Parse(text)).Write()}});
        return Assets::Load<ObjectTemplate>(path)->Instantiate();
    }

    RecordingDevice device;
    FrameRenderer renderer{device};
    WorldStage stage;
};

}  // namespace halcyon::test
