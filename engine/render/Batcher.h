#pragma once

#include <array>
#include <vector>

#include "engine/render/DrawList.h"
#include "engine/render/GpuDevice.h"

namespace halcyon {

/// From where, and onto what, a list is drawn.
struct View {
    PassInfo pass;
    Matrix4 viewProjection;
    Vector3 position, forward{0, 0, 1};
    std::uint32_t layers = ~0u;
    bool keepsOrder = false;  ///< as added, whatever the items say
};

/// Draws a list with as few calls as it can.
///
/// Items are sorted by one key. An item then joins an earlier draw of the same look unless something between
/// the two would be painted in the wrong order, that is, unless it overlaps on the screen. So a hundred list
/// cells, each an icon under a label, are two draws.
class Batcher {
public:
    explicit Batcher(GpuDevice& device);

    void Draw(const DrawList& list, const View& view);
    GpuDevice& GetDevice() { return m_Device; }

private:
    struct Sorted {
        std::uint64_t order = 0, within = 0;
        std::uint32_t item = 0;
    };
    /// A rectangle of the view, from -1 to 1.
    struct Area {
        static constexpr float Edge = 1e-5f;  ///< neighbours share their edge, up to rounding

        float left = -1, bottom = -1, right = 1, top = 1;
        bool Meets(const Area& b) const {
            return left + Edge < b.right && b.left + Edge < right && bottom + Edge < b.top &&
                   b.bottom + Edge < top;
        }
        bool Holds(const Area& b) const {
            return left <= b.left + Edge && b.right <= right + Edge && bottom <= b.bottom + Edge &&
                   b.top <= top + Edge;
        }
    };
    /// An item that is seen, in the chain of its batch.
    struct Member {
        const DrawItem* item = nullptr;
        std::uint32_t firstVertex = 0;
        int next = -1;
    };
    struct Batch {
        const DrawItem* look = nullptr;  // its first item
        Material* material = nullptr;
        int clip = 0;
        int firstMember = 0, lastMember = 0;
    };
    /// Where an item was painted, in the chain of a cell of the view.
    struct Painted {
        Area area;
        int batch = 0, next = -1;
    };
    static constexpr int CellsAcross = 16;

    void Sort(const DrawList& list, const View& view);
    void Collect(const DrawList& list);
    Bounds AddVertices(const DrawItem& item);
    Area Project(const Bounds& bounds) const;
    template <class Visit>
    static void ForCells(const Area& area, const Visit& visit);
    int LastBatchUnder(const Area& area) const;
    int FindBatch(const DrawItem& item, Material* material, int clip, const Area* blended) const;
    void Write(const View& view);
    void WriteMembers(const Batch& batch, DrawCall& call);
    void AddCalls(const Batch& batch, DrawCall call);
    std::uint32_t AddBlock(std::span<const std::byte> block);
    PixelRect ToPixels(const Area& area, const PassInfo& pass) const;

    GpuDevice& m_Device;
    GpuOwned<GpuBuffer> m_VertexBuffer, m_IndexBuffer, m_InstanceBuffer, m_UniformBuffer;

    // Of the list being drawn; kept so that nothing is allocated once they have grown.
    Matrix4 m_ViewProjection;
    std::vector<Sorted> m_Sorted;
    std::vector<Area> m_Clips;
    std::vector<Member> m_Members;
    std::vector<Batch> m_Batches;
    std::array<int, CellsAcross * CellsAcross> m_Cells;  // the newest that was painted there
    std::vector<Painted> m_Painted;
    std::vector<Vertex> m_Vertices;
    std::vector<std::uint32_t> m_Indices;
    std::vector<InstanceData> m_Instances;
    std::vector<std::byte> m_Uniforms;
    std::vector<DrawCall> m_Calls;
};

}  // namespace halcyon
