/*
 * Carries out the device's work with OpenGL ES 3. Program, textures, clip and render state are
 * remembered so that equal settings are skipped, and the target so that it can be bound again
 * after a detour; this memory must change together with the library's state, also when a released
 * name may come back. A buffer is a row of copies: BeginWrite moves a rested one to the end,
 * EndWrite unmaps it, and draws read that last copy. BeginFrame advances the count by which copies
 * are judged rested. BeginPass chooses the target for the Draw calls after it.
 */
#include <GLES3/gl3.h>
#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "engine/core/Error.h"
#include "engine/platform/Device.h"
#include "engine/render/GpuDevice.h"

namespace halcyon {
namespace {

struct GlTexelFormat {
    GLint internal;
    GLenum format, type;
};
// Indexed by TexelFormat, so the rows follow the order of that enum, as do the sizes in
// BytesPerTexel.
constexpr GlTexelFormat kTexelFormats[]{{GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE},
                                        {GL_R8, GL_RED, GL_UNSIGNED_BYTE},
                                        {GL_RGBA16F, GL_RGBA, GL_HALF_FLOAT},
                                        {GL_RGBA32F, GL_RGBA, GL_FLOAT}};

struct GlVertexFormat {
    GLint count;
    GLenum type;
    GLboolean isNormalized;
};
constexpr GlVertexFormat kVertexFormats[]{
    {1, GL_FLOAT, 0}, {2, GL_FLOAT, 0}, {3, GL_FLOAT, 0}, {4, GL_FLOAT, 0}, {4, GL_UNSIGNED_BYTE, 1}};

// The numbers of RenderState in the library's terms. A number outside its table means its first entry.
constexpr GLenum kBlendFactors[]{GL_ZERO,
                                 GL_ONE,
                                 GL_DST_COLOR,
                                 GL_SRC_COLOR,
                                 GL_ONE_MINUS_DST_COLOR,
                                 GL_SRC_ALPHA,
                                 GL_ONE_MINUS_SRC_COLOR,
                                 GL_DST_ALPHA,
                                 GL_ONE_MINUS_DST_ALPHA,
                                 GL_SRC_ALPHA_SATURATE,
                                 GL_ONE_MINUS_SRC_ALPHA};
constexpr GLenum kBlendOperations[]{GL_FUNC_ADD, GL_FUNC_SUBTRACT, GL_FUNC_REVERSE_SUBTRACT, GL_MIN, GL_MAX};
constexpr GLenum kComparisons[]{GL_ALWAYS,  GL_NEVER,    GL_LESS,   GL_EQUAL, GL_LEQUAL,
                                GL_GREATER, GL_NOTEQUAL, GL_GEQUAL, GL_ALWAYS};
constexpr GLenum kStencilOperations[]{GL_KEEP, GL_ZERO,   GL_REPLACE,   GL_INCR,
                                      GL_DECR, GL_INVERT, GL_INCR_WRAP, GL_DECR_WRAP};

template <std::size_t Size>
GLenum Pick(const GLenum (&table)[Size], std::uint8_t number) {
    return table[number < Size ? number : 0];
}

void Switch(GLenum capability, bool isOn) {
    isOn ? glEnable(capability) : glDisable(capability);
}

constexpr GLuint kInstanceLocation = 4;  // after the vertex's own attributes
constexpr GLuint kInstanceVectors = sizeof(InstanceData) / sizeof(Vector4);

class GlDevice : public GpuDevice {
public:
    GlDevice() {
        if (!glGetString(GL_VERSION)) throw Error("drawing needs a window's graphics context");
        if (const GLubyte* vendor = glGetString(GL_VENDOR))
            Device::SetGraphicsVendor(reinterpret_cast<const char*>(vendor));
        // The settings from here on hold for the device's whole life, since nothing below changes
        // them.
        glFrontFace(GL_CW);
        // Rows come tightly packed. With the library's default of 4, a row of 5 one-byte texels
        // would be taken for 8 bytes and the rows would shift.
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        glPixelStorei(GL_PACK_ALIGNMENT, 1);
        // These arrays stay enabled and advance once per instance, not per vertex; BindVertices
        // switches only the locations below them.
        for (GLuint i = 0; i < kInstanceVectors; ++i) {
            glEnableVertexAttribArray(kInstanceLocation + i);
            glVertexAttribDivisor(kInstanceLocation + i, 1);
        }
    }

