/*
 * Records clears, mesh draws and copies as steps, each pointing to a contiguous range of m_Draws,
 * and replays them through the current renderer's batcher. Draws join the last step while target
 * and view stay the same. Materials are copied into reusable snapshots when a command is recorded,
 * so later changes to them have no effect. Running empties the list but keeps the snapshots for
 * the next use.
 */
#include "engine/render/CommandList.h"

#include <algorithm>

#include "engine/object/ClassBuilder.h"
#include "engine/render/FrameRenderer.h"

namespace halcyon {

// Shared by all plain copies without a snapshot, as the source comes in through the draw item's
// texture and not through the material.
static Material& PlainCopy() {
    static const Ptr<Material> material = Make<Material>(Make<Shader>(R"(
texture _MainTex black
pass Copy
fullscreen
in vec2 uv;
out vec4 color;
void main() { color = texture(_MainTex, uv); }
)"));
    return *material;
}

Ptr<CommandList> CommandList::Take(std::string_view name) {
    static std::vector<Ptr<CommandList>> pool;
    // A count of 1 means that only the pool holds the list. It may still contain commands its last
    // holder never ran, hence the Clear.
    auto idle = std::ranges::find_if(pool, [](const auto& list) { return list->GetHolderCount() == 1; });
    if (idle == pool.end()) idle = pool.insert(idle, Make<CommandList>());
    (*idle)->Clear();
    (*idle)->m_Name = name;
    return *idle;
}

// ---- Writing down ----

void CommandList::SetTarget(Ptr<RenderTexture> target) {
    m_Target = std::move(target);
    // Changing the target also forgets the view, so SetViewProjection has to follow SetTarget.
    m_ViewProjection = {};
}

void CommandList::SetViewProjection(const Matrix4& view, const Matrix4& projection) {
    m_ViewProjection = projection * view;
}

// Draws recorded next start at firstDraw. The reference is good only until another step is added.
CommandList::Step& CommandList::EmptyStep() {
    return m_Steps.emplace_back(Step{.target = m_Target,
                                     .view = {.viewProjection = m_ViewProjection, .keepsOrder = true},
                                     .firstDraw = m_Draws.size()});
}

/// The last one, if it has the present target and view.
CommandList::Step& CommandList::StepForDraws() {
    if (m_Steps.empty()) return EmptyStep();
    Step& last = m_Steps.back();
    return !last.isCopy && last.target == m_Target && last.view.viewProjection == m_ViewProjection
               ? last
               : EmptyStep();
}

void CommandList::ClearTarget(bool depth, bool color, Color background) {
    // Always opens a new step, as a clear belongs to the start of one. Draws that follow with the
    // same target and view join it.
    EmptyStep().view.pass = {.clearsColor = color, .clearsDepth = depth, .color = background};
}

Material* CommandList::Snapshot(const Material& material) {
    // The first m_UsedSnapshots entries are taken. Growing the vector moves only the Ptrs, so the
    // raw pointers in m_Draws stay good.
    if (m_UsedSnapshots == m_Snapshots.size()) m_Snapshots.push_back(Make<Material>());
    Material* snapshot = m_Snapshots[m_UsedSnapshots++].Get();
    snapshot->CopyFrom(material);
    return snapshot;
}

void CommandList::DrawMesh(Ptr<Mesh> mesh, const Matrix4& toWorld, Ptr<Material> material, int subMesh) {
    if (!mesh || !material) return;
    // The step comes first: a new one takes the size of m_Draws as its start and would miss a draw
    // already added.
    ++StepForDraws().drawCount;
    m_Draws.push_back({std::move(mesh), subMesh, toWorld, Snapshot(*material)});
}

void CommandList::Copy(Ptr<Texture> source, Ptr<RenderTexture> target, Ptr<Material> material, int pass) {
    m_Steps.push_back({.target = std::move(target),
                       .view = {.keepsOrder = true, .shaderPass = material ? pass : 0},
                       .firstDraw = m_Draws.size(),
                       .drawCount = 1,
                       .isCopy = true,
                       .source = std::move(source)});
    m_Draws.push_back({Mesh::Quad(), 0, Matrix4::Compose({}, {}, {2, 2, 1}),
                       material ? Snapshot(*material) : &PlainCopy()});
}

// ---- Running ----

void CommandList::Run() {
    try {
        if (FrameRenderer* renderer = FrameRenderer::Current())
            for (const Step& step : m_Steps)
                Run(step, renderer->GetBatcher());
    } catch (...) {
        // A failed run also leaves the list empty, so its commands are not repeated by the next
        // one. Without a current renderer they are dropped undrawn.
        Clear();
        throw;
    }
    Clear();
}

void CommandList::Run(const Step& step, Batcher& batcher) {
    GpuDevice& device = batcher.GetDevice();
    View view = step.view;
    RenderTexture::Aim(view.pass, step.target.Get(), device);

    // Shaders can read neither the screen nor what they write.
    Ptr<RenderTexture> between;
    // No source means the screen. In both cases the picture is first copied into a temporary of
    // the same size, which then stands in as the texture.
    if (step.isCopy && (!step.source || step.source == step.target)) {
        // If source and target are the same object, the target's pointer serves, since it has the
        // RenderTexture type needed here.
        RenderTexture* source = step.source ? step.target.Get() : nullptr;
        PassInfo from;
        RenderTexture::Aim(from, source, device);
        between = RenderTexture::TakeTemporary(
            {from.width, from.height, 0, source ? source->GetInfo().format : TexelFormat::Rgba8});
        device.CopyTarget(from.target, between->PrepareTarget(device), from.width, from.height);
    }

    m_List.Clear();
    // Mesh draws have no source in their step, so their item's texture is null and the material's
    // own picture counts.
    for (const Draw& draw : std::span(m_Draws).subspan(step.firstDraw, step.drawCount))
        if (draw.mesh)
            m_List.Add({.mesh = draw.mesh.Get(),
                        .subMesh = draw.subMesh,
                        .toWorld = draw.toWorld,
                        .material = draw.material,
                        .texture = between ? between.Get() : step.source.Get()});
    batcher.Draw(m_List, view);
    RenderTexture::GiveBack(between);
}

void CommandList::Clear() {
    SetTarget(nullptr);
    m_Steps.clear();
    m_Draws.clear();
    static const Ptr<Material> blank = Make<Material>();
    for (; m_UsedSnapshots > 0; --m_UsedSnapshots)
        m_Snapshots[m_UsedSnapshots - 1]->CopyFrom(*blank);  // lets go of shader and textures
}

HALCYON_DESCRIBE(CommandList) {}

}  // namespace halcyon
