#pragma once

#include <array>
#include <utility>
#include <vector>

#include "engine/render/DrawList.h"
#include "engine/render/GpuDevice.h"
#include "engine/render/Material.h"

namespace halcyon {

/// Render queues, both ends included.
struct QueueRange {
    int first = 0, last = 0xFFFF;
    bool Holds(int queue) const { return first <= queue && queue <= last; }
};
constexpr QueueRange kOpaqueQueues{0, 2500}, kTransparentQueues{2501, 0xFFFF};

/// From where, and onto what, a list is drawn.
struct View {
    PassInfo pass;
    Matrix4 viewProjection;
    Vector3 position, forward{0, 0, 1};
    std::uint32_t layers = ~0u;
    bool keepsOrder = false;       ///< as added, whatever the items say
    QueueRange queues;             ///< of the items that are drawn
    Material* material = nullptr;  ///< in place of every item's own
    int shaderPass = -1;           ///< this one alone; else those that are tagged for the scene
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
    /// Items that follow each other in the list and sort alike, as those of a canvas or a figure do.
    struct Sorted {
        std::uint64_t order = 0;
        std::uint32_t distance = 0, first = 0, end = 0;
    };
    /// A rectangle of the view, from -1 to 1.
    struct Area {
        static constexpr float kEdge = 1e-5f;  ///< neighbours share their edge, up to rounding

        float left = -1, bottom = -1, right = 1, top = 1;
        bool Meets(const Area& b) const {
            return left + kEdge < b.right && b.left + kEdge < right && bottom + kEdge < b.top &&
                   b.bottom + kEdge < top;
        }
        bool Holds(const Area& b) const {
            return left <= b.left + kEdge && b.right <= right + kEdge && bottom <= b.bottom + kEdge &&
                   b.top <= top + kEdge;
        }
    };
    /// An item that is seen, in the chain of its batch.
    struct Member {
        const DrawItem* item = nullptr;
        std::uint32_t firstVertex = 0;
        int next = -1;
        std::uint32_t values = 0;  // of the instance; 0: its shader has none
    };
    struct Batch {
        const DrawItem* item = nullptr;  // its first
        Material* material = nullptr;
        std::uint64_t look = 0;  // of material and block
        int clip = 0;
        int firstMember = 0, lastMember = 0;
    };
    /// Where an item was painted.
    struct Painted {
        Area area;
        int batch = 0;
    };
    /// The same in the chain of a cell of the view.
    struct Filed {
        int painted = 0, next = -1;
        int latest = 0;  // of the batches from here to the end of the chain
    };
    /// A list in the memory of the device: it can be written, but not read.
    template <class T>
    struct Sent {
        T* Append(std::size_t count) { return room.data() + std::exchange(size, size + count); }

        std::span<T> room;
        std::size_t size = 0;
    };
    template <class T>
    class Sending;
    static constexpr int kCellsAcross = 16;

    void Sort(const DrawList& list, const View& view);
    void Collect(const DrawList& list, const View& view);
    void Collect(const DrawItem& item, const View& view);
    Bounds AddVertices(const DrawItem& item);
    Area Project(const Bounds& bounds) const;
    template <class Visit>
    static void ForCells(const Area& area, const Visit& visit);
    bool IsPaintedAfter(int batch, const Area& area);
    const InstanceValues& ValuesOf(int member) const {
        return m_Values[m_Members[std::size_t(member)].values];
    }
    int FindBatch(const Batch& alone, const Area* blended);
    void Write(const View& view);
    void WriteMembers(const Batch& batch, DrawCall& call);
    std::uint32_t PlacesOf(const KeptTriangles& kept);
    void AddCalls(const Batch& batch, int shaderPass, DrawCall call);
    std::uint32_t AddBlock(std::span<const std::byte> block);
    PixelRect ToPixels(const Area& area, const PassInfo& pass) const;

    GpuDevice& m_Device;
    GpuOwned<GpuBuffer> m_VertexBuffer, m_IndexBuffer, m_InstanceBuffer, m_UniformBuffer;

    // Of the list being drawn; kept so that nothing is allocated once they have grown.
    Matrix4 m_ViewProjection;
    std::vector<Sorted> m_Sorted;
    std::vector<Area> m_Clips;
    std::vector<Member> m_Members;
    std::vector<InstanceValues> m_Values;
    std::vector<Batch> m_Batches;
    std::vector<Painted> m_Painted;
    std::size_t m_FiledCount = 0;  // of them; the others are in no cell until somebody asks
    std::vector<Filed> m_Filed;
    std::array<int, kCellsAcross * kCellsAcross> m_Cells;  // the newest that was painted there
    std::size_t m_MostVertices = 0, m_MostIndices = 0;
    Sent<Vertex> m_Vertices;
    Sent<std::uint32_t> m_Indices;
    Sent<InstanceData> m_Instances;
    std::vector<std::byte> m_Uniforms;
    std::vector<std::pair<const KeptTriangles*, std::uint32_t>> m_Places;  // where they are in the uniforms
    std::vector<DrawCall> m_Calls;
    Material::Resolved m_WithBlock;
};

}  // namespace halcyon