    std::string GetName() const override { return reinterpret_cast<const char*>(glGetString(GL_RENDERER)); }
    int CountTextures() const override { return int(m_Textures.size()); }
    int GetLongestSide() const override {
        GLint side = 0;
        glGetIntegerv(GL_MAX_TEXTURE_SIZE, &side);
        return side;
    }

    // ---- Things on the processor ----

    GpuTexture MakeTexture(const TextureInfo& info, const void* texels) override {
        GLuint texture = 0;
        glGenTextures(1, &texture);
        SelectTexture(texture);
        const GlTexelFormat& format = kTexelFormats[std::size_t(info.format)];
        glTexImage2D(GL_TEXTURE_2D, 0, format.internal, info.width, info.height, 0, format.format,
                     format.type, texels);
        if (info.hasMipmaps) glGenerateMipmap(GL_TEXTURE_2D);
        const GLint near = info.isSmooth ? GL_LINEAR : GL_NEAREST;
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, near);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                        info.hasMipmaps ? GL_LINEAR_MIPMAP_LINEAR : near);
        const GLint wrap = info.isRepeated ? GL_REPEAT : GL_CLAMP_TO_EDGE;
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
        // The one channel is stored as red but read as (1, 1, 1, red): a texel of 128 gives white
        // with an alpha of about 0.5. The four swizzle parameters have consecutive numbers, hence
        // the addition.
        if (info.format == TexelFormat::Alpha8) {
            constexpr GLint white[]{GL_ONE, GL_ONE, GL_ONE, GL_RED};
            for (GLuint channel = 0; channel < 4; ++channel)
                glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_R + channel, white[channel]);
        }
        m_Textures[texture] = info;
        return GpuTexture(texture);
    }

    void WriteTexture(GpuTexture texture, PixelRect area, const void* texels) override {
        const TextureInfo& info = m_Textures.at(GLuint(texture));
        const GlTexelFormat& format = kTexelFormats[std::size_t(info.format)];
        SelectTexture(GLuint(texture));
        glTexSubImage2D(GL_TEXTURE_2D, 0, area.x, area.y, area.width, area.height, format.format, format.type,
                        texels);
        if (info.hasMipmaps) glGenerateMipmap(GL_TEXTURE_2D);
    }

    GpuTarget MakeTarget(GpuTexture color, int depthBits) override {
        const TextureInfo& info = m_Textures.at(GLuint(color));
        GLuint target = 0, depth = 0;
        glGenFramebuffers(1, &target);
        glBindFramebuffer(GL_FRAMEBUFFER, target);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, GLuint(color), 0);
        if (depthBits > 0) {
            // Up to 16 bits come without a stencil; more than that means 24 bits of depth and 8 of
            // stencil in one buffer.
            const bool hasStencil = depthBits > 16;
            glGenRenderbuffers(1, &depth);
            glBindRenderbuffer(GL_RENDERBUFFER, depth);
            glRenderbufferStorage(GL_RENDERBUFFER, hasStencil ? GL_DEPTH24_STENCIL8 : GL_DEPTH_COMPONENT16,
                                  info.width, info.height);
            glFramebufferRenderbuffer(GL_FRAMEBUFFER,
                                      hasStencil ? GL_DEPTH_STENCIL_ATTACHMENT : GL_DEPTH_ATTACHMENT,
                                      GL_RENDERBUFFER, depth);
        }
        const bool isComplete = glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE;
        // A target may be made in the middle of a pass, whose draws must go on where they went
        // before.
        glBindFramebuffer(GL_FRAMEBUFFER, m_BoundTarget);
        // Noted before the result is looked at, with 0 for no depth, so that Release finds it for
        // an incomplete target too.
        m_DepthBuffers[target] = depth;
        if (isComplete) return GpuTarget(target);
        Release(GpuTarget(target));
        throw Error("the graphics driver cannot draw into a texture of this format");
    }

    GpuBuffer MakeBuffer() override {
        // The number is this class's own, counted from 1, since one buffer stands for several of
        // the library's. Its first copy has no name or memory until it is written, and counts as
        // rested at once: in frame 0, 0 - (-3) is not below 3.
        m_Buffers[++m_LastBuffer] = {Copy()};
        return GpuBuffer(m_LastBuffer);
    }

    /// The processor may still read what was drawn last, so each write goes to a copy that has rested. The
    /// copies keep their memory, for fresh pages would cost more than the writing, and each view finds those
    /// of its own size again. What a crowd has needed goes with it.
    std::span<std::byte> BeginWrite(GpuBuffer buffer, std::size_t wanted) override {
        // With nothing to write, the last copy stays as it is. Its isMapped stays false, so
        // EndWrite does nothing either.
        if (wanted == 0) return {};
        Copies& copies = m_Buffers.at(GLuint(buffer));
        const auto size = std::ptrdiff_t(wanted);
        // Frames do not fall from front to back, because only the last copy is written or drawn,
        // so the rested ones form the front part. A copy last used in frame 5 is in use through
        // frame 7 and free in 8.
        const auto inUse = std::ranges::find_if(
            copies, [this](const Copy& copy) { return m_Frame - copy.frame < kFramesOnTheirWay; });
        auto copy = std::min_element(copies.begin(), inUse, [size](const Copy& a, const Copy& b) {
            return std::abs(a.size - size) < std::abs(b.size - size);
        });
        // With none rested a new copy is added. Once there are 32, the oldest is taken again, and
        // the driver must keep its pending draws right.
        if (copy == inUse)
            copy = copies.size() < kMostCopies ? copies.emplace(copies.begin()) : copies.begin();
        // The chosen copy moves to the end, where EndWrite, WritePart and the draws look for it;
        // the others keep their order.
        std::rotate(copy, copy + 1, copies.end());

        Copy& now = copies.back();
        if (!now.name) glGenBuffers(1, &now.name);
        now.frame = m_Frame;
        // A binding of its own: the others belong to the draws.
        glBindBuffer(GL_COPY_WRITE_BUFFER, now.name);
        // For 1000 bytes, a copy of 1000 to 69539 bytes is kept, as 69540 / 4 exceeds 1000 +
        // 16384. Outside that it gets new memory, so one huge write does not hold its room for
        // good.
        if (now.size < size || now.size / 4 > size + kSmall) {
            // The very first write gets its exact size, which wastes nothing on data written once.
            // Later ones get a quarter more: 1250 bytes for 1000.
            const bool isStreamed = now.size > 0 || copies.size() > 1;
            now.size = isStreamed ? size + size / 4 : size;  // it will grow again
            glBufferData(GL_COPY_WRITE_BUFFER, now.size, nullptr, GL_STREAM_DRAW);
        }
        void* const room =
            glMapBufferRange(GL_COPY_WRITE_BUFFER, 0, size, GL_MAP_WRITE_BIT | GL_MAP_INVALIDATE_RANGE_BIT);
        if (!room) {
            now.size = 0;  // or it would never be asked for its memory again
            throw Error("the graphics driver has no memory left");
        }
        now.isMapped = true;

        // Oldest first. The copy just taken carries the present frame, so the loop stops before
        // the list is empty. Erasing shifts the copies, after which the reference now must not be
        // used.
        for (; m_Frame - copies.front().frame > kFramesUnused; copies.erase(copies.begin()))
            Delete(copies.front());
        return {static_cast<std::byte*>(room), wanted};
    }
    void EndWrite(GpuBuffer buffer) override {
        Copy& now = m_Buffers.at(GLuint(buffer)).back();
        if (!std::exchange(now.isMapped, false)) return;
        // Bound again, as another write may have used this binding since BeginWrite.
        glBindBuffer(GL_COPY_WRITE_BUFFER, now.name);
        glUnmapBuffer(GL_COPY_WRITE_BUFFER);
    }

    /// In the copy that was drawn last. Where the processor may still read that, the driver sees to it that
    /// it reads the former part: for a small one this costs less than another copy of everything.
    void WritePart(GpuBuffer buffer, std::size_t offset, std::span<const std::byte> data) override {
        // The part has to lie inside the memory of the last write, because glBufferSubData cannot
        // enlarge a buffer.
        glBindBuffer(GL_COPY_WRITE_BUFFER, m_Buffers.at(GLuint(buffer)).back().name);
        glBufferSubData(GL_COPY_WRITE_BUFFER, std::ptrdiff_t(offset), std::ptrdiff_t(data.size()),
                        data.data());
    }

    GpuProgram MakeProgram(const ProgramInfo& info) override {
        const GLuint program = glCreateProgram();
        for (const auto& [kind, source] : {std::pair(GL_VERTEX_SHADER, &info.vertexSource),
                                           std::pair(GL_FRAGMENT_SHADER, &info.fragmentSource)}) {
            const GLuint shader = glCreateShader(GLenum(kind));
            const char* text = source->c_str();
            glShaderSource(shader, 1, &text, nullptr);
            glCompileShader(shader);
            glAttachShader(program, shader);
            glDeleteShader(shader);  // lives as long as the program
            GLint isGood = 0;
            glGetShaderiv(shader, GL_COMPILE_STATUS, &isGood);
            if (!isGood) {
                char log[2048] = "";
                // Read before the program is deleted, for that takes the shader with it. The text
                // is cut at 2047 characters.
                glGetShaderInfoLog(shader, sizeof log, nullptr, log);
                glDeleteProgram(program);
                throw Error("shader " + info.name +
                            (GLenum(kind) == GL_VERTEX_SHADER ? ", vertex part: " : ", fragment part: ") +
                            log);
            }
        }
        glLinkProgram(program);
        GLint isGood = 0;
        glGetProgramiv(program, GL_LINK_STATUS, &isGood);
        if (!isGood) {
            char log[2048] = "";
            glGetProgramInfoLog(program, sizeof log, nullptr, log);
            glDeleteProgram(program);
            throw Error("shader " + info.name + ": " + log);
        }

        // The blocks are found by name and get the numbers that BindUniforms binds to: 0, 1 and 2.
        BindBlock(program, "View", 0);
        BindBlock(program, "Material", 1);
        BindBlock(program, "Places", 2);
        // glUniform1i writes to the program in use. Sampler i reads unit i, where Draw binds
        // textures[i]; a name that the program lacks has the location -1, which the library
        // ignores.
        UseProgram(program);
        for (std::size_t i = 0; i < info.textures.size(); ++i)
            glUniform1i(glGetUniformLocation(program, info.textures[i].c_str()), GLint(i));
        return GpuProgram(program);
    }

    void Release(GpuTexture texture) override {
        const auto name = GLuint(texture);
        glDeleteTextures(1, &name);
        m_Textures.erase(name);
        // The library unbinds a deleted texture and may give its name to the next one, which
        // BindTexture would then take for bound already.
        std::replace(m_BoundTextures.begin(), m_BoundTextures.end(), name, 0u);
    }

    void Release(GpuTarget target) override {
        const auto name = GLuint(target);
        glDeleteFramebuffers(1, &name);
        if (m_BoundTarget == name) m_BoundTarget = 0;
        const GLuint depth = m_DepthBuffers[name];
        glDeleteRenderbuffers(1, &depth);
        m_DepthBuffers.erase(name);
    }

    void Release(GpuBuffer buffer) override {
        for (const Copy& copy : m_Buffers.at(GLuint(buffer)))
            Delete(copy);
        m_Buffers.erase(GLuint(buffer));
    }

    void Release(GpuProgram program) override {
        glDeleteProgram(GLuint(program));
        // A program in use lives on until it is replaced, so it is put out of use here. That also
        // keeps UseProgram from mistaking a new program of the same name for this one.
        if (m_BoundProgram == GLuint(program)) UseProgram(0);
    }

    // ---- Drawing ----

    void BeginFrame() override { ++m_Frame; }

    void BeginPass(const PassInfo& pass) override {
        m_BoundTarget = GLuint(pass.target);
        glBindFramebuffer(GL_FRAMEBUFFER, m_BoundTarget);
        glViewport(0, 0, pass.width, pass.height);
        const GLbitfield parts = (pass.clearsColor ? GL_COLOR_BUFFER_BIT : 0u) |
                                 (pass.clearsDepth ? GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT : 0u);
        if (parts == 0) return;
        Apply(RenderState{});  // masks hold for clearing too
        // A scissor would limit the clearing as well.
        Clip({});
        glClearColor(pass.color.r, pass.color.g, pass.color.b, pass.color.a);
        glClear(parts);
    }

    void Draw(const DrawCall& call) override {
        Apply(call.state);
        Clip(call.clip);
        UseProgram(GLuint(call.program));
        for (std::size_t i = 0; i < call.textures.size(); ++i)
            if (call.textures[i] != GpuTexture::None) BindTexture(GLuint(i), GLuint(call.textures[i]));
        BindVertices(call);
        BindUniforms(call);
        // The offset counts bytes and an index has 4 of them: a firstIndex of 6 starts at byte 24.
        glDrawElementsInstanced(GL_TRIANGLES, GLsizei(call.indexCount), GL_UNSIGNED_INT,
                                reinterpret_cast<const void*>(std::size_t(call.firstIndex) * 4),
                                GLsizei(call.instanceCount));
    }

    void DropDepth(GpuTarget target) override {
        // Invalidating acts on the bound framebuffer, so other targets are passed over. The screen
        // is too, for the library calls its parts by other names than these attachments.
        if (target == GpuTarget::Screen || GLuint(target) != m_BoundTarget) return;
        constexpr GLenum parts[]{GL_DEPTH_ATTACHMENT, GL_STENCIL_ATTACHMENT};
        glInvalidateFramebuffer(GL_FRAMEBUFFER, GLsizei(std::size(parts)), parts);
    }

    void CopyTarget(GpuTarget from, GpuTarget to, int width, int height) override {
        // Copying obeys the scissor, so it goes off first. The last binding below sets both
        // reading and drawing back to the pass's target.
        Clip({});
        glBindFramebuffer(GL_READ_FRAMEBUFFER, GLuint(from));
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, GLuint(to));
        glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
        glBindFramebuffer(GL_FRAMEBUFFER, m_BoundTarget);
    }

    Picture Read(GpuTarget target, PixelRect area) override {
        Picture picture(area.width, area.height);
        glBindFramebuffer(GL_FRAMEBUFFER, GLuint(target));
        GLint type = 0;
        // The library lets floating-point targets be read as floats and ordinary ones as bytes, so
        // the type is asked of the target just bound. glReadPixels then waits until what was drawn
        // is finished.
        glGetIntegerv(GL_IMPLEMENTATION_COLOR_READ_TYPE, &type);
        if (type == GL_FLOAT || type == GL_HALF_FLOAT) {
            std::vector<Color> colors(picture.texels.size());
            glReadPixels(area.x, area.y, area.width, area.height, GL_RGBA, GL_FLOAT, colors.data());
            std::copy(colors.begin(), colors.end(), picture.texels.begin());
        } else {
            glReadPixels(area.x, area.y, area.width, area.height, GL_RGBA, GL_UNSIGNED_BYTE,
                         picture.texels.data());
        }
        glBindFramebuffer(GL_FRAMEBUFFER, m_BoundTarget);
        return picture;
    }

