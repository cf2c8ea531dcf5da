/*
 * Reads the text of a shader line by line and builds the GLSL of its programs. ShaderParser
 * collects properties, keywords and passes, then LayOut gives the properties their slots and
 * offsets. MakeProgram declares them in that same order, so the offsets agree with those that GLSL
 * works out for the block. Property names become numbers through one table that all shaders share.
 */
#include "engine/render/ShaderSource.h"

#include <algorithm>
#include <deque>
#include <unordered_map>

#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/render/KeptTriangles.h"

namespace halcyon {

namespace {

// The keys of ids are views into names. A std::deque grows at its end without moving its strings;
// a std::vector would move them, and the keys of short names would dangle.
struct PropertyNames {
    std::deque<std::string> names;  // their texts stay where they are
    std::unordered_map<std::string_view, int> ids;
};

PropertyNames& KnownProperties() {
    static PropertyNames known;
    return known;
}

}  // namespace

// Numbers the names as they are first asked for: 0, 1, 2 and so on. A number therefore holds for
// this run only; what is saved has to keep the name.
int PropertyId(std::string_view name) {
    PropertyNames& known = KnownProperties();
    if (const auto id = known.ids.find(name); id != known.ids.end()) return id->second;
    // Taken before the name is added, so that it is the index at which PropertyName finds it.
    const int id = int(known.names.size());
    known.ids.emplace(known.names.emplace_back(name), id);
    return id;
}

const std::string& PropertyName(int id) {
    // Throws std::out_of_range for a number that was not given out; a negative one becomes huge
    // and fails the same way.
    return KnownProperties().names.at(std::size_t(id));
}

// ---- Reading ----

namespace {

class ShaderParser {
public:
    explicit ShaderParser(std::string_view text) : m_Rest(text) {}

    // Good for one call, since the result is moved out of the parser.
    ShaderSource Parse() {
        while (NextLine()) {
            const std::string_view word = NextWord();
            // Within code, only a line that starts with "pass", or "fragment" alone on its line,
            // is a command; "fragment = x;" stays code. Blank lines are kept too, so that line
            // numbers stay right. Properties and "set" lines have to stand above the code of a
            // pass, or they would be taken for GLSL.
            if (m_Code && word != "pass" && !(word == "fragment" && m_Words.empty())) {
                m_Code->append(m_Text).push_back('\n');
                continue;
            }
            if (word.empty() || word.starts_with("//")) continue;
            ReadLine(word);
        }
        if (m_Shader.passes.empty()) Fail("there is no pass");
        for (const ShaderPass& pass : m_Shader.passes)
            if (pass.fragmentSource.empty()) Fail("pass " + pass.tag + " needs a vertex and a fragment part");
        LayOut();
        return std::move(m_Shader);
    }

private:
    void ReadLine(std::string_view word) {
        using Kind = ShaderProperty::Kind;
        if (word == "pass") {
            // Has to come before the new pass: adding it may move the passes, and m_Code points
            // into one of them. It also ends the code, so that the next lines are read as commands
            // again.
            m_Code = nullptr;
            m_Shader.passes.emplace_back().tag = NeedWord();
        } else if (word == "vertex" || word == "fragment") {
            if (m_Shader.passes.empty()) Fail("code belongs to a pass");
            ShaderPass& pass = m_Shader.passes.back();
            const bool isVertex = word == "vertex";
            m_Code = isVertex ? &pass.vertexSource : &pass.fragmentSource;
            (isVertex ? pass.vertexLine : pass.fragmentLine) = m_Line + 1;
        } else if (word == "fullscreen") {
            if (m_Shader.passes.empty()) Fail("code belongs to a pass");
            ShaderPass& pass = m_Shader.passes.back();
            pass.vertexSource =
                "out vec2 uv;\nvoid main() { uv = vertexUv; gl_Position = ClipPosition(); }\n";
            // Always passes the depth test, writes no depth and shows both sides. These go in
            // front, so that the pass's "set" lines, which stand above "fullscreen", follow them
            // in the list.
            pass.state.insert(
                pass.state.begin(),
                {{&RenderState::depthTest, 8}, {&RenderState::depthWrite, 0}, {&RenderState::cull, 0}});
            pass.fragmentLine = m_Line + 1;
            m_Code = &pass.fragmentSource;
        } else if (word == "set") {
            if (m_Shader.passes.empty())
                Fail("\"set\" belongs to a pass; use \"float\" for the whole shader");
            const std::string_view name = NeedWord();
            const auto field = FindStateField(name);
            if (!field) Fail("there is no state " + std::string(name));
            // Limited first, because converting a float that does not fit into 8 bits is
            // undefined: 300 becomes 255 and -1 becomes 0.
            m_Shader.passes.back().state.emplace_back(field,
                                                      std::uint8_t(std::clamp(NeedNumber(), 0.0f, 255.0f)));
        } else if (word == "queue") {
            m_Shader.queue = int(NeedNumber());
        } else if (word == "keywords") {
            // The order counts: the first keyword is bit 0 of the mask that MakeProgram takes, the
            // second is bit 1. With at most 31 of them, the top bit of the 32 belongs to no
            // keyword.
            while (!m_Words.empty())
                m_Shader.keywords.emplace_back(NextWord());
            if (m_Shader.keywords.size() > 31) Fail("a shader has at most 31 keywords");
        } else if (word == "texture") {
            ShaderProperty& texture = AddProperty(Kind::Texture);
            texture.texel = NeedTexel();
        } else if (word == "float") {
            ShaderProperty& number = AddProperty(Kind::Float);
            number.value.x = NeedNumber();
            // A float named after a state, such as _ZWrite, sets that state and does not reach the
            // GLSL: LayOut and MakeProgram both pass over it.
            number.state = FindStateField(PropertyName(number.id));
        } else if (word == "color" || word == "vector" || word == "instance") {
            ShaderProperty& vector = AddProperty(word == "color"    ? Kind::Color
                                                 : word == "vector" ? Kind::Vector
                                                                    : Kind::Instance);
            for (float Vector4::*part : {&Vector4::x, &Vector4::y, &Vector4::z, &Vector4::w})
                vector.value.*part = NeedNumber();
        } else {
            Fail("what is \"" + std::string(word) + "\"?");
        }
        if (!m_Words.empty() && !m_Words.starts_with("//"))
            Fail("there is too much: \"" + std::string(m_Words) + "\"");
    }

