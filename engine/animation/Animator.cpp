/*
 * Plays the clips of a controller, one state at a time in each layer. Prepare makes the layers and
 * copies the parameters, Enter starts a state's clip, and each frame follows the transitions
 * before it advances the players. The controller is only read; current states, players and
 * parameter values belong to the animator.
 */
#include "engine/animation/Animator.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

// Does its work once, since later calls find the layers made. The parameters are copied so that
// SetFloat affects this animator alone.
void Animator::Prepare() {
    if (!m_Controller || !m_Layers.empty()) return;
    m_Layers.resize(m_Controller->layers.size());
    m_Parameters = m_Controller->parameters;
}

// Starts the first state of each layer that has none, so a state chosen by Play before this is
// kept.
void Animator::OnEnabled() {
    Prepare();
    for (std::size_t i = 0; i < m_Layers.size(); ++i)
        if (!m_Layers[i].state && !m_Controller->layers[i].states.empty())
            Enter(int(i), m_Controller->layers[i].states.front(), 0);
}

// The pointer leads into the controller's own list and holds only while that list stays unchanged.
void Animator::Enter(int layer, const AnimatorState& state, float start) {
    m_Layers[layer].state = &state;
    m_Layers[layer].player.Play(GetObject(), state.clip, start);
}

// A state's name takes precedence over the name of a clip. Without a controller, such a layer or a
// match it returns false and what plays goes on; naming the current state starts it again.
bool Animator::Play(const std::string& name, int layer, float start) {
    Prepare();
    if (layer < 0 || layer >= int(m_Layers.size())) return false;
    const std::vector<AnimatorState>& states = m_Controller->layers[layer].states;
    auto found = std::ranges::find(states, name, &AnimatorState::name);
    if (found == states.end())
        found = std::ranges::find_if(
            states, [&](const AnimatorState& s) { return s.clip && s.clip->GetName() == name; });
    if (found == states.end()) return false;
    Enter(layer, *found, start);
    return true;
}

// Without a state a layer neither follows transitions nor advances, until Play or OnEnabled gives
// it one.
void Animator::Stop() {
    for (Layer& layer : m_Layers) {
        layer.state = nullptr;
        layer.player.Stop();
    }
}

void Animator::Reset() {
    Stop();
    m_Speed = 1;
    if (m_Controller) m_Parameters = m_Controller->parameters;
}

void Animator::OnFrame() {
    for (std::size_t i = 0; i < m_Layers.size(); ++i) {
        // Done first, so a state entered now already advances in this frame.
        FollowTransitions(int(i));
        const AnimatorState* state = m_Layers[i].state;
        if (state)
            m_Layers[i].player.Advance(Clock::Step() * m_Speed * GetParameter(state->speedParameter, 1));
    }
}

// The first transition that fits wins, at most one for each layer and frame. An empty "from" fits
// every state; a parameter counts as true unless it is 0, and a missing one as false.
void Animator::FollowTransitions(int layer) {
    const AnimatorLayer& plan = m_Controller->layers[layer];
    const AnimatorState* state = m_Layers[layer].state;
    if (!state) return;
    for (const AnimatorTransition& transition : plan.transitions) {
        if (!transition.from.empty() && transition.from != state->name) continue;
        // Skipping the current state keeps a transition from any state from restarting its target
        // in each frame.
        if (transition.to == state->name || (GetParameter(transition.parameter, 0) != 0) != transition.value)
            continue;
        Play(transition.to, layer);
        return;
    }
}

// ---- Queries ----

std::string Animator::GetStateName(int layer) const {
    const bool plays = layer >= 0 && layer < int(m_Layers.size()) && m_Layers[layer].state;
    return plays ? m_Layers[layer].state->name : std::string();
}
Ptr<AnimationClip> Animator::GetClip(int layer) const {
    return layer >= 0 && layer < int(m_Layers.size()) ? m_Layers[layer].player.GetClip() : nullptr;
}
std::vector<Ptr<AnimationClip>> Animator::GetClips() const {
    std::vector<Ptr<AnimationClip>> clips;
    if (m_Controller)
        for (const AnimatorLayer& layer : m_Controller->layers)
            for (const AnimatorState& state : layer.states)
                if (state.clip) clips.push_back(state.clip);
    return clips;
}

bool Animator::HasParameter(const std::string& name) const {
    // Asks the controller, so it answers even before Prepare, when GetParameter still finds
    // nothing.
    return m_Controller && std::ranges::count(m_Controller->parameters, name, &AnimatorParameter::name) > 0;
}
float Animator::GetParameter(const std::string& name, float otherwise) const {
    auto found = std::ranges::find(m_Parameters, name, &AnimatorParameter::name);
    return found == m_Parameters.end() ? otherwise : found->value;
}
void Animator::SetFloat(const std::string& name, float value) {
    // Without this, a value set before the first use would be lost, as the copy is not made yet.
    // Unknown names are ignored.
    Prepare();
    auto found = std::ranges::find(m_Parameters, name, &AnimatorParameter::name);
    if (found != m_Parameters.end()) found->value = value;
}

HALCYON_DESCRIBE(AnimatorState) {
    type.Stored("name", &AnimatorState::name)
        .Stored("clip", &AnimatorState::clip)
        .Stored("speedParameter", &AnimatorState::speedParameter);
}
HALCYON_DESCRIBE(AnimatorTransition) {
    type.Stored("from", &AnimatorTransition::from)
        .Stored("to", &AnimatorTransition::to)
        .Stored("parameter", &AnimatorTransition::parameter)
        .Stored("value", &AnimatorTransition::value);
}
HALCYON_DESCRIBE(AnimatorLayer) {
    type.Stored("states", &AnimatorLayer::states).Stored("transitions", &AnimatorLayer::transitions);
}
HALCYON_DESCRIBE(AnimatorParameter) {
    type.Stored("name", &AnimatorParameter::name).Stored("value", &AnimatorParameter::value);
}
HALCYON_DESCRIBE(AnimatorController) {
    type.Stored("layers", &AnimatorController::layers).Stored("parameters", &AnimatorController::parameters);
}
HALCYON_DESCRIBE(Animator) {
    type.Stored("controller", &Animator::m_Controller)
        .Property("speed", &Animator::GetSpeed, &Animator::SetSpeed)
        .Method("Play", &Animator::Play, 0, 0.0f)
        .Method("Stop", &Animator::Stop)
        .Method("SetFloat", &Animator::SetFloat)
        .Method("SetBool", &Animator::SetBool);
}

}  // namespace halcyon
