#pragma once

#include <gtest/gtest.h>

#include "engine/core/Error.h"
#include "engine/render/FrameRenderer.h"
#include "engine/render/Screen.h"
#include "engine/window/Window.h"

namespace halcyon {

/// Draws off screen with the real driver. It fails where there is none.
class GlTest : public testing::Test {
protected:
    static constexpr int kSide = 64;

    void SetUp() override {
        m_Window = Window::Open({.title = "test", .width = kSide, .height = kSide, .offscreen = true});
        Screen::SetSize(kSide, kSide);
        m_Device = MakeGlDevice();
        m_Renderer = std::make_unique<FrameRenderer>(*m_Device);
    }

    /// What the screen shows.
    Picture Shot() { return Screen::Capture(); }

    std::unique_ptr<Window> m_Window;
    std::unique_ptr<GpuDevice> m_Device;
    std::unique_ptr<FrameRenderer> m_Renderer;
};

}  // namespace halcyon