    // The reference holds only until the next property is added, which may move them all.
    ShaderProperty& AddProperty(ShaderProperty::Kind kind) {
        const int id = PropertyId(NeedWord());
        for (const ShaderProperty& other : m_Shader.properties)
            if (other.id == id) Fail("there are two properties " + PropertyName(id));
        return m_Shader.properties.emplace_back(ShaderProperty{.id = id, .kind = kind});
    }

    /// Vectors first, then floats four by four: no gaps, whatever the order in the file.
    void LayOut() {
        int& size = m_Shader.blockSize;
        // Textures and instance properties are counted in slots of their own, the others in bytes
        // of the uniform block. In std140 a vec4 starts at a multiple of 16 and a float at a
        // multiple of 4, so vectors have to go first to leave no holes.
        for (ShaderProperty& property : m_Shader.properties) {
            if (property.kind == ShaderProperty::Kind::Texture) {
                property.offset = m_Shader.textureCount++;
            } else if (property.kind == ShaderProperty::Kind::Instance) {
                property.offset = m_Shader.instanceCount++;
            } else if (property.kind != ShaderProperty::Kind::Float) {
                property.offset = size;
                size += 16;
            }
        }
        if (m_Shader.textureCount > DrawCall::kMostTextures) Fail("a shader has at most 8 textures");
        if (m_Shader.instanceCount > int(InstanceValues().size()))
            Fail("a shader has at most 4 instance properties");
        for (ShaderProperty& property : m_Shader.properties)
            if (property.kind == ShaderProperty::Kind::Float && !property.state) {
                property.offset = size;
                size += 4;
            }
        // Rounds up to whole vectors: one vector and two floats take 16 + 8 = 24 bytes, and (24 +
        // 15) / 16 * 16 = 32.
        size = (size + 15) / 16 * 16;
        // The block declares them in this order.
        std::stable_sort(
            m_Shader.properties.begin(), m_Shader.properties.end(),
            [](const ShaderProperty& a, const ShaderProperty& b) { return a.offset < b.offset; });
    }

    // ---- Lines and words ----

    bool NextLine() {
        if (m_Rest.empty()) return false;
        // The last line needs no line break: without one, it reaches to the end of the text.
        const std::size_t end = std::min(m_Rest.find('\n'), m_Rest.size());
        m_Text = m_Rest.substr(0, end);
        m_Rest.remove_prefix(std::min(end + 1, m_Rest.size()));
        if (m_Text.ends_with('\r')) m_Text.remove_suffix(1);
        m_Words = m_Text;
        ++m_Line;
        return true;
    }

    std::string_view NextWord() {
        m_Words.remove_prefix(std::min(m_Words.find_first_not_of(" \t"), m_Words.size()));
        const std::string_view word = m_Words.substr(0, m_Words.find_first_of(" \t"));
        m_Words.remove_prefix(word.size());
        // Trims behind the word as well, so that m_Words is empty exactly when no word is left.
        // The keyword loop and the test for a lone "fragment" depend on it.
        m_Words.remove_prefix(std::min(m_Words.find_first_not_of(" \t"), m_Words.size()));
        return word;
    }

    std::string_view NeedWord() {
        const std::string_view word = NextWord();
        if (word.empty()) Fail("the line is not complete");
        return word;
    }

    float NeedNumber() {
        const std::string_view word = NeedWord();
        if (const auto number = Text::TryParse<float>(word)) return *number;
        Fail("not a number: " + std::string(word));
    }

    Color32 NeedTexel() {
        const std::string_view word = NeedWord();
        if (word == "white") return {255, 255, 255, 255};
        if (word == "black") return {0, 0, 0, 255};
        if (word == "gray") return {128, 128, 128, 255};
        if (word == "clear") return {0, 0, 0, 0};
        Fail("a texture starts white, black, gray or clear");
    }