private:
    // Everything below skips what is set already: most draws differ from the one before in one thing.

    void Apply(const RenderState& state) {
        // m_HasState lets the first call through even if its state equals the default in m_State,
        // which the library has not been told yet.
        if (m_HasState && state == m_State) return;
        m_HasState = true, m_State = state;

        // Source times 1 plus target times 0 is the source alone, so these two factors switch
        // blending off.
        Switch(GL_BLEND, state.sourceBlend != 1 || state.targetBlend != 0);
        // With GL_SRC_ALPHA and GL_ONE_MINUS_SRC_ALPHA, a thing of alpha 0.5 on an empty target
        // leaves 0.5 * 1 + 0 * 0.5 = 0.5. Its own factor for alpha too would leave 0.25.
        const GLenum source = Pick(kBlendFactors, state.sourceBlend),
                     target = Pick(kBlendFactors, state.targetBlend);
        // Drawn by its alpha, a thing adds its full cover to the target's alpha, so that a picture of it can
        // be shown by alpha again.
        glBlendFuncSeparate(source, target, source == GL_SRC_ALPHA ? GL_ONE : source, target);
        glBlendEquation(Pick(kBlendOperations, state.blendOperation));

        // Without the test the library writes no depth either, so a thing that passes everywhere
        // (8) but writes its depth keeps it on.
        Switch(GL_DEPTH_TEST, state.depthTest != 8 || state.depthWrite);
        glDepthFunc(Pick(kComparisons, state.depthTest));
        glDepthMask(state.depthWrite != 0);

        Switch(GL_CULL_FACE, state.cull != 0);
        glCullFace(state.cull == 1 ? GL_FRONT : GL_BACK);
        // From the highest bit down: red, green, blue, alpha. A mask of 14 writes the colour and
        // spares the alpha.
        glColorMask((state.colorMask & 8) != 0, (state.colorMask & 4) != 0, (state.colorMask & 2) != 0,
                    (state.colorMask & 1) != 0);

        Switch(GL_STENCIL_TEST, state.stencilTest != 8 || state.stencilOperation != 0);
        glStencilFunc(Pick(kComparisons, state.stencilTest), state.stencil, state.stencilReadMask);
        glStencilOp(GL_KEEP, GL_KEEP, Pick(kStencilOperations, state.stencilOperation));
        glStencilMask(state.stencilWriteMask);
    }

    void Clip(PixelRect clip) {
        if (m_Clip == clip) return;
        m_Clip = clip;
        // An empty rectangle means no clipping at all, not that nothing is drawn.
        Switch(GL_SCISSOR_TEST, clip != PixelRect{});
        glScissor(clip.x, clip.y, clip.width, clip.height);
    }

    void UseProgram(GLuint program) {
        if (m_BoundProgram == program) return;
        m_BoundProgram = program;
        glUseProgram(program);
    }

    void BindTexture(GLuint unit, GLuint texture) {
        if (m_BoundTextures[unit] == texture) return;
        m_BoundTextures[unit] = texture;
        if (std::exchange(m_ActiveUnit, unit) != unit) glActiveTexture(GL_TEXTURE0 + unit);
        glBindTexture(GL_TEXTURE_2D, texture);
    }

    /// Makes it the one that writes go to: that of the active unit.
    void SelectTexture(GLuint texture) { BindTexture(m_ActiveUnit, texture); }

    struct Copy {
        GLuint name = 0;
        std::ptrdiff_t size = 0;
        int frame = -kFramesOnTheirWay;  // of the last write or draw
        bool isMapped = false;           // between BeginWrite and EndWrite
    };
    using Copies = std::vector<Copy>;  // in the order of their last writes; the last one is drawn
    static constexpr int kFramesOnTheirWay = 3, kFramesUnused = 60;  // after these a copy goes
    static constexpr std::size_t kMostCopies = 32;
    static constexpr std::ptrdiff_t kSmall = 16 << 10;

    void Delete(const Copy& copy) {
        glDeleteBuffers(1, &copy.name);
        m_Vertices = m_Instances = {};  // a new one may get the same name
    }

    // Stamps the copy as well, so that BeginWrite sees it in use. This must happen for each draw,
    // even where the bindings stand already, or a copy drawn for long without a new write would
    // pass as rested.
    GLuint NameOf(GpuBuffer buffer) {  ///< for a draw
        Copy& copy = m_Buffers.at(GLuint(buffer)).back();
        copy.frame = m_Frame;
        return copy.name;
    }

    struct BoundVertices {
        GLuint buffer = 0;
        const VertexLayout* layout = nullptr;
        std::uint32_t first = 0;
        bool operator==(const BoundVertices&) const = default;
    };

    void BindVertices(const DrawCall& call) {
        const BoundVertices vertices{NameOf(call.vertices), call.layout, 0};
        if (m_Vertices != vertices) {
            m_Vertices = vertices;
            // Comes before the pointers, because glVertexAttribPointer stores the buffer bound at
            // that moment.
            glBindBuffer(GL_ARRAY_BUFFER, vertices.buffer);
            std::array<bool, kInstanceLocation> isUsed{};
            for (const VertexAttribute& attribute : call.layout->attributes) {
                const GlVertexFormat& format = kVertexFormats[std::size_t(attribute.format)];
                isUsed[attribute.location] = true;
                glVertexAttribPointer(attribute.location, format.count, format.type, format.isNormalized,
                                      GLsizei(call.layout->stride),
                                      reinterpret_cast<const void*>(std::size_t(attribute.offset)));
            }
            // A location that the layout lacks must be off, or it would go on reading from an
            // earlier buffer.
            for (GLuint i = 0; i < kInstanceLocation; ++i)
                isUsed[i] ? glEnableVertexAttribArray(i) : glDisableVertexAttribArray(i);
        }
        const BoundVertices instances{NameOf(call.instances), nullptr, call.firstInstance};
        if (m_Instances != instances) {
            m_Instances = instances;
            glBindBuffer(GL_ARRAY_BUFFER, instances.buffer);
            // glDrawElementsInstanced takes no first instance, so the pointers move instead:
            // instance 10 begins at 10 * sizeof(InstanceData). That is why the comparison above
            // includes the first instance.
            for (GLuint i = 0; i < kInstanceVectors; ++i)
                glVertexAttribPointer(kInstanceLocation + i, 4, GL_FLOAT, 0, sizeof(InstanceData),
                                      reinterpret_cast<const void*>(
                                          call.firstInstance * sizeof(InstanceData) + i * sizeof(Vector4)));
        }
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, NameOf(call.indices));
    }

    void BindUniforms(const DrawCall& call) {
        const GLuint uniforms = NameOf(call.uniforms);
        glBindBufferRange(GL_UNIFORM_BUFFER, 0, uniforms, call.viewOffset, sizeof(ViewBlock));
        // The library rejects a range of size 0, so a block that the draw does not have is passed
        // over.
        if (call.materialSize > 0)
            glBindBufferRange(GL_UNIFORM_BUFFER, 1, uniforms, call.materialOffset, call.materialSize);
        if (call.placesSize > 0)
            glBindBufferRange(GL_UNIFORM_BUFFER, 2, uniforms, call.placesOffset, call.placesSize);
    }

    static void BindBlock(GLuint program, const char* name, GLuint binding) {
        const GLuint index = glGetUniformBlockIndex(program, name);
        if (index != GL_INVALID_INDEX) glUniformBlockBinding(program, index, binding);
    }

    std::unordered_map<GLuint, TextureInfo> m_Textures;
    std::unordered_map<GLuint, GLuint> m_DepthBuffers;  // by target
    std::unordered_map<GLuint, Copies> m_Buffers;
    GLuint m_LastBuffer = 0;
    int m_Frame = 0;
    // Zeros match the library's own starting state, so the first comparisons are right without any
    // setup.
    std::array<GLuint, DrawCall::kMostTextures> m_BoundTextures{};
    GLuint m_BoundTarget = 0, m_BoundProgram = 0, m_ActiveUnit = 0;
    BoundVertices m_Vertices, m_Instances;
    RenderState m_State;
    bool m_HasState = false;
    PixelRect m_Clip;
};

}  // namespace

// Throws an Error where no context is current or another device exists.
std::unique_ptr<GpuDevice> MakeGlDevice() {
    return std::make_unique<GlDevice>();
}

}  // namespace halcyon
