#pragma once

#include <vector>

#include "engine/particles/ParticleLook.h"
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"

namespace halcyon {

/// So many particles at once, so many seconds into each cycle.
struct ParticleBurst {
    HALCYON_PLAIN(ParticleBurst)
    float time = 0;
    int count = 0;
};

/// Emits particles, moves them on scaled time and draws them. Like a sprite they lie in the x–y plane of its
/// object. A pair of numbers is a range from which each particle draws its own. Disabling clears it.
///
///     "ParticleSystem": {"sprite": "Effect/Spark.png", "looping": false, "bursts": [{"count": 12}],
///                        "life": [0.3, 0.5], "speed": [2, 4], "colors": ["#FFFBE6", "#EE6A3D00"]}
class ParticleSystem : public Renderer {
    HALCYON_CLASS(ParticleSystem, Renderer)
public:
    // These concern this system alone, not those below it.
    void Play();                           ///< begins a cycle, unless one is running
    void Stop() { m_IsEmitting = false; }  ///< those that live go on
    void Clear() { m_Particles.clear(); }
    void Simulate(float seconds);  ///< what its frame step does

    /// Sets `scalesWithHierarchy` of those on active objects from this one down.
    static void ScaleAllWithHierarchy(Ref<SceneObject> root, bool withHierarchy);

    bool IsPlaying() const { return m_IsEmitting || !m_Particles.empty(); }
    int GetParticleCount() const { return int(m_Particles.size()); }
    Bounds GetBounds() override;

    // When
    bool playsWhenEnabled = true;
    bool looping = true;
    float delay = 0, duration = 1;  ///< seconds before the first cycle, and of each
    float rate = 0;                 ///< particles a second
    std::vector<ParticleBurst> bursts;
    int mostParticles = 1000;

    // Where, and how they move
    Vector3 box;                ///< the size of the space around the object in which they begin
    Vector2 distance;           ///< from there, along their direction: a ring
    Vector2 direction{0, 360};  ///< degrees from the x axis toward y
    Vector2 speed{1, 1};
    Vector2 life{1, 1};
    Vector2 acceleration;
    float drag = 0;                   ///< the speed falls to 1/e in 1 ÷ drag seconds
    bool leavesTrail = false;         ///< they stay behind when the object moves
    bool scalesWithHierarchy = true;  ///< else with the object's own scale only

    // Look
    Ptr<Sprite> sprite;  ///< none: plain squares
    float startSize = 1;
    Vector2 sizeFactor{1, 1};
    Vector2 rotation, spin;  ///< degrees, and degrees a second
    /// Stretched ones point where they go, size × lengthScale + speed × velocityScale long.
    bool stretched = false;
    float lengthScale = 1, velocityScale = 0;

    Color GetColor() const { return m_Color; }
    void SetColor(Color color);

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    void AddItems(DrawList& list, DrawItem& item) override;

private:
    struct Particle {
        Vector3 position;  // in the object's coordinates
        Vector2 velocity;
        float age, ageing;  // from 0 to 1; by so much a second
        float size;
        Vector2 facing;  // its x axis
        float spin;      // radians a second
    };

    void Move(float seconds);
    void RunCycles(float seconds);
    void Emit(float count, float overSeconds);
    Matrix4 GetToWorld() const;
    const ParticleLook& GetLook();
    void BuildQuads();

    std::vector<Particle> m_Particles;
    bool m_IsEmitting = false;
    float m_Time = 0;     // in the cycle; negative during the delay
    float m_Owed = 0;     // the part of a particle that the rate has left over
    Vector3 m_LastPlace;  // in the world
    std::vector<Vertex> m_Vertices;

    Color m_Color{1, 1, 1, 1};
    std::vector<Color> m_Colors;  // over the life
    Curve m_Sizes;
    ParticleLook m_Look;
};

}  // namespace halcyon
