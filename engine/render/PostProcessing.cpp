/*
 * Takes a camera's picture through up to three full-screen passes: blur, edge smoothing and the
 * copy to the target. BlurOf makes a blur vector from the camera's motion and its volume; Apply
 * decides which passes are needed, records them in one command list and runs it at the end. The
 * material is made when first needed and then kept.
 */
#include "engine/render/PostProcessing.h"

#include <algorithm>

#include "engine/render/Camera.h"
#include "engine/render/RenderPipeline.h"
#include "engine/render/Screen.h"
#include "engine/render/Volume.h"

namespace halcyon {
namespace {

// Given to Copy as pass numbers, so the order must be that of the passes in kEffects.
enum Effect { Blur, Smooth, Sharpen };  // the passes below

// Blur takes nine samples from -0.5 to 0.5 of _Motion, so the smear is centred on the pixel. The
// loop in Sharpen visits the neighbours at (-1, 0), (1, 0), (0, -1) and (0, 1).
constexpr std::string_view kEffects = R"(
texture _MainTex black
vector _Motion 0 0 0 0

pass Blur
fullscreen
in vec2 uv;
out vec4 color;
void main() {
    color = vec4(0.0);
    for (int i = 0; i < 9; ++i) color += texture(_MainTex, uv + _Motion.xy * (float(i) / 8.0 - 0.5)) / 9.0;
}

pass Smooth
fullscreen
in vec2 uv;
out vec4 color;
vec2 texel;
vec4 At(vec2 offset) { return textureLod(_MainTex, uv + offset * texel, 0.0); }
float Brightness(float x, float y) { return dot(At(vec2(x, y)).rgb, vec3(0.299, 0.587, 0.114)); }
// Finds the direction of the edge from the four corners and averages along it.
void main() {
    texel = 1.0 / vec2(textureSize(_MainTex, 0));
    float a = Brightness(-0.5, -0.5), b = Brightness(0.5, -0.5), c = Brightness(-0.5, 0.5), d = Brightness(0.5, 0.5);
    vec2 along = vec2(a + b - c - d, b + d - a - c);
    color = At(vec2(0.0));
    if (length(along) < 0.06) return;
    along = normalize(along);
    color = (At(along * -1.5) + At(along * -0.5) + At(along * 0.5) + At(along * 1.5)) / 4.0;
}

pass Sharpen
fullscreen
in vec2 uv;
out vec4 color;
// Moves away from the neighbours' mean, but never beyond any of them: that would draw rims.
void main() {
    vec2 texel = 1.0 / vec2(textureSize(_MainTex, 0));
    vec4 middle = texture(_MainTex, uv), mean = vec4(0.0), least = middle, most = middle;
    for (int i = 0; i < 4; ++i) {
        vec4 near = texture(_MainTex, uv + texel * (i < 2 ? vec2(2 * i - 1, 0) : vec2(0, 2 * i - 5)));
        mean += near / 4.0;
        least = min(least, near);
        most = max(most, near);
    }
    color = clamp(middle + (middle - mean) * 1.2, least, most);
}
)";

constexpr float kLongestBlur = 0.05f;  // of the view: a jump of the camera does not smear it all

Vector2 BlurOf(Camera& camera, bool usesVolume) {
    // Taken ahead of the checks, so this call happens even when no blur follows.
    const Vector2 motion = camera.TakeMotion();
    const Ref<Volume> volume = usesVolume ? camera.GetComponent<Volume>() : nullptr;
    const Ptr<MotionBlur> blur = volume && volume->IsEnabled() ? volume->Find<MotionBlur>() : nullptr;
    if (!blur || !blur->intensity.isOverridden) return {};
    // A motion of 0.2 at intensity 0.5 would be 0.1 and is cut to 0.05.
    return MoveToward(Vector2(), motion * Clamp01(blur->intensity.value), kLongestBlur);
}

}  // namespace

void PostProcessing::Apply(Camera& camera, bool usesVolume, Ptr<RenderTexture> picture,
                           const Ptr<RenderTexture>& target) {
    const Vector2 blur = BlurOf(camera, usesVolume);
    // A camera whose mask is empty gets no effects, but its picture is still copied to a different
    // target.
    const bool isResized = picture != target, showsAnything = camera.GetCullingMask() != 0;
    // The blur is a share of the view; times the size it is in pixels. On a width of 1920, 0.0005
    // gives 0.96, less than a pixel, and is skipped.
    const bool blurs = showsAnything && (blur * camera.GetTargetSize()).Length() >= 1;
    const bool smooths = showsAnything && camera.SmoothsEdges();
    if (!blurs && !smooths && !isResized) return;

    if (!m_Material) m_Material = Make<Material>(Make<Shader>(kEffects));
    static const int motion = PropertyId("_Motion");
    m_Material->SetVector(motion, {blur.x, blur.y, 0, 0});
    // Blur and smoothing write back into the picture, so each later step starts from the result of
    // the one before.
    if (blurs) m_Commands.Copy(picture, picture, m_Material, Blur);
    if (smooths) m_Commands.Copy(picture, picture, m_Material, Smooth);
    if (isResized) {
        // Sharpens only a picture narrower than the screen; with no material it is a plain copy.
        const bool sharpens = RenderPipeline::upscalesSharply && picture->GetWidth() < Screen::Width();
        m_Commands.Copy(picture, target, sharpens ? m_Material : nullptr, Sharpen);
    }
    m_Commands.Run();
}

}  // namespace halcyon
