/*
 * Finds shaders by name and turns their source into GPU programs on demand. Load parses the text;
 * Prepare then compiles one program for each pair of pass and keywords that is asked for, and
 * keeps it. Global textures stand in one table for all shaders.
 */
#include "engine/render/Shader.h"

#include "engine/asset/Assets.h"
#include "engine/core/Log.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/BuiltInShader.h"
#include "engine/render/PropertyBlock.h"

namespace halcyon {

void Shader::Load(std::string_view source) {
    // When parsing throws, the old source and its programs stay. The programs are cleared after a
    // success because their keys count the passes and keywords of the old source.
    m_Source = ShaderSource::Parse(source);
    m_Programs.clear();
}

Ptr<Shader> Shader::Find(std::string_view name) {
    // A built-in shader wins over one of the same name in the content.
    if (const Ptr<Shader> builtIn = BuiltInShader::Find(name)) return builtIn;
    return Assets::Load<Shader>("Shader/" + std::string(name) + ".shader");
}

static MaterialProperties& Globals() {
    static MaterialProperties globals;
    return globals;
}

Ptr<Texture> Shader::GetGlobalTexture(int id) {
    return Globals().FindTexture(id);
}

void Shader::SetGlobalTexture(int id, Ptr<Texture> texture) {
    Globals().Set(id, std::move(texture));
}

const ShaderProperty* Shader::FindProperty(int id) const {
    for (const ShaderProperty& property : m_Source.properties)
        if (property.id == id) return &property;
    return nullptr;
}

GpuProgram Shader::Prepare(GpuDevice& device, std::size_t pass, std::uint32_t keywords) {
    // The pass takes the upper 32 bits and the keywords the lower: pass 2 with keywords 5 is
    // 0x200000005. The pass must exist in the source, as it is not checked here.
    Compiled& compiled = m_Programs[std::uint64_t(pass) << 32 | keywords];
    if (compiled.device != GpuDevice::CurrentNumber()) {
        // Noted before the attempt, so that a failure is not repeated at each draw. A new device
        // has another number and leads to a new attempt.
        compiled.device = GpuDevice::CurrentNumber();
        try {
            const ProgramInfo program = m_Source.MakeProgram(GetName(), m_Source.passes[pass], keywords);
            compiled.program = GpuOwned(device.MakeProgram(program));
        } catch (const std::exception&) {
            Log::CurrentException(ToString());
        }
    }
    return compiled.program.Get();
}

HALCYON_DESCRIBE(Shader) {
    type.Method("Find", &Shader::Find)
        .Method("GetGlobalTexture", &Shader::GetGlobalTexture)
        .Method("SetGlobalTexture", &Shader::SetGlobalTexture);
}

}  // namespace halcyon
