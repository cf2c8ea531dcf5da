#pragma once

#include <string>

#include "engine/object/Callback.h"
#include "engine/object/Type.h"

namespace halcyon {

class GraphNodeObject;
class GraphNodeRuntime;

/// The one runtime that plays the timelines of stories.
class GraphFacade {
    HALCYON_PLAIN(GraphFacade)

    static void Init() { GetTimelineGraph(); }
    static void Tick();  ///< an error is logged, and the frame goes on

    /// Nothing happens where the path leads to no graph.
    static void playTimeline(const std::string& path, Callback<void()> onComplete);
    static void playTimeline(GraphNodeObject& graph, Callback<void()> onComplete);
    static void stopTimeline();
    static void RegistTimelineNode(const std::string& kind, const Type* nodeClass);

    static GraphNodeRuntime* GetTimelineGraph();
};

}  // namespace halcyon
