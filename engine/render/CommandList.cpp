#include "engine/render/CommandList.h"

#include "engine/object/ClassBuilder.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"

namespace halcyon {

void CommandList::SetTarget(Ptr<RenderTexture> target) {
    Step& step = m_Steps.emplace_back();
    step.view.keepsOrder = true;
    step.view.pass.width = target ? target->GetWidth() : Screen::Width();
    step.view.pass.height = target ? target->GetHeight() : Screen::Height();
    step.target = std::move(target);
}

/// Its view and target are those of the step before; what that one has drawn stays.
CommandList::Step& CommandList::StepForNewDraws() {
    if (m_Steps.empty()) SetTarget(nullptr);
    if (m_Steps.back().draws.Items().empty()) return m_Steps.back();
    Step step{.target = m_Steps.back().target, .view = m_Steps.back().view};
    step.view.pass.clearsColor = step.view.pass.clearsDepth = false;
    return m_Steps.emplace_back(std::move(step));
}

void CommandList::ClearTarget(bool depth, bool color, Color background) {
    PassInfo& pass = StepForNewDraws().view.pass;
    pass.clearsDepth |= depth;
    pass.clearsColor |= color;
    if (color) pass.color = background;
}

void CommandList::SetViewProjection(const Matrix4& view, const Matrix4& projection) {
    StepForNewDraws().view.viewProjection = projection * view;
}

void CommandList::DrawMesh(Ptr<Mesh> mesh, const Matrix4& toWorld, Ptr<Material> material, int subMesh) {
    if (!mesh || !material) return;
    if (m_Steps.empty()) SetTarget(nullptr);
    Step& step = m_Steps.back();
    step.materials.push_back(Make<Material>(material.Get()));
    step.draws.Add({.mesh = mesh.Get(),
                    .subMesh = subMesh,
                    .toWorld = toWorld,
                    .material = step.materials.back().Get()});
    step.meshes.push_back(std::move(mesh));
}

void CommandList::Run() {
    if (Renderer* renderer = Renderer::Current())
        for (Step& step : m_Steps) {
            if (step.target)
                step.view.pass.target = step.target->PrepareTarget(renderer->GetBatcher().GetDevice());
            renderer->GetBatcher().Draw(step.draws, step.view);
        }
    Clear();
}

HALCYON_DESCRIBE(CommandList) {}

}  // namespace halcyon
