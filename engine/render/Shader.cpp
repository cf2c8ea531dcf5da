#include "engine/render/Shader.h"

#include "engine/core/Log.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

void Shader::Load(std::string_view source) {
    m_Source = ShaderSource::Parse(source);
    m_Programs.clear();
}

const ShaderProperty* Shader::FindProperty(int id) const {
    for (const ShaderProperty& property : m_Source.properties)
        if (property.id == id) return &property;
    return nullptr;
}

GpuProgram Shader::Prepare(GpuDevice& device, std::size_t pass, std::uint32_t keywords) {
    Compiled& compiled = m_Programs[std::uint64_t(pass) << 32 | keywords];
    if (compiled.device != GpuDevice::CurrentNumber()) {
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

HALCYON_DESCRIBE(Shader) {}

}  // namespace halcyon
