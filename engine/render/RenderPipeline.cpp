/*
 * Keeps the one pipeline in use and hands out its paths by index; a path queues its own passes
 * first, then those of its features. GetPath finds a path even without a pipeline. A feature is
 * created by the first path that reaches it, just before it adds passes.
 */
#include "engine/render/RenderPipeline.h"

#include <algorithm>
#include <utility>

#include "engine/core/Boundary.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/CameraDrawing.h"

namespace halcyon {

void RenderPath::AddOwnPasses(CameraDrawing& drawing) {
    drawing.EnqueueObjects();
}

void RenderPath::AddPasses(CameraDrawing& drawing) {
    AddOwnPasses(drawing);
    // Counts by index because a feature may add another to this path, which can move the list; the
    // new one still gets its turn in this call.
    for (std::size_t i = 0; i < m_Features.size(); ++i)
        if (const Ptr<RenderFeature> feature = m_Features[i].object)
            Guarded("a render feature", [&] {
                // The flag is set before Create runs, so a Create that throws is not tried again:
                // later calls go straight to AddPasses.
                if (!std::exchange(feature->m_IsCreated, true)) feature->Create();
                feature->AddPasses(drawing);
            });
}

static Ptr<RenderPipeline>& UsedPipeline() {
    static Ptr<RenderPipeline> pipeline;
    return pipeline;
}

void RenderPipeline::Use(Ptr<RenderPipeline> pipeline) {
    UsedPipeline() = std::move(pipeline);
}

Ptr<RenderPath> RenderPipeline::GetPath(int index) {
    // A negative index becomes a huge std::size_t and fails the size test, so with two paths both
    // -1 and 7 lead to path 0.
    if (const RenderPipeline* pipeline = UsedPipeline().Get())
        for (const auto i : {std::size_t(index), std::size_t(0)})
            if (i < pipeline->m_Paths.size() && pipeline->m_Paths[i].object)
                return pipeline->m_Paths[i].object;
    static const Ptr<RenderPath> plain = Make<RenderPath>(true);
    return plain;
}

void RenderPipeline::SetRenderScale(float scale) {
    // 3 becomes 2 and 0.1 becomes 0.25. NaN fails the comparison, so it becomes 0.25 too.
    s_RenderScale = scale > kLeastScale ? std::min(scale, kMostScale) : kLeastScale;
}

HALCYON_DESCRIBE(RenderPass) {}
HALCYON_DESCRIBE(RenderFeature) {}

HALCYON_DESCRIBE(RenderPath) {
    type.Stored("postProcessing", &RenderPath::m_HasPostProcessing)
        .Stored("features", &RenderPath::m_Features);
}

HALCYON_DESCRIBE(RenderPipeline) {
    type.Stored("paths", &RenderPipeline::m_Paths)
        .Property("renderScale", &RenderPipeline::GetRenderScale, &RenderPipeline::SetRenderScale)
        .Property("upscalesSharply", &RenderPipeline::upscalesSharply)
        .Property("batchesShaders", &RenderPipeline::batchesShaders)
        .Property("batchesDynamically", &RenderPipeline::batchesDynamically);
}

}  // namespace halcyon
