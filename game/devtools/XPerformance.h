#pragma once

#include <string>

#include "engine/platform/MemoryUse.h"
#include "engine/scene/Component.h"

namespace halcyon {

/// The debug overlay: frame rate, memory, entities and dynamic tables, and a row of buttons for game masters.
/// Buttons and the source of the scripts' memory belong to the run, not to an overlay.
class XPerformance final : public Component {
    HALCYON_CLASS(XPerformance, Component)
public:
    /// At any time. The first action of a name stays.
    static void AddGmButton(std::string name, Callback<void()> action);
    static void SetGetLuaMemFunc(Callback<double()> kilobytes);

    void CloseDebug() { DestroyNow(); }
    /// Within a pass of the debug GUI.
    void CreationButton(float x, float y, float width, float height, const std::string& name,
                        const Callback<void()>& action);

protected:
    void OnCreated() override { s_Instance = this; }
    void OnFirstFrame() override;
    void OnGui() override;

private:
    Routine Sample();
    std::string DescribeMemory() const;
    void DrawButtons(Rect firstSlot);

    static inline Ref<XPerformance> s_Instance;

    int m_Fps = 0;
    MemoryUse m_Memory;
    bool m_IsExpanded = false;
};

}  // namespace halcyon
