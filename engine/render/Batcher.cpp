/*
 * Turns a draw list into few GPU calls by merging items of the same look. Sort filters and orders
 * the items, Collect sends their vertices, drops what is out of view and chains the rest into
 * batches, and Write makes indices, instances, uniforms and calls of those batches. The stages
 * depend on this order, since they hand their results on in member vectors that are refilled for
 * each list. Vertices go straight into device memory that cannot be read back, so screen areas and
 * chains are kept beside them.
 */
#include "engine/render/Batcher.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>

#include "engine/core/Clock.h"
#include "engine/core/Prefetch.h"
#include "engine/render/KeptTriangles.h"
#include "engine/render/Mesh.h"

namespace halcyon {

namespace {

constexpr int kMostBatchesBack = 64;  // that an item looks at for one to join

const VertexLayout ItemLayout{sizeof(Vertex),
                              {{0, VertexFormat::Float3, offsetof(Vertex, position)},
                               {1, VertexFormat::Float2, offsetof(Vertex, uv)},
                               {2, VertexFormat::Byte4, offsetof(Vertex, color)}}};

/// Of vertices that stand in the world already.
constexpr InstanceData kInWorld{{{{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}}}};

/// Numbers that the processor works on at once.
using Four [[gnu::vector_size(16)]] = float;

/// Numbers that compare like the floats they stand for.
std::uint32_t Ordered(float value) {
    // Positive floats get the top bit set and negative ones are inverted whole, so that a larger
    // magnitude below zero sorts lower: 1.0 gives 0xBF800000, -1.0 gives 0x407FFFFF.
    const auto bits = std::bit_cast<std::uint32_t>(value);
    return bits ^ (bits >> 31 ? ~0u : 1u << 31);
}

Material* MaterialOf(const DrawItem& item) {
    return item.material ? item.material : Material::StandardFor(item.texture);
}

// Decides which passes run when a view names none, and also which items a view's replacement
// material applies to.
bool IsScenePass(const ShaderPass& pass) {
    return pass.tag == "Forward" || pass.tag == "ForwardOnly" || pass.tag == "LightForward" ||
           pass.tag == "DefaultUnlit";
}

}  // namespace

Batcher::Batcher(GpuDevice& device)
    : m_Device(device),
      m_VertexBuffer(device.MakeBuffer()),
      m_IndexBuffer(device.MakeBuffer()),
      m_InstanceBuffer(device.MakeBuffer()),
      m_UniformBuffer(device.MakeBuffer()) {}

/// While it lives, the list can be written.
template <class T>
class Batcher::Sending {
public:
    Sending(GpuDevice& device, const GpuOwned<GpuBuffer>& buffer, Sent<T>& list, std::size_t most)
        : m_Device(device), m_Buffer(buffer.Get()) {
        // Append does not check the room, so most has to be an upper bound of what is written
        // before the destructor ends the write.
        list.room = {reinterpret_cast<T*>(device.BeginWrite(m_Buffer, most * sizeof(T)).data()), most};
        list.size = 0;
    }
    ~Sending() { m_Device.EndWrite(m_Buffer); }
    Sending(const Sending&) = delete;
    Sending& operator=(const Sending&) = delete;

private:
    GpuDevice& m_Device;
    const GpuBuffer m_Buffer;
};

// Vertices are sent during Collect because the same loop yields the bounds that culling needs.
// Indices have to wait until the batches are complete, as each batch wants its own in one unbroken
// range. The inner scopes end the writes before any call is issued.
void Batcher::Draw(const DrawList& list, const View& view) {
    m_ViewProjection = view.viewProjection;
    Sort(list, view);
    {
        const Sending vertices(m_Device, m_VertexBuffer, m_Vertices, m_MostVertices);
        Collect(list, view);
    }
    {
        const Sending indices(m_Device, m_IndexBuffer, m_Indices, m_MostIndices);
        // One instance for vertices already in the world, and at most one more for each member.
        const Sending instances(m_Device, m_InstanceBuffer, m_Instances, 1 + m_Members.size());
        Write(view);
    }
    m_Device.WriteBuffer(m_UniformBuffer.Get(), m_Uniforms);
    m_Device.BeginPass(view.pass);
    for (const DrawCall& call : m_Calls)
        m_Device.Draw(call);
}

// ---- Order ----

void Batcher::Sort(const DrawList& list, const View& view) {
    m_Sorted.clear();
    m_MostVertices = m_MostIndices = 0;
    const std::vector<DrawItem>& items = list.Items();
    for (std::uint32_t i = 0; i < items.size(); ++i) {
        const DrawItem& item = items[i];
        if (!(view.layers >> item.layer & 1)) continue;
        Sorted alone{.first = i, .end = i + 1};
        if (!view.keepsOrder) {
            // Clamped to 16 bits, because the queue fills the lowest 16 bits of the key and must
            // not spill into the sorting order.
            const int queue = std::clamp(MaterialOf(item)->GetRenderQueue(), 0, 0xFFFF);
            if (!view.queues.Holds(queue)) continue;
            // What is solid comes first and from the front, what is blended from the back.
            const bool isBlended = kTransparentQueues.Holds(queue);
            // Depth along the view direction, not the length of the way to the item.
            const std::uint32_t distance = Ordered(Dot(item.place - view.position, view.forward));
            // Bit 48 is set for blended items; below it come 16 bits each of sorting layer,
            // sorting order and queue. Adding 0x8000 lets negative values sort first: layer -1
            // becomes 0x7FFF, layer 0 becomes 0x8000.
            alone.order = std::uint64_t(isBlended) << 48 | std::uint64_t(item.sortingLayer + 0x8000) << 32 |
                          std::uint64_t(item.sortingOrder + 0x8000) << 16 | std::uint64_t(queue);
            // Inverting the bits reverses the comparison, so the farthest blended item has the
            // smallest number.
            alone.distance = isBlended ? ~distance : distance;
        }
        // These sums include items that Collect may still drop, which makes them upper bounds for
        // the buffers.
        m_MostVertices += item.vertices.size();
        m_MostIndices += item.triangles.size();
        Sorted* const last = m_Sorted.empty() ? nullptr : &m_Sorted.back();
        // Only direct neighbours in the list extend a run, so an item that was filtered out
        // between two others splits them. With keepsOrder all keys are 0 and a run ends just at
        // such gaps.
        if (last && last->end == i && last->order == alone.order && last->distance == alone.distance)
            ++last->end;
        else
            m_Sorted.push_back(alone);
    }
    const auto isBefore = [](const Sorted& a, const Sorted& b) {
        // The list position breaks ties, since std::sort does not keep the order of equal elements
        // by itself.
        return a.order != b.order         ? a.order < b.order
               : a.distance != b.distance ? a.distance < b.distance
                                          : a.first < b.first;
    };
    if (!std::is_sorted(m_Sorted.begin(), m_Sorted.end(), isBefore))
        std::sort(m_Sorted.begin(), m_Sorted.end(), isBefore);
}

// ---- Batches ----

Batcher::Area Batcher::Project(const Bounds& bounds) const {
    const auto& m = m_ViewProjection.m;
    // The matrix is indexed by column, then row, so these are the factors of w. When they are
    // zero, w is the same for every point and the center with its extents is enough.
    if (m[0][3] == 0 && m[1][3] == 0 && m[2][3] == 0) {  // no perspective
        const Vector3 center = m_ViewProjection.Point(bounds.Center()), half = bounds.Extents();
        // Absolute values give the largest reach whichever way the box is turned: a factor of 0.5
        // and a half size of 0.4 add 0.2 to each side.
        const float x = std::abs(m[0][0]) * half.x + std::abs(m[1][0]) * half.y + std::abs(m[2][0]) * half.z;
        const float y = std::abs(m[0][1]) * half.x + std::abs(m[1][1]) * half.y + std::abs(m[2][1]) * half.z;
        return {center.x - x, center.y - y, center.x + x, center.y + y};
    }
    Area area{1e30f, 1e30f, -1e30f, -1e30f};
    for (int i = 0; i < 8; ++i) {
        // The three bits of i choose the corner: 5 takes the largest x, the smallest y and the
        // largest z.
        const Vector4 p = m_ViewProjection * Vector4{i & 1 ? bounds.max.x : bounds.min.x,
                                                     i & 2 ? bounds.max.y : bounds.min.y,
                                                     i & 4 ? bounds.max.z : bounds.min.z, 1};
        // A default Area covers the whole view, so such an item is kept and counts as overlapping
        // whatever else is seen.
        if (p.w <= 0) return {};  // reaches behind the camera: may be anywhere
        const float x = p.x / p.w, y = p.y / p.w;
        area = {std::min(area.left, x), std::min(area.bottom, y), std::max(area.right, x),
                std::max(area.top, y)};
    }
    return area;
}

// Writes the item's vertices in world space and returns their bounds. The bounds come from the
// computed positions, not from the written memory.
Bounds Batcher::AddVertices(const DrawItem& item) {
    const auto column = [&](std::size_t i) { return std::bit_cast<Four>(item.toWorld.m[i]); };
    const Four x = column(0), y = column(1), z = column(2), origin = column(3);
    const Bounds nothing;
    // Adding a scalar to a zero vector copies it to all four lanes. The start values are those of
    // an empty Bounds.
    Four low = Four{} + nothing.min.x, high = Four{} + nothing.max.x;

    const bool isTinted = item.tint != Color32();
    for (Vertex* next = m_Vertices.Append(item.vertices.size()); const Vertex vertex : item.vertices) {
        const Four p = x * vertex.position.x + y * vertex.position.y + z * vertex.position.z + origin;
        *next++ = {{p[0], p[1], p[2]}, vertex.uv, isTinted ? vertex.color.Tinted(item.tint) : vertex.color};
        // Compares and selects lane by lane; the fourth lane is carried along and ignored at the
        // end.
        low = p < low ? p : low;
        high = p > high ? p : high;
    }
    return {{low[0], low[1], low[2]}, {high[0], high[1], high[2]}};
}

void Batcher::Collect(const DrawList& list, const View& view) {
    m_Members.clear();
    // Slot 0 stays at its default for members whose shader has no instance values, so ValuesOf
    // works for them too.
    m_Values.assign(1, {});
    m_Batches.clear();
    m_Painted.clear();
    m_FiledCount = 0;
    m_Filed.clear();
    m_Cells.fill(-1);
    m_Clips.clear();
    for (const DrawList::Clip& clip : list.Clips()) {
        Bounds corners;
        corners.Add(clip.corner);
        corners.Add(clip.oppositeCorner);
        m_Clips.push_back(Project(corners));
    }
    // Clip 0 stands for the whole view: items are culled against it, and a batch with clip 0 gets
    // no clip rectangle.
    m_Clips[0] = {};

    for (const Sorted& sorted : m_Sorted)
        for (std::uint32_t i = sorted.first; i < sorted.end; ++i) {
            if (i + kAhead < sorted.end) {
                const DrawItem& soon = list.Items()[i + kAhead];
                // The vertices of kept items are not read here, so fetching them early would gain
                // nothing.
                if (!soon.kept)
                    Prefetch(soon.vertices.data(), std::min<std::size_t>(soon.vertices.size_bytes(), 1024));
            }
            Collect(list.Items()[i], view);
        }
}

void Batcher::Collect(const DrawItem& item, const View& view) {
    Material* material = MaterialOf(item);
    if (view.material && material->GetShader()) {
        // A replacement material, as for a pass that draws everything alike, leaves out items that
        // have no pass for the scene.
        if (std::ranges::none_of(material->GetShader()->GetSource().passes, IsScenePass)) return;
        material = view.material;
    }
    if (!material->GetShader()) return;

    const auto firstVertex = std::uint32_t(m_Vertices.size);
    // For items with neither mesh nor kept triangles, finding the area also appends their
    // vertices.
    const Area area = Project(item.mesh   ? item.mesh->GetBounds().Transformed(item.toWorld)
                              : item.kept ? item.keptBounds
                                          : AddVertices(item));
    int clip = item.clip;
    if (!area.Meets(m_Clips[0]) || !area.Meets(m_Clips[std::size_t(clip)])) {
        // Gives back the room of the vertices just appended; the next item overwrites them.
        m_Vertices.size = firstVertex;
        return;
    }
    // An item that lies inside its clip looks the same without it, and can then share a batch with
    // items that have no clip.
    if (m_Clips[std::size_t(clip)].Holds(area)) clip = 0;

    const int member = int(m_Members.size());
    InstanceValues values;
    const Batch alone{&item, material, material->LookWith(item.block, values), clip, member, member};
    const bool hasValues = material->GetShader()->GetSource().instanceCount > 0;
    // Has to come before FindBatch, which reads the values of this member through its index.
    m_Members.push_back({&item, firstVertex, -1, hasValues ? std::uint32_t(m_Values.size()) : 0});
    if (hasValues) m_Values.push_back(values);
    // Solid things may come in any order: their depths decide.
    const bool isBlended = view.keepsOrder || material->GetRenderQueue() > kOpaqueQueues.last;
    int batch = FindBatch(alone, isBlended ? &area : nullptr);
    if (batch >= 0) {
        // Appending at the tail keeps the members of a batch in sorted order, and so the order in
        // which they are painted.
        m_Members[std::size_t(m_Batches[std::size_t(batch)].lastMember)].next = member;
        m_Batches[std::size_t(batch)].lastMember = member;
    } else {
        batch = int(m_Batches.size());
        m_Batches.push_back(alone);
    }
    // Recorded after the search, so that an item never stands in its own way. Solid items are left
    // out because nothing asks about them.
    if (isBlended) m_Painted.push_back({area, batch});
}

template <class Visit>
void Batcher::ForCells(const Area& area, const Visit& visit) {
    const auto cell = [](float place) {
        // Maps -1…1 to cells 0…15: 0 falls into cell 8, and 1 would give 16 but is clamped to 15.
        return std::clamp(int((place + 1) / 2 * kCellsAcross), 0, kCellsAcross - 1);
    };
    // Trimmed before the cast, because a float beyond the range of int must not be converted. The
    // areas passed in all meet the view, so the trimmed edges stay within -1…1.
    const int right = cell(std::min(area.right, 1.0f)), top = cell(std::min(area.top, 1.0f));
    for (int y = cell(std::max(area.bottom, -1.0f)); y <= top; ++y)
        for (int x = cell(std::max(area.left, -1.0f)); x <= right; ++x)
            visit(y * kCellsAcross + x);
}

/// Whether a later batch has painted there: then an item would come too early in this one.
bool Batcher::IsPaintedAfter(int batch, const Area& area) {
    // Files what was painted since the last question. Lists whose items keep joining the newest
    // batch never pay for it.
    for (; m_FiledCount < m_Painted.size(); ++m_FiledCount) {
        const Painted& painted = m_Painted[m_FiledCount];
        ForCells(painted.area, [&](int cell) {
            int& newest = m_Cells[std::size_t(cell)];
            // Carries the highest batch number along the chain: areas of batches 3, 5 and 2, filed
            // in that order, get 3, 5 and 5.
            const int latest = newest < 0 ? 0 : m_Filed[std::size_t(newest)].latest;
            m_Filed.push_back({int(m_FiledCount), newest, std::max(latest, painted.batch)});
            newest = int(m_Filed.size()) - 1;
        });
    }

    bool isPainted = false;
    ForCells(area, [&](int cell) {
        for (int i = m_Cells[std::size_t(cell)]; i >= 0 && !isPainted; i = m_Filed[std::size_t(i)].next) {
            const Filed& filed = m_Filed[std::size_t(i)];
            // Nothing further down the chain belongs to a later batch, so the rest of it need not
            // be walked.
            if (filed.latest <= batch) break;
            const Painted& painted = m_Painted[std::size_t(filed.painted)];
            // Sharing a cell only makes an overlap possible; the rectangles decide.
            isPainted = painted.batch > batch && painted.area.Meets(area);
        }
    });
    return isPainted;
}

/// The newest one of the same look that the item may join, or -1.
int Batcher::FindBatch(const Batch& alone, const Area* blended) {
    const DrawItem& item = *alone.item;
    const ShaderSource& shader = alone.material->GetShader()->GetSource();
    // Without instancing, each mesh needs a draw of its own.
    if (item.mesh && !alone.material->IsInstanced()) return -1;
    if (shader.passes.size() > 1) return -1;  // all its passes come before the next item

    // Joined vertices are a single instance.
    const auto fitsInstance = [&](const Batch& batch) {
        // Meshes get one instance per item, so their values may differ. Merged vertices share one
        // instance and must agree on them.
        return item.mesh || shader.instanceCount == 0 ||
               ValuesOf(batch.firstMember) == ValuesOf(alone.firstMember);
    };
    const int newest = int(m_Batches.size()) - 1;
    for (int i = newest; i >= std::max(0, newest - kMostBatchesBack); --i) {
        const Batch& batch = m_Batches[std::size_t(i)];
        const DrawItem& first = *batch.item;
        // The first match settles it. If something painted after this batch is in the way, it was
        // painted after every older batch as well, so searching on is useless. For the newest
        // batch there is nothing later to test. An icon over an earlier label therefore starts a
        // new batch, while one beside it joins the earlier icons.
        if (batch.look == alone.look && first.texture == item.texture && batch.clip == alone.clip &&
            first.stencil == item.stencil && first.mesh == item.mesh && first.subMesh == item.subMesh &&
            first.kept == item.kept && fitsInstance(batch))
            return i < newest && blended && IsPaintedAfter(i, *blended) ? -1 : i;
    }
    return -1;
}

// ---- Calls ----

void Batcher::Write(const View& view) {
    m_Uniforms.clear();
    m_Calls.clear();
    m_Places.clear();
    *m_Instances.Append(1) = kInWorld;

    const auto width = float(view.pass.width), height = float(view.pass.height);
    const ViewBlock block{view.viewProjection,
                          {view.position.x, view.position.y, view.position.z, 1},
                          {width, height, 1 / width, 1 / height},
                          {float(Clock::Time()), 0, 0, 0}};
    // Blocks are addressed by offset, since the vector may move as it grows and is uploaded only
    // when complete.
    const std::uint32_t viewOffset = AddBlock(std::as_bytes(std::span(&block, 1)));

    const Batch* before = nullptr;
    std::uint32_t materialOffset = 0;
    for (const Batch& batch : m_Batches) {
        // m_WithBlock is reused by the next batch that has a block, so its contents must be copied
        // by AddBlock within this round.
        if (batch.item->block) batch.material->Resolve(*batch.item->block, m_WithBlock);
        const Material::Resolved& material = batch.item->block ? m_WithBlock : batch.material->Resolve();
        // Consecutive batches of the same look share one block of uniforms.
        if (!before || before->look != batch.look) materialOffset = AddBlock(material.block);
        before = &batch;

        DrawCall call{.state = material.state,
                      .layout = &ItemLayout,
                      .instances = m_InstanceBuffer.Get(),
                      .uniforms = m_UniformBuffer.Get(),
                      .viewOffset = viewOffset,
                      .materialOffset = materialOffset,
                      .materialSize = std::uint32_t(material.block.size())};
        if (const auto& stencil = batch.item->stencil) {
            call.state.stencil = stencil->value;
            call.state.stencilTest = stencil->test;
            call.state.stencilOperation = stencil->operation;
            // A hidden stencil item still writes its stencil but no color.
            if (stencil->isHidden) call.state.colorMask = 0;
        }
        if (batch.clip) {
            call.clip = ToPixels(m_Clips[std::size_t(batch.clip)], view.pass);
            // A clip can round to no pixels at all; the batch then needs no call.
            if (call.clip.width <= 0 || call.clip.height <= 0) continue;
        }
        batch.material->PrepareTextures(m_Device, batch.item->texture, batch.item->block, call);
        // Must come before AddCalls, which copies the finished call once for each pass.
        WriteMembers(batch, call);
        AddCalls(batch, view.shaderPass, call);
    }
}

// Fills in the geometry in one of three ways: a mesh with an instance per member, a range of kept
// triangles as they are, or the indices of all members joined into one range.
void Batcher::WriteMembers(const Batch& batch, DrawCall& call) {
    if (Mesh* mesh = batch.item->mesh) {
        mesh->Prepare(m_Device, batch.item->subMesh, call);
        call.firstInstance = std::uint32_t(m_Instances.size);
        for (int i = batch.firstMember; i >= 0; i = m_Members[std::size_t(i)].next) {
            const DrawItem& item = *m_Members[std::size_t(i)].item;
            // Turns the columns of the matrix into three rows; the fourth row is not sent.
            const auto& m = item.toWorld.m;
            const Color tint = item.tint;
            *m_Instances.Append(1) = {{{{m[0][0], m[1][0], m[2][0], m[3][0]},
                                        {m[0][1], m[1][1], m[2][1], m[3][1]},
                                        {m[0][2], m[1][2], m[2][2], m[3][2]}}},
                                      {tint.r, tint.g, tint.b, tint.a},
                                      ValuesOf(i)};
        }
        call.instanceCount = std::uint32_t(m_Instances.size) - call.firstInstance;
        return;
    }
    // The shared first instance carries no values, so a shader that wants some gets an instance of
    // its own. FindBatch made sure that the first member speaks for all.
    if (batch.material->GetShader()->GetSource().instanceCount > 0) {
        call.firstInstance = std::uint32_t(m_Instances.size);
        *m_Instances.Append(1) = {.rows = kInWorld.rows, .values = ValuesOf(batch.firstMember)};
    }
    call.vertices = m_VertexBuffer.Get();
    KeptTriangles* const kept = batch.item->kept;
    if (kept) {
        kept->Prepare(m_Device, call);
        call.placesOffset = PlacesOf(*kept);
        call.placesSize = sizeof kept->GetPlaces();
        // A single item is a range within the triangles already kept: if its span starts 300
        // indices in, firstIndex is 300.
        if (batch.firstMember == batch.lastMember) {  // no triangles are sent
            call.firstIndex = std::uint32_t(batch.item->triangles.data() - kept->GetTriangles().data());
            call.indexCount = std::uint32_t(batch.item->triangles.size());
            return;
        }
    }
    call.indices = m_IndexBuffer.Get();
    call.firstIndex = std::uint32_t(m_Indices.size);
    for (int i = batch.firstMember; i >= 0; i = m_Members[std::size_t(i)].next) {
        const Member& member = m_Members[std::size_t(i)];
        // Moves indices from the item's numbering to the shared buffer. With item->firstVertex 100
        // and the member at 40, index 103 becomes 43; the unsigned difference wraps, and so does
        // the sum, back to the right number. Indices of kept triangles already fit their own
        // vertices.
        const std::uint32_t shift = kept ? 0 : member.firstVertex - member.item->firstVertex;
        std::transform(member.item->triangles.begin(), member.item->triangles.end(),
                       m_Indices.Append(member.item->triangles.size()),
                       [shift](std::uint32_t index) { return index + shift; });
    }
    call.indexCount = std::uint32_t(m_Indices.size) - call.firstIndex;
}

std::uint32_t Batcher::PlacesOf(const KeptTriangles& kept) {
    // Batches of the same kept triangles share one block, which is added the first time it is
    // asked for.
    for (const auto& [known, offset] : m_Places)
        if (known == &kept) return offset;
    m_Places.emplace_back(&kept, AddBlock(std::as_bytes(std::span(kept.GetPlaces()))));
    return m_Places.back().second;
}

void Batcher::AddCalls(const Batch& batch, int shaderPass, DrawCall call) {
    Shader& shader = *batch.material->GetShader();
    const std::vector<ShaderPass>& passes = shader.GetSource().passes;
    // Each pass starts again from this state, so what one pass overrides does not leak into the
    // next.
    const RenderState state = call.state;
    for (std::size_t i = 0; i < passes.size(); ++i) {
        // A pass number that the shader does not have yields no calls.
        if (shaderPass >= 0 ? int(i) != shaderPass : !IsScenePass(passes[i])) continue;
        const std::uint32_t keywords =
            batch.material->Resolve().keywords | (batch.item->kept ? ShaderSource::kGrouped : 0);
        call.program = shader.Prepare(m_Device, i, keywords);
        if (call.program == GpuProgram::None) continue;
        call.state = state;
        // The values of the pass are applied last and win over those of the material and the
        // item's stencil.
        for (const auto& [field, value] : passes[i].state)
            call.state.*field = value;
        m_Calls.push_back(call);
    }
}

std::uint32_t Batcher::AddBlock(std::span<const std::byte> block) {
    const std::size_t offset = m_Uniforms.size();
    m_Uniforms.insert(m_Uniforms.end(), block.begin(), block.end());
    // Rounds the end up, so the next block starts aligned: were the alignment 256, a block of 100
    // bytes would be followed by one at 256.
    m_Uniforms.resize((m_Uniforms.size() + GpuDevice::kBlockAlignment - 1) / GpuDevice::kBlockAlignment *
                      GpuDevice::kBlockAlignment);
    return std::uint32_t(offset);
}

PixelRect Batcher::ToPixels(const Area& area, const PassInfo& pass) const {
    const auto pixel = [](float place, int size) {
        // Rounds each edge by itself and takes the size from the difference, so that clips with a
        // common edge meet at the same pixel. At a width of 200, -0.5…0.5 becomes left 50 and
        // width 100.
        return int(std::lround((std::clamp(place, -1.0f, 1.0f) + 1) / 2 * float(size)));
    };
    const int left = pixel(area.left, pass.width), bottom = pixel(area.bottom, pass.height);
    return {left, bottom, pixel(area.right, pass.width) - left, pixel(area.top, pass.height) - bottom};
}

}  // namespace halcyon
