#pragma once

#include <vector>

#include "engine/asset/Embedded.h"
#include "engine/render/RenderPass.h"

namespace halcyon {

/// Adds passes to the cameras of a path. Content names it by its class, so the game brings its own.
class RenderFeature : public DataAsset {
    HALCYON_CLASS(RenderFeature, DataAsset)
protected:
    virtual void Create() {}                           ///< once, before its first camera
    virtual void AddPasses(CameraDrawing& drawing) {}  ///< for each camera, in each frame

private:
    friend class RenderPath;
    bool m_IsCreated = false;
};

/// One way to draw a camera: the objects that it sees, and the passes of its features.
class RenderPath : public DataAsset {
    HALCYON_CLASS(RenderPath, DataAsset)
public:
    explicit RenderPath(bool hasPostProcessing = false) : m_HasPostProcessing(hasPostProcessing) {}

    /// Whether the camera's volume counts.
    bool HasPostProcessing() const { return m_HasPostProcessing; }
    void AddFeature(Ptr<RenderFeature> feature) { m_Features.push_back({std::move(feature)}); }
    void AddPasses(CameraDrawing& drawing);

protected:
    /// One pass that draws all objects as they are, unless overridden.
    virtual void AddOwnPasses(CameraDrawing& drawing);

private:
    bool m_HasPostProcessing;
    std::vector<Embedded<RenderFeature>> m_Features;
};

/// The paths that cameras pick by their renderer index, and the settings that hold for them all.
class RenderPipeline : public DataAsset {
    HALCYON_CLASS(RenderPipeline, DataAsset)
public:
    static constexpr float kLeastScale = 0.25f, kMostScale = 2;

    /// Without one there is a single path, with post-processing.
    static void Use(Ptr<RenderPipeline> pipeline);
    static Ptr<RenderPath> GetPath(int index);  ///< an index without a path means 0
    void AddPath(Ptr<RenderPath> path) { m_Paths.push_back({std::move(path)}); }

    /// The share of the screen's pixels, along a side, that the world is drawn with. It spares cameras that
    /// draw over others, as the UI's does, and those with a target of their own.
    static float GetRenderScale() { return s_RenderScale; }
    static void SetRenderScale(float scale);
    /// Below a scale of 1: sharpens what it enlarges.
    static inline bool upscalesSharply = false;
    /// Only stored: whatever can be drawn together always is.
    static inline bool batchesShaders = true, batchesDynamically = true;

private:
    static inline float s_RenderScale = 1;
    std::vector<Embedded<RenderPath>> m_Paths;
};

}  // namespace halcyon
