#pragma once

#include <gtest/gtest.h>

#include "engine/core/Error.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/window/Window.h"

namespace halcyon {

/// Draws off screen with the real driver. Skipped only where there is none.
class GlTest : public testing::Test {
protected:
    static constexpr int Side = 64;

    void SetUp() override {
        try {
            m_Window = Window::Open({.title = "test", .width = Side, .height = Side, .offscreen = true});
        } catch (const Error& error) {
            GTEST_SKIP() << error.Message();
        }
        Screen::SetSize(Side, Side);
        m_Device = MakeGlDevice();
        m_Renderer = std::make_unique<Renderer>(*m_Device);
    }

    /// What the screen shows.
    Picture Shot() { return Screen::Capture(); }

    std::unique_ptr<Window> m_Window;
    std::unique_ptr<GpuDevice> m_Device;
    std::unique_ptr<Renderer> m_Renderer;
};

}  // namespace halcyon
