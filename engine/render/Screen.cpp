/*
 * Remembers the size of the screen, 1920 by 1080 until SetSize is called, and reads its texels
 * back from the graphics device.
 */
#include "engine/render/Screen.h"

#include "engine/core/Error.h"
#include "engine/render/GpuDevice.h"

namespace halcyon::Screen {

static int s_Width = 1920, s_Height = 1080;

int Width() {
    return s_Width;
}

int Height() {
    return s_Height;
}

void SetSize(int width, int height) {
    s_Width = width;
    s_Height = height;
}

Picture Capture() {
    GpuDevice* device = GpuDevice::Current();
    if (!device) throw Error("there is no screen to read");
    Picture picture = device->Read(GpuTarget::Screen, {0, 0, s_Width, s_Height});
    // Drawing may leave any alpha behind, which would make parts of the picture see-through.
    for (Color32& texel : picture.texels)
        texel.a = 255;
    return picture;
}

}  // namespace halcyon::Screen