    // As it does not return, functions can end with it in place of a value. A problem found after
    // reading, such as a missing pass, carries the number of the last line.
    [[noreturn]] void Fail(const std::string& problem) {
        throw Error("shader, line " + std::to_string(m_Line) + ": " + problem);
    }

    ShaderSource m_Shader;
    // Where lines of code go, a string inside a pass of m_Shader; null while commands are read.
    std::string* m_Code = nullptr;
    // Views into the caller's text, which has to outlive the parser: the lines to come, the
    // current line, and what is left of it.
    std::string_view m_Rest, m_Text, m_Words;
    int m_Line = 0;
};

// Stands in both parts of each program. By std140 the matrix is at byte 0 and the vectors at 64,
// 80 and 96; whatever fills the block has to keep to that.
constexpr std::string_view kCommonCode = R"(
precision highp float;
precision highp int;
precision highp sampler2D;
layout(std140) uniform View {
    highp mat4 _ViewProjection;
    highp vec4 _CameraPosition;
    highp vec4 _TargetSize;
    highp vec4 _Time;
};
)";

constexpr int kFirstInstanceValue = 8;  // its location, after those below
// An instance brings the upper three rows of its matrix, with the translation in w: a row (1, 0,
// 0, 5) takes x = 2 to 2 + 5 = 7. With GROUPED, the vertices are only shifted, by the place of the
// group that each one names.
constexpr std::string_view kVertexCode = R"(
layout(location = 0) in vec3 vertexPosition;
layout(location = 1) in vec2 vertexUv;
layout(location = 2) in vec4 vertexColor;
layout(location = 4) in vec4 instanceRow0;
layout(location = 5) in vec4 instanceRow1;
layout(location = 6) in vec4 instanceRow2;
layout(location = 7) in vec4 instanceColor;
#ifdef GROUPED
layout(location = 3) in float vertexGroup;
layout(std140) uniform Places { highp vec4 _Places[GROUPED]; };
vec3 ToWorld(vec3 position) { return position + _Places[int(vertexGroup)].xyz; }
#else
vec3 ToWorld(vec3 position) {
    vec4 p = vec4(position, 1.0);
    return vec3(dot(instanceRow0, p), dot(instanceRow1, p), dot(instanceRow2, p));
}
#endif
vec4 ClipPosition() { return _ViewProjection * vec4(ToWorld(vertexPosition), 1.0); }
vec4 TintedColor() { return vertexColor * instanceColor; }
)";

}  // namespace

ShaderSource ShaderSource::Parse(std::string_view text) {
    return ShaderParser(text).Parse();
}

ProgramInfo ShaderSource::MakeProgram(const std::string& name, const ShaderPass& pass,
                                      std::uint32_t enabled) const {
    ProgramInfo program{
        .name = name + ", pass " + pass.tag, .vertexSource = {}, .fragmentSource = {}, .textures = {}};

    // GLSL wants #version ahead of everything else, and the defines have to precede the code that
    // tests them with #ifdef.
    std::string head = "#version 300 es\n";
    if (enabled & kGrouped) head += "#define GROUPED " + std::to_string(KeptTriangles::kMostGroups) + "\n";
    for (std::size_t i = 0; i < keywords.size(); ++i)
        if (enabled >> i & 1) head += "#define " + keywords[i] + " 1\n";
    head += kCommonCode;

    // The inputs go to the vertex part alone. A fragment part gets an instance property only if
    // the vertex part hands it on.
    std::string block, inputs(kVertexCode);
    for (const ShaderProperty& property : properties) {
        const std::string& uniform = PropertyName(property.id);
        if (property.kind == ShaderProperty::Kind::Texture) {
            head += "uniform sampler2D " + uniform + ";\n";
            // LayOut sorted the properties by offset, so the index in this list is the texture's
            // slot.
            program.textures.push_back(uniform);
        } else if (property.kind == ShaderProperty::Kind::Instance) {
            // Slot 0 gets location 8 and slot 3 gets 11, within the 16 that OpenGL ES 3.0
            // guarantees.
            inputs += "layout(location = " + std::to_string(kFirstInstanceValue + property.offset) +
                      ") in vec4 " + uniform + ";\n";
        } else if (!property.state) {
            block += (property.kind == ShaderProperty::Kind::Float ? "    highp float " : "    highp vec4 ") +
                     uniform + ";\n";
        }
    }
    // GLSL allows no block without members, so a shader without such properties has none.
    if (!block.empty()) head += "layout(std140) uniform Material {\n" + block + "};\n";

    const auto code = [](int line, const std::string& source) {
        return "#line " + std::to_string(line) + "\n" + source;
    };
    program.vertexSource = head + inputs + code(pass.vertexLine, pass.vertexSource);
    program.fragmentSource = head + code(pass.fragmentLine, pass.fragmentSource);
    return program;
}

}  // namespace halcyon
