#include "game/devtools/XPerformance.h"

#include <algorithm>
#include <deque>

#include "config/dynamic/FacadeDTable.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/gui/Gui.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Screen.h"
#include "engine/scene/Routine.h"
#include "game/play/world/EntityModule.h"

namespace halcyon {
namespace {

struct GmButton {
    std::string name;
    Callback<void()> action;
};

struct Registered {
    std::deque<GmButton> buttons;  // they stay in place when an action adds one
    Callback<double()> luaKilobytes;
};
Registered& OfRun() {
    static Registered& registered = *new Registered;
    return registered;
}

std::string Mebibytes(double bytes) {
    return Text::Fixed(bytes / (1024 * 1024), 1);
}

}  // namespace

void XPerformance::AddGmButton(std::string name, Callback<void()> action) {
    std::deque<GmButton>& buttons = OfRun().buttons;
    if (std::ranges::find(buttons, name, &GmButton::name) == buttons.end())
        buttons.push_back({std::move(name), std::move(action)});
}

void XPerformance::SetGetLuaMemFunc(Callback<double()> kilobytes) {
    OfRun().luaKilobytes = std::move(kilobytes);
}

void XPerformance::CreationButton(float x, float y, float width, float height, const std::string& name,
                                  const Callback<void()>& action) {
    if (Gui::Button({x, y, width, height}, name) && action) action();
}

void XPerformance::OnFirstFrame() {
    StartRoutine(Sample());
    AddGmButton("close", [] {
        if (s_Instance) s_Instance->CloseDebug();
    });
}

Routine XPerformance::Sample() {
    while (true) {
        m_Memory = MemoryUse::Read();
        const double since = Clock::RealTime();
        const std::int64_t firstFrame = Clock::FrameNumber();
        co_await Wait::RealSeconds(1);
        m_Fps = int(double(Clock::FrameNumber() - firstFrame) / (Clock::RealTime() - since));
    }
}

std::string XPerformance::DescribeMemory() const {
    const Callback<double()> lua = OfRun().luaKilobytes;
    return Format("total: {0}/{1} heap:{2}/{3} lua:{4}", Mebibytes(double(m_Memory.resident)),
                  Mebibytes(double(m_Memory.peakResident)), Mebibytes(double(m_Memory.heapInUse)),
                  Mebibytes(double(m_Memory.heapSize)), Mebibytes(lua ? lua() * 1024 : 0));
}

void XPerformance::OnGui() {
    const auto width = float(Screen::Width()), height = float(Screen::Height());
    const int zoom = std::max(int(height / 1080 + 0.5f), 1);
    const GuiStyle style{.fontSize = 18 * zoom, .color = {0, 1, 0, 1}};
    const Vector2 button{150 * height / 1080, 60 * width / 1920};

    float y = height - 160 - button.x;
    const auto line = [&](const std::string& text, int advance) {
        Gui::Label({0, y, 300, 20}, text, style);
        y += float(advance);
    };
    line(Format("FPS: {0}", m_Fps), 20 * zoom);
    line(DescribeMemory(), 20);
    if (const Ptr<EntityModule> entities = Module<EntityModule>())
        line(Format("entityCount:{0}", entities->GetEntityList().size()), 20);
    line(Format("Table: {0}", FacadeDTable::GetTableCount()), 50);
    DrawButtons({0, y, button.x, button.y});
}

void XPerformance::DrawButtons(Rect firstSlot) {
    const auto [x, y, width, height] = firstSlot;
    const std::deque<GmButton>& buttons = OfRun().buttons;
    for (std::size_t i = 0; m_IsExpanded && i < buttons.size(); ++i)
        CreationButton(x + width * float(i + 1), y, width, height, buttons[i].name, buttons[i].action);
    if (Gui::Button(firstSlot, m_IsExpanded ? "收缩" : "展开")) m_IsExpanded = !m_IsExpanded;
}

HALCYON_DESCRIBE(XPerformance) {
    using Self = XPerformance;
    type.Method("AddGmButton", &Self::AddGmButton)
        .Method("SetGetLuaMemFunc", &Self::SetGetLuaMemFunc)
        .Method("CloseDebug", &Self::CloseDebug)
        .Method("CreationButton", &Self::CreationButton)
        .ReadOnly("instance", &Self::s_Instance)
        .ReadOnly("mFps", &Self::m_Fps)
        .Property("isShow", &Self::m_IsExpanded);
}

}  // namespace halcyon
