/*
 * Simulates and draws a system of flat particles. Each step first moves and ages the living ones
 * and drops those whose life is over, then runs the emission clock, which may pass through several
 * cycles and emits bursts as well as a steady rate. Particles are kept in the system's own space,
 * with age running from 0 to 1. For drawing, each becomes a quad whose size and colour come from a
 * look sampled in advance, and GetToWorld places them all.
 */
#include "engine/particles/ParticleSystem.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/core/Seconds.h"
#include "engine/object/ClassBuilder.h"
#include "engine/scene/Transform.h"

namespace halcyon {
namespace {

constexpr float kRadians = std::numbers::pi_v<float> / 180;
// Keeps the division by a life finite and makes every cycle use up some time.
constexpr float kShortest = 0.01f;  // seconds, of a cycle and of a life

/// Not from the game's source: what is only seen must not change what the game draws next.
float Pick(Vector2 range) {
    // One generator with a fixed seed serves all systems, and equal ends of a range draw no number
    // from it.
    static Random random(1);
    return range.x == range.y ? range.x : random.Float(range.x, range.y);
}

Vector2 Heading(float radians) {
    return {std::cos(radians), std::sin(radians)};
}

}  // namespace

// ---- Life cycle ----

void ParticleSystem::OnEnabled() {
    Renderer::OnEnabled();
    if (playsWhenEnabled) Play();
}

void ParticleSystem::OnDisabled() {
    Renderer::OnDisabled();
    Stop();
    Clear();
}

void ParticleSystem::OnFrame() {
    if (IsPlaying()) Simulate(float(Clock::Step()));
}

void ParticleSystem::Play() {
    if (m_IsEmitting) return;
    m_IsEmitting = true;
    // The delay is a negative start: with a delay of 0.5 the clock runs from -0.5, and the rate
    // emits nothing until it passes 0.
    m_Time = -float(SoundSeconds(delay));
    m_Owed = 0;
}

// ---- Simulation ----

void ParticleSystem::Simulate(float seconds) {
    seconds = float(SoundSeconds(seconds));
    // Moving comes first because Emit already places new particles where they should be at the end
    // of the step; the other order would advance them twice.
    Move(seconds);
    RunCycles(seconds);
}

void ParticleSystem::Move(float seconds) {
    Vector3 leftBehind;
    if (leavesTrail && GetTransform()) {
        const Vector3 place = GetTransform()->GetPosition();
        // The system's own movement, reversed and turned into its space. If it moved by 2 along x,
        // unturned and unscaled, the particles shift by -2 and so stay put in the world.
        if (place != m_LastPlace) leftBehind = GetToWorld().Inverse().Direction(m_LastPlace - place);
        m_LastPlace = place;
    }
    // Exponential decay gives the same drag for one long step as for several short ones that add
    // up to it.
    const float kept = drag > 0 ? std::exp(-drag * seconds) : 1;
    const Vector2 gained = acceleration * seconds;
    for (Particle& particle : m_Particles) {
        particle.age += particle.ageing * seconds;
        particle.velocity = particle.velocity * kept + gained;
        particle.position += Vector3(particle.velocity * seconds) + leftBehind;
        if (particle.spin == 0) continue;
        const Vector2 turn = Heading(particle.spin * seconds), x = particle.facing;
        // Turns the facing by the angle of this step, as a product of two unit vectors, so its
        // length stays 1.
        particle.facing = {x.x * turn.x - x.y * turn.y, x.x * turn.y + x.y * turn.x};
    }
    // Written as a negation so that an age that is not a number goes too. ParticleLook::At relies
    // on ages below 1.
    std::erase_if(m_Particles, [](const Particle& particle) { return !(particle.age < 1); });
}

void ParticleSystem::RunCycles(float seconds) {
    const float cycle = std::max(kShortest, duration);
    // Each turn covers the rest of one cycle. With a cycle of 1, the clock at 0.75 and 0.5 seconds
    // to spend, the first turn takes 0.25 and the second runs from 0 to 0.25. Time left after
    // kMostCatchUps turns is dropped.
    for (int turn = 0; m_IsEmitting && seconds > 0 && turn < kMostCatchUps; ++turn) {
        const bool endsCycle = m_Time + seconds >= cycle;
        const float from = m_Time, to = endsCycle ? cycle : m_Time + seconds;
        // The end of the span is excluded, so a burst on the border of two steps fires once. One
        // set at or after the end of the cycle does not fire.
        for (const ParticleBurst& burst : bursts)
            if (from <= burst.time && burst.time < to) Emit(float(burst.count), 0);

        const float emitting = std::max(0.0f, to - std::max(0.0f, from));
        // The fraction is carried over. At a rate of 10 and 60 frames a second each frame owes
        // about 0.17, so a particle appears roughly every sixth frame.
        const float due = m_Owed + std::min(std::max(0.0f, rate), 1e6f) * emitting;
        m_Owed = due - std::floor(due);
        Emit(std::floor(due), emitting);

        seconds = endsCycle ? seconds - (to - from) : 0;
        m_Time = endsCycle ? 0 : to;
        if (endsCycle && !looping) m_IsEmitting = false;
    }
}

/// Those of a rate are spread over the time that has passed, so that a slow frame makes no clumps.
void ParticleSystem::Emit(float count, float overSeconds) {
    // Room can be negative after mostParticles was lowered; made is then negative too and the loop
    // does not run.
    const int room = std::clamp(mostParticles, 0, int(DrawItem::kMostQuads)) - GetParticleCount();
    // The smaller number is chosen before the conversion, so a huge count cannot overflow an int.
    // What finds no room is not made up for later.
    const int made = int(std::min(count, float(room)));
    for (int i = 0; i < made; ++i) {
        // Four particles over 0.1 seconds have lived 0, 0.025, 0.05 and 0.075 seconds, and start
        // as far along their path.
        const float lived = overSeconds * float(i) / float(made);
        const Vector2 heading = Heading(Pick(direction) * kRadians);
        Particle particle;
        particle.ageing = 1 / std::max(kShortest, Pick(life));
        particle.age = lived * particle.ageing;
        particle.velocity = heading * Pick(speed);
        particle.position = heading * Pick(distance) + particle.velocity * lived;
        for (float Vector3::*axis : {&Vector3::x, &Vector3::y, &Vector3::z})
            particle.position.*axis += Pick({-(box.*axis) / 2, box.*axis / 2});
        particle.size = startSize * Pick(sizeFactor);
        particle.facing = stretched ? heading : Heading(Pick(rotation) * kRadians);
        particle.spin = Pick(spin) * kRadians;
        // A life shorter than the time already lived is over before it is first drawn.
        if (particle.age < 1) m_Particles.push_back(particle);
    }
}

// ---- Drawing ----

void ParticleSystem::SetColor(Color color) {
    m_Color = color;
    // The tint is multiplied into the samples, so a new colour means sampling again.
    m_Look.Sample(m_Sizes, m_Colors, m_Color);
}

const ParticleLook& ParticleSystem::GetLook() {
    if (!m_Look.IsSampled()) SetColor(m_Color);
    return m_Look;
}

void ParticleSystem::ScaleAllWithHierarchy(Ref<SceneObject> root, bool withHierarchy) {
    for (const Ref<ParticleSystem>& system : root->GetComponentsInChildren<ParticleSystem>())
        system->scalesWithHierarchy = withHierarchy;
}

// Without scalesWithHierarchy only the system's own scale counts, while position and rotation
// still follow the parents.
Matrix4 ParticleSystem::GetToWorld() const {
    const Transform& transform = OwnTransform();
    if (scalesWithHierarchy) return transform.GetLocalToWorld();
    return Matrix4::Compose(transform.GetPosition(), transform.GetRotation(), transform.GetLocalScale());
}

Bounds ParticleSystem::GetBounds() {
    if (m_Particles.empty()) return {};
    Bounds bounds;
    float largest = 0, fastest = 0;
    for (const Particle& particle : m_Particles) {
        bounds.Add(particle.position);
        largest = std::max(largest, std::abs(particle.size));
        fastest = std::max(fastest, particle.velocity.SquaredLength());
    }
    // Uses the full size although a quad reaches only half of it each way, which also covers the
    // corners of a turned quad.
    float reach = largest * GetLook().GetLargestSize();
    // Stretching adds at least the length that BuildQuads gives the fastest particle. fastest is a
    // square, so the root is taken just once.
    if (stretched) reach += reach * std::abs(lengthScale) + std::sqrt(fastest) * std::abs(velocityScale);
    return Bounds{bounds.min - Vector3(reach, reach), bounds.max + Vector3(reach, reach)}.Transformed(
        GetToWorld());
}

void ParticleSystem::BuildQuads() {
    const ParticleLook& look = GetLook();
    const Rect uv = sprite ? sprite->GetOuterUv() : Rect{0, 0, 1, 1};
    m_Vertices.resize(m_Particles.size() * 4);
    Vertex* vertex = m_Vertices.data();
    for (const Particle& particle : m_Particles) {
        const auto [factor, color] = look.At(particle.age);
        const float half = particle.size * factor / 2;
        Vector2 facing = particle.facing;
        float halfLength = half;
        if (stretched) {
            const float pace = std::sqrt(particle.velocity.SquaredLength());
            // A particle at rest has no direction to divide out and keeps the facing it has.
            if (pace > 0) facing = particle.velocity / pace;
            halfLength = half * lengthScale + pace * velocityScale / 2;
        }
        // across is the facing turned by a quarter. Facing (1, 0) with both halves 1 gives the
        // corners (-1, -1), (-1, 1), (1, 1) and (1, -1), in step with the uv corners.
        const Vector3 along = facing * halfLength, across(-facing.y * half, facing.x * half);
        *vertex++ = {particle.position - along - across, uv.Min(), color};
        *vertex++ = {particle.position - along + across, {uv.x, uv.Top()}, color};
        *vertex++ = {particle.position + along + across, uv.Max(), color};
        *vertex++ = {particle.position + along - across, {uv.Right(), uv.y}, color};
    }
}

void ParticleSystem::AddItems(DrawList& list, DrawItem& item) {
    // Must come first: the item takes its vertices from m_Vertices, four for each particle that
    // QuadTriangles is told of.
    BuildQuads();
    item.vertices = m_Vertices;
    item.triangles = DrawItem::QuadTriangles(m_Particles.size());
    item.toWorld = GetToWorld();
    if (sprite) item.texture = sprite->GetTexture().Get();
    list.Add(item);
}

HALCYON_DESCRIBE(ParticleBurst) {
    type.Stored("time", &ParticleBurst::time).Stored("count", &ParticleBurst::count);
}

HALCYON_DESCRIBE(ParticleSystem) {
    // color appears twice: the stored field is the member itself, while the property goes through
    // SetColor and so renews the look.
    type.Setting("playsWhenEnabled", &ParticleSystem::playsWhenEnabled)
        .Setting("looping", &ParticleSystem::looping)
        .Setting("delay", &ParticleSystem::delay)
        .Setting("duration", &ParticleSystem::duration)
        .Setting("rate", &ParticleSystem::rate)
        .Stored("bursts", &ParticleSystem::bursts)
        .Setting("mostParticles", &ParticleSystem::mostParticles)
        .Setting("box", &ParticleSystem::box)
        .Setting("distance", &ParticleSystem::distance)
        .Setting("direction", &ParticleSystem::direction)
        .Setting("speed", &ParticleSystem::speed)
        .Setting("life", &ParticleSystem::life)
        .Setting("acceleration", &ParticleSystem::acceleration)
        .Setting("drag", &ParticleSystem::drag)
        .Setting("leavesTrail", &ParticleSystem::leavesTrail)
        .Setting("scalesWithHierarchy", &ParticleSystem::scalesWithHierarchy)
        .Setting("sprite", &ParticleSystem::sprite)
        .Setting("startSize", &ParticleSystem::startSize)
        .Setting("sizeFactor", &ParticleSystem::sizeFactor)
        .Setting("rotation", &ParticleSystem::rotation)
        .Setting("spin", &ParticleSystem::spin)
        .Setting("stretched", &ParticleSystem::stretched)
        .Setting("lengthScale", &ParticleSystem::lengthScale)
        .Setting("velocityScale", &ParticleSystem::velocityScale)
        .Stored("sizes", &ParticleSystem::m_Sizes)
        .Stored("colors", &ParticleSystem::m_Colors)
        .Stored("color", &ParticleSystem::m_Color)
        .Property("color", &ParticleSystem::GetColor, &ParticleSystem::SetColor)
        .Property("isPlaying", &ParticleSystem::IsPlaying)
        .Property("particleCount", &ParticleSystem::GetParticleCount)
        .Method("Play", &ParticleSystem::Play)
        .Method("Stop", &ParticleSystem::Stop)
        .Method("Clear", &ParticleSystem::Clear)
        .Method("Simulate", &ParticleSystem::Simulate);
}

}  // namespace halcyon
